/*
 * Turns presses and holds of the attack button into attack orders, and decides how long those go
 * before the joystick. A press becomes an order at once, waits for the joystick to be eased, or is
 * queued behind the swing under way. Tick then sends what was queued, watches for the blow to land
 * and looks for new targets during a hold. Progress is read by comparing the figure's counts of
 * swings and contacts with values noted earlier. The joystick is held back through a deadline kept
 * in the move sender.
 */
#include "combat/touch/attack_button.hpp"

#include "combat/agency.hpp"
#include "combat/controls/picking.hpp"
#include "combat/touch/touch_options.hpp"
#include "core/format.hpp"
#include "core/log.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

// Seconds for which the attack goes before the joystick.
constexpr float kAfterOrder = 2.5f;
constexpr float kAfterSwing = 0.9f;
constexpr float kWhileHeld = 0.3f;
constexpr float kAfterRelease = 0.15f;

constexpr std::string_view kPressed = "bam";
constexpr std::string_view kQueued = "xep hang";

}  // namespace

void AttackButton::Reset() {
    LetGo();
    press_.reset();
    queued_.reset();
    atkHoldB_.reset();
    atkWaitContact_ = false;
}

void AttackButton::MobAttackPress(const Sim::Unit& hero, float push) {
    atkHeld = true;
    // The count of swings is noted with the time, so that MeasureSwing can tell a new swing from
    // one already begun.
    press_ = Press{.at = link_.now(), .swings = link_.motion().MxStarts};
    mode_.NoteActivity();
    ZARN_Agency::Lat("TOUCH_ATTACK", -1, Data::ZarnCmdType::kAttack);
    // A push of exactly the threshold still attacks. In style B with a threshold of 0.55, a push
    // of 0.6 waits, and KeepStriking gives the order once the push is down to 0.55.
    if (MOB_ATK() != "B" || push <= MOB_ATK_TH()) {
        DoAttack(hero, kPressed);
        return;
    }
    atkWaiting = true;
    ++link_.record.mobAttackBlockedB;
    link_.Msg("Đang chạy — buông bớt cần để đánh");
    Log::Info("[ZARN_MOB] DANH cho (B): can {}", Format::Number(push, "0.00"));
}

void AttackButton::Release() {
    LetGo();
    HoldJoystickFor(kAfterRelease);
}

void AttackButton::LetGo() {
    atkHeld = false;
    atkWaiting = false;
}

void AttackButton::DoAttack(const Sim::Unit& hero, std::string_view manner) {
    const AttackChoice choice = targeting_.PickAttackTarget(hero);
    if (choice.building < 0) {
        ++link_.record.mobAttackNoTarget;
        link_.Msg("Không có địch gần — chạm địch để khoá", kBad);
        Log::Info("[ZARN_MOB] DANH: khong co muc tieu ({})", manner);
        // With no order sent, a later swing must not be measured as the answer to this press.
        press_.reset();
        return;
    }
    OpenWindow();
    // The hero is already after this enemy, so one more strike is ordered without the steps for a
    // new target. During an unlimited hold even that is needless.
    if (hero.zarnManual && choice.building == hero.zarnIntentB) {
        if (!atkHoldB_) {
            ++link_.record.mobAttacks;
            targeting_.Order(choice.building, 1);
        }
        return;
    }
    if (QueueBehindSwing(hero, choice.building)) {
        return;
    }
    if (!hero.zarnManual) {
        // No mode command is needed: the order itself switches the hero.
        mode_.Override("ATTACK_OVERRIDE");
    }
    DoAttackTo(hero, choice, manner);
}

// Holds an order back only when it would turn a manual hero from a living target in the middle of
// a swing. A newer order replaces the one that waits.
bool AttackButton::QueueBehindSwing(const Sim::Unit& hero, int building) {
    constexpr float kQueueLife = 0.6f;  // seconds
    const FigureActivity motion = link_.motion();
    if (!motion.MxSwinging || !hero.zarnManual || !Alive(*link_.sim, hero.target) ||
        hero.target == building) {
        return false;
    }
    // The count of contacts marks the blow to wait for: queued at 7, the order can go when the
    // figure shows 8.
    queued_ = QueuedOrder{
        .building = building, .contacts = motion.MxContacts, .until = link_.now() + kQueueLife};
    ++link_.record.mobAtkQueued;
    Log::Info("[ZARN_MOB] DANH b{} XEP HANG: nhat dang do vao b{} -> gui khi cham", building,
              hero.target);
    return true;
}

