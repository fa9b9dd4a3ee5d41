/*
 * Brings the shops, gift codes and trees into the game by running each feature's installer and
 * filling two hooks.
 */
#include "features/shop/install.hpp"

#include "features/shop/closed_test_notice.hpp"
#include "features/shop/decoration_trees.hpp"
#include "features/shop/gift_codes.hpp"
#include "features/shop/home_counters.hpp"
#include "features/shop/money_house.hpp"
#include "features/shop/premium_shop.hpp"
#include "features/shop/tree_card.hpp"
#include "screens/hooks.hpp"
#include "session/hooks.hpp"

namespace Orvessa::Keepwright {

void InstallShops() {
    ZARN_BaoCac::Install();
    HomeCounters::Install();
    ZARN_TienTrang::Install();
    ZarnClosedAlpha::InstallGiftCodes();
    ZarnClosedAlpha::InstallTrees();
    ZarnTreeUI::Install();
    // Through the hooks, the settings and the session reach these functions without including the
    // shop's headers.
    SettingsHooks::ensureTreeRow.Fill(ZarnTreeSettingsRow::Ensure);
    SessionHooks::maybeShowFirstNotice.Fill(ZarnClosedAlpha::MaybeShowFirstNotice);
}

}  // namespace Orvessa::Keepwright
