#include "autopilot/steps/close_all_ui.hpp"

#include "base/home/ui_main.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/info/ui_info.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

template <class Window>
void CloseWindow() {
    if (Window::instanse) {
        Window::instanse->Close();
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
    MessageBox::Close,
    CloseWindow<UI_Train>,
    CloseWindow<UI_Research>,
    CloseWindow<UI_Info>,
    CloseWindow<UI_BuildingUpgrade>,
    ShowHome,
};

}  // namespace

void CloseAllUi() {
    for (const auto close : kClosers) {
        close();
    }
}

}  // namespace Orvessa::Keepwright
