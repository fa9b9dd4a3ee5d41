/*
 * Carries out the commands sent to the hero and gives a verdict on each. `ZarnApply` finds the
 * hero, one handler per type does the work, and refusals are counted and reported in a single
 * place. Steering, walking and attacking share the hero's path, target, goal and intent, so a new
 * order clears what it replaces before it sets its own. The helpers at the end turn the whole
 * numbers of a command into points, directions and ways.
 */
#include "sim/hero/commands.hpp"

#include <algorithm>

#include "sim/damage/statuses.hpp"
#include "sim/hero/casting.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

constexpr int kMostOrderedHits = 3;

/// Values of `slot` in a developer's status command.
enum DeveloperStatus { kStun = 1, kRoot, kSlow, kDrain, kWound };

// Target and steering are cleared in both directions, so that neither the player nor the automatic
// control carries on with what the other began.
void SwitchMode(BattleState& battle, Unit& hero, bool manual) {
    hero.zarnManual = manual;
    hero.Disengage();
    hero.Steer({});
    ++battle.stats.zarnModeSwitches;
}

// Does nothing for a hero already under manual control. Otherwise each new order would disengage
// him and count as a switch.
void ZarnTakeManual(BattleState& battle, Unit& hero) {
    if (!hero.zarnManual) {
        SwitchMode(battle, hero, true);
    }
}

/// Ends whatever the hero was told before.
void DropOrders(Unit& hero) {
    hero.path.reset();
    hero.target = -1;
    hero.Steer({});
    hero.zarnHasGoal = false;
    hero.zarnIntentB = -1;
}

int Steer(BattleState& battle, Unit& hero, const Data::ZarnCmd& command) {
    // Steering does not take control by itself, unlike an order to walk or attack.
    if (!hero.zarnManual) {
        return HeroRules::ZARN_REJ_NOTMANUAL;
    }
    const std::optional<BattleVector2> direction = DirectionOf(command);
    // A command without a direction stops the steering. It leaves goal and intent in place, so
    // letting go does not cancel an earlier order, while a real direction does.
    hero.Steer(direction.value_or(BattleVector2{}));
    if (direction) {
        hero.zarnHasGoal = false;
        hero.zarnIntentB = -1;
    }
    ++battle.stats.zarnMoveCmds;
    return kNotRefused;
}

int SetControlMode(BattleState& battle, Unit& hero, bool manual) {
    // Asking for the mode that already holds keeps the present orders.
    if (hero.zarnManual != manual) {
        SwitchMode(battle, hero, manual);
        DropOrders(hero);
    }
    return kNotRefused;
}

int SetAutoCast(Unit& hero, const Data::ZarnCmd& command) {
    if (!InRange(command.slot, hero.zarnAutoOn)) {
        return HeroRules::ZARN_REJ_SLOT;
    }
    hero.zarnAutoOn[command.slot] = command.b == 1;
    return kNotRefused;
}

int OrderWalk(BattleState& battle, Unit& hero, const Data::ZarnCmd& command) {
    // The goal is checked before anything changes, so a bad point neither takes control nor drops
    // the old orders.
    const std::optional<BattleVector2> goal = GroundPointOf(command);
    if (!goal) {
        return HeroRules::ZARN_REJ_POSITION;
    }
    ZarnTakeManual(battle, hero);
    DropOrders(hero);
    hero.zarnHasGoal = true;
    hero.zarnGoalX = goal->x;
    hero.zarnGoalY = goal->y;
    // Without a way the list is empty, but the goal still stands and the order is accepted.
    hero.zarnWay = ZarnWayTo(battle, hero, *goal).value_or(std::vector<BattleVector2>());
    ++battle.stats.zarnMoveToCmds;
    return kNotRefused;
}

int OrderAttack(BattleState& battle, Unit& hero, const Data::ZarnCmd& command) {
    if (!battle.Stands(command.b)) {
        return HeroRules::ZARN_REJ_TARGET;
    }
    ZarnTakeManual(battle, hero);
    // In an attack `dx` is a mark, not part of a direction.
    if (command.dx == kForItself) {
        hero.mainTarget = -1;
    }
    // Here `slot` is the number of hits: 5 becomes 3, and 0 or less becomes -1, which means no
    // limit.
    const int hits = command.slot >= 1 ? std::min(command.slot, kMostOrderedHits) : -1;
    if (hero.zarnIntentB == command.b && hero.target == command.b) {
        const bool unlimited = hits == -1 || hero.zarnAtkLeft == -1;
        // Repeating the order on the same target adds hits up to the cap: 2 left and 2 more give
        // 3. If either the old or the new order has no limit, the result has none.
        hero.zarnAtkLeft = unlimited ? -1 : std::min(hero.zarnAtkLeft + hits, kMostOrderedHits);
    } else {
        // This must come before the new intent is set, because it resets the intent to -1.
        DropOrders(hero);
        hero.zarnIntentB = command.b;
        hero.zarnAtkLeft = hits;
    }
    ++battle.stats.zarnAttackCmds;
    return kNotRefused;
}

