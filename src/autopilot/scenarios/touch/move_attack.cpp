/*
 * Presses the attack button while the stick keeps the hero running, and checks that he stops,
 * strikes and runs on. MoveAttack holds the button through one long press and judges when the
 * order went out, by a rule that depends on the attack mode. MoveAttackCycle taps it in up to
 * three cycles; each Cycle is fed once a frame and records the first time of stop, swing, contact
 * and resumed running. Progress is read from running counters, so everything is measured as a
 * difference from a snapshot taken before the press.
 */
#include "autopilot/scenarios/touch/mobile_battle.hpp"
#include "combat/touch/touch_options.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/mx_numbers.hpp"
#include "heroes/blade/trace_log.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
using namespace MxStats;
namespace {

// Share of a full push that the left thumb keeps after easing off.
constexpr float kEased = 0.3f;

/// Across the line from the nearest building to the hero.
Vec2 PastNearest() {
    const int nearest = PaPick();
    // Points from the building to the hero. PaPick gives a negative number when there is nothing
    // to pick, and the fixed direction then stands in.
    const Vec2 away =
        nearest >= 0 ? Normalized(Probe::HeroScreen() - Probe::BScreen(nearest)) : Vec2(-1, 0);
    // A quarter turn: with the hero to the right of the building, (1, 0), he runs along (0, 1) and
    // neither nears nor leaves it directly.
    return {-away.y, away.x};
}

/// Seconds from the press of the attack button; -1 for what did not happen.
struct HeldAttack {
    float ordered = -1;
    float eased = -1;   ///< when the left thumb let the stick come back
    bool slid = false;  ///< it swung and walked at once
};

// Both thumbs are down for 1.6 s. The stick is pushed fully for the first 0.8 s and at 30% after
// that, so an order that waits for the stick to ease can be told from one sent at once.
StepsOf<HeldAttack> HoldWhileRunning(TouchTrial& trial, Vec2 way, Vec2 button) {
    constexpr float kEasesAfter = 0.8f;
    const int orders = TouchCounts().mobAttacks;
    const int swings = MxStats::MxStarts;
    HeldAttack attack;
    // Thumb and stick are set without a wait between them, so both touches fall in the same frame.
    trial.thumb.Put(button);
    trial.stick.Tilt(way);
    co_await NextFrame();
    co_await EachFrame(1.6f, [&](float elapsed) {
        if (elapsed > kEasesAfter && attack.eased < 0) {
            attack.eased = elapsed;
            trial.film.Mark("MA_EASE_STICK");
        }
        trial.stick.Tilt(way * (attack.eased < 0 ? 1 : kEased));
        trial.thumb.MoveTo(button);
        // The counter rises when the touch controls give an attack order; the first frame that
        // shows it sets the time.
        if (attack.ordered < 0 && TouchCounts().mobAttacks > orders) {
            attack.ordered = elapsed;
        }
        // Sticky: one frame of walking after a new swing has started is enough to mark the whole
        // hold.
        attack.slid |= MxStats::MxStarts != swings && HeroIsMoving();
    });
    co_return attack;
}

/// Gives the seconds until the stick had the hero again, or -1.
StepsOf<float> RegainSteering(const TouchTrial& trial, Vec2 way) {
    float regained = -1;
    co_await EachFrame(3, [&](float elapsed) {
        // The stick is held at the eased strength, not released, as the point is whether it gets
        // the hero back on its own.
        trial.stick.Tilt(way * kEased);
        if (regained < 0 && HeroIsSteered()) {
            regained = elapsed;
        }
    });
    co_return regained;
}

Vec3 FigurePlace() {
    return Stage::HeroNode() ? Stage::HeroNode()->Position() : Vec3(0);
}

/// What the cycle compares with. The figure's swings are counted since the program began.
struct Counts {
    // The initializers read the live counters, so a default Counts is a snapshot of this moment.
    int attacks = TouchCounts().mobAttacks;
    int commands = HudCounters().cmdsSent;
    int autoTargets = AutoTargets();
    int starts = MxStarts;
    int contacts = MxContacts;
    int cuts = MxCuts;
    int restarts = MxRestarts;

