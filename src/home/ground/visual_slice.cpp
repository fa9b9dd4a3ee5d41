/*
 * Keeps a painted ground with props and screen shades under the battle on show. Update builds it
 * once for each battle, told apart by Stage::battleSerial, and drops it as soon as the battle
 * view, its buildings or the grid are gone. Build paints the mask from the buildings' plots first,
 * because both the ground and the scattering of the props read it.
 */
#include "home/ground/visual_slice.hpp"

#include "core/log.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/ground/flat_ground.hpp"
#include "home/ground/ground_mask.hpp"
#include "home/ground/prop_scatter.hpp"
#include "launch/device.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/stage.hpp"
#include "world3d/post.hpp"

namespace Orvessa::Keepwright {
namespace {

/// What lies flat sorts behind what stands at the same height.
constexpr int kFlatBias = -60;

bool IsTemplateGround(const SpriteRenderer& renderer) {
    const std::string& name = renderer.GetNode()->Name();
    return name == "grass" || name == "base";
}

/// Gives their number.
int AddProps(Handle<Node> root, const CellLayout& cells, const std::vector<Plot>& plots,
             const GroundMask& mask) {
    // Without an atlas the ground is still shown, only bare; LoadProps has already logged the
    // warning.
    const std::optional<PropAtlas> atlas = PropAtlas::LoadProps("[ZARN_VS]");
    if (!atlas) {
        return 0;
    }
    const std::vector<Prop> props = ScatterProps(*atlas, cells, plots, mask);
    for (const Prop& prop : props) {
        // Here the flat kinds are nodes too, not one mesh, so they need the bias to stay behind
        // what stands at their height.
        AddStandingProp(root, "~VS_", prop, IsFlat(prop.kind) ? kFlatBias : 0);
    }
    return Count(props);
}

}  // namespace

void ZARN_VisualSlice::Boot() {
    if (!_i && !Off()) {
        _i = CreatePersistent<ZARN_VisualSlice>("~ZARN_VisualSlice");
    }
}

// The choice is stored even when there is no ground, and Build applies it to the next one. It
// covers the ground's quad alone, not the props or the shades.
void ZARN_VisualSlice::SetGroundVisible(bool on) {
    groundVisible = on;
    if (_i && _i->ground_) {
        ShowIfPresent(_i->ground_->quad, on);
    }
}

void ZARN_VisualSlice::Update() {
    const Handle<BuildGrid> grid = TownGrid();
    if (!Stage::IsShowing(Stage::View::Battle) || Stage::Buildings().empty() || !grid) {
        ground_.reset();
        return;
    }
    // A ground dropped in the middle of a battle is built again under the same serial, so
    // groundBuilds can run ahead of the number of battles.
    if (!ground_ || builtFor != Stage::battleSerial()) {
        Build(grid->grid);
        builtFor = Stage::battleSerial();
        ++groundBuilds;
        if (ZARN_Device::TestMode()) {
            Log::Info("[ZARN_VS] dung mat dat tran #{} (lan dung thu {}, {} cong trinh)", builtFor,
                      groundBuilds, Stage::Buildings().size());
        }
    }
    // Build hides only the template's tiles that exist at that moment, so the hiding is repeated
    // for later ones.
    if (scan.IsDue(Time::Now())) {
        ground_->HideLegacy(IsTemplateGround);
    }
}

void ZARN_VisualSlice::Build(const CellLayout& cells) {
    const std::vector<Plot> plots = PlotsOf(BuildingsOnShow());
    const BattleMask mask = PaintBattleMask(plots);
    FlatGround& ground = ground_.emplace(FlatGround::Plan{.prefix = "~ZARN_VS_",
                                                          .shader = "ZARN_Shaders/ZARN_VsGround",
                                                          .cells = cells,
                                                          .gridCells = kBattleCells,
                                                          .marginCells = 40});
    ground.Show(mask.ground);
    ground.quad->SetActive(groundVisible);
    lastMaskCells = mask.pathPoints;
    propCount = AddProps(ground.root, cells, plots, mask.ground);
    // The shades follow the main camera, so without one they are left out until the next build. A
    // vignette of 0 still makes its node, but its renderer is forced off.
    if (Camera::Main()) {
        // The post pass has a vignette of its own.
        AddScreenShades(ground.root, {.prefix = "~ZARN_VS_",
                                      .vignette = ZARN_Post::Flag() ? 0 : 0.42f,
                                      .band = 0.55f,
                                      .bandHeight = 0.16f});
    }
    ground.HideLegacy(IsTemplateGround);
    Log::Info("[ZARN_VS] dung canh: dat/loi di {} diem noi | dao cu {} | o {}", lastMaskCells,
              propCount, kBattleCells);
}

}  // namespace Orvessa::Keepwright
