// The frame of the combat scenarios: into the first stronghold, the scenario, and home again.
#include <algorithm>

#include "autopilot/combat/combat_phases.hpp"
#include "autopilot/combat/combat_texts.hpp"
#include "autopilot/combat/loadout_steps.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "launch/device.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

// One row of the phase table. A phase with a row but no routine is refused with a message, while a
// phase without a row is passed over by `RunCombat`.
struct Scenario {
    std::string_view phase;
    Steps (*routine)(Autopilot&, Data::Unit hero) = nullptr;  ///< without one, the phase fails
    int troops = 0;                                           ///< deployed behind the hero,
    std::string_view troopsOption{};                          ///< unless this option says otherwise
};

// `co_battle` has 2 troops and no option to change that. `co_perf` has 8 unless `-zarnperfn` gives
// another number. `pa_toggle` has none unless `-zarnpatroops` asks for some.
constexpr Scenario kScenarios[] = {
    {.phase = "co_city"},
    {.phase = "co_battle", .routine = AutoCastWatch, .troops = 2},
    {.phase = "co_skillaudit", .troops = 2},
    {.phase = "co_sk24"},
    {.phase = "co_combo"},
    {.phase = "co_mxspam", .troopsOption = "-zarnmxspamtroops"},
    {.phase = "co_reel"},
    {.phase = "co_perf", .troops = 8, .troopsOption = "-zarnperfn"},
    {.phase = "co_content"},
    {.phase = "pa_toggle", .routine = ToggleTest, .troopsOption = "-zarnpatroops"},
    {.phase = "pa_sk24lat", .troopsOption = "-zarnpatroops"},
    {.phase = "pa_sk24spam", .troopsOption = "-zarnpatroops"},
    {.phase = "pa_before", .troopsOption = "-zarnpatroops"},
    {.phase = "pa_after", .troopsOption = "-zarnpatroops"},
    {.phase = "mc_mobile", .troopsOption = "-zarnpatroops"},
};

/// Options that add a routine to any scenario, which this build lacks.
constexpr std::string_view kOptionsNotBuilt[] = {"-zarnmuctx", "-zarnarrowcap"};

// Has to run before `Fight`, which calls the row's routine without testing it for null.
void RequireBuilt(Autopilot& run, const Scenario& scenario) {
    if (scenario.routine == nullptr) {
        run.Abort("SAI: phase {} chua co trong ban nay", run.phase);
    }
    for (const std::string_view option : kOptionsNotBuilt) {
        if (ZARN_Device::Arg(option) == "1") {
            run.Abort("SAI: {} chua co trong ban nay", option);
        }
    }
}

int TroopCount(Autopilot& run, const Scenario& scenario) {
    if (scenario.troopsOption.empty()) {
        return scenario.troops;
    }
    // The row's own number goes along as the value to use when the option is not given.
    return ToInt(run.NumberOption(scenario.troopsOption, static_cast<float>(scenario.troops)));
}

// A count of zero or less deploys nothing. The troops are barbarians unless the option is exactly
// `archer`.
Steps DeployTroops(int count) {
    const bool archers = ZARN_Device::Arg("-zarnperftroop") == "archer";
    if (count > 0) {
        co_await DeployRows(archers ? Data::UnitID::archer : Data::UnitID::barbarian, count,
                            {20, 10});
    }
}

// The coroutine takes the row by value and so keeps its own copy across the waits, but `run` is a
// reference and must outlive it. The order matters: the battle must be entered before its hero can
// be read, the hero and troops must stand on the field before the routine starts, and the battle
// must be over before the loot is awaited.
Steps Fight(Autopilot& run, Scenario scenario) {
    const int troops = TroopCount(run, scenario);
    const auto state = Autopilot::S();
    run.L("PHAI {} {} | hinh {} | loadout {}", state->sectId, state->sectName, state->heroVisual,
          LoadoutStr());
    co_await EnterStronghold(run, 1);
    // A local copy, which the log line, and later the routine, use as the hero was when the battle
    // began.
    const Data::Unit hero = BattleHero(run);
    run.L("O CHIEU (server gui): {} | hao quang doc {} hoi {} | dan thuong {}",
          JoinEach(hero.zarnSlots, " | ", SlotStr), Format::Number(hero.zarnAuraDotPct),
          Format::Number(hero.zarnAuraRegenPct), hero.zarnBasicVfx);

    co_await Cam(run, Cell(22, 14), /*zoom=*/2, /*settle=*/0.4f);
    co_await DeployHero(run, {22, 11});
    co_await DeployTroops(troops);
    StartFollowCam(run);
    co_await scenario.routine(run, hero);

    // A routine may return while the battle still runs. Giving up then brings the end that
    // `WaitForLoot` waits for; a battle that is already over is left alone.
    SurrenderUnlessOver(run);
    co_await WaitForLoot(run);
    co_await TakeLoot(run, /*pause=*/0.8f);
}

Steps LoadoutShot(Autopilot& run) {
    co_await OpenLoadoutPanel(run, "O VO CONG");
    // Leaves the panel time to appear before the picture is taken.
    co_await Seconds(1.2f);
    run.L("LOADOUT: {}", LoadoutStr());
    co_await run.Shot(TaggedName("loadout"));
}

}  // namespace

// `co_loadout` only needs the panel and no battle, so it is handled here and has no row in the
// table. Any other phase that the table lacks ends at once, without a message from here.
Steps RunCombat(Autopilot& run) {
    const auto* scenario = std::ranges::find(kScenarios, run.phase, &Scenario::phase);
    if (run.phase == "co_loadout") {
        co_await LoadoutShot(run);
    } else if (scenario != std::end(kScenarios)) {
        RequireBuilt(run, *scenario);
        co_await Fight(run, *scenario);
    }
}

}  // namespace Orvessa::Keepwright
