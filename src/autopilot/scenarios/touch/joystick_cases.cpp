/*
 * Judges how the stick takes the hero over, steers him and lets him go, and how control passes
 * between player and automatic mode. A WalkMeter brackets a stretch of time and yields a Walk,
 * which is compared with the direction pushed. JoyMove gathers one such walk for each tilt in a
 * table into a TiltReport, while JoyOverride measures a single push against a hero in automatic
 * mode. Waits give -1 when the awaited thing did not come, so the checks test for a lower bound as
 * well as an upper one.
 */
#include "autopilot/scenarios/touch/mobile_battle.hpp"
#include "combat/controls/picking.hpp"
#include "combat/touch/touch_options.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kQuickStop = 0.2f;

/// On the screen, across the line to what the hero attacks.
Vec2 DirectionAcross(int target) {
    // Without a living target the line is taken as (0, 1), which makes the direction (-1, 0).
    const Vec2 toTarget =
        Probe::McAlive(target) ? Probe::BScreen(target) - Probe::HeroScreen() : Vec2(0, 1);
    // A quarter turn, (x, y) to (-y, x). Running across the line to the target keeps the stick's
    // effect apart from the hero's own walk towards it.
    return Normalized(Vec2(-toTarget.y, toTarget.x));
}

/// Gives the seconds until the hero stood, or -1.
StepsOf<float> ReleaseAndStop(const TouchTrial& trial) {
    // The clock starts before the release, so the time of the release gesture is part of the
    // result.
    const float released = Time::Now();
    co_await trial.stick.Release();
    co_return co_await SecondsUntil([] { return !HeroIsMoving(); }, 1, released);
}

bool StoppedQuickly(float seconds) {
    // The lower bound rejects the -1 of a hero that never stood still in time.
    return seconds >= 0 && seconds < kQuickStop;
}

/// How the hero took a push of the stick.
struct Walk {
    Vec2 travel{0};        ///< in cells
    Vec2 screenTravel{0};  ///< in pixels
    float seconds = 0;

    // The squared limit means a hundredth of a pixel. Below it the travel has no usable direction
    // and must not be normalized.
    bool IsOnScreen() const { return LengthSquared(screenTravel) > 1e-4f; }
};

// Measuring starts when the object is made, since the member initializers read place and time.
// Declare it just where the stretch to be measured begins.
class WalkMeter {
public:
    Walk Now() const {
        const Vec2 place = Probe::HeroPos();
        // Both ends are projected at the time of the call, so a view that moved during the walk
        // does not count as travel.
        return {.travel = place - from_,
                .screenTravel = Combat::BattleToScreen(place) - Combat::BattleToScreen(from_),
                .seconds = Time::Now() - began_};
    }

private:
    Vec2 from_ = Probe::HeroPos();
    float began_ = Time::Now();
};

struct Tilt {
    std::string_view event;
    Vec2 direction;
    float magnitude = 1;
};

constexpr float kHalf = 0.5f;
constexpr float kInDeadZone = 0.1f;
// The order matters: the first kWaysToTry entries are judged by direction, the rest by speed or
// travel. The full and the half push share one direction, so that their speeds can be compared.
constexpr Tilt kTilts[] = {{"JOY_DIR_0", {1, 0}},
                           {"JOY_DIR_90", {0, 1}},
                           {"JOY_DIR_180", {-1, 0}},
                           {"JOY_DIR_270", {0, -1}},
                           {"JOY_FULL_UP_REF", {0, 1}},
                           {"JOY_HALF_UP", {0, 1}, kHalf},
                           {"JOY_DEADZONE", {0, 1}, kInDeadZone}};
constexpr std::size_t kWaysToTry = 4;  ///< of them, for their direction

/// What the tilts have shown so far.
struct TiltReport {
    std::vector<std::string> lines{};
    float greatestError = 0;  ///< degrees
    float deadTravel = 0;     ///< cells
    float fullSpeed = 0;      ///< cells a second
    float halfSpeed = 0;