int LayDeveloperStatus(BattleState& battle, Unit& hero, const Data::ZarnCmd& command) {
    constexpr int kMostFrames = 200;
    constexpr float kWoundedShare = 0.25f;
    if (!battle.switches.zarnDevCommands) {
        return HeroRules::ZARN_REJ_DEV;
    }
    // `b` is a length in frames, held to 0 through 200 before it becomes seconds.
    const auto frames = static_cast<float>(Clamp(command.b, 0, kMostFrames));
    const double seconds = ZarnStatusSec(battle, hero, Data::battleFrameRate * frames);
    switch (command.slot) {
        case kStun:
            // The statuses are assigned, not added to, so a new command can also shorten one.
            hero.zarnStun = seconds;
            break;
        case kRoot:
            hero.zarnRoot = seconds;
            break;
        case kSlow:
            hero.zarnSlow = seconds;
            break;
        case kDrain:
            hero.zarnResource = 0.0f;
            break;
        case kWound:
            // Taking the lower value means that this never heals: with a maximum of 400 the limit
            // is 100, and a hero at 60 stays at 60.
            hero.health = std::min(hero.health, hero.MaxHealth() * kWoundedShare);
            break;
    }
    return kNotRefused;
}

int Dispatch(BattleState& battle, int index, const Data::ZarnCmd& command) {
    Unit& hero = battle._units[index];
    switch (command.type) {
        case Data::ZarnCmdType::kCast:
            return Cast(battle, index, command);
        case Data::ZarnCmdType::kSteer:
            return Steer(battle, hero, command);
        case Data::ZarnCmdType::kControlMode:
            return SetControlMode(battle, hero, command.slot == 1);
        case Data::ZarnCmdType::kAutoCast:
            return SetAutoCast(hero, command);
        case Data::ZarnCmdType::kWalkTo:
            return OrderWalk(battle, hero, command);
        case Data::ZarnCmdType::kAttack:
            return OrderAttack(battle, hero, command);
        case Data::ZarnCmdType::kDeveloperStatus:
            return LayDeveloperStatus(battle, hero, command);
        default:
            return HeroRules::ZARN_REJ_TYPE;
    }
}

/// Whether `slot` means something else than a skill slot in this type of command.
bool HasNoSkillSlot(int type) {
    using namespace Data::ZarnCmdType;
    // Without this, a refused attack for 3 hits would be reported as a refusal of skill slot 3.
    // The control mode is not listed, as its handler never refuses.
    return type == kSteer || type == kWalkTo || type == kAttack || type == kDeveloperStatus;
}

/// The automatic caster's tries fail in silence.
void ZarnReject(BattleState& battle, int slot, int reason) {
    if (battle.zarnAutoEval) {
        return;
    }
    // The reason is used as an index into the names, so it must be a real refusal and not
    // `kNotRefused`.
    ++battle.stats.zarnRejects[std::string(HeroRules::ZARN_REJ_NAME[reason])];
    Raise(battle.callbacks.zarnCastCallback, slot, CastPhase::kRefused, reason, BattleVector2{},
          BattleVector2{}, -1);
}

}  // namespace

int ZarnApply(BattleState& battle, const Data::ZarnCmd& command) {
    const int hero = battle.ZarnHeroIndex();
    if (!battle.Lives(hero)) {
        ZarnReject(battle, command.slot, HeroRules::ZARN_REJ_NOHERO);
        return HeroRules::ZARN_REJ_NOHERO;
    }
    const int verdict = Dispatch(battle, hero, command);
    if (verdict != kNotRefused) {
        ZarnReject(battle, HasNoSkillSlot(command.type) ? -1 : command.slot, verdict);
    }
    return verdict;
}

std::optional<BattleVector2> GroundPointOf(const Data::ZarnCmd& command) {
    constexpr float kEdge = kCell * kBattleGridSize;
    const BattleVector2 point = BattleVector2::Of(command.gx, command.gy) / 100.0f;
    // The edges themselves count as inside.
    const bool isInside =
        point.x >= 0.0f && point.y >= 0.0f && point.x <= kEdge && point.y <= kEdge;
    return isInside ? std::optional(point) : std::nullopt;
}

std::optional<BattleVector2> DirectionOf(const Data::ZarnCmd& command) {
    const BattleVector2 vector = BattleVector2::Of(command.dx, command.dy);
    const float length = vector.Length();
    // The components are whole numbers, so only (0, 0) is shorter than 1, and it must not be
    // divided by. (3, 4) gives (0.6, 0.8).
    return length >= 1.0f ? std::optional(vector / length) : std::nullopt;
}

std::optional<std::vector<BattleVector2>> ZarnWayTo(BattleState& battle, const Unit& unit,
                                                    BattleVector2 goal) {
    // The search is given the goal first and the unit's cell second, and the loop below reads its
    // points from back to front.
    const std::optional<Path> path =
        Path::Create(battle.terrain.search, WorldToGridPosition(goal), unit.Cell());
    if (!path || path->points.size() < 2) {
        return std::nullopt;
    }
    std::vector<BattleVector2> way;
    // Both ends are left out: five points give those at 3, 2 and 1. Two points give an empty way,
    // which is still a success, unlike no path at all.
    for (int index = Count(path->points) - 2; index >= 1; --index) {
        way.push_back(GridToWorldPosition(path->points[index]));
    }
    return way;
}

}  // namespace Orvessa::Keepwright::Sim
