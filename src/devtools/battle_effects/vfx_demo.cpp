/*
 * Replays a chosen skill effect in battle so that it can be watched at length. `Ensure` sets up a
 * single component when a hero takes the field, and later calls hand that one the new hero. From
 * then on `Update` picks the nearest active building every three seconds of game time and plays
 * the effect at it.
 */
#include "devtools/battle_effects/vfx_demo.hpp"

#include "core/log.hpp"
#include "effects/vfx.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The id of the effect's profile.
constexpr TextOption PlayedEffect{"-zarnvfxdemo"};

/// The first of those that are equally near.
Handle<Node> NearestBuilding(Vec3 place) {
    Handle<Node> nearest;
    float best = 1e9f;
    for (const Stage::BattlePiece& building : Stage::Buildings()) {
        // The node is tested first, since an entry without one has no position to measure.
        if (!building.node || !building.node->ActiveInHierarchy()) {
            continue;
        }
        const float distance = glm::distance(building.node->Position(), place);
        if (distance < best) {
            best = distance;
            nearest = building.node;
        }
    }
    return nearest;
}

}  // namespace

void ZARN_VfxDemo::Ensure(Handle<Node> hero) {
    const std::string id = PlayedEffect();
    // Outside of a test run, or without an effect id, no component is created and an existing one
    // keeps its hero.
    if (id.empty() || !hero || !ZARN_Device::TestMode()) {
        return;
    }
    if (!inst) {
        inst = Node::Create("~ZARN_VfxDemo")->Add<ZARN_VfxDemo>();
    }
    inst->hero_ = hero;
    inst->id = id;
}

void ZARN_VfxDemo::Update() {
    constexpr float kPeriod = 3;
    if (!hero_ || !Stage::IsShowing(Stage::View::Battle) || Time::Now() < next) {
        return;
    }
    // Set before the search, so that a battle without an active building is searched again after
    // three seconds and not in every frame.
    next = Time::Now() + kPeriod;
    const Handle<Node> building = NearestBuilding(hero_->Position());
    if (!building) {
        return;
    }
    // The host is kept because it serves twice, as the target and for the point at its feet.
    const Handle<ZARN_VfxHost> target = ZARN_VfxHost::Of(building);
    ZARN_Vfx::PlaySkill(id, {.caster = ZARN_VfxHost::Of(hero_),
                             .target = target,
                             .at = target->Feet(),
                             .flight = -1,
                             .scale = 1.3f,
                             .castTime = 0.3f});
    Log::Info("[ZARN_VFXDEMO] {} -> {}", id, building->Name());
}

}  // namespace Orvessa::Keepwright
