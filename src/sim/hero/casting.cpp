/*
 * Checks a cast command, aims it, and then charges the hero and queues the cast for a later frame.
 * The three steps run in that order and the first refusal ends them. Only the last step writes to
 * the hero or the battle, so a refused cast costs nothing. The skill's effect is not applied here:
 * the queued entry carries the aim and the frame in which it is due.
 */
#include "sim/hero/casting.hpp"

#include <algorithm>

#include "data/release_table.hpp"
#include "sim/damage/statuses.hpp"
#include "sim/hero/aim.hpp"
#include "sim/hero/commands.hpp"
#include "sim/hero/movement.hpp"
#include "sim/paths/routes.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

using Data::ZarnCmd;
using Data::ZarnHeroSlot;

// The order decides which reason the player sees: a stunned hero without resource is reported as
// controlled.
int CheckReadiness(const Unit& hero, int slot) {
    if (hero.zarnStun > 0.0) {
        return HeroRules::ZARN_REJ_CONTROLLED;
    }
    if (hero.zarnCastLock > 0.0) {
        return HeroRules::ZARN_REJ_CASTING;
    }
    if (!IsOffCooldown(hero, slot)) {
        return HeroRules::ZARN_REJ_COOLDOWN;
    }
    return CanPayFor(hero, hero.unit.zarnSlots[slot]) ? kNotRefused : HeroRules::ZARN_REJ_RESOURCE;
}

/// Fills in where a cast goes, by its target mode. Each way of aiming gives a verdict.
struct Aiming {
    const BattleState& battle;
    const Unit& hero;
    const ZarnHeroSlot& skill;
    const ZarnCmd& command;
    // The one thing that aiming changes. It belongs to the caller, who throws it away on a
    // refusal.
    ZarnPending& cast;

    int Aim() const {
        switch (skill.targetMode) {
            case Data::ZarnTarget::SELF:
                return kNotRefused;
            case Data::ZarnTarget::AUTO_TARGET:
                return AtNearest();
            case Data::ZarnTarget::TARGET_ENEMY:
                return AtBuilding(command.b);
            case Data::ZarnTarget::TARGET_ALLY:
                return AtAlly();
        }
        if (IsAimedAtGround(skill.targetMode)) {
            return AtGround();
        }
        return IsAimedByDirection(skill.targetMode) ? InDirection() : HeroRules::ZARN_REJ_TARGET;
    }

    int AtBuilding(int index) const {
        if (!battle.Stands(index)) {
            return HeroRules::ZARN_REJ_TARGET;
        }
        const Building& building = battle._buildings[index];
        // Approval by the server waives the range but not the standing building, so a cast at a
        // ruin is still refused.
        if (!command.srvOk && ZarnReachTo(hero, building) > skill.castRange) {
            return HeroRules::ZARN_REJ_RANGE;
        }
        cast.building = index;
        cast.point = building.worldCenterPosition;
        return kNotRefused;
    }

    int AtNearest() const {
        constexpr float kAnywhere = 9999.0f;
        // An approved cast with nothing in range takes the nearest building anywhere, so that it
        // is not lost when positions differ a little. In other cases -1 goes on to `AtBuilding`,
        // which refuses it.
        const int inRange = ZarnPeekTarget(battle, hero, skill);
        return AtBuilding(inRange < 0 && command.srvOk
                              ? ZarnNearest(battle, hero.position, kAnywhere, true)
                              : inRange);
    }

    int AtAlly() const {
        const bool mayBeChosen =
            InRange(command.b, battle._units) && CanGainHealth(battle, battle._units[command.b]) &&
            battle._units[command.b].position.DistanceTo(hero.position) <= skill.castRange;
        // An ally who is unfit or too far is replaced, not refused. The limit of 1.0 admits any
        // unit that is not at full health, so the refusal below means that nobody in range can use
        // the heal.
        cast.ally = mayBeChosen ? command.b : ZarnPeekAlly(battle, hero, skill, 1.0f);
        if (cast.ally < 0) {
            return HeroRules::ZARN_REJ_TARGET;
        }
        cast.point = battle._units[cast.ally].position;
        return kNotRefused;
    }

    int AtGround() const {
        // The point travels in hundredths of a cell.
        constexpr float kRangeSlack = 0.01f;
        const std::optional<BattleVector2> point = GroundPointOf(command);
        if (!point) {
            return HeroRules::ZARN_REJ_POSITION;
        }
        // Rounding to hundredths moves a point by up to 0.005 on each axis, about 0.007 in all.
        // The slack covers this for a point chosen exactly at the range.
        if (!command.srvOk && hero.position.DistanceTo(*point) > skill.castRange + kRangeSlack) {
            return HeroRules::ZARN_REJ_RANGE;
        }
        cast.point = *point;
        return kNotRefused;
    }

