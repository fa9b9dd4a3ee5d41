/*
 * Logs the loadout that the server reports, opens the loadout panel for a picture, and then lists
 * the hero's own slots, so that the log shows both side by side.
 */
#include "autopilot/scenarios/loadout/phases.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/loadout.hpp"
#include "autopilot/steps/login.hpp"

namespace Orvessa::Keepwright {

Steps JoinFirstSect(Autopilot& run) {
    co_await ChooseFirstSect(run, "SECT_01");
}

Steps ShowKeptSlots(Autopilot& run) {
    run.L("SAU KHOI DONG LAI SERVER: loadout (server) = {}", LoadoutStr());
    co_await OpenLoadoutPanel(run, "O VO CONG");
    co_await Seconds(1.2f);
    co_await run.Shot("16_RESTART_PERSISTENCE");
    // Read after the waits, so the slots listed are those of this moment.
    const auto state = Autopilot::S();
    if (!state->hero) {
        run.Abort("SAI: khong co nhan vat");
    }
    const auto describe = [](const auto& skill) { return skill.skillId + " " + skill.name; };
    run.L("HUD SAU KHOI DONG: {}", JoinEach(state->hero->zarnSlots, " | ", describe));
}

}  // namespace Orvessa::Keepwright