void AttackButton::DoAttackTo(const Sim::Unit& hero, const AttackChoice& choice,
                              std::string_view manner) {
    const int building = choice.building;
    // An order on the same enemy with strikes left is still running, so it is not sent again.
    if (hero.zarnManual && building == hero.zarnIntentB && hero.zarnAtkLeft != 0) {
        return;
    }
    // After Override a wish is already standing, so this serves orders that come by another way,
    // such as from the queue.
    if (!hero.zarnManual && moves_.modeWant == MoveSender::kNoWish) {
        mode_.Borrow();
    }
    OpenWindow();
    atkMx0_ = link_.motion().MxStarts;
    moves_.lastMoveQ = MoveSender::kSendAgain;
    // An unlimited hold moves to the new enemy, so that the release in FollowHold compares against
    // the right one.
    if (atkHoldB_) {
        atkHoldB_ = building;
    }
    targeting_.Order(building, atkHoldB_ ? Targeting::kUnlimited : 1);

    TouchRecord& record = link_.record;
    ++record.mobAttacks;
    // Only an order sent straight from the press is timed. A queued or delayed one would add its
    // waiting to the figure.
    if (manner == kPressed && press_) {
        record.latAtkSend.push_back(link_.MillisecondsSince(press_->at));
    }
    const std::string what = fmt::format("b{} {} ({}, {})", building, NameOf(*link_.sim, building),
                                         choice.reason, manner);
    record.lastIntent = "ATTACK " + what;
    Log::Info("[ZARN_MOB] DANH {} cach {} o", what,
              Format::Number(targeting_.CellDist(hero, building), "0.0"));
}

void AttackButton::OpenWindow() {
    HoldJoystickFor(kAfterOrder);
    atkWaitContact_ = true;
    // Starts the idle check afresh, so that AwaitContact needs two idle frames in a row before it
    // gives the order up.
    wasIdle_ = false;
    atkContact0_ = link_.motion().MxContacts;
}

// Can only extend the deadline: with 2 seconds left, a request for 0.3 changes nothing.
// AwaitContact is where it is cut short.
void AttackButton::HoldJoystickFor(float seconds) {
    moves_.atkPrioUntil = std::max(moves_.atkPrioUntil, link_.now() + seconds);
}

void AttackButton::Tick(const Sim::Unit& hero, float push) {
    // The queue comes first because its order takes a fresh count of contacts. Otherwise the
    // landing that set it free could pass for the new order's own blow.
    SendQueued(hero);
    AwaitContact(hero);
    FollowHold(hero);
    if (atkHeld) {
        KeepStriking(hero, push);
    }
    MeasureSwing();
}

void AttackButton::SendQueued(const Sim::Unit& hero) {
    const FigureActivity motion = link_.motion();
    // The order stays queued only while the same swing goes on, has not landed and the time is not
    // up. Any one of these ending releases it.
    if (!queued_ || (motion.MxSwinging && motion.MxContacts == queued_->contacts &&
                     link_.now() < queued_->until)) {
        return;
    }
    const int building = std::exchange(queued_, std::nullopt)->building;
    // The order is dropped without a message if its target has died or the player has since locked
    // another.
    if (Alive(*link_.sim, building) && (targeting_.lockB < 0 || targeting_.lockB == building)) {
        DoAttackTo(hero, {.building = building, .reason = kQueued}, kQueued);
    }
}

