/*
 * Opens the loadout panel, waits 1.2 seconds, then logs the loadout as text and takes a tagged
 * screenshot.
 */
#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/loadout.hpp"

namespace Orvessa::Keepwright {

Steps LoadoutShot(Autopilot& run) {
    co_await OpenLoadoutPanel(run, "O VO CONG");
    co_await Seconds(1.2f);
    run.L("LOADOUT: {}", LoadoutStr());
    co_await run.Shot(TaggedName("loadout"));
}

}  // namespace Orvessa::Keepwright
