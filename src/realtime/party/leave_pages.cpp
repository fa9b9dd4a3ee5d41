#include "realtime/party/leave_pages.hpp"

#include "base/ui_shop.hpp"
#include "battle/ui_scout.hpp"
#include "features/market/market.hpp"
#include "realtime/mp_lab.hpp"
#include "screens/army/ui_spell.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/clan/ui_war_layout.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/ui_chat.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

bool MustNotBreakOff() {
    return ZARN_MpLab::Active() || Stage::IsShowing(Stage::View::Battle) ||
           Stage::IsOpen(Stage::Panel::Search);
}

template <class Page>
void CloseIfOpen() {
    if (Page::instanse && Page::instanse->isActive()) {
        Page::instanse->Close();
    }
}

}  // namespace

bool LeavePagesForMatch() {
    if (MustNotBreakOff()) {
        return false;
    }
    if (Stage::IsShowing(Stage::View::Scout)) {
        UI_Scout::instanse->Back();
    }
    if (Stage::IsShowing(Stage::View::WarLayout)) {
        UI_WarLayout::instanse->Back();
    }
    if (Stage::IsOpen(Stage::Panel::Shop)) {
        UI_Shop::instanse->CloseShop();
    }
    CloseIfOpen<UI_Train>();
    CloseIfOpen<UI_Spell>();
    CloseIfOpen<UI_Clan>();  // which a replay may have opened again
    if (Stage::IsOpen(Stage::Panel::Chat)) {
        UI_Chat::instanse->Close();  // it would keep the keyboard
    }
    ZARN_Market::Close();
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    return ZARN_SliceUI::AtHome();
}

}  // namespace Orvessa::Keepwright
