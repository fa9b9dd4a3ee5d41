/*
 * Turns the health bytes told for a village into the state of its buildings and into bursts,
 * rubble and smoke. `Take` pairs bytes and buildings by position, updates each building, and only
 * then checks whether the loss of the town hall brings down the rest. `Restore` sets the same
 * state on a newly built village, but without bursts or collapses. Smoke is remembered by model
 * across all villages that share the effects object, so `Forget` has to clear out entries whose
 * models are gone.
 */
#include "realtime/war/land/village_damage.hpp"

#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "realtime/war/effects/kv_impact_fx.hpp"
#include "realtime/war/war.hpp"

namespace Orvessa::Keepwright {
namespace {

/// In metres.
float SizeOf(Data::BuildingID id) {
    return id == Data::BuildingID::townhall ? 7.0f : 4.0f;
}

// The building must have a model, since its handle is followed here; the effects check that before
// they ask for a place or a spot.
Vec3 PlaceOf(const MpScene& scene, const ZARN_KvVillage::Bld& building) {
    return Level(scene.root->ToLocal(building.t->Position()));
}

bool HasLostHall(const WarVillage& village) {
    return std::ranges::any_of(village.blds, [](const ZARN_KvVillage::Bld& building) {
        return building.id == Data::BuildingID::townhall && building.dead;
    });
}

}  // namespace

WarSpot KvBuildingEffects::SpotOf(const ZARN_KvVillage::Bld& building) const {
    const MpScene& scene = lab_.scene;
    return {.parent = scene.root,
            .at = scene.WP(PlaceOf(scene, building)),
            .unit = scene.U(),
            .land = lab_.Find<MpWar>()->land.kvG.get()};
}

void KvBuildingEffects::KvBldHitFx(const ZARN_KvVillage::Bld& building) const {
    constexpr float kSight = 70.0f;  // metres
    if (building.t) {
        const Vec3 place = PlaceOf(lab_.scene, building);
        // With no view point the building's own place stands in, so the distance is zero and the
        // effect is shown.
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
        constexpr float kLarger = 1.6f;
        building.t->SetActive(false);
        const Vec3 place = PlaceOf(lab_.scene, building);
        // The turn is worked out from the place and not drawn at random, so a village that is
        // built anew gets its rubble lying the same way.
        const Handle<Node> rubble =
            MpKit::Kit(ruins, {.path = "ZARN_W3DKIT/P_ROCKS",
                               .texture = "ZARN_W3DKIT/P_ROCKS_01_0",
                               .height = 0.8f,
                               .at = lab_.scene.G(place),
                               .yaw = 71.0f * place.x + 133.0f * place.z});  // another for each
        if (rubble) {
            rubble->SetLocalScale(rubble->LocalScale() * kLarger);
        }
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
    // At 34 % a building smokes, at 35 % it does not. Calling this again with unchanged health
    // changes nothing, except that a building turned away at the limit of sixteen gets its smoke
    // once there is room.
    if (building.dead || building.hp > kSmokesTo) {
        if (smoke != kvBldSmoke.end()) {
            if (smoke->second) {
                // Emission stops first and the node goes four seconds later, so the smoke already
                // in the air can thin out.
                smoke->second->Stop();
                smoke->second->GetNode()->DestroyAfter(kThinsOut);
            }
            kvBldSmoke.erase(smoke);
        }
    } else if (smoke == kvBldSmoke.end() && kvBldSmoke.size() < kMostSmokes) {
        Log::Info("[KV] nha boc khoi {} mau {}%", ToString(building.id), building.hp);
        kvBldSmoke[building.t] =
            ZARN_KvImpactFx::DamageSmoke(SpotOf(building), SizeOf(building.id));
    }
}

void KvBuildingEffects::DropLostSmoke() {
    // `KvBldSmoke` returns early for a lost model and cannot end its smoke. Such entries would
    // otherwise stay and count towards the limit.
    std::erase_if(kvBldSmoke, [](const auto& entry) {
        const auto& [model, smoke] = entry;
        if (!model && smoke) {
            smoke->GetNode()->Destroy();
        }
        return !model;
    });
}

void KvVillageDamage::Take(int plot, WarVillage& village) {
    // Bytes and buildings match only by position, so with differing counts health would land on
    // the wrong buildings.
    if (!village.isBuilt || village.blds.size() != village.healthTold.size()) {
        return;
    }
    for (int i = 0; i < Count(village.blds); ++i) {
        TakeHealth(village, village.blds[i], village.healthTold[i]);
    }
    KvVillageFall(plot, village);
}

void KvVillageDamage::TakeHealth(const WarVillage& village, ZARN_KvVillage::Bld& building,
                                 std::uint8_t told) {
    constexpr float kLooksHit = 1.5f;  // seconds
    constexpr float kQuiet = 0.5f;     // from one burst to the next
    const float now = Time::Unscaled();
    // The byte is compared whole with `kDestroyed` before its hit bit is read; otherwise it is a
    // percentage with `kJustHit` as a flag on top.
    const bool isGone = told == WarBuildingsTail::kDestroyed;
    building.hp = isGone ? 0 : told & ~WarBuildingsTail::kJustHit;
    if (!isGone && (told & WarBuildingsTail::kJustHit) != 0) {
        // `hitT` holds the end of the time for which the building looks hit, so the last told hit
        // is 1.5 s before it. A hit at 10.0 stores 11.5, and a burst is then possible only after
        // 10.5.
        if (now > building.hitT - kLooksHit + kQuiet) {
            effects_.KvBldHitFx(building);
        }
        building.hitT = now + kLooksHit;
    }
    // The exchange lets the collapse and the rubble come once, however often the same byte is
    // told.
    if (isGone && !std::exchange(building.dead, true)) {
        effects_.KvBldCollapse(building);
        effects_.LeaveRubble(building, village.ruins);
    }
    // Comes last because it reads the new `hp` and `dead`, and so ends the smoke of a building
    // that has just been lost.
    effects_.KvBldSmoke(building);
}

void KvVillageDamage::KvVillageFall(int plot, WarVillage& village) {
    constexpr int kMostCollapses = 6;
    if (village.kvFallen || !HasLostHall(village)) {
        return;
    }
    village.kvFallen = true;
    int collapsed = 0;
    for (ZARN_KvVillage::Bld& building : village.blds) {
        // Buildings already dead have had their collapse and are passed over. Of the others the
        // first six collapse and leave rubble; the rest vanish with the base.
        if (!std::exchange(building.dead, true)) {
            building.hp = 0;
            if (collapsed++ < kMostCollapses) {
                effects_.KvBldCollapse(building);
                effects_.LeaveRubble(building, village.ruins);
            }
            // Smoke is placed by a spot whose parent is the scene's root, so it is ended for each
            // building and not left to the hiding of the base.
            effects_.KvBldSmoke(building);
        }
    }
    village.base->SetActive(false);  // its walls, too
    Log::Info("[KV] lang {} sap: an toan bo", plot);
}

void KvVillageDamage::Restore(WarVillage& village) {
    for (const int wall : village.kvWallDown) {
        village.walls.Fall(wall);
    }
    if (village.healthTold.size() == village.blds.size()) {
        for (int i = 0; i < Count(village.blds); ++i) {
            ZARN_KvVillage::Bld& building = village.blds[i];
            building.dead = village.healthTold[i] == WarBuildingsTail::kDestroyed;
            building.hp = building.dead ? 0 : village.healthTold[i] & ~WarBuildingsTail::kJustHit;
            if (building.dead) {
                effects_.LeaveRubble(building, village.ruins);
            }
            effects_.KvBldSmoke(building);
        }
    }
    // Setting the flag here keeps the next `Take` from playing the fall of a village whose hall
    // was lost before it was built.
    village.kvFallen = HasLostHall(village);
    village.base->SetActive(!village.kvFallen);
}

}  // namespace Orvessa::Keepwright
