/*
 * Runs the touch cases one after another in a single battle, while a monitor watches the hero's
 * swings in the background. MobileBattle checks its conditions, starts the monitor, plays the
 * chosen entries of the case table on one shared TouchTrial, and then judges and saves what was
 * gathered. Each frame becomes a SlashSample, the monitor's only input from here. Because the
 * battle goes on between cases, each one begins in the state the last one left.
 */
#include "autopilot/scenarios/touch/mobile_battle.hpp"

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/touch/phases.hpp"
#include "autopilot/scenarios/touch/slash_stop_monitor.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "combat/agency.hpp"
#include "combat/touch/touch_options.hpp"
#include "core/strings.hpp"
#include "data/constants.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/mx_attack.hpp"
#include "heroes/attack/mx_numbers.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// Needs a running simulation, which is read without a check. Position is turned from battle units
// into grid cells; figure data falls back to not swinging when there is no figure.
SlashSample SampleOf(const Battle::Unit& hero) {
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    return {.time = Time::Now(),
            .frame = Time::FrameCount(),
            .simFrame = Probe::Sim()->frameCount,
            .position = Combat::ToVec(hero.position) / Data::gridCellSize,
            .moving = hero.moving,
            .manual = hero.zarnManual,
            .hasPath = hero.path.has_value(),
            .hasGoal = hero.zarnHasGoal,
            .isHeld = HeroIsHeld(),
            .direction = {hero.zarnDirX, hero.zarnDirY},
            .target = hero.target,
            .intent = hero.zarnIntentB,
            .attackTimer = hero.attackTimer,
            .push = TestPort::JoyMag(),
            .hasFigure = bool(figure),
            .MxSwinging = figure && figure->Layers().mx->MxSwinging(),
            .MxStarts = MxStats::MxStarts,
            .MxCuts = MxStats::MxCuts,
            .MxContacts = MxStats::MxContacts,
            .MxLastStartFrame = MxStats::MxLastStartFrame,
            .MxLastContactT = MxStats::MxLastContactT};
}

// Holds only a weak pointer between turns, so the loop ends by itself. The lock taken in the
// condition lasts through the wait for the next frame; if the caller lets go meanwhile, the
// monitor lives until that turn ends, and the next lock fails.
Steps WatchSlashes(std::weak_ptr<SlashStopMonitor> watched) {
    while (const auto monitor = watched.lock()) {
        const Battle::Unit* hero = Probe::HeroU();
        if (hero != nullptr && hero->IsAlive()) {
            monitor->Watch(SampleOf(*hero));
        }
        co_await NextFrame();
    }
}

/// Shows the hero's every frame to a monitor, for as long as the caller keeps that.
std::shared_ptr<const SlashStopMonitor> WatchSlashes(Autopilot& run) {
    // The first sample is taken at once, so the monitor has a state to compare the first watched
    // frame with.
    const auto monitor = std::make_shared<SlashStopMonitor>(SampleOf(Probe::NeedHero(run)));
    // Runs alongside the cases instead of being awaited; the pointer is passed on as a weak one,
    // leaving ownership with the caller.
    run.Run(WatchSlashes(monitor));
    return monitor;
}

/// The cases to play, parted by commas: all unless given.
constexpr TextOption ChosenCases{"-zarnmcseg"};

struct MobileCase {
    std::string_view name;
    Steps (*play)(TouchTrial&);
    // Such a case is passed over without a result when the hero has no crescent skill.
    bool needsCrescent = false;
};

constexpr bool kNeedsCrescent = true;
// Played from top to bottom. The names are also what the option for choosing cases is matched
// against.
constexpr MobileCase kCases[] = {
    {"JOY_OVERRIDE", JoyOverride},
    {"JOY_MOVE", JoyMove},
    {"TARGET", SelectTarget},
    {"ATTACK", AttackOnce},
    {"SK24", AimCrescent, kNeedsCrescent},
    {"SK24_CANCEL", CancelCrescent, kNeedsCrescent},
    {"TWO_THUMB", AimOnTheRun, kNeedsCrescent},
    {"MOVE_CANCEL", CancelOnTheRun, kNeedsCrescent},
    {"SPAM", Spam},
    {"MOVE_ATTACK", MoveAttack},
    {"MOVE_ATTACK_CYCLE", MoveAttackCycle},
    {"HANDOFF", HandOff},
    {"AUTO_SKILL", AimUnderAutomatic, kNeedsCrescent},
    {"TOUCH_LOSS", TouchLoss},
    {"HOLD_ATTACK", HoldAttack},
    {"FULL", FullEncounter},
};

// Names are compared whole: choosing ATTACK does not also choose HOLD_ATTACK. An empty option
// chooses everything.
bool Seg(std::string_view name) {
    const std::string chosen = ChosenCases();
    return chosen.empty() || std::ranges::count(Strings::Split(chosen, ','), name) > 0;
}

