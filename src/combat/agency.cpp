/*
 * Turns the player's pointing into commands for the battle, counts them as decisions and keeps a
 * latency log. Tick drives it frame by frame: it binds the state to the current battle, follows a
 * walk to a wall, then reads a right click as a walk or an attack. Attack strikes directly or, for
 * a wall out of reach, leaves a plan in approach_ that later ticks carry out or drop. orderFrame_
 * keeps those ticks from judging the hero before his order has run. The idle reminder reads the
 * same counters, and the intent log passes attacks on to Attack.
 */
#include "combat/agency.hpp"

#include <array>

#include "combat/agency_marker.hpp"
#include "combat/controls/hero_link.hpp"
#include "combat/controls/picking.hpp"
#include "combat/controls/steering.hpp"
#include "combat/touch/touch_options.hpp"
#include "core/clock.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/input/input.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "sim/hero/auto_cast.hpp"
#include "sim/hero/commands.hpp"
#include "sim/paths/routes.hpp"
#include "stage/raid.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The player steers the hero; otherwise the hero fights by itself.
constexpr OnWhenOne PlayerSteers{"-zarnagency"};

/// An attack order says how many blows it is for.
constexpr OnUnlessZero CountsBlows{"-zarnatkcount"};

bool AwaitsOrders(const Sim::Unit& hero) {
    // A negative target or zarnIntentB stands for none. A hero still held by a cast is busy, not
    // waiting.
    return hero.zarnManual && !hero.moving && hero.target < 0 && hero.zarnIntentB < 0 &&
           !hero.zarnHasGoal && hero.zarnCastLock <= 0;
}

bool IsWalkingTo(const Sim::Unit& hero, const Data::ZarnCmd& walk) {
    constexpr float kRounding = 0.01f;
    // The command holds the goal in hundredths: a gx of 1234 is 12.34 on the field. The tolerance
    // absorbs the rounding.
    const Vec2 goal = Vec2(walk.gx, walk.gy) / 100.0f;
    return hero.zarnHasGoal && Distance(goal, {hero.zarnGoalX, hero.zarnGoalY}) < kRounding;
}

/// The hero leaves a wall at once when the building has fallen for which he last broke through one.
bool WouldLeave(const Battle& sim, int building) {
    const int hero = sim.ZarnHeroIndex();
    const int purpose = hero >= 0 ? sim._units[hero].mainTarget : -1;
    return sim.Stands(building) && sim._buildings[building].IsWall() && purpose >= 0 &&
           !sim.Stands(purpose);
}

}  // namespace

ZARN_Agency::Decisions ZARN_Agency::decisions;

bool ZARN_Agency::On() {
    return PlayerSteers() || Combat::MOB();
}

bool ZARN_Agency::InputIsReal() {
    return !ZARN_Device::TestMode() || TestRun::Phase().empty();
}

void ZARN_Agency::Tick(const std::shared_ptr<Battle>& sim, const Sim::Unit& hero, bool realInput,
                       bool aiming) {
    if (!On()) {
        return;
    }
    // Must come first: an orderFrame_ from the last battle would otherwise be compared with this
    // battle's frameCount.
    Follow(sim);
    // Before the order has run, the hero still shows his old state, and the new approach would be
    // taken for one that was overruled or has ended.
    if (HasOrderArrived(*sim)) {
        FollowApproach(*sim, hero);
    }
    // Asked again because FollowApproach may just have struck, which moves orderFrame_ on and
    // keeps the marker. During an approach the hero has no intent yet, but the wall is still his
    // target.
    if (hero.zarnIntentB < 0 && HasOrderArrived(*sim) && !approach_) {
        ZARN_AgencyMarker::ClearTarget();
    }
    ZARN_AgencyMarker::HeroRing(Combat::BattleToWorld(Combat::ToVec(hero.position)),
                                hero.zarnManual);

    if (!aiming && realInput && Input::Pressed(MouseButton::Right) && Camera::Main()) {
        const Vec2 point = Combat::ScreenToBattle(Input::MousePosition());
        const int seen = Combat::ScreenPick(*sim, Input::MousePosition());
        // A wall hides ground to which he can go.
        const bool isMeant = Combat::TakesTap(*sim, seen, Combat::Walls::Ignored);
        if (const int building = isMeant ? seen : Combat::GroundPick(*sim, point); building >= 0) {
            Attack(building, 0);
        } else {
            MoveTo(point);
        }
    }
}

