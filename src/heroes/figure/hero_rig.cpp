/*
 * Builds one 3D hero around its scene node and gives its layers a common view of it. The
 * constructor places the model in the room, then makes clips, graph, marks, card and motion from
 * what stands before them. The remaining methods find nodes and the simulated unit, and carry room
 * points into the 2D view or the 3D world.
 */
#include "heroes/figure/hero_rig.hpp"

#include "engine/render/lod_group.hpp"
#include "figures/figure_view.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/fx_ground.hpp"

namespace Orvessa::Keepwright {
namespace {

Handle<Node> PlaceModel(const Model& source, const HeroRoom& room) {
    const Handle<Node> model = source.Instantiate(room.GetNode());
    model->SetName("QUORIL_TL_3D");
    // The room's camera and lights work by this layer, so the whole tree has to carry it.
    model->SetLayerOfTree(HeroRoom::LAYER);
    if (HeroSwitches::NATIVE()) {
        model->SetLocalScale(HeroModels::NATIVE_SCALE);
    }
    // A hero's level of detail is chosen as it is dressed.
    if (const Handle<LodGroup> levels = model->Get<LodGroup>()) {
        levels->SetEnabled(false);
    }
    return model;
}

}  // namespace

HeroRig::HeroRig(Handle<HeroFigure> owner, const HeroRecipe& recipe, const Model& source)
    : figure(owner),
      host(owner->GetNode()),
      driver(recipe.driver),
      code(recipe.code),
      sect(SectHeroOf(code)),
      instSect(recipe.isInstance ? std::optional(code) : std::nullopt),
      instVisual(recipe.visual),
      M(FigureView::WorldPerMetre(recipe.scaleMul)),
      model(PlaceModel(source, room)),
      clips(HeroClips::Load(code)),
      graph(model, clips, code),
      marks(model, graph.core.has_value()),
      card(host, M, HeroSwitches::NATIVE() && HeroSwitches::MODULAR(code)),
      motion(Position(), M, IsSect()) {
    // This comes last, since the layers are handed the whole rig and may use any member.
    layers.Build(*this);
}

bool HeroRig::IsHero() const {
    return ZARN_TLSkillFx::Hero() == figure;
}

const Sim::Unit* HeroRig::SimUnit() const {
    const Sim::Unit* unit = Stage::HeroUnit();
    return unit && IsHero() ? unit : nullptr;
}

bool HeroRig::SimMoving() const {
    const Sim::Unit* unit = SimUnit();
    return unit ? unit->moving : !motion.IsStopped();
}

// A miss is remembered as well, so a node that gets this name later is not found.
Handle<Node> HeroRig::FindT(std::string_view name) const {
    if (!model) {
        return {};
    }
    auto known = bones_.find(name);
    if (known == bones_.end()) {
        known = bones_.emplace(name, model->FindDeep(name)).first;
    }
    return known->second;
}

// `FromFeet` gives metres in the picture, which `M` turns into units of the 2D view.
Vec3 HeroRig::RoomToWorld(Vec3 roomPoint) const {
    return IsAlive() ? card.Feet() + Vec3(room.FromFeet(roomPoint) * M, 0) : Position();
}

std::optional<Vec3> HeroRig::To3DRoom(Vec3 roomPoint) const {
    // A point below the ground counts as lying on it.
    return FxGround::ToFlat(RoomToWorld(roomPoint), std::max(roomPoint.y - RoomGround().y, 0.0f));
}

}  // namespace Orvessa::Keepwright
