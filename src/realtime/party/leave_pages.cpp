/*
 * Decides whether a match may call the player now, and clears the screen down to the town.
 * `LeavePagesForMatch` uses `UI_Main::instanse` unchecked, so `IsFreeForMatch` has to hold first.
 */
#include "realtime/party/leave_pages.hpp"

#include "base/home/ui_main.hpp"
#include "battle/ui_scout.hpp"
#include "realtime/mp_lab.hpp"
#include "screens/clan/ui_war_layout.hpp"
#include "session/player.hpp"
#include "stage/page.hpp"

namespace Orvessa::Keepwright {

bool IsFreeForMatch() {
    // The null tests must stay ahead of the building list. An empty list counts as not free.
    return UI_Main::instanse && Player::instanse && !Player::instanse->data.buildings.empty() &&
           !ZARN_MpLab::Active() && !Stage::IsShowing(Stage::View::Battle) &&
           !Stage::IsOpen(Stage::Panel::Search);
}

void LeavePagesForMatch() {
    if (Stage::IsShowing(Stage::View::Scout)) {
        UI_Scout::instanse->Back();  // which may open the clan's page again
    }
    if (Stage::IsShowing(Stage::View::WarLayout)) {
        UI_WarLayout::instanse->Back();
    }
    Stage::Page::CloseAll();
    if (!UI_Main::instanse->isActive()) {
        UI_Main::instanse->SetStatus(true);
    }
}

}  // namespace Orvessa::Keepwright