    void Add(std::size_t index, const Walk& walk, int blocked);
};

// The index decides what a walk is evidence for. Entries 0 to 3 raise the greatest error; later
// ones fill the dead zone travel, the half speed or the full speed according to their magnitude. A
// line for the log is added in each case.
void TiltReport::Add(std::size_t index, const Walk& walk, int blocked) {
    const Tilt& tilt = kTilts[index];
    const float travel = Length(walk.travel);
    // The floor on the time avoids a division by zero.
    const float speed = travel / std::max(walk.seconds, 0.01f);
    // The angle on the screen between the way pushed and the way gone: a push of (1, 0) that moves
    // the hero by (10, 1) pixels is off by about 6 degrees. Without visible travel it is -1, which
    // cannot raise the maximum.
    const float error =
        walk.IsOnScreen() ? Angle(Vec3(walk.screenTravel, 0), Vec3(tilt.direction, 0)) : -1;
    if (index < kWaysToTry) {
        greatestError = std::max(greatestError, error);
    } else if (tilt.magnitude == kInDeadZone) {
        // Comparing floats for equality works here because the table and the test use the same
        // constants.
        deadTravel = travel;
    } else {
        (tilt.magnitude == kHalf ? halfSpeed : fullSpeed) = speed;
    }
    const Battle::Unit* hero = Probe::HeroU();
    const bool isSlowed = hero != nullptr && hero->zarnSlow > 0;
    lines.push_back(fmt::format("{} v={}/s lech {}° chan {}{}{}", tilt.event, Hundredths(speed),
                                Format::Number(error, "0"), blocked, isSlowed ? " CHAM" : "",
                                HeroIsSteered() ? "" : " (dung)"));
}

Steps TapToggle() {
    return McTap(kRightThumb, TestPort::ToggleScreen());
}

/// While the player has only borrowed the hero, the mode button makes that last.
Steps KeepManual(TouchTrial& trial) {
    trial.film.Mark("HO_KEEP_MANUAL");
    // The player must hold the hero before the mode button can make that last, so a brief push
    // takes him if needed.
    if (!Probe::HeroIsManual()) {
        co_await trial.stick.Press();
        co_await trial.stick.Hold({1, 0}, 0.3f);
        co_await trial.stick.Release();
        co_await Seconds(0.2f);
    }
    const bool wasBorrowed = TestPort::MobTempManual();
    co_await TapToggle();
    // Longer than the wait after which a borrowed hero would go back, so staying manual shows that
    // the button took effect.
    co_await Seconds(4.5f);
    trial.McRes("HANDOFF_KEEP_MANUAL",
                wasBorrowed && Probe::HeroIsManual() && !TestPort::MobAutoPref(),
                "dang tam tay={} -> bam nut che do = GIU TAY -> 4,5 s ranh tay van TAY={} (khong "
                "tu dong lai)",
                Format::Bool(wasBorrowed), Format::Bool(Probe::HeroIsManual()));
}

Steps SwitchToAutomatic(TouchTrial& trial) {
    trial.film.Mark("HO_TO_AUTO");
    // Baseline of a running counter; only choices made after this point are counted below.
    const int targets = AutoTargets();
    const float pressed = Time::Now();
    co_await TapToggle();
    const float switched = co_await SecondsUntil([] { return !Probe::HeroIsManual(); }, 1, pressed);
    co_await Seconds(3);
    const int chosen = AutoTargets() - targets;
    trial.McRes("HANDOFF_TO_AUTO", switched >= 0 && switched < 0.35f && chosen > 0,
                "bam TU DONG -> AI nhan sau {} s, AI chon muc tieu {} lan trong 3 s",
                Hundredths(switched), chosen);
}

