/*
 * Plays the one phase of the loadout family that `run.phase` names, by looking it up in a table of
 * routines. Joining a sect and showing what a server restart has kept are written here; the other
 * routines are declared in the shared header. A name that the table lacks does nothing.
 */
#include "autopilot/combat/combat_phases.hpp"
#include "autopilot/combat/combat_texts.hpp"
#include "autopilot/combat/loadout_steps.hpp"
#include "autopilot/steps/login.hpp"

namespace Orvessa::Keepwright {
namespace {

Steps JoinFirstSect(Autopilot& run) {
    co_await ChooseFirstSect(run, "SECT_01");
}

Steps ShowWhatWasKept(Autopilot& run) {
    run.L("SAU KHOI DONG LAI SERVER: loadout (server) = {}", LoadoutStr());
    co_await OpenLoadoutPanel(run, "O VO CONG");
    co_await Seconds(1.2f);
    co_await run.Shot("16_RESTART_PERSISTENCE");
    const auto state = Autopilot::S();
    // Checked before the slots are read through `hero`. By now the loadout is logged and pictured,
    // so an abort here still leaves both behind.
    if (!state->hero) {
        run.Abort("SAI: khong co nhan vat");
    }
    const auto describe = [](const auto& skill) { return skill.skillId + " " + skill.name; };
    run.L("HUD SAU KHOI DONG: {}", JoinEach(state->hero->zarnSlots, " | ", describe));
}

// A new phase needs just a row here. The names must differ, because `RunLoadoutCtl` does not stop
// at the first match.
constexpr std::pair<std::string_view, Steps (*)(Autopilot&)> kRoutines[] = {
    {"lc_new", JoinFirstSect},  {"lc_loadout", LoadoutFlow}, {"lc_battle1", BattleCtl1},
    {"lc_battle2", BattleCtl2}, {"lc_layout", LayoutShots},  {"lc_verify", ShowWhatWasKept}};

}  // namespace

Steps RunLoadoutCtl(Autopilot& run) {
    for (const auto& [phase, routine] : kRoutines) {
        if (phase == run.phase) {
            co_await routine(run);
        }
    }
}

}  // namespace Orvessa::Keepwright
