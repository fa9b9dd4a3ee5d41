/*
 * Feeds a SlashStopMonitor with one sample per frame from a step that runs beside the scenario.
 * The step holds the monitor only weakly between rounds, so the caller's pointer decides how long
 * the watch lasts.
 */
#include "autopilot/scenarios/touch/slash_watch.hpp"

#include "autopilot/scenarios/touch/touch_trial.hpp"
#include "data/constants.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/modular/mx_attack.hpp"
#include "heroes/attack/modular/mx_stats.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// Joins the simulation's view of the hero with the figure's counters. A battle must exist, because
// its frame count is read unchecked. Without a figure MxSwinging is false, and hasFigure tells the
// monitor not to read that as a finished swing.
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

// The weak pointer is taken by value, since the coroutine outlives the call. Each round's lock is
// dropped before the next is tried, so the loop ends on the first frame after the caller lets go.
// Frames without a living hero are skipped.
Steps WatchSlashes(std::weak_ptr<SlashStopMonitor> watched) {
    while (const auto monitor = watched.lock()) {
        const Battle::Unit* hero = Probe::HeroU();
        if (hero != nullptr && hero->IsAlive()) {
            monitor->Watch(SampleOf(*hero));
        }
        co_await NextFrame();
    }
}

}  // namespace

// The result must be kept: if it is dropped, the watch ends with it.
std::shared_ptr<const SlashStopMonitor> WatchSlashes(Autopilot& run) {
    const auto monitor = std::make_shared<SlashStopMonitor>(SampleOf(Probe::NeedHero(run)));
    run.Run(WatchSlashes(monitor));
    return monitor;
}

}  // namespace Orvessa::Keepwright
