/*
 * Performs the hand-played parts of a battle for the second sect and reports what the simulation
 * and the HUD counted. A battle begins with EnterNgamiBattle, which returns once the HUD is
 * visible; the skill steps rely on that, as they tap and drag positions on it. Each skill step
 * notes a counter before its gesture and then waits for the cast to resolve against that number.
 * The simulation may be gone or finished at any wait, so the steps test for this before touching
 * it.
 */
#include "autopilot/scenarios/second_sect/ngami_steps.hpp"

#include <fmt/ranges.h>

#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hud.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The nearest building within five cells; walls only when there is nothing else.
int BuildingNearby() {
    // The first search also passes over buildings nearer than half a cell. A negative result means
    // that neither search found one, and DragFirstSkill depends on that sign.
    const int building = Probe::NearestBuilding({.nonWalls = true, .maxDist = 5, .minDist = 0.5f});
    return building >= 0 ? building
                         : Probe::NearestBuilding({.walls = true, .nonWalls = true, .maxDist = 5});
}

// The simulation is tested first, so a true result also tells the caller that one exists.
bool CanHealAlly() {
    return Probe::Sim() && Probe::Sim()->ZarnPeekAllyFor(kO2) >= 0 && IsReady(kO2);
}

}  // namespace

std::string NmStat() {
    const auto battle = Probe::Sim();
    if (!battle) {
        return "-";
    }
    const Sim::Statistics& stats = battle->stats;
    return fmt::format(
        "autoCasts {} (o {}) | castOk {} (o {}) | heal {} | slowed {} | buffed {} | tuKich {} | {}",
        stats.zarnAutoCasts, fmt::join(stats.zarnAutoBySlot, ","), stats.zarnCastOk,
        CastsBySlotStr(), RoundToInt(stats.zarnHealDone), stats.zarnSlowApplied,
        stats.zarnBuffApplied, stats.zarnAutoTriggers, Probe::HeroStr());
}

std::string HudEffects() {
    using namespace Sim::HeroEvent;
    // This is a copy of the HUD's counts. Indexing a map adds a zero for an event not seen yet,
    // and that must not change the HUD's own map. Without a HUD all four numbers are 0.
    auto events =
        ZARN_CombatHud::I ? ZARN_CombatHud::I->eventPresenter.counts : std::map<int, int>{};
    return fmt::format("hoi={} cham={} buff={} tuKich={}", events[kAllyHeal], events[kSlow],
                       events[kBuff], events[kAutoHeal]);
}

Steps EnterNgamiBattle(Autopilot& run, float zoom) {
    co_await EnterStronghold(run, 1);
    co_await Cam(run, Cell(22, 14), zoom, /*settle=*/0.4f);
    co_await DeployHero(run, {22, 11});
    co_await run.Wait(ZARN_CombatHud::Visible, 5, "HUD hien", /*fatal=*/true);
}

Steps SwitchFirstSkillOff(Autopilot& run, float pause, std::string note) {
    if (Probe::McOver()) {
        co_return;
    }
    co_await TapAt(401, TestPort::AutoBadgeScreen(kO1));
    co_await Seconds(pause);
    run.L("O1 tu dung sau khi cham nhan{}: {}", note,
          Format::Bool(Probe::NeedSim(run).ZarnAutoFlag(kO1)));
    // Waiting out the cooldown here leaves the skill ready for the cast by hand that follows.
    co_await CooledDown(run, kO1, /*extra=*/0.2f);
}

Steps DragFirstSkill(Autopilot& run) {
    constexpr float kDrag = 130;
    // A finished battle is treated like one with no building near: the film still starts, but
    // nothing is dragged.
    const int building = Probe::McOver() ? -1 : BuildingNearby();
    StartFilm(run, "gif_10_NGAMI_MANUAL", 30, 0.07f);
    if (building < 0) {
        co_return;
    }
    const int casts = Probe::C(kO1);
    const Vec2 way = Normalized(Probe::BScreen(building) - Probe::HeroScreen());
    const Vec2 button = TestPort::ButtonScreen(kO1);
    // The drag leaves the button in the direction that leads from the hero to the building on
    // screen. Its length follows the HUD's scale: at 1.5 it is 130 * 1.5 = 195.
    co_await DragAt(402, button, button + way * kDrag * ZARN_CombatHud::Scale(), /*seconds=*/0.35f,
                    /*hold=*/0.3f);
    co_await WaitCastResolved(run, kO1, 3, casts);
}

Steps HealAlly(Autopilot& run, float patience) {
    // The end of the battle ends the wait too, and running out of patience is not fatal. The
    // conditions are therefore tested again below to learn which of the three it was.
    co_await run.Wait([] { return CanHealAlly() || Probe::McOver(); }, patience,
                      "dong minh bi thuong + O2 san sang", /*fatal=*/false);
    if (!CanHealAlly() || Probe::McOver()) {
        co_return;
    }
    // The simulation can be used unchecked here, because CanHealAlly has just found it and nothing
    // was awaited since. The counter is a running total, so the gain is a difference: 40 before
    // and 65 after logs +25.
    const float healed = Probe::Sim()->stats.zarnHealDone;
    const int casts = Probe::C(kO2);
    co_await TapAt(403, TestPort::ButtonScreen(kO2));
    co_await WaitCastResolved(run, kO2, 3, casts);
    co_await Seconds(0.6f);
    run.L("TAY O2 hoi: +{} mau", RoundToInt(Probe::NeedSim(run).stats.zarnHealDone - healed));
    co_await run.Shot("11_NGAMI_HEAL");
}

}  // namespace Orvessa::Keepwright
