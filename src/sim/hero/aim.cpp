/*
 * Turns a reach and the present state of the battle into the index of a building or a unit, or -1
 * when nothing fits. Both choices of a building rest on one scan, which runs a second time with
 * walls only if the first run found nothing. Nothing here writes to the battle, so a plan and the
 * cast that follows it get the same answer as long as the state has not changed between them.
 */
#include "sim/hero/aim.hpp"

#include <algorithm>

#include "sim/damage/statuses.hpp"
#include "sim/paths/routes.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

int NearestAmong(const BattleState& battle, BattleVector2 point, float maxReach, bool withWalls) {
    int nearest = -1;
    float shortest = 0.0f;
    for (int index = 0; index < Count(battle._buildings); ++index) {
        const Building& building = battle._buildings[index];
        if (!building.IsStanding() || (building.IsWall() && !withWalls)) {
            continue;
        }
        const float reach = ZarnPointTo(point, building);
        // The test for -1 lets the first building in reach win although `shortest` starts at 0. On
        // a tie the lower index stays, since only a strictly shorter reach replaces it.
        if (reach <= maxReach && (nearest < 0 || reach < shortest)) {
            nearest = index;
            shortest = reach;
        }
    }
    return nearest;
}

}  // namespace

const Data::ZarnHeroSlot* SlotOf(const Unit& hero, int slot) {
    return slot < kHeroSlots && InRange(slot, hero.unit.zarnSlots) ? &hero.unit.zarnSlots[slot]
                                                                   : nullptr;
}

bool HasTargetWithin(const BattleState& battle, const Unit& unit, float reach) {
    return battle.Stands(unit.target) && ZarnReachTo(unit, battle._buildings[unit.target]) <= reach;
}

int ZarnNearest(const BattleState& battle, BattleVector2 point, float maxReach,
                bool preferNonWall) {
    // With a reach of 5, a tower 4 away is taken before a wall 1 away.
    const int preferred = preferNonWall ? NearestAmong(battle, point, maxReach, false) : -1;
    return preferred >= 0 ? preferred : NearestAmong(battle, point, maxReach, true);
}

int ZarnPeekTarget(const BattleState& battle, const Unit& hero, const Data::ZarnHeroSlot& skill) {
    // A skill aimed by direction reaches as far as its line, and its `castRange` plays no part in
    // the choice.
    const float reach = IsAimedByDirection(skill.targetMode) ? skill.lineLength : skill.castRange;
    return HasTargetWithin(battle, hero, reach) ? hero.target
                                                : ZarnNearest(battle, hero.position, reach, true);
}

int ZarnPeekAlly(const BattleState& battle, const Unit& hero, const Data::ZarnHeroSlot& skill,
                 float below) {
    int worst = -1;
    // Starting at `below` makes the limit and the search for the minimum one test. With 0.8, units
    // at 0.9, 0.6 and 0.5 give the last, and a unit at exactly 0.8 is passed over.
    float lowest = below;
    for (int index = 0; index < Count(battle._units); ++index) {
        const Unit& unit = battle._units[index];
        const bool isInRange = unit.position.DistanceTo(hero.position) <= skill.castRange;
        if (CanGainHealth(battle, unit) && isInRange && unit.health / unit.MaxHealth() < lowest) {
            worst = index;
            lowest = unit.health / unit.MaxHealth();
        }
    }
    return worst;
}

float ZarnCooldownLeft(const BattleState& battle, int slot) {
    const int index = battle.ZarnHeroIndex();
    if (index < 0) {
        return 0.0f;
    }
    const Unit& hero = battle._units[index];
    const Data::ZarnHeroSlot* skill = SlotOf(hero, slot);
    if (skill == nullptr || !hero.zarnInit) {
        return 0.0f;
    }
    // The slot's timer counts up from the last cast: a cooldown of 8 with the timer at 5.5 leaves
    // 2.5.
    return static_cast<float>(std::max(0.0, skill->cooldown - hero.zarnSlotTimer[slot]));
}

bool SkillLine::Reaches(const Building& building, const Data::ZarnHeroSlot& skill) const {
    const int side =
        building.IsZarnMaster() ? 1 : std::min(building.building.columns, building.building.rows);
    // The shorter side sets the size. A building of 3 by 2 has a half of 1, so a line of length 6
    // and width 2 accepts `along` from -1 to 7 and `across` up to 2.
    const float half = static_cast<float>(side) * 0.5f;
    const BattleVector2 offset = building.worldCenterPosition - from;
    const float along = offset.Along(direction);
    return along >= -half && along <= half + skill.lineLength &&
           offset.Across(direction) <= half + skill.lineWidth * 0.5f;
}

}  // namespace Orvessa::Keepwright::Sim