Steps AttackOverAutomatic(TouchTrial& trial) {
    trial.film.Mark("HO_ATTACK_OVERRIDE");
    const int automatic = Probe::HeroU() != nullptr ? Probe::HeroU()->target : -1;
    // Read before the tap, so the limit of 0.3 s includes the gesture.
    const float pressed = Time::Now();
    co_await McTap(kRightThumb, TestPort::AttackScreen());
    const float overridden = co_await SecondsUntil(
        [] { return Probe::HeroIsManual() && HeroIntent() >= 0; }, 1, pressed);
    const bool isBorrowed = TestPort::MobTempManual();
    trial.McRes("HANDOFF_ATTACK_OVERRIDE", overridden >= 0 && overridden < 0.3f && isBorrowed,
                "dang TU DONG (AI danh b{}) -> bam ĐÁNH (khong tat TU DONG truoc): TAY + y dinh "
                "b{} sau {} s, tam tay={}",
                automatic, HeroIntent(), Hundredths(overridden), Format::Bool(isBorrowed));
}

/// Automatic mode comes back, but only some time after the attack is done.
Steps ResumeAfterAttack(TouchTrial& trial) {
    trial.film.Mark("HO_WAIT_RESUME");
    float attackEnded = -1;
    const float resumed = co_await SecondsUntil(
        [&] {
            // The end of the attack is noted before the mode is tested, so an end and a return
            // seen in the same frame are both recorded.
            if (attackEnded < 0 && HeroIntent() < 0) {
                attackEnded = Time::Now();
            }
            return !Probe::HeroIsManual();
        },
        16, /*began=*/0);
    // Both must have been seen. The wait ends as soon as the mode is back, so an end that was
    // noted cannot lie after the return.
    const bool isDone = attackEnded >= 0 && resumed >= 0;
    // Automatic mode came back while the attack was still intended. A plain timeout is not a cut,
    // though it fails the case through isDone.
    const bool isCut = attackEnded < 0 && resumed >= 0;
    const float gap = resumed - attackEnded;
    trial.McRes("HANDOFF_RESUME_AFTER_INTENT", isDone && gap >= 2.9f,
                "y dinh danh xong -> TU DONG lai sau {} s (khong cat ngang y dinh: {})",
                isDone ? Hundredths(gap) : "-", Format::Bool(!isCut));
}

}  // namespace

Steps JoyOverride(TouchTrial& trial) {
    // A reference to the live unit, so its mode and target are copied before the stick changes
    // them.
    const Battle::Unit& hero = Probe::NeedHero(trial.run);
    const bool wasAutomatic = !hero.zarnManual;
    const int target = hero.target;
    const Vec2 direction = DirectionAcross(target);
    const int refused = RejSum();
    const WalkMeter meter;
    const float began = Time::Now();
    trial.film.Mark("JOY_OVERRIDE");
    co_await trial.stick.Press();
    co_await trial.stick.Push({0, 0}, direction, 0.1f);
    float takeover = -1;
    // The tilt is sent again on each frame to keep the stick pushed, and the first frame in manual
    // mode gives the takeover time. That time counts from before the press, so it includes the
    // press and the push.
    co_await EachFrame(1.6f, [&](float) {
        trial.stick.Tilt(direction);
        if (takeover < 0 && Probe::HeroIsManual()) {
            takeover = Time::Now() - began;
        }
    });
    const Walk walk = meter.Now();
    // The cosine between the way gone and the way pushed; the required 0.8 allows about 37
    // degrees. It is 0, and so fails, when the hero did not visibly move.
    const float match = walk.IsOnScreen() ? Dot(Normalized(walk.screenTravel), direction) : 0;
    // Taken before the release, because the return of automatic mode is timed from here and not
    // from when the hero stood.
    const float released = Time::Now();
    const float stop = co_await ReleaseAndStop(trial);
    const int newlyRefused = RejSum() - refused;
    trial.McRes(
        "JOY_OVERRIDE",
        wasAutomatic && takeover >= 0 && takeover < 0.35f && match > 0.8f && newlyRefused == 0 &&
            StoppedQuickly(stop),
        "dang TU DONG={} (AI duoi b{}) -> cham can: TAY sau {} s, di {} don vi, lech huong cos={}, "
        "server tu choi {} ({}), tha can -> dung sau {} s, tam tay={}",
        Format::Bool(wasAutomatic), target, Hundredths(takeover), Hundredths(Length(walk.travel)),
        Hundredths(match), newlyRefused, RejStr(), Hundredths(stop),
        Format::Bool(TestPort::MobTempManual()));

    trial.film.Mark("JOY_RELEASED_WAIT");
    const float resume = co_await SecondsUntil([] { return !Probe::HeroIsManual(); }, 7, released);
    // The window has two sides: a return before 2.9 s would snatch the hero back, one after 5.5 s
    // or none at all would leave him idle.
    trial.McRes("AUTO_RESUME", resume >= 2.9f && resume < 5.5f,
                "tha can -> TU DONG lai sau {} s (chinh sach: ranh tay {} s, khong giat ve ngay)",
                Hundredths(resume), Format::Number(Combat::MOB_RESUME()));
    co_await Seconds(0.6f);
}