void ZARN_Agency::Follow(const std::shared_ptr<Battle>& sim) {
    // An expired battle locks to null and so differs from the new one. The weak pointer keeps no
    // finished battle alive.
    if (sim != simRef_.lock()) {
        simRef_ = sim;
        Reset();
    }
}

void ZARN_Agency::KeepCrescentManual(const std::shared_ptr<Battle>& sim, const Data::Unit& hero) {
    if (!On()) {
        return;
    }
    // Binds the battle before counting, or the first Tick would reset Sk24AutoOff.
    Follow(sim);
    for (int slot = 0; slot < Count(hero.zarnSlots); ++slot) {
        const Data::ZarnHeroSlot& skill = hero.zarnSlots[slot];
        if (skill.skillId == Sim::kCrescentSkill && skill.autoCast) {
            Stage::RaidHooks::sendCommand(
                {.type = Data::ZarnCmdType::kAutoCast, .slot = slot, .b = 0});
            ++decisions.Sk24AutoOff;
        }
    }
}

void ZARN_Agency::Reset() {
    decisions = {};
    approach_.reset();
    // With -1 no order is pending, so HasOrderArrived holds from frame 0. LatLog is not cleared
    // and runs on across battles.
    orderFrame_ = -1;
    ZARN_AgencyMarker::Clear();
}

void ZARN_Agency::MoveTo(Vec2 battlePos) {
    Data::ZarnCmd order{.type = Data::ZarnCmdType::kWalkTo};
    Combat::SetGroundPoint(order, battlePos);
    Lat("INPUT", Stage::RaidHooks::sendCommand(order), order.type);
    ++decisions.ManualMoves;
    Note();
    ZARN_AgencyMarker::Goal(Combat::BattleToWorld(battlePos));
    ZARN_AgencyMarker::ClearTarget();
    // Dropped without EndApproach, which could hand the hero back to automatic control against the
    // player's own order.
    approach_.reset();
    walkOrdered.Raise();
}

void ZARN_Agency::Attack(int building, int count) {
    if (approach_ && approach_->wall == building) {
        // A repeated order for the same wall sends no second walk and counts as no new decision. A
        // count of 2 followed by 5 becomes 5, while 0 stays 0.
        approach_->count = approach_->count == 0 ? 0 : count;  // 0 is until it falls
        return;
    }
    const std::shared_ptr<Battle> sim = simRef_.lock();
    const int index = sim ? sim->ZarnHeroIndex() : -1;
    const Sim::Unit* hero = index >= 0 ? &sim->_units[index] : nullptr;
    // Without a living battle or a hero there is no reach to measure, and the order goes out as a
    // plain strike.
    if (hero != nullptr && sim->Stands(building) && sim->_buildings[building].IsWall() &&
        sim->ZarnPeekReach(building) > Sim::CloseRange(*hero)) {
        WalkTo(*sim, *hero, building, count);
    } else {
        approach_.reset();
        Strike(building, count);
    }
    ++decisions.ManualTargets;
    Note();
    if (sim) {
        NoteOrder(*sim);
        ZARN_AgencyMarker::Target(sim, building);
    }
}

