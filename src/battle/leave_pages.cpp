#include "battle/leave_pages.hpp"

#include "battle/ui_scout.hpp"
#include "screens/clan/ui_war_layout.hpp"
#include "stage/page.hpp"

namespace Orvessa::Keepwright {

void LeavePages() {
    if (Stage::IsShowing(Stage::View::Scout)) {
        UI_Scout::instanse->Back();  // which may open the clan's page again
    }
    if (Stage::IsShowing(Stage::View::WarLayout)) {
        UI_WarLayout::instanse->Back();
    }
    Stage::Page::CloseAll();
}

}  // namespace Orvessa::Keepwright
