/*
 * Chooses a skill for the hero and sends it as an ordinary cast command. The slots are tried in
 * rising order: each is first filtered by readiness, then aimed and judged by its target mode, and
 * at last handed to `ZarnApply`, which may still refuse it. A flag on the battle keeps such
 * refusals silent, and the frame of the last success, kept in the hero, paces the next cast.
 */
#include "sim/hero/auto_cast.hpp"

#include <algorithm>

#include "sim/damage/statuses.hpp"
#include "sim/hero/aim.hpp"
#include "sim/hero/casting.hpp"
#include "sim/hero/commands.hpp"
#include "sim/hero/self_cast.hpp"
#include "sim/hero/skill_resolution.hpp"
#include "sim/paths/routes.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

using Data::ZarnCmd;
using Data::ZarnHeroSlot;

// After a cast in frame 100, the next automatic one comes in frame 110 at the earliest.
constexpr int kFramesBetweenCasts = 10;

// Shares of full health below which a skill is worth casting.
constexpr float kWorthSharingAHeal = 0.8f;
constexpr float kWorthAGroupHeal = 0.75f;
constexpr float kCritical = 0.4f;
// This one is a share of `zarnResourceMax`, not of health.
constexpr float kLowOnMana = 0.4f;

bool IsBelow(const Unit& unit, float share) {
    return unit.health < share * unit.MaxHealth();
}

/// One that fights back.
bool ZarnImportant(const Building& building) {
    return building.IsZarnMaster() || building.building.damage > 0.0f;
}

// The building at the point itself is not left out, so callers ask for more than 1 when they want
// a second one beside it.
int ZarnCountBuildingsNear(const BattleState& battle, BattleVector2 point, float radius) {
    return static_cast<int>(std::ranges::count_if(battle._buildings, [&](const Building& building) {
        return building.IsStanding() && !building.IsWall() &&
               ZarnPointTo(point, building) <= radius;
    }));
}

int ZarnCountInjuredNear(const BattleState& battle, BattleVector2 point, float radius,
                         float below) {
    return static_cast<int>(std::ranges::count_if(battle._units, [&](const Unit& unit) {
        return CanGainHealth(battle, unit) && IsBelow(unit, below) &&
               unit.position.DistanceTo(point) <= radius;
    }));
}

/// How the hero of a raid fares, as far as one of its skills asks.
class Caster {
public:
    // Keeps references only, so it must not outlive the battle, the hero or the skill. `Plan`
    // makes one for a single question.
    Caster(const BattleState& battle, const Unit& hero, const ZarnHeroSlot& skill)
        : battle_(battle), hero_(hero), skill_(skill) {}

    bool IsBelow(float share) const { return Sim::IsBelow(hero_, share); }
    // The second test keeps a heal from being spent on a hero who cannot gain health now.
    bool IsWorthHealing() const { return IsBelow(kWounded) && CanGainHealth(battle_, hero_); }
    bool IsEngaged() const { return HasTargetWithin(battle_, hero_, CloseRange(hero_) + 1.0f); }

    // A guard counts as up while its timer is above zero, which lets the caster avoid renewing one
    // that still runs.
    bool Has(Guard guard) const {
        switch (guard) {
            case Guard::Revival:
                return hero_.zarnReviveT > 0.0;
            case Guard::Reflection:
                return hero_.zarnAlahanT > 0.0;
            case Guard::Evasion:
                return hero_.zarnEvadeT > 0.0;
            case Guard::Shield:
                return hero_.zarnShieldT > 0.0;
        }
        return false;
    }

    bool IsWorthBuffing() const {
        const auto allies = std::ranges::count_if(battle_._units, [this](const Unit& unit) {
            return &unit != &hero_ && unit.IsAlive() &&
                   unit.position.DistanceTo(hero_.position) <= skill_.allyRadius;
        });
        // Three allies are enough by themselves. One or two count only if the hero's target is
        // also within close range plus 0.5.
        return allies > 2 ||
               (allies >= 1 && HasTargetWithin(battle_, hero_, CloseRange(hero_) + 0.5f));
    }

