/*
 * Tells whether something lies over the home screen, by asking the stage about its panels and then
 * the windows that answer for themselves.
 */
#include "features/parts/home_cover.hpp"

#include "features/market/market.hpp"
#include "features/shop/premium_shop.hpp"
#include "stage/stage.hpp"
#include "ui/dialogs/confirm_box.hpp"

namespace Orvessa::Keepwright {

bool IsHomeCovered() {
    return Stage::AnyOpen(&Stage::PanelRow::hidesNotices) ||
           Stage::IsOpen(Stage::Panel::HeroScreens) || Stage::IsOpen(Stage::Panel::Event) ||
           ZARN_BaoCac::IsOpen() || ZARN_Market::IsOpen() || ConfirmBox::IsOpen();
}

}  // namespace Orvessa::Keepwright
