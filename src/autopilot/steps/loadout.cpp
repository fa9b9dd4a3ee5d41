/*
 * Reaches the skill slots by way of the sect panel, and fails the run unless the "loadout" panel
 * is open within five seconds of the press.
 */
#include "autopilot/steps/loadout.hpp"

#include "autopilot/steps/hero_panels.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/sect/sect_screen.hpp"

namespace Orvessa::Keepwright {

Steps OpenLoadoutPanel(Autopilot& run, std::string what) {
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(1);
    run.Click(ZARN_SliceUI::I->Panel<SectScreen>().btnLoadout, what);
    co_await run.Wait([] { return IsPanelOpen("loadout"); }, 5, "bang o vo cong", /*fatal=*/true);
}

}  // namespace Orvessa::Keepwright
