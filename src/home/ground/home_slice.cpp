/*
 * Keeps the home town's ground in step with its buildings. Update drives it: it drops `built_`
 * when the town is not active or the ground's root is gone, builds it again when needed, and calls
 * RebuildMask when Signature has changed. The painted mask goes to the ground first and then
 * decides which flat props inside the grid remain. The grid's opacity and the outline of the
 * building in hand are refreshed on each active frame.
 */
#include "home/ground/home_slice.hpp"

#include "base/camera/camera_controller.hpp"
#include "core/clock.hpp"
#include "core/log.hpp"
#include "data/constants.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/buildings/visual_tier.hpp"
#include "home/ground/ground_mask.hpp"
#include "stage/stage.hpp"
#include "world3d/city/dressing.hpp"

namespace Orvessa::Keepwright {

// ---- HomeProps

namespace {

constexpr std::string_view kPrefix = "~HS_";
constexpr int kFlatOrder = -31000;

}  // namespace

// With neither an atlas nor ambient life nothing is planted, and the counts stay 0.
HomeProps::HomeProps(Handle<Node> root, const CellLayout& cells) {
    if (const std::optional<PropAtlas> atlas = PropAtlas::LoadProps("[ZARN_HS]")) {
        Plant(root, *atlas, cells);
    } else if (AmbientLifeOn()) {
        Mark(root, cells);
    }
}

void HomeProps::Plant(Handle<Node> root, const PropAtlas& atlas, const CellLayout& cells) {
    std::vector<Prop> flats;
    for (const Prop& prop : ScatterRing(atlas, cells)) {
        if (IsFlat(prop.kind)) {
            flats.push_back(prop);
        } else {
            AddStandingProp(root, kPrefix, prop);
            ++tallProps;
        }
    }
    flatRing = Count(flats);
    innerCand = PrepareInner(atlas, cells);
    // Held here and by the renderer, so a later edit shows without a new node. It stays null
    // without an atlas, which is what RebuildInner tests.
    innerMesh = std::make_shared<Mesh>();

    const Ref<Material> flatMat = Material::DefaultSprite()->Clone();
    flatMat->SetMainTexture(atlas.atlas);
    const auto show = [&](std::string name, Ref<Mesh> mesh) {
        Node::Create(std::move(name), root)->Add<MeshRenderer>(mesh, flatMat)->sortingOrder =
            kFlatOrder;
    };
    show("~ZARN_HS_flat_ring", std::make_shared<Mesh>(FlatMesh(std::move(flats))));
    show("~ZARN_HS_flat_inner", innerMesh);
}

void HomeProps::Mark(Handle<Node> root, const CellLayout& cells) {
    for (const Prop& marker : ScatterMarkers(cells)) {
        AddStandingProp(root, kPrefix, marker);
        ++(IsFlat(marker.kind) ? flatRing : tallProps);
    }
}

void HomeProps::RebuildInner(const std::vector<Plot>& plots, const GroundMask& mask) {
    if (innerMesh) {
        std::vector<Prop> shown = Uncovered(innerCand, plots, mask);
        // Has to come before the move, which may leave `shown` empty.
        flatInner = Count(shown);
        innerMesh->Edit() = FlatMesh(std::move(shown));
    }
}

// ---- ZARN_HomeSlice

namespace {

constexpr int kOutlineOrder = 29000;

// The opacity of the grid.
constexpr float kGridWhileMoving = 0.34f;
constexpr float kGridWhileSelected = 0.17f;
constexpr float kGridFadePerSecond = 2.5f;

bool IsTemplateGround(const SpriteRenderer& renderer) {
    const std::string& name = renderer.GetNode()->Name();
    return name == "grass" || name == "grid" ||
           (renderer.sprite && renderer.sprite->Name().starts_with("grass_tile"));
}

// A selection flagged `scout` counts as none, so it neither raises the grid nor gets an outline.
Handle<Building> OwnSelection() {
    const Handle<Building> selected = Building::selectedInstanse;
    return selected && !selected->scout ? selected : Handle<Building>();
}

// A building being placed comes before one being moved.
Handle<Building> BuildingInHand() {
    const Handle<CameraController> view = CameraController::instanse;
    if (view && view->isPlacingBuilding && Building::buildInstanse) {
        return Building::buildInstanse;
    }
    return view && view->isReplacingBuilding ? OwnSelection() : Handle<Building>();
}

// The first town hall in the list decides the level and the side.
HomeGroundStyle StyleOf(const std::vector<Handle<Building>>& buildings) {
    const auto found = std::ranges::find(buildings, Data::BuildingID::townhall, &Building::id);
    const Handle<Building> hall = found != buildings.end() ? *found : Handle<Building>();
    return {.anchorFix = ZARN_VisualTier::AnchorFix(),
            .hallLevel = ZARN_VisualTier::LevelOf(hall),
            .hallSide = ZARN_VisualTier::VisualFootprint(hall),
            .patches = ZARN_VisualTier::Ground()};
}

}  // namespace

void ZARN_HomeSlice::Boot() {
    if (!_i && !Off()) {
        _i = CreatePersistent<ZARN_HomeSlice>("~ZARN_HomeSlice");
    }
}

bool ZARN_HomeSlice::Active() {
    const Handle<BuildGrid> grid = TownGrid();
    return !Stage::IsShowing(Stage::View::Battle) && grid && !grid->buildings.empty();
}

std::vector<Handle<Building>> ZARN_HomeSlice::All() {
    std::vector<Handle<Building>> all;
    if (const Handle<BuildGrid> grid = TownGrid()) {
        all = grid->AllBuildings();
    }
    if (Building::buildInstanse) {
        all.push_back(Building::buildInstanse);
    }
    return all;
}

// Multiplying after each building makes the result depend on their order as well, so a reordered
// list costs one more repaint. The sums may wrap, which is well defined for unsigned values.
std::uint32_t ZARN_HomeSlice::Signature() {
    std::uint32_t hash = 527;
    for (const Handle<Building>& handle : All()) {
        const Building& each = *handle;
        hash += static_cast<int>(each.id) * 7919u + each.currentX() * 131u + each.currentY() * 17u +
                each.columns() * 3u + each.rows() + each.data().zarnTag * 100003u;
        hash *= 31;
    }
    return hash + 7u * ZARN_VisualTier::PreviewLevel() + ZARN_VisualTier::serverTownHall +
           131u * Count(ZARN_VisualTier::Ground());
}

// Members are initialised in the order the class declares them. `props` needs the ground's root,
// and `scenery` has to be gathered after the props but before `foot` exists, or Apply3DHide would
// switch the outline too. The screen shades added in the body stay out of it for the same reason.
ZARN_HomeSlice::Built::Built(const CellLayout& cells)
    : ground({.prefix = "~ZARN_HS_",
              .shader = "ZARN_Shaders/ZARN_HomeGround",
              .cells = cells,
              .gridCells = Data::gridSize,
              .marginCells = 70}),
      props(ground.root, cells),
      scenery(ground.root->GetAllInTree<Renderer>()),
      foot(Node::Create("~ZARN_HS_foot", ground.root)->Add<LineRenderer>()) {
    ground.material->SetTexture("_Pave", GroundTexture("vs_pave"));
    ground.material->SetVector("_Home", {Data::gridSize, 6, 0.62f, 0.16f});
    foot->cornerVertices = 2;
    foot->sortingOrder = kOutlineOrder;
    AddScreenShades(ground.root,
                    {.prefix = "~ZARN_HS_", .vignette = 0.26f, .band = 0.42f, .bandHeight = 0.14f});
    Log::Info("[ZARN_HS] dung man nha | cay/bui/da {} | co/hoa vanh ngoai (1 mesh) {} | o {}",
              props.tallProps, props.flatRing, Data::gridSize);
}

void ZARN_HomeSlice::Update() {
    // Its root goes with the scene.
    if (!Active() || (built_ && !built_->ground.root)) {
        Clear();
        return;
    }
    if (!built_) {
        built_.emplace(TownGrid()->grid);
    }
    // The exchange stores the new signature while comparing the old one, so a change leads to one
    // rebuild and not to one on each frame.
    if (const std::uint32_t now = Signature(); std::exchange(built_->sig, now) != now) {
        RebuildMask();
    }
    UpdateGridFoot();
    const bool scans = built_->scan.IsDue(Time::Unscaled());
    if (scans) {
        built_->ground.HideLegacy(IsTemplateGround);
    }
    // Applied at once when the switch changes. While hidden it is repeated with each scan, which
    // catches parts that were enabled again in between.
    if (built_->hid3D != Hide3D || (Hide3D && scans)) {
        Apply3DHide();
    }
}

void ZARN_HomeSlice::Clear() {
    built_.reset();
    // Not part of `built_`, so the reset above does not empty it.
    FootRect = {};
}

void ZARN_HomeSlice::RebuildMask() {
    const double began = Clock::MachineSeconds();
    const std::vector<Handle<Building>> buildings = All();
    const std::vector<Plot> plots = PlotsOf(buildings);
    const GroundMask mask = PaintHomeMask(plots, StyleOf(buildings));
    built_->ground.Show(mask);
    ++maskBuilds;
    // Taken before the props are rebuilt, so it covers collecting the plots, painting the mask and
    // showing it.
    lastMaskMs = static_cast<float>((Clock::MachineSeconds() - began) * 1000);
    built_->props.RebuildInner(plots, mask);
}

void ZARN_HomeSlice::UpdateGridFoot() {
    const Handle<Building> inHand = BuildingInHand();
    const float resting = OwnSelection() ? kGridWhileSelected : 0;
    // The fade runs on unscaled time, so it does not depend on the time scale. From 0 to 0.34
    // takes 0.34 / 2.5, about 0.14 seconds.
    built_->gridA = MoveTowards(built_->gridA, inHand ? kGridWhileMoving : resting,
                                kGridFadePerSecond * Time::UnscaledDelta());
    // Emptied first, so that the shader gets a rectangle of no size when nothing is in hand.
    // Outline has to fill it before the material is set below.
    FootRect = {};
    built_->foot->SetEnabled(static_cast<bool>(inHand));
    if (inHand) {
        Outline(inHand);
    }
    Material& material = *built_->ground.material;
    material.SetFloat("_GridA", built_->gridA);
    material.SetVector("_Foot", {FootRect.Min(), FootRect.Size()});
    material.SetColor("_FootCol", FootCol);
}

/// Draws the two edges that face the viewer.
void ZARN_HomeSlice::Outline(Handle<Building> building) const {
    constexpr float kOutlinePerViewSize = 0.009f;
    constexpr float kOutlineWithoutCamera = 0.072f;
    constexpr Color kFits{0.56f, 0.86f, 0.46f, 0.95f};
    constexpr Color kBlocked{0.93f, 0.24f, 0.17f, 0.95f};
    const BuildGrid& grid = *TownGrid();
    // Takes the same plot area as the mask painting, so outline and yard agree on the cells.
    FootRect = PlotsOf({building}).front().Area();
    FootCol = grid.CanPlaceBuilding(building) ? kFits : kBlocked;

    LineRenderer& line = *built_->foot;
    const Handle<Camera> camera = Camera::Main();
    // The width grows with the view, so the line looks equally thick at any zoom. The fallback
    // matches a view size of 8: 8 * 0.009 = 0.072.
    line.startWidth =
        camera ? camera->orthographicSize * kOutlinePerViewSize : kOutlineWithoutCamera;
    line.endWidth = line.startWidth;
    line.startColor = FootCol;
    line.endColor = FootCol;
    // Three points make two edges, which meet at the corner with the lowest x and y.
    line.points = {grid.PointToWorld({FootRect.x, FootRect.Top()}),
                   grid.PointToWorld(FootRect.Min()),
                   grid.PointToWorld({FootRect.Right(), FootRect.y})};
}

void ZARN_HomeSlice::Apply3DHide() {
    built_->hid3D = Hide3D;
    for (const Handle<Renderer>& part : built_->scenery) {
        part->SetEnabled(!Hide3D);
    }
}

}  // namespace Orvessa::Keepwright