    // The hero is counted too, so a wounded hero and one wounded ally are enough.
    bool HasInjuredAllies() const {
        return ZarnCountInjuredNear(battle_, hero_.position, HealRadius(skill_), kWorthAGroupHeal) >
               1;
    }

    // Low resource or any one hindrance is enough. With a maximum of 100, the hero is low below
    // 40.
    bool IsSpent() const {
        const bool isHampered =
            hero_.zarnStun > 0.0 || hero_.zarnRoot > 0.0 || hero_.zarnSlow > 0.0;
        return hero_.zarnResource < kLowOnMana * hero_.unit.zarnResourceMax || isHampered;
    }

    // A running move buff rules this out, so a second one is not laid over it.
    bool IsInAHurry() const {
        return hero_.moving && hero_.path && !IsEngaged() && hero_.zarnMoveBuffT <= 0.0;
    }

private:
    const BattleState& battle_;
    const Unit& hero_;
    const ZarnHeroSlot& skill_;
};

/// No skill is wasted on a wall that the hero is not breaking anyway.
int WorthwhileTarget(const BattleState& battle, const Unit& hero, const ZarnHeroSlot& skill) {
    const int target = ZarnPeekTarget(battle, hero, skill);
    // The search offers a wall only when no other building is in reach or when the wall is the
    // hero's own target. The first case is turned down here.
    return target >= 0 && battle._buildings[target].IsWall() && target != hero.target ? -1 : target;
}

// Each of these aims the command, and says whether to send it.

bool PlanBuilding(const BattleState& battle, const Unit& hero, const ZarnHeroSlot& skill,
                  ZarnCmd& command) {
    command.b = WorthwhileTarget(battle, hero, skill);
    if (command.b < 0) {
        return false;
    }
    const Building& target = battle._buildings[command.b];
    // A skill without a radius is worth casting on any target that got this far. One with a radius
    // needs a target that fights back, or at least two buildings within the radius.
    return skill.radius <= 0.0f || ZarnImportant(target) ||
           ZarnCountBuildingsNear(battle, target.worldCenterPosition, skill.radius) > 1;
}

bool PlanAlly(const BattleState& battle, const Unit& hero, const ZarnHeroSlot& skill,
              ZarnCmd& command) {
    // For this mode `b` is an index into the units, not into the buildings.
    command.b = ZarnPeekAlly(battle, hero, skill, kWounded);
    if (command.b < 0) {
        return false;
    }
    const Unit& ally = battle._units[command.b];
    // The hero is healed as soon as he is the one picked. Another unit must be below 0.4, or have
    // company: at half health it is healed only if a second unit below 0.8 stands within the heal
    // radius.
    return &ally == &hero || IsBelow(ally, kCritical) ||
           ZarnCountInjuredNear(battle, ally.position, HealRadius(skill), kWorthSharingAHeal) > 1;
}

bool PlanArea(const BattleState& battle, const Unit& hero, const ZarnHeroSlot& skill,
              ZarnCmd& command) {
    int bestScore = -1;
    bool isWorthIt = false;
    for (const Building& building : battle._buildings) {
        const BattleVector2 centre = building.worldCenterPosition;
        if (!building.IsStanding() || building.IsWall() ||
            !(centre.DistanceTo(hero.position) <= skill.castRange)) {
            continue;
        }
        const int covered = ZarnCountBuildingsNear(battle, centre, skill.radius);
        // Coverage counts double, so fighting back only breaks ties: three quiet buildings score
        // 6, and two around one that fights back score 5.
        const int score = 2 * covered + (ZarnImportant(building) ? 1 : 0);
        if (score > bestScore) {
            bestScore = score;
            isWorthIt = covered > 1 || ZarnImportant(building);
            // The centre goes out in hundredths, as `GroundPointOf` reads it: 12.34 becomes 1234.
            // The command is filled even when the best spot turns out not to be worth it, and the
            // caller then drops it.
            command.gx = RoundToInt(centre.x * 100.0f);
            command.gy = RoundToInt(centre.y * 100.0f);
        }
    }
    return isWorthIt;
}

