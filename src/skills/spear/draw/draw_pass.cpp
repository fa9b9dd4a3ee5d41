// How the spear sect's light gets into the two batches, just before the effects are drawn.
#include <algorithm>

#include "services/resources/res.hpp"
#include "skills/spear/draw/dragon_heads.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

using namespace SpearSect;

namespace {

constexpr NumberOption Brightness{"-zarntvvfxboost", 1.15f};
/// How many metres the effects come forward near a hero.
constexpr NumberOption DepthBias{"-zarntvvfxbias", 5};

Ref<Material> MakeMaterial(std::string name, const std::string& shader) {
    const auto material = std::make_shared<Material>(
        ZARN_Res::Load<Shader>("ZARN_World3D/" + shader), std::move(name));
    material->SetMainTexture(BuildAtlas());
    return material;
}

}  // namespace

void ZARN_TvVfx3D::EnsureBatches() {
    // After all solid things, and light after what covers the scene.
    constexpr float kAfterSolids = -1000;
    // Both batches are made together, so `add` stands for the pair.
    if (add) {
        return;
    }
    const Ref<Material> mAdd = MakeMaterial("TVVFX_ADD", "ZARN_W3DFxAdd");
    mAdd->SetFloat("_Boost", Brightness());
    add = Skills::QuadBatch::Make("~TVVFX_add", GetNode(), ZARN_World3D::FX_LAYER, mAdd);
    alp = Skills::QuadBatch::Make("~TVVFX_alpha", GetNode(), ZARN_World3D::FX_LAYER,
                                  MakeMaterial("TVVFX_ALPHA", "ZARN_W3DFxAlpha"));
    alp->sortingBias = kAfterSolids;
    add->sortingBias = kAfterSolids - 1;
}

Skills::QuadView ZARN_TvVfx3D::LookNow() const {
    constexpr std::size_t kMostPoints = 24;
    Skills::QuadView view = Skills::QuadView::Now();
    view.biasM = DepthBias();
    // Without a positive bias the points near heroes are not needed.
    if (view.biasM <= 0) {
        return view;
    }
    for (const auto& inst : insts) {
        // Effects past the first 24 add no point of their own.
        if (view.biasAt.size() < kMostPoints) {
            view.biasAt.push_back(inst->HeroFeet());
        }
    }
    const Handle<Node> unit = Stage::HeroNode();
    if (const auto feet = unit ? ZARN_World3D::To3D(unit->Position()) : std::nullopt;
        feet && view.biasAt.empty()) {
        // The hero's own feet serve only when no effect has given a point, for instance when just
        // loose items remain.
        view.biasAt = {*feet};
    }
    return view;
}

void ZARN_TvVfx3D::PreCull(const Camera& camera) {
    // Other cameras must not refill the batches or count the frame again.
    if (ZARN_World3D::FxCam().Get() != &camera) {
        return;
    }
    EnsureBatches();
    // The brush adds to these vectors, so last frame's vertices have to go first.
    add->vertices.clear();
    alp->vertices.clear();
    LightBrush brush(LookNow(), add->vertices, alp->vertices);
    for (const Item& item : Items::All()) {
        item.EmitItem(brush);
    }
    // Set after the loose items, so this applies to the effects below and not to them.
    brush.curBias = true;
    DragonHeads::HeadsBegin();
    for (const auto& inst : insts) {
        // Set anew for each effect, because the one before may have left its own values, as
        // ShowHead does with the category.
        brush.covers = false;
        brush.emitCat = CAT_BURST;
        inst->EmitInst(brush);
    }
    counts.PeakItems = std::max(counts.PeakItems, Count(Items::All()));
    counts.PeakVerts = std::max(counts.PeakVerts, Count(add->vertices) + Count(alp->vertices));
    // One draw for each batch that has vertices, and one for each head: both batches and three
    // heads make 5. HeadsEnd also hides unused heads, so this must follow the last EmitInst.
    counts.EndFrame((add->vertices.empty() ? 0 : 1) + (alp->vertices.empty() ? 0 : 1) +
                    DragonHeads::HeadsEnd());
}

}  // namespace Orvessa::Keepwright
