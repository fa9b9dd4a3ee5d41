/*
 * Drives the bag's selling, discarding and picture phases through the gear panel, as scripted
 * steps that log and photograph what happens. A phase first brings the run to the town or the
 * panel, then picks an item by a predicate, clicks a button, and waits either for a confirmation
 * box or for an answer code. The picked item is kept as a copy, so its id, name and price can
 * still be reported after it has left the bag. The session's state is read again after an action
 * to tell what really changed.
 */
#include <algorithm>

#include "autopilot/scenarios/bag/phases.hpp"
#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "core/strings.hpp"
#include "heroes/figure/hero_models.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "screens/hero/slice_ui.hpp"
#include "sprites/temp_art.hpp"
#include "ui/dialogs/confirm_box.hpp"

namespace Orvessa::Keepwright {
namespace {

// Worn items are left out even when they are sellable, so no phase here picks the hero's equipped
// gear.
bool IsForSale(const ZarnItem& item) {
    return !item.equipped && item.sellable;
}

/// Selects the first item that matches. Without one, the phase ends as failed.
StepsOf<ZarnItem> Select(Autopilot& run, std::string what, bool (*matches)(const ZarnItem&)) {
    // The predicate is a plain function pointer, so the callers' lambdas cannot capture anything.
    // The code below the check dereferences the item and relies on Abort to end the phase.
    const std::optional<ZarnItem> item = InvFind(matches);
    if (!item) {
        run.Abort("SAI: tui khong co {}", what);
    }
    GearPanel().SelectItem(item->id);
    co_await Seconds(0.8f);
    co_return *item;
}

// Counts the unworn items of the two rarities that the bulk sale must leave alone. SellInBulk
// compares the count from before the sale with the one after it.
int CountRare() {
    return static_cast<int>(std::ranges::count_if(Autopilot::S()->items, [](const ZarnItem& item) {
        return !item.equipped && (item.rarity == "tim" || item.rarity == "cam");
    }));
}

std::string NameOf(const ZarnItem& item) {
    return fmt::format("{}#{}", item.key, item.id);
}

// A box that does not appear ends the phase, because the callers go on to click its buttons. The
// text is taken by value, so the coroutine owns it while it is suspended.
Steps AwaitQuestion(Autopilot& run, std::string what) {
    co_await run.Wait(ConfirmBox::IsOpen, 3, what, /*fatal=*/true);
    co_await Seconds(0.4f);
}

Steps VisitMerchant(Autopilot& run) {
    co_await ArriveWithBag(run);
    run.Click(MerchantButton(), "THUONG NHAN");
    // Both conditions are needed: the panel is what the client shows, while shopOpen is the
    // session's state. Going on with the panel alone could start selling before the merchant's
    // visit has begun.
    co_await run.Wait([] { return IsPanelOpen("gear") && Autopilot::S()->shopOpen; }, 10,
                      "server cap phien Thuong Nhan", /*fatal=*/true);
    co_await Seconds(1);
}

// Sells two items for two cases: a white one that suits the hero, then one that does not. The
// first predicate asks for compatible and the second for its opposite, so one item cannot serve
// for both.
Steps SellOneByOne(Autopilot& run) {
    const GearScreen::Controls& controls = GearPanel().controls;
    const ZarnItem white = co_await Select(run, "do Trang", [](const ZarnItem& item) {
        return IsForSale(item) && item.rarity == "trang" && item.compatible;
    });
    run.L("CHON {} gia {} Bac | nut BAN {} VUT {}", NameOf(white), white.sellPrice,
          Format::Bool(bool(controls.btnSell)), Format::Bool(bool(controls.btnDiscard)));
    co_await run.Shot("SELL_SINGLE_before");
    co_await ClickForAnswer(run, controls.btnSell, "BAN", "SELL_OK");
    co_await run.Shot("SELL_SINGLE");

    const ZarnItem foreign = co_await Select(run, "do sai phai", [](const ZarnItem& item) {
        return IsForSale(item) && !item.compatible;
    });
    run.L("CHON SAI PHAI {} gia {}", NameOf(foreign), foreign.sellPrice);
    co_await run.Shot("WRONG_SECT_SELL");
    co_await ClickForAnswer(run, controls.btnSell, "BAN sai phai", "SELL_OK");
    co_await run.Shot("WRONG_SECT_SELL_after");
}

/// The merchant asks before buying what is precious, and "no" keeps it.
Steps KeepYellowItem(Autopilot& run) {
    const ZarnItem yellow = co_await Select(run, "do Vang", [](const ZarnItem& item) {
        return IsForSale(item) && item.rarity == "vang";
    });
    // A plain click, not ClickForAnswer, because this sale must lead to a question and not to a
    // server's answer.
    run.Click(GearPanel().controls.btnSell, "BAN do Vang");
    co_await AwaitQuestion(run, "hop xac nhan do quy");
    run.L("HOP XAC NHAN: {}", ConfirmBox::confirmTitle);
    co_await run.Shot("YELLOW_CONFIRM");
    run.Click(ConfirmBox::btnConfirmNo, "HUY");
    co_await Seconds(1);
    const bool kept = BagHolds(yellow.id);
    run.L("SAU HUY: do Vang #{} {}", yellow.id, kept ? "VAN CON" : "MAT (SAI)");
    // Marks the run as failed but lets it continue, so the bulk sale is still tried after a lost
    // item. Select and the fatal waits end the phase instead.
    run.failed |= !kept;
    GearPanel().SelectItem(0);
    co_await Seconds(0.8f);
}

// Confirms a bulk sale and checks that the rare items survived it. The count is taken here, after
// the single sales, so those cannot disturb the comparison: 3 before and 3 after is a PASS, 3 and
// then 2 is a FAIL that also sets run.failed.
Steps SellInBulk(Autopilot& run) {
    const int rare = CountRare();
    const Items::QuickSale& sale = GearPanel().quickSale;
    // The preview must be logged before the click, while it still describes the sale that is about
    // to happen.
    run.L("BAN NHANH xem truoc: {} mon, {} Bac | loc Trang {} Xanh {} | Tim/Cam trong tui {}",
          sale.count, sale.total, Format::Bool(sale.white), Format::Bool(sale.blue), rare);
    co_await run.Shot("QUICK_SELL");
    run.Click(GearPanel().controls.btnQuickSell, "BAN NHANH");
    co_await AwaitQuestion(run, "xac nhan ban nhanh");
    co_await run.Shot("QUICK_SELL_confirm");
    co_await ClickForAnswer(run, ConfirmBox::btnConfirmYes, "DONG Y ban nhanh", "QSELL_OK");
    co_await run.Shot("QUICK_SELL_after");
    const bool kept = CountRare() == rare;
    run.L("{} ban nhanh Trang giu nguyen Tim/Cam: {} -> {}", kept ? "PASS" : "FAIL", rare,
          CountRare());
    run.failed |= !kept;
}

Steps OpenBag(Autopilot& run) {
    co_await ArriveWithBag(run);
    co_await OpenGearPanel(run, "man trang bi");
}

std::string SourcesText(const std::vector<ZarnItem>& items) {
    std::vector<std::string> sources;
    // Worn items get a star after the key, so a worn item with key k reads "k*=source" and an
    // unworn one "k=source".
    for (const ZarnItem& item : items) {
        sources.push_back(
            fmt::format("{}{}={}", item.key, item.equipped ? "*" : "", Items::IconSourceOf(item)));
    }
    return Strings::Join(sources, ", ");
}

}  // namespace

// The visit must come first, since the sales in between need the merchant's session. Closing the
// panel is part of what is tested: the phase ends only when the state no longer says shopOpen.
Steps SellToMerchant(Autopilot& run) {
    co_await VisitMerchant(run);
    co_await SellOneByOne(run);
    co_await KeepYellowItem(run);
    co_await SellInBulk(run);
    run.Click(ZARN_SliceUI::I->btnClose, "DONG (roi Thuong Nhan)");
    co_await run.Wait([] { return !Autopilot::S()->shopOpen; }, 10, "roi Thuong Nhan",
                      /*fatal=*/true);
    run.L("SAU KHI ROI: {}", InvBag());
}

Steps SellFromBag(Autopilot& run) {
    co_await OpenBag(run);
    const ZarnItem item = co_await Select(run, "do Trang de ban", [](const ZarnItem& each) {
        return IsForSale(each) && each.rarity == "trang";
    });
    const Handle<Button> sell = GearPanel().controls.btnSell;
    // Read before the sale, so that the gain can be worked out afterwards: 100 before and 105
    // after is logged as "100 -> 105 (+5)". The figure is the whole change in silver, to be
    // compared with the price logged above.
    const int silver = Autopilot::S()->silver;
    run.L("TUI DO (khong Thuong Nhan): {} gia {} Bac | shop {} | nut BAN {}", NameOf(item),
          item.sellPrice, Format::Bool(Autopilot::S()->shopOpen), Format::Bool(bool(sell)));
    co_await run.Shot("BAGSELL_menu");
    co_await ClickForAnswer(run, sell, "BAN tu tui", "SELL_OK");
    const int now = Autopilot::S()->silver;
    run.L("BAN TU TUI: Bac {} -> {} (+{}) | con mon: {}", silver, now, now - silver,
          BagHolds(item.id) ? "VAN CON" : "DA BAN");
    co_await run.Shot("BAGSELL_after");
}

// Discards a blue item outside the shop. The first click only raises the question; the server's
// DISCARD_OK is awaited after the yes. Whether the item is gone is then looked up by its id, as
// several items may share a key.
Steps DiscardItem(Autopilot& run) {
    co_await OpenBag(run);
    const ZarnItem blue = co_await Select(run, "do Xanh", [](const ZarnItem& item) {
        return IsForSale(item) && item.rarity == "xanh";
    });
    const GearScreen::Controls& controls = GearPanel().controls;
    run.L("NGOAI CUA HANG: chon {} | nut MAC {} BAN {} VUT {}", NameOf(blue),
          Format::Bool(bool(controls.btnItemAction)), Format::Bool(bool(controls.btnSell)),
          Format::Bool(bool(controls.btnDiscard)));
    co_await run.Shot("DISCARD_menu");
    run.Click(controls.btnDiscard, "VUT");
    co_await AwaitQuestion(run, "xac nhan vut");
    co_await run.Shot("DISCARD");
    co_await ClickForAnswer(run, ConfirmBox::btnConfirmYes, "DONG Y vut", "DISCARD_OK");
    run.L("SAU VUT: {} {}", NameOf(blue), BagHolds(blue.id) ? "VAN CON" : "DA VUT");
    co_await run.Shot("DISCARD_after");
}

Steps TourIcons(Autopilot& run) {
    constexpr int kPictured = 6;
    co_await OpenBag(run);
    co_await run.Shot("ICONS_gear");
    // A copy, because the loop is suspended between items and the session's state may change
    // meanwhile. The indices in the picture names keep matching the items listed below.
    const std::vector<ZarnItem> items = Autopilot::S()->items;
    // The smaller number wins: 3 items give pictures 0 to 2, while 10 items give 0 to 5. The text
    // log below still covers the whole list.
    for (int i = 0; i < std::min(kPictured, Count(items)); ++i) {
        GearPanel().SelectItem(items[i].id);
        co_await Seconds(0.7f);
        co_await run.Shot(fmt::format("ICONS_item_{}", i));
    }
    run.L("ICONS: {}", InvBag());
    run.L("ICON_SECT {} | {}", HeroModels::SectCode(), SourcesText(items));

    ZARN_SliceUI::I->OpenTangKinh();
    co_await Seconds(1.5f);
    co_await run.Shot("ICONS_tangkinh");
    LoadoutScreen::OpenLoadout(GearScreen::kName);
    co_await Seconds(1.5f);
    co_await run.Shot("ICONS_loadout");
    // The counters are read last, so that they include what the gear, Tang Kinh and loadout
    // screens have asked for.
    const auto& keys = ZARN_TempArt::LegacyIconKeys;
    run.L("LEGACY_ICON_LOADS {} SHOWN {} keys [{}]", ZARN_TempArt::LegacyIconLoads,
          ZARN_TempArt::LegacyIconHits,
          Strings::Join(std::vector<std::string>(keys.begin(), keys.end()), ","));
}

}  // namespace Orvessa::Keepwright
