#include "autopilot/steps/close_all_ui.hpp"

#include "base/home/ui_main.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/scene/registry.hpp"
#include "features/forge/forge.hpp"
#include "features/friends.hpp"
#include "features/guildwar/guild_war.hpp"
#include "features/market/market.hpp"
#include "features/shop/closed_alpha.hpp"
#include "features/shop/money_house.hpp"
#include "features/shop/premium_shop.hpp"
#include "features/shop/trees.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/clan/clan_badge.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/clan/ui_war_layout.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/ui_chat.hpp"
#include "screens/ui_info.hpp"
#include "screens/ui_players_ranking.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

template <class Window>
void CloseWindow() {
    if (Window::instanse) {
        Window::instanse->Close();
    }
}

/// For a window whose closing makes a sound.
template <class Window>
void CloseIfOpen() {
    if (Window::instanse && Window::instanse->isActive()) {
        Window::instanse->Close();
    }
}

void CloseChat() {
    if (Stage::IsOpen(Stage::Panel::Chat)) {
        UI_Chat::instanse->Close();
    }
}

void LeaveWarLayout() {
    if (Stage::IsShowing(Stage::View::WarLayout)) {
        UI_WarLayout::instanse->Back();
    }
}

void CloseHeroScreens() {
    if (ZARN_SliceUI::I) {
        ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    }
}

void ShowHome() {
    if (UI_Main::instanse && !UI_Main::instanse->isActive()) {
        UI_Main::instanse->SetStatus(true);
    }
}

/// In order: the hero screens and the market, the message box, the town's windows, and home.
constexpr void (*kClosers[])() = {
    CloseHeroScreens,
    ZARN_BaoCac::Close,
    ZARN_Forge::Close,
    ZARN_TienTrang::Close,
    ZarnTreeUI::Close,
    ZARN_Market::Close,
    ZARN_GuildWarUI::Close,
    ZARN_Friends::Close,
    MessageBox::Close,
    CloseWindow<UI_Train>,
    CloseWindow<UI_Research>,
    CloseWindow<UI_Info>,
    CloseWindow<UI_BuildingUpgrade>,
    CloseWindow<UI_ColorPicker>,
    CloseIfOpen<UI_Clan>,
    CloseIfOpen<UI_PlayersRanking>,
    CloseChat,
    LeaveWarLayout,
    ShowHome,
};

bool ClosesScreen(const Button& button) {
    const std::string name = Unicode::ToLower(button.GetNode()->Name());
    return Strings::ContainsAny(name, {"close", "exit"});
}

Handle<Button> FindCloseButton() {
    Handle<Button> last;
    for (const Handle<Button>& button : FindAll<Button>()) {
        if (button->IsActive() && ClosesScreen(*button)) {
            last = button;
        }
    }
    return last;
}

}  // namespace

void CloseAllUi() {
    for (const auto close : kClosers) {
        close();
    }
}

Steps CloseAnyTemplate(Autopilot& run, std::string tag) {
    const Handle<Button> button = FindCloseButton();
    run.L("BANG {} dong={}", tag, button ? button->GetNode()->Name() : "khong thay");
    if (button) {
        button->clicked.Raise();
    }
    co_await Seconds(1);
}

Steps DismissNotice() {
    if (ZarnNotice::I) {
        ZarnNotice::I->GetNode()->Destroy();
        co_await NextFrame();
    }
}

}  // namespace Orvessa::Keepwright
