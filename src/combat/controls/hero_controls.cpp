/*
 * Wires the parts of the hero's controls together and settles who may move him. HeroControls
 * connects the signals once, in its constructor, and Attach clears the parts for each battle.
 * Every frame Steer reconciles and predicts the move, then sends it straight on or, with touch,
 * through TouchArbiter. The arbiter withholds it while the charged crescent, an aim or an attack
 * has the hero. Its two lock flags see to it that each hold sends one stop, and that the held
 * direction goes out again afterwards.
 */
#include "combat/controls/hero_controls.hpp"

#include "combat/agency.hpp"
#include "combat/touch/touch_options.hpp"
#include "core/format.hpp"
#include "core/log.hpp"

namespace Orvessa::Keepwright::Combat {

void TouchArbiter::Reset() {
    joystickPress_.reset();
    sk24LockArmed = false;
    sk24LockSent_ = false;
    aimLockSent_ = false;
}

// The order matters in two places: a fallen target is dropped before the attack button acts on the
// lock, and touches are noted as activity before idleness is judged, so a finger that is down
// counts in this very frame.
void TouchArbiter::MobTick(const Sim::Unit& hero, bool touching, float push) {
    controls_.buffer.MobRetryTick(hero);
    if (const std::optional<SkillPress> press = controls_.buffer.MobBufferTick(hero)) {
        controls_.aim.Repeat(hero, *press);
    }
    controls_.targeting.DropFallenLock();
    controls_.targeting.WatchLastOrder(hero, /*quietly=*/controls_.attack.atkHeld);
    controls_.attack.Tick(hero, push);
    MeasureFirstStep(hero);
    if (touching || controls_.aim.IsAiming()) {
        controls_.mode.NoteActivity();
    }
    controls_.mode.ResumeWhenIdle(hero);
}

// A new press replaces one still being measured, so the delay runs from the latest.
void TouchArbiter::OnJoystickPressed(const Sim::Unit& hero) {
    joystickPress_ =
        JoystickPress{.at = controls_.link.now(), .heroPosition = ToVec(hero.position)};
    ZARN_Agency::Lat("TOUCH_JOY_DOWN", -1, Data::ZarnCmdType::kSteer);
}

// A press at 10.0 s and a first step seen at 10.12 s record 120 ms. The distance is tested before
// the limit, so a step first seen after 3 s is still recorded; without one the press is given up.
void TouchArbiter::MeasureFirstStep(const Sim::Unit& hero) {
    constexpr float kLeastStep = 0.0001f;
    constexpr float kLongestMilliseconds = 3000;
    if (!joystickPress_) {
        return;
    }
    const float delay = controls_.link.MillisecondsSince(joystickPress_->at);
    if (Distance(ToVec(hero.position), joystickPress_->heroPosition) > kLeastStep) {
        controls_.link.record.latMoveVisible.push_back(delay);
        ZARN_Agency::Lat("MOVE_VISIBLE", -1, Data::ZarnCmdType::kSteer);
        Log::Info("[ZARN_MOB] cham can -> bat dau di {} ms", Format::Number(delay, "0"));
        joystickPress_.reset();
    } else if (delay > kLongestMilliseconds) {
        joystickPress_.reset();
    }
}

bool TouchArbiter::HoldsMovement() const {
    const HeroLink& link = controls_.link;
    return link.isTouch && ((MOB_AIMLOCK() && controls_.aim.IsAiming()) ||
                            link.now() < controls_.moves.atkPrioUntil);
}

void TouchArbiter::MobMove(const Sim::Unit& hero, Vec2 move) {
    MoveSender& moves = controls_.moves;
    // The checks do more than answer: the first two may send a stop or end a lock. Since
    // evaluation ends at the first true one, the aim's check does not run while the crescent roots
    // the hero.
    if (IsRootedByCrescent(hero) || IsRootedByAim(hero) || HoldsMovement()) {
        return;
    }
    const bool isMoving = move != Vec2(0);
    if (isMoving) {
        controls_.mode.NoteActivity();
    }
    // The first push on an automatic hero takes him over. Until his state shows manual, further
    // frames land in the second branch and only send the move, without asking for the mode again.
    // A released joystick leaves automatic mode as it is.
    if (!hero.zarnManual && isMoving && moves.modeWant == MoveSender::kNoWish) {
        TakeOver(move);
    } else if (!hero.zarnManual && moves.modeWant == MoveSender::kManual) {
        moves.SendMove(move);
    } else {
        moves.Steer(hero, move);
    }
}

bool TouchArbiter::IsRootedByCrescent(const Sim::Unit& hero) {
    if (!sk24LockArmed) {
        return false;
    }
    // Once the figure lets go, this returns false in the same frame, so the held direction passes
    // at once. kSendAgain keeps it from being taken for one already sent.
    if (!controls_.link.motion().Sk24MoveLocked) {
        sk24LockArmed = false;
        controls_.moves.lastMoveQ = MoveSender::kSendAgain;
        Log::Info("[ZARN_MOB] PHA GIOI: mo khoa di chuyen");
    } else if (!sk24LockSent_ && hero.zarnManual) {
        sk24LockSent_ = true;
        controls_.moves.SendMoveAtOnce({0, 0});
        ++controls_.link.record.mobSk24MoveLocks;
        Log::Info("[ZARN_MOB] PHA GIOI: khoa di chuyen toi RELEASE+0.2s");
    }
    return sk24LockArmed;
}

bool TouchArbiter::IsRootedByAim(const Sim::Unit& hero) {
    const bool isRooted = controls_.aim.IsAiming() && MOB_AIMLOCK();
    // Tested every frame, so a hero who turns manual in the middle of an aim still gets his stop.
    if (isRooted && !aimLockSent_ && hero.zarnManual) {
        aimLockSent_ = true;
        controls_.moves.SendMoveAtOnce({0, 0});
    } else if (!isRooted && aimLockSent_) {
        aimLockSent_ = false;
        controls_.moves.lastMoveQ = MoveSender::kSendAgain;
    }
    return isRooted;
}

void TouchArbiter::TakeOver(Vec2 move) {
    MoveSender& moves = controls_.moves;
    // The mode is asked for before the move goes out, as a move for a hero who is not manual has a
    // refusal of its own, ZARN_REJ_NOTMANUAL.
    moves.AskForMode(MoveSender::kManual);
    controls_.mode.Override("JOYSTICK_OVERRIDE");
    ZARN_Agency::Lat("JOY_OVERRIDE", -1, Data::ZarnCmdType::kControlMode);
    moves.lastMoveQ = MoveSender::kSendAgain;
    moves.SendMoveAtOnce(move);
    controls_.link.record.lastIntent = "AUTO_MODE OFF (cần) + MOVE";
    Log::Info("[ZARN_MOB] CAN DE TU DONG -> tam tay ({})",
              controls_.mode.autoPref ? "se tu dong lai" : "giu tay");
}

void TouchArbiter::MobMoveSent(int seq, int sector) {
    if (!controls_.link.isTouch) {
        return;
    }
    // A stop does not count as a new order, so letting go of the joystick keeps the last one.
    if (sector != MoveSender::kStop) {
        controls_.targeting.ForgetLastOrder();
    }
    ZARN_Agency::Lat("INPUT", seq, Data::ZarnCmdType::kSteer);
    ZARN_PlayerIntent::Move(Vec2(sector, 0), kByTouch);
    // Multiplied before dividing, because these are integers: a quarter of the sectors gives 90°,
    // while dividing first would give 0.
    controls_.link.record.lastIntent =
        sector == MoveSender::kStop
            ? "MOVE dừng"
            : fmt::format("MOVE hướng {}°", sector * 360 / MoveSender::kSectors);
}

void TouchArbiter::MobOnSend(const Data::ZarnCmd& cast, int seq) {
    HeroLink& link = controls_.link;
    if (!link.isTouch) {
        return;
    }
    ZARN_PlayerIntent::Skill(cast.slot, kByTouch);
    link.record.lastIntent = fmt::format("SKILL ô{} seq {}", cast.slot + 1, seq);
    controls_.mode.NoteActivity();
    // A dropped command arrives here with -1 and must not arm the lock. Clearing sk24LockSent_
    // gives each new crescent a stop of its own.
    if (seq > 0 && controls_.casts.Sk24Slot(cast.slot) && link.motion().Sk24MoveLocked) {
        sk24LockArmed = true;
        sk24LockSent_ = false;
    }
}

// The handlers keep `this`, which stays valid because the object can be neither copied nor moved.
HeroControls::HeroControls(HeroLink outside) : link(std::move(outside)) {
    casts.sent.Connect([this](const auto& cast, int seq) { arbiter.MobOnSend(cast, seq); });
    casts.dropped.Connect(
        [this](const auto& cast, int reason) { buffer.MobOnCastReject(cast, reason); });
    moves.sent.Connect([this](int seq, int sector) { arbiter.MobMoveSent(seq, sector); });
}

// The new battle is in place before the parts reset, so that whatever they ask of the link already
// concerns it. The signals stay connected.
void HeroControls::Attach(std::shared_ptr<Battle> battle) {
    link.sim = std::move(battle);
    link.message = {};
    link.record = {};
    casts.Reset();
    buffer.Reset();
    moves.Reset();
    mode.Reset();
    targeting.Reset();
    aim.EndAim();
    aim.cancels = 0;
    attack.Reset();
    arbiter.Reset();
}

void HeroControls::ToggleMode(const Sim::Unit& hero) {
    // Touch has the first say; when it has dealt with the press, the plain toggle must not run as
    // well.
    if (link.isTouch && mode.MobToggle(hero)) {
        return;
    }
    // zarnManual still shows the mode being left, so this is the way into automatic.
    if (hero.zarnManual) {
        targeting.Unlock();  // from now on he chooses for himself
    }
    moves.ToggleMode(hero);
}

void HeroControls::Steer(const Sim::Unit& hero, Vec2 move) {
    moves.ReconcileMove(hero, move, aim.aimSlot);
    // A cast younger than 1.5 s stops only the prediction here. MobMove does not ask about it, so
    // the command itself still goes out.
    moves.Predict(hero, move,
                  arbiter.HoldsMovement() || link.motion().Sk24MoveLocked || casts.HoldsMovement());
    if (link.isTouch) {
        arbiter.MobMove(hero, move);
    } else {
        if (move != Vec2(0)) {
            mode.tempManual = false;  // he is the player's for good
        }
        mode.ResumeWhenIdle(hero);
        moves.Steer(hero, move);
    }
}

}  // namespace Orvessa::Keepwright::Combat