void JudgeSlashes(TouchTrial& trial, const SlashStopMonitor& slashes) {
    for (const std::string& line : slashes.ssLog) {
        trial.run.L("MC_SLASH {}", line);
    }
    trial.run.Save(trial.run.PathFor(fmt::format("slash_trace_{}.txt", trial.run.phase)),
                   slashes.ssDump);
    // At least five swings are needed, so a battle with hardly any attacks cannot pass for lack of
    // violations.
    trial.McRes("SLASH_STOP_RULE", slashes.ssSwings > 4 && slashes.ssViol == 0,
                "nhat MXDOWN {} (huy vi tuong di {}, cat theo truot {}, khong vung khi dang lai "
                "{}, bat dau ngay khung toi noi (mo phong da dung, khong truot) {}) | vi pham {} "
                "(phai 0) | khoang dung truoc vung nho nhat {}",
                slashes.ssSwings, slashes.ssCancelled, MxStats::MxSlideCuts, MxStats::MxSteerSkips,
                slashes.ssArrivalStarts, slashes.ssViol,
                slashes.ssMinGap ? Format::Number(*slashes.ssMinGap, "0.000") + " s" : "-");
}

void LogMeasures(const TouchTrial& trial) {
    const auto battle = Probe::Sim();
    // The slot may be used as an index only if the hero has the crescent, and the counts exist
    // only while there is a battle.
    const bool countsCasts = battle && trial.HasCrescent();
    trial.run.L("MC_OCCLUSION_END {}", TestPort::OcclusionReport());
    trial.run.L(
        "MC_STATS {} | Pha Gioi tu dung {} (phai 0) | server tu choi: {}", TestPort::MobStats(),
        countsCasts ? fmt::format("{}", battle->stats.zarnAutoBySlot[trial.crescentSlot]) : "-",
        RejStr());
    const auto list = [](const std::vector<float>& milliseconds) {
        return JoinEach(milliseconds, ",", [](float each) { return Format::Number(each, "0"); });
    };
    const Combat::TouchRecord& counts = TouchCounts();
    trial.run.L(
        "MC_LAT cham can->bat dau di (ms): {} | cham ĐÁNH->gui lenh: {} | cham ĐÁNH->nhat chem "
        "hien: {}",
        list(counts.latMoveVisible), list(counts.latAtkSend), list(counts.latAtkSwing));
}

Steps End(TouchTrial& trial, const SlashStopMonitor& slashes) {
    trial.film.Mark("END");
    // The monitor is still watching during this second, so swings begun at the end of the last
    // case are judged too.
    co_await Seconds(1);
    JudgeSlashes(trial, slashes);
    LogMeasures(trial);
    co_await trial.film.End();
    SaveLatencies(trial.run);
    SaveCrescentLog(trial.run);
    SaveSliceTrace(trial.run);
    // Logged last, since judging the swings above adds a result of its own.
    trial.run.L("MC_RESULT {}/{}", trial.mcPass, trial.mcRun);
}

}  // namespace

Steps MobileBattle(Autopilot& run, Data::Unit hero) {
    ZARN_Agency::Reset();
    co_await Seconds(0.2f);
    // These checks stand before the monitor starts, because its first sample already needs a hero
    // and a battle.
    if (Probe::HeroU() == nullptr) {
        run.Abort("MC: khong co tuong");
    }
    if (!Combat::MOB()) {
        run.Abort("MC: thieu -zarnmobile 1");
    }
    // This pointer keeps the monitor alive and must last until End has read it; dropping it
    // earlier would stop the watching.
    const auto slashes = WatchSlashes(run);
    TouchTrial trial(run, hero);
    const Vec2 screen = Screen::Size();
    // The slot is counted from zero in the code and from one in the log.
    run.L("MC man {}x{} | ty le {} | Pha Gioi o {} | ĐÁNH {} | ngam khoa di {}", screen.x, screen.y,
          Hundredths(screen.x / screen.y), trial.crescentSlot + 1, Combat::MOB_ATK(),
          Combat::MOB_AIMLOCK() ? 1 : 0);
    // Leaves the hero alone in the starting mode for a while before the first case touches
    // anything.
    trial.film.Mark("AUTO");
    co_await Seconds(2.5f);
    run.L("MC_OCCLUSION_START {}", TestPort::OcclusionReport());
    for (const MobileCase& each : kCases) {
        const bool canPlay = !each.needsCrescent || trial.HasCrescent();
        // Tested before each case, so once the battle is over the remaining ones are skipped,
        // while the closing report is still written.
        if (canPlay && Seg(each.name) && !Probe::McOver()) {
            co_await each.play(trial);
        }
    }
    co_await End(trial, *slashes);
}

}  // namespace Orvessa::Keepwright