void AttackButton::AwaitContact(const Sim::Unit& hero) {
    if (!atkWaitContact_) {
        return;
    }
    const FigureActivity motion = link_.motion();
    // Only the first swing after the order extends the window, since the noted count is then
    // cleared.
    if (atkMx0_ && *atkMx0_ != motion.MxStarts) {
        atkMx0_.reset();
        HoldJoystickFor(kAfterSwing);
    }
    const float now = link_.now();
    const bool hasLanded = motion.MxContacts != atkContact0_;
    // For a frame a hero is idle too whose blow has just fallen: its figure is about to swing.
    const bool isIdle = hero.zarnIntentB < 0 && !hero.moving && !motion.MxSwinging;
    const bool cameToNothing =
        std::exchange(wasIdle_, isIdle) && isIdle && targeting_.HasOrderShown();
    // A landed blow frees the joystick at once unless the button is still held. An order that came
    // to nothing frees it either way.
    if (hasLanded ? !atkHeld : cameToNothing) {
        moves_.atkPrioUntil = std::min(moves_.atkPrioUntil, now);
    }
    atkWaitContact_ = !hasLanded && now < moves_.atkPrioUntil;
}

/// A long press strikes without limit, and its release leaves one last strike.
void AttackButton::FollowHold(const Sim::Unit& hero) {
    constexpr float kLongPress = 0.3f;  // seconds
    const int victim = hero.zarnIntentB;
    const bool isLongPress = atkHeld && press_ && link_.now() - press_->at > kLongPress;
    if (isLongPress && !atkHoldB_ && Alive(*link_.sim, victim) && hero.zarnManual) {
        atkHoldB_ = victim;
        ZARN_PlayerIntent::Attack(victim, kByTouch, Targeting::kUnlimited);
        Log::Info("[ZARN_MOB] GIU DANH -> chem lien tuc b{}", victim);
    } else if (!atkHeld && atkHoldB_) {
        // The last single strike is ordered only if the hero is still after the same living enemy.
        // The hold is cleared in both cases.
        if (std::exchange(atkHoldB_, std::nullopt) == victim && Alive(*link_.sim, victim)) {
            ZARN_PlayerIntent::Attack(victim, kByTouch, 1);
        }
        Log::Info("[ZARN_MOB] THA DANH -> het nhat dang chem roi dung");
    }
}

void AttackButton::KeepStriking(const Sim::Unit& hero, float push) {
    constexpr float kRetargetGap = 0.35f;  // seconds
    mode_.NoteActivity();
    if (atkWaiting) {
        atkWaiting = push > MOB_ATK_TH();
        if (!atkWaiting) {
            DoAttack(hero, "B nha can");
        }
        return;
    }
    // Renewed in each held frame, so it lapses 0.3 seconds after the last one unless a longer hold
    // is running.
    HoldJoystickFor(kWhileHeld);
    // Without the gap between tries, a field with no target would be searched and logged each
    // frame.
    const float lastTry = std::max(targeting_.lastAtkSend, lastRetarget_);
    // Another target is sought only when the current one is gone and neither an order nor a search
    // was made in the last 0.35 seconds. After a try at second 10, the next can come at 10.35.
    if (!Alive(*link_.sim, hero.zarnIntentB) && link_.now() - lastTry >= kRetargetGap &&
        targeting_.lastAtkB < 0 && !queued_) {
        lastRetarget_ = link_.now();
        ++link_.record.mobHoldRetargets;
        DoAttack(hero, "giu");
    }
}

void AttackButton::MeasureSwing() {
    constexpr float kLongestMeasure = 4;  // seconds
    if (press_ && press_->swings != link_.motion().MxStarts) {
        const float delay = link_.MillisecondsSince(press_->at);
        link_.record.latAtkSwing.push_back(delay);
        ZARN_Agency::Lat("ATK_SWING_VISIBLE", -1, Data::ZarnCmdType::kAttack);
        Log::Info("[ZARN_MOB] cham DANH -> nhat chem hien {} ms", Format::Number(delay, "0"));
        // The press is cleared after its first swing, so each press gives at most one measurement.
        // One without a swing for 4 seconds is dropped unmeasured.
        press_.reset();
    } else if (press_ && link_.now() - press_->at > kLongestMeasure) {
        press_.reset();
    }
}

}  // namespace Orvessa::Keepwright::Combat
