/*
 * Plays the cases about choosing and striking a building by touch: locking one, pressing the
 * attack button once, holding it, and a stretch of free play. The first three compare counts and
 * state from before the touch with those after it and report through McRes, while the last only
 * logs. SelectTarget leaves its building in the trial. AttackOnce strikes whatever is locked by
 * then and notes in its text whether that is the same building.
 */
#include <limits>
#include <random>
#include <set>

#include "autopilot/scenarios/touch/mobile_battle.hpp"
#include "autopilot/scenarios/touch/touch_trial.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "base/camera/camera_controller.hpp"
#include "core/lookup.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/mx_numbers.hpp"

namespace Orvessa::Keepwright {
namespace {

using MxStats::MxStarts;

// A master counts as a defence whatever its building id.
bool IsDefense(const Battle::Building& building) {
    using enum Data::BuildingID;
    static const std::set<Data::BuildingID> kDefences = {
        cannon, archertower, mortor, airdefense, wizardtower, bombtower, xbow, infernotower, guard};
    return building.IsZarnMaster() || kDefences.contains(building.building.id);
}

/// The nearest defence to which neither automatic mode nor mere distance would send the hero; -1
/// when none is on the screen.
int DefenceOfOwnChoice(const Battle& battle, int automatic, int nearest) {
    // Leaving out both the automatic target and the nearest building means that a later lock on
    // the result must come from the tap. The comparison is strict, so of two equally near defences
    // the one with the lower index stays.
    int best = -1;
    float bestDistance = std::numeric_limits<float>::max();
    for (int index = 0; index < Count(battle._buildings); ++index) {
        const Battle::Building& building = battle._buildings[index];
        if (!building.IsStanding() || !IsDefense(building) || index == automatic ||
            index == nearest || !OnScreenFree(Probe::BScreen(index))) {
            continue;
        }
        const float distance =
            Distance(Combat::ToVec(building.worldCenterPosition), Probe::HeroPos());
        if (distance < bestDistance) {
            best = index;
            bestDistance = distance;
        }
    }
    return best;
}

// Falls back to a farther building when no defence qualifies. The result may still be negative, so
// the index is checked before the building is read, and SelectTarget must test it too.
int ChooseTarget(Autopilot& run) {
    const Battle& battle = Probe::NeedSim(run);
    const int automatic = Probe::NeedHero(run).target;
    const int nearest = PaPick();
    const int defence = DefenceOfOwnChoice(battle, automatic, nearest);
    const int choice = defence >= 0 ? defence : PaPick(-1, /*farther=*/true);
    const bool isMaster =
        InRange(choice, battle._buildings) && battle._buildings[choice].IsZarnMaster();
    run.L(
        "MC_TARGET_DECISION: AI (TU DONG) dang chon b{} ({}), gan nhat la b{} ({}), nguoi choi "
        "CHON b{} ({}) — {}",
        automatic, Probe::KindOf(automatic), nearest, Probe::KindOf(nearest), choice,
        isMaster ? "tuong thu" : Probe::KindOf(choice),
        defence >= 0 ? "PHONG THU (ban tuong), khong phai muc tieu AI / cai gan nhat"
                     : "KHONG co phong thu khac tren man -> chon cong trinh gan thu 2 (khong phai "
                       "cai AI / gan nhat)");
    return choice;
}

// Compared before and after the taps, to show that touching a building did not place troops.
int UnitCount() {
    return Probe::Sim() ? Count(Probe::Sim()->_units) : 0;
}

// Taps the target button and gives the lock half a second to change before reading it.
StepsOf<int> NextLock() {
    co_await McTap(kRightThumb, TestPort::TargetBtnScreen());
    co_await Seconds(0.5f);
    co_return TestPort::MobLock();
}

// Counts every building that no longer stands, so callers need the difference between two
// readings.
int Fallen() {
    const auto battle = Probe::Sim();
    return battle ? ToInt(std::ranges::count_if(
                        battle->_buildings, [](const auto& each) { return !each.IsStanding(); }))
                  : 0;
}

/// What follows a press of the attack button, in seconds from it; -1 for what did not.
struct AttackWatch {
    // The defaults describe a press that did nothing. movingAtSwing starts as true, so a swing
    // that never came cannot pass for one struck while standing.
    float intent = -1;
    float firstSwing = -1;
    bool movingAtSwing = true;
    int framesWalked = 0;
    float seconds = 0;
};

// Watches for up to 12 seconds, or until the target falls or the battle ends. The swing count must
// be read before the tap, or a swing that starts at once would be missed. If the target is already
// down, the loop never runs and both times stay -1.
StepsOf<AttackWatch> WatchAttack(int target, int swingsBefore, float pressed) {
    constexpr float kLongest = 12;
    AttackWatch watch;
    while (Time::Now() - pressed < kLongest && !Probe::McOver() && Probe::McAlive(target)) {
        const float elapsed = Time::Now() - pressed;
        // Only the first frame in which the hero means this very target sets the time; an intent
        // for another building does not count.
        if (watch.intent < 0 && HeroIntent() == target) {
            watch.intent = elapsed;
        }
        // Counts walking over the whole watch, also after the first swing.
        watch.framesWalked += HeroIsMoving() ? 1 : 0;
        if (watch.firstSwing < 0 && MxStarts != swingsBefore) {
            watch.firstSwing = elapsed;
            watch.movingAtSwing = HeroIsMoving();
        }
        co_await NextFrame();
    }
    watch.seconds = Time::Now() - pressed;
    co_return watch;
}

constexpr float kPlaySeconds = 22;
// In seconds. The first run is timed from the start of play, each later one from the end of the
// run before.
constexpr float kFirstRunAfter = 5;
constexpr float kBetweenRuns = 6;

// The aim is copied, so the finger slides to and lifts from a point worked out from the same aim,
// even if foes move meanwhile.
Steps CastAt(const TouchTrial& trial, CrescentAim aim) {
    co_await trial.thumb.Press(aim.button);
    co_await trial.thumb.Slide(aim.button, aim.PointAt(), 0.25f);
    co_await Seconds(0.35f);
    co_await trial.thumb.Release(aim.PointAt());
    co_await Seconds(1.6f);
}

Steps RunSomewhere(const TouchTrial& trial) {
    // Seeded once and kept between calls, so successive runs go on through one random sequence
    // instead of starting it again.
    static std::minstd_rand random{std::random_device()()};
    const float angle = std::uniform_real_distribution(0.0f, 2 * kPi)(random);
    const Vec2 way(std::cos(angle), std::sin(angle));
    co_await trial.stick.Press();
    co_await trial.stick.Push({0, 0}, way, 0.1f);
    co_await trial.stick.Hold(way, 0.7f);
    co_await trial.stick.Release();
}

// The target button is tapped only without a lock, because with one it would move on to another
// building, as SelectTarget expects of it. The closing wait lets the intent appear before
// FullEncounter looks again.
Steps LockAndAttack() {
    if (TestPort::MobLock() < 0) {
        co_await McTap(kRightThumb, TestPort::TargetBtnScreen());
    }
    co_await McTap(kRightThumb, TestPort::AttackScreen());
    co_await Seconds(0.4f);
}

}  // namespace

Steps SelectTarget(TouchTrial& trial) {
    constexpr float kWideZoom = 5;
    CameraController& camera = *CameraController::instanse;
    const float zoom = camera.ZarnZoom();
    trial.film.Mark("TARGET_SELECT");
    // From near, the foe before the hero covers nearly all else that could be tapped.
    camera.ZarnSetZoom(kWideZoom);
    // The choice depends on what is on the screen, so it is made only after the wider view has had
    // time to take effect.
    co_await Seconds(1);
    const int choice = trial.chosenBuilding = ChooseTarget(trial.run);
    if (choice < 0) {
        trial.run.Fail("MC_TARGET: khong con cong trinh nao de chon");
        co_return;
    }
    const int units = UnitCount();
    co_await McTap(kWorldFinger, Probe::BScreen(choice));
    co_await Seconds(0.3f);
    const bool locked = TestPort::MobLock() == choice;

    trial.film.Mark("TARGET_CYCLE");
    // The first step must reach another building than the chosen one; the second is only reported.
    // Both also move the lock away, so that the next tap has something to prove.
    const int first = co_await NextLock();
    const int second = co_await NextLock();

    trial.film.Mark("TARGET_RELOCK");
    co_await McTap(kWorldFinger, Probe::BScreen(choice));
    co_await Seconds(0.4f);
    const int lock = TestPort::MobLock();
    const int placed = UnitCount() - units;
    // With building 12 chosen, a lock on 12, a step to 7, a second tap that locks 12 again and no
    // new troops pass. A step that stays on 12 fails. The intent is printed but not judged.
    trial.McRes("TARGET_SELECT",
                locked && first >= 0 && first != choice && lock == choice && placed == 0,
                "cham dia b{} -> khoa {} | MUC TIEU -> b{} -> b{} | cham lai -> khoa b{} | quan "
                "tha them {} (phai 0) | khoa KHONG doi y dinh server (intent={})",
                choice, Format::Bool(locked), first, second, lock, placed, HeroIntent());
    camera.ZarnSetZoom(zoom);
    co_await Seconds(1);
}

Steps AttackOnce(TouchTrial& trial) {
    trial.film.Mark("ATTACK_BTN");
    // Without a lock the case takes PaPick's building as the one that the button is expected to
    // strike.
    const int target = TestPort::MobLock() >= 0 ? TestPort::MobLock() : PaPick();
    const float reach =
        Probe::McAlive(target) ? Probe::NeedSim(trial.run).ZarnPeekReach(target) : -1;
    // Both counts must be read before the tap, which can change them at once.
    const int queuedBefore = TouchCounts().mobAtkQueued;
    const int swings = MxStarts;
    // It may strike at once, so the tap itself is watched too.
    trial.run.Run(McTap(kRightThumb, TestPort::AttackScreen()));
    const AttackWatch watch = co_await WatchAttack(target, swings, Time::Now());

    const bool queued = TouchCounts().mobAtkQueued > queuedBefore;
    // A press queued behind a running swing may take longer: an intent after 0.5 seconds passes if
    // queued and fails if not.
    const float patience = queued ? 0.75f : 0.3f;
    trial.McRes("ATTACK_BTN",
                watch.intent >= 0 && watch.intent < patience && watch.firstSwing >= 0 &&
                    !watch.movingAtSwing,
                "{}ĐÁNH -> muc tieu b{}{} cach {}: y dinh sau {} s, tiep can {} khung, nhat chem "
                "dau {} s, dang di luc chem={} | muc tieu {} sau {} s",
                queued ? "[xep hang sau nhat dang do] " : "", target,
                target == trial.chosenBuilding ? " (= khoa)" : "", Hundredths(reach),
                Hundredths(watch.intent), watch.framesWalked, Hundredths(watch.firstSwing),
                Format::Bool(watch.movingAtSwing), Probe::McAlive(target) ? "con song" : "da guc",
                Format::Number(watch.seconds, "0.0"));
    co_await Seconds(0.3f);
}

// Holds the button for seven seconds and collects the distinct intents in the order in which they
// appear. One is enough to pass; the retargets and fallen buildings are reported as differences
// from the counts taken before the press.
Steps HoldAttack(TouchTrial& trial) {
    trial.film.Mark("HOLD_ATTACK");
    const int retargets = TouchCounts().mobHoldRetargets;
    const int fallen = Fallen();
    std::vector<int> attacked;
    const Vec2 button = TestPort::AttackScreen();
    co_await trial.thumb.Press(button);
    co_await EachFrame(7, [&](float) {
        trial.thumb.MoveTo(button);
        if (HeroIntent() >= 0 && !Includes(attacked, HeroIntent())) {
            attacked.push_back(HeroIntent());
        }
    });
    co_await trial.thumb.Release(button);
    const auto name = [](int building) { return fmt::format("{}", building); };
    trial.McRes("HOLD_ATTACK", !attacked.empty(),
                "giu ĐÁNH 7 s: muc tieu {} ({}), noi muc tieu {}, gục them {}", attacked.size(),
                JoinEach(attacked, ",", name), TouchCounts().mobHoldRetargets - retargets,
                Fallen() - fallen);
}

// Each round picks one action by rank: a ready crescent whose bestN is above 1, then a run that is
// due, then a short wait while the hero has an intent, and last a new attack. The time is checked
// only between actions, so the play can outlast its 22 seconds by the length of the last one.
Steps FullEncounter(TouchTrial& trial) {
    trial.run.L("MC_OCCLUSION_MID {}", TestPort::OcclusionReport());
    trial.film.Mark("FULL_ENCOUNTER");
    const float began = Time::Now();
    float nextRun = began + kFirstRunAfter;
    int casts = 0;
    int attacks = 0;
    int runs = 0;
    while (Time::Now() - began < kPlaySeconds && !Probe::McOver()) {
        const CrescentAim aim = trial.HasCrescent() ? CrescentAim::Best(trial) : CrescentAim();
        if (aim.bestN > 1 && IsReady(trial.crescentSlot)) {
            ++casts;
            co_await CastAt(trial, aim);
        } else if (Time::Now() >= nextRun) {
            ++runs;
            co_await RunSomewhere(trial);
            nextRun = Time::Now() + kBetweenRuns;
        } else if (HeroIntent() >= 0) {
            co_await Seconds(0.4f);
        } else {
            ++attacks;
            co_await LockAndAttack();
        }
    }
    // Looked up again after the loop, since the hero may be gone by now; the log then shows a dash
    // for the health.
    const Battle::Unit* hero = Probe::HeroU();
    trial.run.L(
        "MC_FULL_ENCOUNTER: {} s, Pha Gioi tay {}, ĐÁNH {}, di chuyen {}, tuong mau {}, tran ket "
        "thuc={}",
        Format::Number(Time::Now() - began, "0.0"), casts, attacks, runs,
        hero != nullptr ? Format::Number(hero->health, "0") : "-",
        Format::Bool(Probe::Sim() && Probe::Sim()->end));
}

}  // namespace Orvessa::Keepwright