void ZARN_Agency::WalkTo(const Battle& sim, const Sim::Unit& hero, int wall, int count) {
    Data::ZarnCmd walk{.type = Data::ZarnCmdType::kWalkTo};
    Combat::SetGroundPoint(walk, Combat::ToVec(sim._buildings[wall].worldCenterPosition));
    Lat("INPUT", Stage::RaidHooks::sendCommand(walk), walk.type);
    // If the player changes from one wall to another on the way, the first walk has already made
    // the hero manual. The old value is therefore carried over, or he would not return to fighting
    // by himself.
    approach_ = Approach{.walk = walk,
                         .wall = wall,
                         .count = count,
                         .wasAutomatic = approach_ ? approach_->wasAutomatic : !hero.zarnManual};
}

void ZARN_Agency::Strike(int building, int count) {
    // The slot field carries the number of blows. With counting switched off it is 0, which means
    // until the building falls.
    Data::ZarnCmd order{
        .type = Data::ZarnCmdType::kAttack, .slot = CountsBlows() ? count : 0, .b = building};
    if (const std::shared_ptr<Battle> sim = simRef_.lock(); sim && WouldLeave(*sim, building)) {
        order.dx = Sim::kForItself;
    }
    Lat("INPUT", Stage::RaidHooks::sendCommand(order), order.type);
}

/// The next frame may have left already, and wait for the verdict on a cast.
void ZARN_Agency::NoteOrder(const Battle& sim) {
    // With sentFrame 41 and frameCount 40 the order counts as arrived from frame 42 on.
    orderFrame_ = std::max(Stage::raid.sentFrame, sim.frameCount);
}

void ZARN_Agency::FollowApproach(const Battle& sim, const Sim::Unit& hero) {
    if (!approach_) {
        return;
    }
    const bool hasStopped = hero.zarnManual && !hero.zarnHasGoal && hero.zarnIntentB < 0 &&
                            hero.zarnDirX == 0 && hero.zarnDirY == 0;
    // Neither stopped nor heading for this goal means that another order has taken over, so the
    // plan goes without a command.
    if (!hasStopped && !IsWalkingTo(hero, approach_->walk)) {
        approach_.reset();
    } else if (!sim.Stands(approach_->wall)) {
        EndApproach();
    } else if (sim.ZarnPeekReach(approach_->wall) <= Sim::CloseRange(hero)) {
        // wasAutomatic is dropped with the plan: once he strikes, the hero is not switched back
        // from here.
        const Approach arrived = *std::exchange(approach_, std::nullopt);
        Strike(arrived.wall, arrived.count);
        NoteOrder(sim);
    } else if (hasStopped) {
        // Copied first, since EndApproach empties approach_. The signal comes last, so a listener
        // that gives a new order does not have it wiped.
        const int wall = approach_->wall;
        EndApproach();
        stoppedShortOf.Raise(wall);
    }
}

void ZARN_Agency::EndApproach() {
    // Needs a set approach_; FollowApproach has checked that before either call.
    if (std::exchange(approach_, std::nullopt)->wasAutomatic) {
        Stage::RaidHooks::sendCommand(
            {.type = Data::ZarnCmdType::kControlMode, .slot = Combat::MoveSender::kAutomatic});
    }
}

void ZARN_Agency::Note() {
    const float now = Time::Now();
    if (decisions.LastDecision >= 0) {
        // Decisions at 3, 5 and 12 seconds give a longest gap of 7. The time before the first and
        // after the last is not counted.
        decisions.LongestGap = std::max(decisions.LongestGap, now - decisions.LastDecision);
    } else {
        decisions.FirstDecision = now;
    }
    decisions.LastDecision = now;
    ++decisions.PlayerCmds;
}

void ZARN_Agency::NoteSkill() {
    if (On()) {
        Note();
        ++decisions.ManualSkillCasts;
    }
}

void ZARN_Agency::Lat(std::string_view stage, int seq, int type, int frame) {
    constexpr std::size_t kMostBytes = 64 * 1024;
    if (!On()) {
        return;
    }
    if (LatLog.size() > kMostBytes && InputIsReal()) {
        // Cuts after the first line end past the middle, so that whole lines remain, about half of
        // the log.
        LatLog.erase(0, LatLog.find('\n', kMostBytes / 2) + 1);
    }
    // The fifth field is game time in seconds, the last is UTC in milliseconds.
    LatLog += fmt::format("{},{},{},{},{},{}\n", stage, seq, type, frame,
                          Format::Number(Time::Now(), "0.000"),
                          ToInt64(Clock::UtcNow().UnixSeconds() * 1000));
}