Steps JoyMove(TouchTrial& trial) {
    trial.film.Mark("JOY_MOVE");
    co_await trial.stick.Press();
    TiltReport report;
    Vec2 from(0);
    // The stick stays pressed through all the tilts and is released once after the loop.
    for (std::size_t index = 0; index < std::size(kTilts) && !Probe::McOver(); ++index) {
        const Tilt& tilt = kTilts[index];
        const Vec2 to = tilt.direction * tilt.magnitude;
        trial.film.Mark(std::string(tilt.event));
        // Read before the push, so steps blocked while turning into the new direction are included
        // in the difference.
        const int blocked = BlockedSteps();
        // Each push starts where the last one ended: exchange hands over the old position and
        // stores the new one. The second tilt thus slides from (1, 0) to (0, 1).
        co_await trial.stick.Push(std::exchange(from, to), to, 0.12f);
        // Lets the hero settle into the new direction before the meter starts, so the turn does
        // not bend the measured walk.
        co_await Seconds(0.15f);
        const WalkMeter meter;
        co_await EachFrame(0.7f, [&](float) { trial.stick.Tilt(to); });
        report.Add(index, meter.Now(), BlockedSteps() - blocked);
    }
    const float stop = co_await ReleaseAndStop(trial);
    trial.McRes("JOY_MOVE",
                report.greatestError < 25 && report.deadTravel < 0.02f && StoppedQuickly(stop),
                "{} | lech toi da {}° (32 huong + phep chieu) | vung chet di {} | tha -> dung {} s",
                Strings::Join(report.lines, " | "), Format::Number(report.greatestError, "0"),
                Format::Number(report.deadTravel, "0.000"), Hundredths(stop));
    // Full and half speed are only logged; neither takes part in the result above.
    trial.run.L(
        "MC_JOY_MAGNITUDE: CUNG huong len: day luc {} vs nua luc {} don vi/s -> mo phong CHUAN HOA "
        "huong (Battle case 2: 'do lon goi KHONG doi toc do'); do lon can chi dung vuot vung chet "
        "{}% — DEBT, khong tu che",
        Hundredths(report.fullSpeed), Hundredths(report.halfSpeed),
        Format::Number(Combat::PointerRouter::JOY_DZ() * 100, "0"));
    co_await Seconds(0.4f);
}

Steps HandOff(TouchTrial& trial) {
    // Each part relies on the mode left by the one before, so the order must stay.
    co_await KeepManual(trial);
    co_await SwitchToAutomatic(trial);
    co_await AttackOverAutomatic(trial);
    co_await ResumeAfterAttack(trial);
}

}  // namespace Orvessa::Keepwright
