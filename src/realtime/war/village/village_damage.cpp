/*
 * Turns the health bytes that the server tells into the state of a village's buildings, and starts
 * the effects that belong to a change. Take is for news of a village that stands; Restore brings a
 * newly built one to the told state without bursts or collapses. Both match healthTold to blds by
 * index, so nothing is read when the lengths differ. A dead town hall brings down the whole
 * village.
 */
#include "realtime/war/village/village_damage.hpp"

#include "core/log.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

bool HasLostHall(const WarVillage& village) {
    return std::ranges::any_of(village.blds, [](const ZARN_KvVillage::Bld& building) {
        return building.id == Data::BuildingID::townhall && building.dead;
    });
}

}  // namespace

void KvVillageDamage::Take(int plot, WarVillage& village) {
    if (!village.isBuilt || village.blds.size() != village.healthTold.size()) {
        return;
    }
    for (int i = 0; i < Count(village.blds); ++i) {
        TakeHealth(village, village.blds[i], village.healthTold[i]);
    }
    // Comes after all the bytes, since it looks for a dead hall among the buildings.
    KvVillageFall(plot, village);
}

void KvVillageDamage::TakeHealth(const WarVillage& village, ZARN_KvVillage::Bld& building,
                                 std::uint8_t told) {
    constexpr float kLooksHit = 1.5f;  // seconds
    constexpr float kQuiet = 0.5f;     // from one burst to the next
    const float now = Time::Unscaled();
    const bool isGone = told == WarBuildingsTail::kDestroyed;
    // The byte is compared whole with kDestroyed before the hit bit is looked at, so a destroyed
    // building never counts as just hit.
    building.hp = isGone ? 0 : told & ~WarBuildingsTail::kJustHit;
    if (!isGone && (told & WarBuildingsTail::kJustHit) != 0) {
        // hitT is 1.5 s after the last hit, so this asks whether 0.5 s have passed since. A hit at
        // 10.0 sets 11.5, and the next burst needs a time after 10.5. Hits in between move the
        // mark on without a burst.
        if (now > building.hitT - kLooksHit + kQuiet) {
            effects_.KvBldHitFx(building);
        }
        building.hitT = now + kLooksHit;
    }
    // The exchange lets the collapse and the rubble come once, however often kDestroyed is told.
    if (isGone && !std::exchange(building.dead, true)) {
        effects_.KvBldCollapse(building);
        effects_.LeaveRubble(building, village.ruins);
    }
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
        if (!std::exchange(building.dead, true)) {
            building.hp = 0;
            // Only the first six collapse with effects; the others still turn to rubble. Those
            // that were dead before are passed over, as they have theirs.
            if (collapsed++ < kMostCollapses) {
                effects_.KvBldCollapse(building);
            }
            effects_.LeaveRubble(building, village.ruins);
            effects_.KvBldSmoke(building);
        }
    }
    village.base->SetActive(false);  // its walls, too
    Log::Info("[KV] lang {} sap: an toan bo", plot);
}

// The walls and ruins are brought up to date first, then kvFallen is worked out from the
// buildings. Setting it here keeps the next Take from playing the fall of a village whose hall was
// already lost.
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
    village.kvFallen = HasLostHall(village);
    village.base->SetActive(!village.kvFallen);
}

}  // namespace Orvessa::Keepwright
