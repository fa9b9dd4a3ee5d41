/*
 * Sells from the hero's bag at the merchant, and logs the silver and the fill along the way. The
 * three steps depend on their order: VisitMerchant opens the panel and the shop session that both
 * sales use, and BagSale closes the panel at the end.
 */
#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "ui/dialogs/confirm_box.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string Fill() {
    return fmt::format("{}/{}", Autopilot::S()->bagUsed, Autopilot::S()->bagMax);
}

int Silver() {
    return Autopilot::S()->silver;
}

Steps VisitMerchant(Autopilot& run) {
    co_await run.Wait([] { return Autopilot::Home() && MerchantButton(); }, 20, "man nha",
                      /*fatal=*/true);
    run.L("TRUOC: Bac {} | tui {}", Silver(), Fill());
    run.Click(MerchantButton(), "THUONG NHAN");
    // Waits for the panel and the shop session, since the sales that follow need both.
    co_await run.Wait([] { return IsPanelOpen("gear") && Autopilot::S()->shopOpen; }, 10,
                      "phien Thuong Nhan", /*fatal=*/true);
    co_await Seconds(1);
    run.L("TUI: {} | Bac {}", Fill(), Silver());
    co_await run.Shot("INVENTORY_40_FULL");
}

Steps SellOneWhiteItem(Autopilot& run) {
    // Equipped and unsellable items are passed over, so that the choice of item gives no ground to
    // refuse the sale.
    const std::optional<ZarnItem> white = InvFind([](const ZarnItem& item) {
        return !item.equipped && item.sellable && item.rarity == "trang";
    });
    if (!white) {
        run.Fail("SAI: khong co do trang de ban");
        co_return;
    }
    // The sell button takes no item of its own, so the choice has to come first.
    GearPanel().SelectItem(white->id);
    co_await Seconds(0.8f);
    co_await ClickForAnswer(run, GearPanel().controls.btnSell, "BAN " + white->key, "SELL_OK");
    run.L("SAU BAN 1: tui {} | Bac {}", Fill(), Silver());
    co_await run.Shot("SILVER_SELL");

    GearPanel().SelectItem(0);
    co_await Seconds(0.8f);
    co_await run.Shot("INVENTORY_AFTER_SELL");
}

Steps QuickSell(Autopilot& run) {
    run.Click(GearPanel().controls.btnQuickSell, "BAN NHANH");
    // Fatal, because the next step presses a button of this box.
    co_await run.Wait(ConfirmBox::IsOpen, 3, "xac nhan ban nhanh", /*fatal=*/true);
    co_await ClickForAnswer(run, ConfirmBox::btnConfirmYes, "DONG Y", "QSELL_OK");
    run.L("SAU BAN NHANH: tui {} | Bac {}", Fill(), Silver());
    co_await run.Shot("SILVER_BALANCE");
}

}  // namespace

Steps BagSale(Autopilot& run) {
    co_await VisitMerchant(run);
    co_await SellOneWhiteItem(run);
    co_await QuickSell(run);
    run.Click(ZARN_SliceUI::I->btnClose, "DONG");
    co_await Seconds(0.8f);
}

}  // namespace Orvessa::Keepwright
