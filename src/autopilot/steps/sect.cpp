/*
 * Raises the sect or a skill by pressing its button, then waits until the state shows exactly one
 * level more. The old level is read before the press, since the answer may change it at any time
 * after.
 */
#include "autopilot/steps/sect.hpp"

#include "autopilot/steps/hero_panels.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/sect/sect_screen.hpp"

namespace Orvessa::Keepwright {

Steps RaiseSect(Autopilot& run) {
    const int level = Autopilot::S()->sectLevel;
    run.Click(ZARN_SliceUI::I->Panel<SectScreen>().btnSectUp, "NANG CAP MON PHAI");
    co_await run.Wait([level] { return Autopilot::S()->sectLevel == level + 1; }, 10,
                      "server nang mon phai", /*fatal=*/true);
}

Steps RaiseSkill(Autopilot& run, std::string skillId, std::string click, std::string wait) {
    const int level = SkillLevel(skillId);
    const int version = ZARN_SliceClient::stateVersion;
    run.Click(ZARN_SliceUI::I->Panel<SectScreen>().skillUpButtons[skillId], click);
    const auto isRaised = [&] {
        // The state must be newer than the press as well as one level higher.
        return ZARN_SliceClient::stateVersion > version && SkillLevel(skillId) == level + 1;
    };
    co_await run.Wait(isRaised, 10, wait, /*fatal=*/true);
}

Steps SectUpTo2(Autopilot& run) {
    co_await OpenPanel(run, SectScreen::kName);
    // At any other level the panel is only opened and closed.
    if (Autopilot::S()->sectLevel == 1) {
        co_await RaiseSect(run);
    }
    co_await CloseToHome(run);
}

}  // namespace Orvessa::Keepwright