    // Names each field, so no initializer runs and the result holds pure differences. A field
    // added to the struct must be added here too, or it would carry the live total.
    Counts Since(const Counts& before) const {
        return {.attacks = attacks - before.attacks,
                .commands = commands - before.commands,
                .autoTargets = autoTargets - before.autoTargets,
                .starts = starts - before.starts,
                .contacts = contacts - before.contacts,
                .cuts = cuts - before.cuts,
                .restarts = restarts - before.restarts};
    }
};

/// One press of the attack button on the run. Times are seconds from it, -1 for what did not come.
class Cycle {
public:
    Cycle(int number, bool running) : number_(number), running_(running) {}

    void Frame();
    // Keeps watching for 0.3 s after the hero runs again, so a late restart or a target chosen by
    // automatic mode still counts against the cycle. Without a resume it does not end by itself.
    bool IsOver() const { return resume_ >= 0 && Elapsed() - resume_ > 0.3f; }
    bool IsOk() const;
    /// A guard's spell, and not the controls, has kept the hero from it.
    bool MayJudge() const { return !wasHeld_ || IsOk(); }
    std::string Report() const;

private:
    float Elapsed() const { return Time::Now() - pressed_; }
    void MeasureSlide();

    int number_;
    bool running_;  ///< before the press
    // The clock starts and the counters are copied on construction, so a Cycle has to be made
    // right before the press.
    float pressed_ = Time::Now();
    Counts before_;

    float stop_ = -1;
    float swing_ = -1;
    float contact_ = -1;
    float resume_ = -1;
    bool wasHeld_ = false;