bool PlanDirection(const BattleState& battle, const Unit& hero, const ZarnHeroSlot& skill,
                   ZarnCmd& command) {
    constexpr float kNoDistance = 0.0001f;
    const int target = WorthwhileTarget(battle, hero, skill);
    if (target < 0) {
        return false;
    }
    const BattleVector2 offset = battle._buildings[target].worldCenterPosition - hero.position;
    // A hero on the very centre of the target has no direction to it, and the division below would
    // be by about zero.
    if (offset.Length() < kNoDistance) {
        return false;
    }
    // An offset of (3, 4) has length 5 and gives (600, 800). The large scale keeps the angle
    // through rounding to whole numbers, and `DirectionOf` brings the length back to 1.
    const BattleVector2 thousandths = offset / offset.Length() * 1000.0f;
    command.dx = RoundToInt(thousandths.x);
    command.dy = RoundToInt(thousandths.y);
    return true;
}

bool Plan(const BattleState& battle, const Unit& hero, const ZarnHeroSlot& skill,
          ZarnCmd& command) {
    switch (skill.targetMode) {
        case Data::ZarnTarget::SELF:
            return IsWorthCastingOnSelf(Caster(battle, hero, skill), skill);
        case Data::ZarnTarget::AUTO_TARGET:
        case Data::ZarnTarget::TARGET_ENEMY:
            return PlanBuilding(battle, hero, skill, command);
        case Data::ZarnTarget::TARGET_ALLY:
            return PlanAlly(battle, hero, skill, command);
    }
    if (IsAimedAtGround(skill.targetMode)) {
        return PlanArea(battle, hero, skill, command);
    }
    // A mode that none of the branches knows gives false and is never cast automatically.
    return IsAimedByDirection(skill.targetMode) && PlanDirection(battle, hero, skill, command);
}

bool IsFreeToCast(const BattleState& battle, const Unit& hero) {
    return !hero.zarnManual && hero.zarnInit && hero.zarnStun <= 0.0 && hero.zarnCastLock <= 0.0 &&
           battle.frameCount - hero.zarnAutoLast >= kFramesBetweenCasts;
}

bool TrySlot(BattleState& battle, int index, int slot) {
    const Unit& hero = battle._units[index];
    const ZarnHeroSlot& skill = hero.unit.zarnSlots[slot];
    // These tests come before the plan because planning scans the battle. The slot must be one
    // that `SlotOf` accepts, as it is used here unchecked.
    if (!hero.zarnAutoOn[slot] || skill.skillId.empty() || !IsOffCooldown(hero, slot) ||
        !CanPayFor(hero, skill)) {
        return false;
    }
    const std::optional<ZarnCmd> command = ZarnAutoPlan(battle, index, slot);
    if (!command) {
        return false;
    }
    // The flag must come down straight after the call. Left up, it would also silence the refusals
    // of the player's own commands.
    battle.zarnAutoEval = true;
    const int verdict = ZarnApply(battle, *command);
    battle.zarnAutoEval = false;
    return verdict == kNotRefused;
}

}  // namespace

std::optional<ZarnCmd> ZarnAutoPlan(const BattleState& battle, int hero, int slot) {
    // Neither index is checked here, so the caller must pass a living hero's index and a slot that
    // exists.
    const Unit& caster = battle._units[hero];
    ZarnCmd command{.type = Data::ZarnCmdType::kCast, .slot = slot};
    return Plan(battle, caster, caster.unit.zarnSlots[slot], command) ? std::optional(command)
                                                                      : std::nullopt;
}

void ZarnAutoCast(BattleState& battle) {
    const int index = battle.ZarnHeroIndex();
    // `Lives` comes first because the index is -1 without a hero, and the second test already
    // reads the unit.
    if (!battle.Lives(index) || !IsFreeToCast(battle, battle._units[index])) {
        return;
    }
    Unit& hero = battle._units[index];
    for (int slot = 0; SlotOf(hero, slot) != nullptr; ++slot) {
        if (TrySlot(battle, index, slot)) {
            ++battle.stats.zarnAutoCasts;
            ++battle.stats.zarnAutoBySlot[slot];
            // Only a successful cast starts the pause. A refused try leaves it alone, and the next
            // slot gets its turn in the same frame.
            hero.zarnAutoLast = battle.frameCount;
            return;
        }
    }
}

}  // namespace Orvessa::Keepwright::Sim
