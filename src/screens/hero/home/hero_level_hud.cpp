/*
 * Puts the hero's level and experience into the labels and bar that the home screen fills for the
 * player. Both events lead to the same Apply, so the hero's values stand whichever comes last.
 */
#include "screens/hero/home/hero_level_hud.hpp"

#include "base/home/ui_main.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {

void ZARN_HeroLevelHud::Hook() {
    ZARN_SliceClient::StateChanged.Connect(Apply);
    UI_Main::playerShown.Connect(Apply);
}

void ZARN_HeroLevelHud::Apply() {
    constexpr float kSmallestSize = 10;
    const auto& state = ZARN_SliceClient::state;
    const Handle<UI_Main> home = UI_Main::instanse;
    // Either event can come while the other side is still missing; the later one then does the
    // work.
    if (!state || !home) {
        return;
    }
    // At the cap the bar is simply full.
    const bool capped = state->heroLevel >= state->heroCap;
    const std::string progress =
        capped ? " (tối đa)" : fmt::format(" · {}/{} KN", state->heroXp, state->heroXpNeed);
    home->_levelText->SetText(std::to_string(state->heroLevel));
    home->_xpText->SetText(fmt::format("Cấp {}{}", state->heroLevel, progress));
    home->_xpText->SetAutoSize(kSmallestSize, home->_xpText->GetFormat().size);
    home->_xpBar->fillAmount = capped ? 1 : HeroParts::Share(state->heroXp, state->heroXpNeed);
}

}  // namespace Orvessa::Keepwright
