/*
 * Reduces a held screen direction to one of 32 sectors and sends a command when the sector
 * changes, so that a steady push costs one command. ReconcileMove runs before Steer in a frame:
 * when the hero shows no sign of a mode or a move, it repeats the mode or marks the move as
 * unsent, and Steer then sends it. While a mode wish is pending, Steer sends no moves. ModeKeeper
 * shares that wish and hands a borrowed hero back to automatic mode after an idle spell.
 */
#include "combat/controls/steering.hpp"

#include "combat/agency.hpp"
#include "combat/controls/picking.hpp"
#include "combat/touch/touch_options.hpp"
#include "core/format.hpp"
#include "core/log.hpp"

namespace Orvessa::Keepwright::Combat {
namespace {

constexpr int kSectors = MoveSender::kSectors;
// A sector spans 11.25 degrees.
constexpr float kSectorAngle = 2 * kPi / kSectors;

bool IsPushed(Vec2 move) {
    // The square of 0.2: a push of (0.1, 0.1) has 0.02 and counts as no push.
    constexpr float kSquaredDeadZone = 0.04f;
    return LengthSquared(move) >= kSquaredDeadZone;
}

/// Anticlockwise from the screen's right.
int SectorOf(Vec2 move) {
    // atan2 gives -16 to 16 sectors; adding 32 keeps the number positive for the remainder.
    // Straight down is -8 + 32 = 24, and straight left may come out as 48, which wraps to 16.
    return RoundToInt(std::atan2(move.y, move.x) / kSectorAngle + kSectors) % kSectors;
}

}  // namespace

void MoveSender::Reset() {
    lastMoveQ = kStop;
    modeWant = kNoWish;
    modeSeen_ = kNoWish;
    atkPrioUntil = 0;
}

void MoveSender::ToggleMode(const Sim::Unit& hero) {
    AskForMode(hero.zarnManual ? kAutomatic : kManual);
    // Forgets the sector sent before the switch, so that a push still held counts as a change and
    // is sent again.
    lastMoveQ = kStop;
    Log::Info("[ZARN_HUD] CHE DO -> {}", hero.zarnManual ? "TU DONG" : "TU DIEU KHIEN");
    link_.Msg(hero.zarnManual ? "TỰ ĐỘNG — nhân vật tự tìm mục tiêu"
                              : "TỰ ĐIỀU KHIỂN — dùng cần bên trái để đi");
}

void MoveSender::AskForMode(int mode) {
    modeWant = mode;
    link_.send({.type = Data::ZarnCmdType::kControlMode, .slot = modeWant});
}

void MoveSender::ReconcileMove(const Sim::Unit& hero, Vec2 move, int aimSlot) {
    // The wish is fulfilled once the hero shows the mode. Clearing it first keeps ResendMode from
    // repeating it, and lets moves flow again.
    if (modeWant != kNoWish && hero.zarnManual == (modeWant == kManual)) {
        modeWant = kNoWish;
    }
    WatchForStuck(hero, move, aimSlot);
    // After a repeated mode the move is already marked for sending, so it needs no check of its
    // own.
    if (!ResendMode()) {
        ResendMove(hero, move);
    }
}

void MoveSender::WatchForStuck(const Sim::Unit& hero, Vec2 move, int aimSlot) {
    constexpr float kStuckAfter = 0.5f;  // seconds
    constexpr float kStuckLogGap = 1;    // seconds
    const float now = link_.now();
    if (!IsPushed(move) || hero.moving) {
        // -1 marks that no stuck spell is running; a released stick or a moving hero ends the
        // spell.
        stuckSince_ = -1;
        return;
    }
    if (stuckSince_ < 0) {
        stuckSince_ = now;
    }
    // Reports after half a second without movement and then at most once a second. This only logs
    // and leaves steering alone.
    if (now - stuckSince_ <= kStuckAfter || now - stuckLog_ <= kStuckLogGap) {
        return;
    }
    stuckLog_ = now;
    using Format::Number;
    Log::Info(
        "[ZARN_HUD] GIU CAN MA KHONG DI {}s | tay={} doiCheDo={} q={} huong=({},{}) troi={} "
        "choang={} khoaNgam={} uuTienDanh={} khoaChieu={}",
        Number(now - stuckSince_, "0.0"), Format::Bool(hero.zarnManual), modeWant, lastMoveQ,
        Number(hero.zarnDirX, "0.00"), Number(hero.zarnDirY, "0.00"), Number(hero.zarnRoot),
        Number(hero.zarnStun), aimSlot, Format::Bool(now < atkPrioUntil),
        Number(hero.zarnCastLock, "0.00"));
}

bool MoveSender::ResendMode() {
    constexpr float kModeLostAfter = 0.6f;  // seconds
    // A changed wish restarts the wait. Asking again for the same pending mode does not.
    if (modeWant != modeSeen_) {
        modeSeen_ = modeWant;
        modeSince_ = link_.now();
    }
    if (modeWant == kNoWish || link_.now() - modeSince_ <= kModeLostAfter) {
        return false;
    }
    AskForMode(modeWant);
    modeSince_ = link_.now();
    // Differs from every sector and from kStop, so the next move passes the comparison in
    // SendMoveAtOnce.
    lastMoveQ = kSendAgain;
    ++ModeResyncs;
    Log::Info("[ZARN_HUD] DOI CHE DO chua co hieu luc sau 0,6 s -> gui lai ({})",
              modeWant == kManual ? "TAY" : "TU DONG");
    return true;
}

void MoveSender::ResendMove(const Sim::Unit& hero, Vec2 move) {
    constexpr float kMoveLostAfter = 0.25f;  // seconds
    // A sector must have been sent already, which `lastMoveQ >= 0` tells. If the hero still has no
    // direction a quarter of a second later, the move is taken as lost.
    const bool isSteered =
        hero.zarnManual && IsPushed(move) && modeWant == kNoWish && lastMoveQ >= 0;
    const bool hasNoDirection = hero.zarnDirX == 0 && hero.zarnDirY == 0;
    if (isSteered && hasNoDirection && link_.now() - lastMoveSent_ >= kMoveLostAfter) {
        lastMoveQ = kSendAgain;
        ++MoveResyncs;
        Log::Info("[ZARN_HUD] MOVE mat o mo phong (doi che do xoa huong) -> gui lai");
    }
}

void MoveSender::Predict(const Sim::Unit& hero, Vec2 move, bool heldBack) {
    // Prediction starts as soon as manual mode is asked for, before the hero shows it. When it is
    // off, PredDir keeps its old value, so PredOn must be read first.
    PredOn = IsPushed(move) && (hero.zarnManual || modeWant == kManual) && !heldBack;
    if (PredOn) {
        PredDir = Normalized(ScreenDirToBattle(move));
    }
}

void MoveSender::Steer(const Sim::Unit& hero, Vec2 move) {
    if (!hero.zarnManual) {
        // An automatic hero has no sector in force, so the first push after the return to manual
        // is sent.
        lastMoveQ = kStop;
    } else if (modeWant == kNoWish) {
        SendMove(move);
    }
}

void MoveSender::SendMove(Vec2 move) {
    constexpr float kMoveGap = 0.1f;  // seconds
    // A change that comes too early is not stored: the caller passes the current push again, and
    // the sector is worked out anew.
    if (link_.now() - lastMoveSent_ >= kMoveGap) {
        SendMoveAtOnce(move);
    }
}

void MoveSender::SendMoveAtOnce(Vec2 move) {
    const int sector = IsPushed(move) ? SectorOf(move) : kStop;
    if (sector == lastMoveQ) {
        return;
    }
    lastMoveQ = sector;
    lastMoveSent_ = link_.now();
    Data::ZarnCmd command{.type = Data::ZarnCmdType::kSteer};
    if (sector != kStop) {
        const float angle = static_cast<float>(sector) * kSectorAngle;
        // The command points along the middle of the sector: a push at 14 degrees falls in sector
        // 1 and is sent as 11.25. A stop skips this, so lastBattleDir still tells where the hero
        // went last.
        lastBattleDir = Normalized(ScreenDirToBattle({std::cos(angle), std::sin(angle)}));
        SetDirection(command, lastBattleDir);
    }
    sent.Raise(link_.send(command), sector);
}

void ModeKeeper::Reset() {
    autoPref = true;
    tempManual = false;
    NoteActivity();
}

void ModeKeeper::Borrow() {
    moves_.modeWant = MoveSender::kManual;
    // Only a player who prefers automatic mode gets the hero handed back later; otherwise manual
    // control simply stays.
    tempManual = autoPref;
}

void ModeKeeper::Override(std::string_view cause) {
    Borrow();
    ++link_.record.mobOverrides;
    ZARN_PlayerIntent::AutoMode(false, kByTouch, cause);
}

bool ModeKeeper::MobToggle(const Sim::Unit& hero) {
    const bool keepsManual = IsBorrowed(hero);
    // Pressed on a borrowed hero, the button turns the preference to manual. Otherwise a manual
    // hero gives automatic, and an automatic one gives manual. The borrow must be read before
    // tempManual is cleared below.
    autoPref = hero.zarnManual && !keepsManual;
    tempManual = false;
    ZARN_PlayerIntent::AutoMode(autoPref, kByTouch, keepsManual ? "KEEP_MANUAL" : "TOGGLE");
    if (keepsManual) {
        link_.Msg("TỰ ĐIỀU KHIỂN — giữ tay");
        link_.record.lastIntent = "AUTO_MODE OFF (giữ tay)";
    } else {
        link_.record.lastIntent = autoPref ? "AUTO_MODE ON (nút)" : "AUTO_MODE OFF (nút)";
    }
    return keepsManual;
}

void ModeKeeper::ResumeWhenIdle(const Sim::Unit& hero) {
    // Each busy frame restarts the idle countdown.
    const bool isBusy = hero.zarnIntentB >= 0 || hero.zarnHasGoal || link_.motion().Sk24Active;
    if (isBusy) {
        NoteActivity();
    }
    // Just after Borrow the hero may still show automatic mode; going on would make IsBorrowed
    // false and lose the borrow.
    if (moves_.modeWant != MoveSender::kNoWish) {
        return;
    }
    tempManual = IsBorrowed(hero);
    if (!tempManual || !autoPref || isBusy || SecondsToResume() > 0) {
        return;
    }
    tempManual = false;
    moves_.AskForMode(MoveSender::kAutomatic);

    const std::string seconds = Format::Number(MOB_RESUME(), "0.0");
    ++link_.record.mobResumes;
    ZARN_PlayerIntent::AutoMode(true, kByTouch, fmt::format("IDLE_RESUME {}s", seconds));
    link_.record.lastIntent = "AUTO_MODE ON (ranh tay)";
    link_.Msg("TỰ ĐỘNG trở lại");
    Log::Info("[ZARN_MOB] TU DONG lai sau {} s ranh tay", seconds);
}

float ModeKeeper::SecondsToResume() const {
    // With a setting of 4 seconds and 1.5 since the last activity, 2.5 remain; later it stays at
    // 0.
    return std::max(0.0f, MOB_RESUME() - (link_.now() - lastActivity_));
}

}  // namespace Orvessa::Keepwright::Combat