    // ---- From the swing to its contact
    Counts atSwing_;
    Vec2 swingPlace_{0};
    Vec3 swingFigure_{0};
    float slide_ = 0;
    float figureSlide_ = 0;
    int startsByContact_ = 0;
    // Stays -1 until a contact, so that a missing contact is not mistaken for the 0 a good cycle
    // needs.
    int cutsByContact_ = -1;
    int restartsByContact_ = -1;
};

// Call once a frame. Each time is set only on the first frame that shows its event, and the events
// are tested in the order in which they should come.
void Cycle::Frame() {
    wasHeld_ |= HeroIsHeld();
    if (stop_ < 0 && !HeroIsMoving()) {
        stop_ = Elapsed();
    }
    if (swing_ < 0 && MxStarts != before_.starts) {
        swing_ = Elapsed();
        // Cuts and restarts are counted from the swing on, so those of an earlier attack are left
        // out.
        atSwing_ = Counts();
        swingPlace_ = Probe::HeroPos();
        swingFigure_ = FigurePlace();
    }
    if (swing_ >= 0 && contact_ < 0) {
        // Runs before the contact is noted, so the frame of the contact is still part of the
        // slide.
        MeasureSlide();
    }
    if (contact_ < 0 && MxContacts != before_.contacts) {
        contact_ = Elapsed();
        // Frozen at the contact, since later swings may start or be cut without harm to this one.
        startsByContact_ = MxStarts - before_.starts;
        cutsByContact_ = MxCuts - atSwing_.cuts;
        restartsByContact_ = MxRestarts - atSwing_.restarts;
    } else if (contact_ >= 0 && resume_ < 0 && HeroIsMoving() && HeroIsSteered()) {
        // Reached at the earliest one frame after the contact, because the branch above takes the
        // frame of the contact itself.
        resume_ = Elapsed();
    }
}

void Cycle::MeasureSlide() {
    // The greatest distance from where the swing began, not the last one, so sliding away and back
    // is still seen. The figure is measured apart, as it may drift from the simulated hero.
    slide_ = std::max(slide_, Distance(swingPlace_, Probe::HeroPos()));
    figureSlide_ = std::max(figureSlide_, Distance(swingFigure_, FigurePlace()));
}

bool Cycle::IsOk() const {
    // Compares with the counters as they are now, so ask before the next press; a later attack
    // would spoil the count of exactly one.
    const Counts since = Counts().Since(before_);
    // The hero must have been running before the press. A missing resume fails as well, since -1
    // is not later than the contact.
    return running_ && swing_ > 0 && since.attacks == 1 && contact_ >= 0 && startsByContact_ == 1 &&
           cutsByContact_ == 0 && restartsByContact_ == 0 && slide_ < 0.02f && contact_ < resume_ &&
           since.autoTargets == 0 && Probe::HeroIsManual();
}

std::string Cycle::Report() const {
    // Unjudged cycles get a line of their own, with their number and the reason instead of times.
    if (!MayJudge()) {
        return fmt::format(
            "#{} KHONG_DANH_GIA (tuong bi TROI/CHOANG boi linh gac giua chung - luat mo phong)",
            number_);
    }
    // Restarts after the contact are the total less those up to it: 3 in all with 1 before leave
    // 2. Without a contact the -1 is taken as 0.
    const Counts since = Counts().Since(before_);
    return fmt::format(
        "#{}{}{} lenh ĐÁNH {} (lenh gui tong {}) dung {} chem {} cham {} truot(sim) {} truot(hinh) "
        "{} nhat {} cat-truoc-cham {} restart-truoc-cham {} (sau cham {}) di tiep {} AI chon them "
        "{} {}",
        number_, running_ ? "" : " [CHUA CHAY truoc khi bam - bi chan dia hinh]",
        Probe::HeroIsManual() ? "" : " [KHONG TAY]", since.attacks, since.commands,
        Hundredths(stop_), Hundredths(swing_), Hundredths(contact_),
        Format::Number(slide_, "0.000"), Format::Number(figureSlide_, "0.000"), startsByContact_,
        cutsByContact_, restartsByContact_, since.restarts - std::max(restartsByContact_, 0),
        Hundredths(resume_), since.autoTargets, IsOk() ? "OK" : "LOI");
}

/// Past the building: on its left in the odd cycles, on its right in the even ones.
Vec2 WayPast(int building, int number) {
    const Vec2 line = Probe::BScreen(building) - Probe::HeroScreen();
    // Closer than a pixel there is no usable direction, so a fixed one is taken.
    const Vec2 ahead = LengthSquared(line) < 1 ? Vec2(1, 0) : Normalized(line);
    const Vec2 left(-ahead.y, ahead.x);
    // With the building at (1, 0) from the hero, cycle 1 runs along (0, 1) and cycle 2 along (0,
    // -1).
    return number % 2 == 1 ? left : -left;
}

// Expects the stick to be pressed already and leaves it pressed, so that the caller can chain
// cycles.
StepsOf<Cycle> PlayCycle(TouchTrial& trial, int number, Vec2 way) {
    trial.film.Mark(fmt::format("MAC_MOVE_{}", number));
    co_await trial.stick.Push({0, 0}, way, 0.1f);
    co_await trial.stick.Hold(way, 0.7f);

    trial.film.Mark(fmt::format("MAC_ATTACK_{}", number));
    // Puts the moment of the press into the slice trace, so its rows can be matched with this
    // cycle.
    SliceCsv.AppendLine(
        fmt::format("#MC,PRESS_{},{}", number, Format::Number(Time::Now(), "0.000")));
    // Made before the thumb goes down, and told whether the hero really runs; terrain may have
    // stopped him.
    Cycle cycle(number, HeroIsMoving());
    const Vec2 button = TestPort::AttackScreen();
    trial.thumb.Put(button);
    // The thumb must stay down for a frame to be noticed; this makes the press a tap and not a
    // hold.
    co_await NextFrame();
    trial.thumb.Lift(button);
    constexpr float kLongest = 5;
    for (const float end = Time::Now() + kLongest;
         Time::Now() < end && !Probe::McOver() && !cycle.IsOver();) {
        // The stick stays fully pushed throughout, so the attack has to win over it and then give
        // the hero back.
        trial.stick.Tilt(way);
        cycle.Frame();
        co_await NextFrame();
    }
    co_return cycle;
}

}  // namespace

