/*
 * Shows what happens to a village's buildings: dust at a hit, a collapse, rubble, and smoke from
 * those badly hurt. Places are taken from the building's model, so a building without one is
 * passed over. Hits, collapses and rubble are done in one go, whereas smoke is kept in kvBldSmoke
 * by model: KvBldSmoke starts and stops it as health changes, and DropLostSmoke clears up after
 * models that have gone.
 */
#include "realtime/war/village/building_effects.hpp"

#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/effects/kv_impact_fx.hpp"
#include "realtime/war/village/rubble.hpp"

namespace Orvessa::Keepwright {
namespace {

/// In metres.
float SizeOf(Data::BuildingID id) {
    return id == Data::BuildingID::townhall ? 7.0f : 4.0f;
}

// The place within the scene, levelled. It reads the model without a check, so callers test
// `building.t` first.
Vec3 PlaceOf(const MpScene& scene, const ZARN_KvVillage::Bld& building) {
    return Level(scene.root->ToLocal(building.t->Position()));
}

}  // namespace

WarSpot KvBuildingEffects::SpotOf(const ZARN_KvVillage::Bld& building) const {
    const MpScene& scene = lab_.scene;
    return {.parent = scene.root, .at = scene.WP(PlaceOf(scene, building)), .unit = scene.U()};
}

void KvBuildingEffects::KvBldHitFx(const ZARN_KvVillage::Bld& building) const {
    constexpr float kSight = 70.0f;  // metres
    if (building.t) {
        const Vec3 place = PlaceOf(lab_.scene, building);
        // Without a view the building's own place stands in. The distance is then 0, and the
        // effect is played.
        const Vec3 view = lab_.Find<MpBattlefield>()->ViewPoint().value_or(place);
        if (glm::distance(place, Level(view)) < kSight) {
            ZARN_KvImpactFx::BuildingHit(SpotOf(building), SizeOf(building.id));
        }
    }
}

void KvBuildingEffects::KvBldCollapse(const ZARN_KvVillage::Bld& building) const {
    if (building.t) {
        ZARN_KvImpactFx::BuildingCollapse(SpotOf(building), SizeOf(building.id));
    }
}

void KvBuildingEffects::LeaveRubble(const ZARN_KvVillage::Bld& building, Handle<Node> ruins) const {
    if (building.t) {
        building.t->SetActive(false);
        const Vec3 place = PlaceOf(lab_.scene, building);
        // Derived from the place, so the same building gets the same turn each time. At x = 2 and
        // z = 1 it is 142 + 133 = 275.
        const float yaw = 71.0f * place.x + 133.0f * place.z;  // another for each
        AddRubble(ruins, lab_.scene.G(place), SizeOf(building.id), yaw);
    }
}

void KvBuildingEffects::KvBldSmoke(const ZARN_KvVillage::Bld& building) {
    constexpr int kSmokesTo = 34;  // percent of its health
    constexpr std::size_t kMostSmokes = 16;
    constexpr float kThinsOut = 4.0f;  // seconds
    if (!building.t) {
        return;
    }
    const auto smoke = kvBldSmoke.find(building.t);
    // At 34 percent a building smokes; at 35, or once dead, its smoke ends.
    if (building.dead || building.hp > kSmokesTo) {
        if (smoke != kvBldSmoke.end()) {
            if (smoke->second) {
                smoke->second->Stop();
                // The smoke already in the air gets 4 seconds to thin out, while the entry goes at
                // once and frees its place among the 16.
                smoke->second->GetNode()->DestroyAfter(kThinsOut);
            }
            kvBldSmoke.erase(smoke);
        }
    } else if (smoke == kvBldSmoke.end() && kvBldSmoke.size() < kMostSmokes) {
        Log::Info("[KV] nha boc khoi {} mau {}%", ToString(building.id), building.hp);
        // A building turned away by the limit is not remembered; it gets its smoke at a later
        // call, if a place is free by then.
        kvBldSmoke[building.t] =
            ZARN_KvImpactFx::DamageSmoke(SpotOf(building), SizeOf(building.id));
    }
}

void KvBuildingEffects::DropLostSmoke() {
    std::erase_if(kvBldSmoke, [](const auto& entry) {
        const auto& [model, smoke] = entry;
        // The smoke's node hangs on the scene and not on the model, so it does not go with it and
        // has to be destroyed before its entry is erased.
        if (!model && smoke) {
            smoke->GetNode()->Destroy();
        }
        return !model;
    });
}

}  // namespace Orvessa::Keepwright