namespace Combat {

void IdleReminder::Tick(const Sim::Unit& hero, bool isBorrowed) {
    constexpr float kPatienceSeconds = 3;
    constexpr float kAlarmingLoss = 0.1f;  // of full health
    if (isBorrowed || !AwaitsOrders(hero)) {
        // Any activity starts the three seconds, and the health to compare with, afresh.
        wait_.reset();
        return;
    }
    if (!wait_) {
        wait_ = Wait{.since = Time::Now(), .health = hero.health};
    }
    const ZARN_Agency::Decisions& given = ZARN_Agency::decisions;
    const bool wasOrdered = given.ManualMoves + given.ManualTargets > 0;
    // With a full health of 1000, a hero who began to wait at 800 is in danger at 700.
    const bool isInDanger = wait_->health - hero.health >= kAlarmingLoss * hero.MaxHealth();
    if (Time::Now() - wait_->since >= kPatienceSeconds &&
        ((wasOrdered && !hasTold_) || isInDanger)) {
        // Also set by a warning of danger, which thus uses up the one reminder that follows an
        // order. Nothing here clears it, so each battle needs its own object.
        hasTold_ = true;
        wait_.reset();
        Toast("Nhân vật đang chờ lệnh. Bấm TỰ ĐIỀU KHIỂN để nhân vật tự đánh.");
    }
}

}  // namespace Combat

void ZARN_PlayerIntent::Log(std::string_view intent, Source source, std::string_view detail) {
    // Must keep the order of the enum Source, whose value is the index; at() throws for one beyond
    // the end.
    constexpr std::array kSources = {"MOBILE_TOUCH", "PC_DEV_HARNESS", "AUTOPILOT_TEST"};
    const std::string_view name = kSources.at(static_cast<std::size_t>(source));
    // An intent is no command, hence -1 in place of a sequence number.
    ZARN_Agency::Lat(fmt::format("INTENT_{}_{}", intent, name), -1, 0);
    // Qualified, because inside this class Log means this method.
    Orvessa::Log::Info("[ZARN_INTENT] {} ({}) {}", intent, name, detail);
}

void ZARN_PlayerIntent::Move(Vec2 direction, Source source) {
    constexpr int kLogEvery = 20;
    // Logs the 1st, 21st, 41st and so on, since steering may call this very often.
    if (++Moves % kLogEvery == 1) {
        Log("MOVE", source, Format::Vector(direction));
    }
}

void ZARN_PlayerIntent::Target(int building, Source source) {
    ++Targets;
    Log("TARGET", source, fmt::format("b{}", building));
}

void ZARN_PlayerIntent::Attack(int building, Source source, int count) {
    ++Attacks;
    // Reads like "b12 x3"; a count of 0 leaves out the number of blows.
    Log("ATTACK", source,
        fmt::format("b{}{}", building, count >= 1 ? fmt::format(" x{}", count) : ""));
    ZARN_Agency::Attack(building, count);
}

void ZARN_PlayerIntent::Skill(int slot, Source source) {
    ++Skills;
    // Slots count from 0 in the code but from 1 in the log.
    Log("SKILL", source, fmt::format("slot{}", slot + 1));
}

void ZARN_PlayerIntent::Cancel(Source source) {
    ++Cancels;
    Log("CANCEL", source, "");
}

void ZARN_PlayerIntent::AutoMode(bool on, Source source, std::string_view why) {
    // Only records the change; the mode itself is not switched here.
    ++AutoModes;
    Log(on ? "AUTO_ON" : "AUTO_OFF", source, why);
}

}  // namespace Orvessa::Keepwright