    int InDirection() const {
        const std::optional<BattleVector2> direction = DirectionOf(command);
        if (!direction) {
            return HeroRules::ZARN_REJ_VECTOR;
        }
        cast.dir = *direction;
        // The point is the far end of the line, which is also where a dash is sent.
        cast.point = hero.position + cast.dir * skill.lineLength;
        return kNotRefused;
    }
};

/// Only a dash that may be cast on the move leaves the hero unrooted.
void HoldBody(BattleState& battle, Unit& hero, const ZarnHeroSlot& skill) {
    const bool dashes = skill.dashCells > 0.0f;
    if (!(skill.castWhileMoving && dashes)) {
        // A dash that gets here is held for its cast time only. With a cast time of 0.3 and a root
        // of 0.5, another skill locks for 0.5 and a dash for 0.3.
        const float root = dashes ? 0.0f : ZarnSkillRoot(battle.switches, skill.skillId);
        Prolong(hero.zarnCastLock, std::max(skill.castTime, root));
        hero.moving = false;
        ++battle.stats.zarnRootSet;
    }
    // The body lock is separate from the cast lock, and holds even for a dash cast on the move.
    if (skill.bodyLock > 0.0f) {
        Prolong(hero.zarnBodyLock, skill.bodyLock);
        hero.moving = false;
        if (hero.path) {
            hero.Disengage();
            ++battle.stats.zarnBodyLockRetargets;
        }
    }
}

// Takes its own copy of the cast, because the hit frame is filled in before it is queued.
void Accept(BattleState& battle, ZarnPending cast, const ZarnHeroSlot& skill) {
    Unit& hero = battle._units[cast.hero];
    hero.zarnSlotTimer[cast.slot] = 0.0;
    // The cost can exceed what is left, as `CanPayFor` allows a tiny shortfall and an approved
    // cast is not asked at all. The floor keeps the resource from going negative.
    hero.zarnResource = std::max(0.0f, hero.zarnResource - skill.cost);
    HoldBody(battle, hero, skill);
    if (skill.dashCells > 0.0f) {
        ZarnStartDash(battle, hero, cast.point, skill);
    }

    const double frames = std::max(1, RoundToInt(skill.castTime / Data::battleFrameRate));
    // Even an instant skill waits: accepted in frame 100, it is due in frame 102. One of 6 frames
    // is due in 107.
    cast.hitFrame = ToInt(battle.frameCount + frames + 1.0);
    battle.zarnPending.push_back(cast);
    ++battle.stats.zarnCastOk;
    ++battle.stats.zarnCastsBySlot[cast.slot];
    ReportCast(battle, cast, CastPhase::kAccepted, 0, cast.building);
}

}  // namespace

int Cast(BattleState& battle, int hero, const ZarnCmd& command) {
    const Unit& caster = battle._units[hero];
    const ZarnHeroSlot* skill = SlotOf(caster, command.slot);
    if (skill == nullptr || skill->skillId.empty()) {
        return HeroRules::ZARN_REJ_SLOT;
    }
    // Origin and point both start at the hero, and a cast on oneself keeps them so, since its
    // aiming fills in nothing.
    ZarnPending cast{.hero = hero,
                     .slot = command.slot,
                     .mode = skill->targetMode,
                     .origin = caster.position,
                     .point = caster.position};
    int verdict = command.srvOk ? kNotRefused : CheckReadiness(caster, command.slot);
    if (verdict == kNotRefused) {
        verdict = Aiming{battle, caster, *skill, command, cast}.Aim();
    }
    if (verdict == kNotRefused) {
        Accept(battle, cast, *skill);
    }
    return verdict;
}

float ZarnSkillRoot(const Switches& switches, std::string_view skillId) {
    const float release = switches.ZARN_MOVE_LOCK ? ZarnReleaseTable::Get(skillId) : 0.0f;
    // A release of 0, which is also what the switch gives when off, means the fixed root. A longer
    // release roots for its own length plus the time after it.
    return release > 0.0f ? release + HeroRules::ZARN_SKILL_POST : HeroRules::ZARN_SKILL_ROOT;
}

void ReportCast(const BattleState& battle, const ZarnPending& cast, int phase, int reason,
                int building) {
    // One argument carries either a direction or a point, so the receiver has to know the skill's
    // mode to read it.
    const bool givesDirection = IsAimedByDirection(cast.mode) && phase != CastPhase::kRefused;
    Raise(battle.callbacks.zarnCastCallback, cast.slot, phase, reason, cast.origin,
          givesDirection ? cast.dir : cast.point, building);
}

bool IsOffCooldown(const Unit& hero, int slot) {
    constexpr double kSlack = 0.000001;
    // The slack absorbs rounding in the timer: 7.9999999 passes for a cooldown of 8.
    return hero.zarnSlotTimer[slot] + kSlack >= hero.unit.zarnSlots[slot].cooldown;
}

bool CanPayFor(const Unit& hero, const ZarnHeroSlot& skill) {
    constexpr float kSlack = 0.0001f;
    return hero.zarnResource + kSlack >= skill.cost;
}

}  // namespace Orvessa::Keepwright::Sim