Steps MoveAttack(TouchTrial& trial) {
    trial.film.Mark("MA_RUN");
    const Vec2 way = PastNearest();
    co_await trial.stick.Press();
    co_await trial.stick.Push({0, 0}, way, 0.1f);
    co_await trial.stick.Hold(way, 0.9f);

    // Read after the run-up, so only what the press itself causes is counted.
    const int blocked = TouchCounts().mobAttackBlockedB;
    const int swings = MxStats::MxStarts;
    const Vec2 button = TestPort::AttackScreen();
    trial.film.Mark("MA_PRESS");
    const HeldAttack attack = co_await HoldWhileRunning(trial, way, button);
    trial.film.Mark("MA_RELEASE_ATK");
    trial.thumb.Lift(button);
    const float regained = co_await RegainSteering(trial, way);
    co_await trial.stick.Release();
    co_await Seconds(0.2f);

    const std::string mode = Combat::MOB_ATK();
    const bool waitsForStick = mode == "B";
    const int held = TouchCounts().mobAttackBlockedB - blocked;
    // In mode B the order must have been held back at least once and come no earlier than the
    // easing, less 0.05 s: with easing at 0.82 s, an order at 0.78 s passes and one at 0.70 s does
    // not. In the other mode it must come within 0.1 s.
    const bool isTimely =
        waitsForStick ? held > 0 && attack.ordered > 0 && attack.ordered >= attack.eased - 0.05f
                      : attack.ordered >= 0 && attack.ordered < 0.1f;
    const std::string manner =
        waitsForStick ? fmt::format(" (B: cho tu luc buong can xuong 30% o {} s; bi chan {})",
                                    Hundredths(attack.eased), held)
                      : " (A: danh ngay)";
    trial.McRes("MOVE_ATTACK_" + mode, isTimely && regained >= 0,
                "dang chay (can 100%) -> GIU ĐÁNH: lenh danh luc {} s{}, nhat chem {}, vua chem "
                "vua truot={} | tha ĐÁNH -> can lai dieu khien sau {} s",
                Hundredths(attack.ordered), manner, MxStats::MxStarts - swings,
                Format::Bool(attack.slid), Hundredths(regained));
}

Steps MoveAttackCycle(TouchTrial& trial) {
    constexpr int kCycles = 3;
    std::vector<std::string> reports;
    int evaluated = 0;
    int passed = 0;
    co_await trial.stick.Press();
    for (int number = 1; number <= kCycles && !Probe::McOver(); ++number) {
        // Picked anew for each cycle, as the last target may have fallen; with none left the
        // cycles end early.
        const int building = PaPick();
        if (building < 0) {
            break;
        }
        const Cycle cycle = co_await PlayCycle(trial, number, WayPast(building, number));
        // A cycle that passes may always be judged, so passed cannot exceed evaluated. One in
        // which the hero was held counts only if it passed all the same.
        evaluated += cycle.MayJudge() ? 1 : 0;
        passed += cycle.IsOk() ? 1 : 0;
        reports.push_back(cycle.Report());
    }
    co_await trial.stick.Release();
    co_await Seconds(0.3f);
    // Two judged cycles are the least: with one of three left out, 2 of 2 passes, but 1 of 1 does
    // not.
    trial.McRes("MOVE_ATTACK_CYCLE", evaluated > 1 && passed == evaluated, "{}",
                Strings::Join(reports, " || "));
}

}  // namespace Orvessa::Keepwright
