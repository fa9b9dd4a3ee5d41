/*
 * Asks the player before items are sold or thrown away, then sends the request through
 * ZARN_SliceClient. Nothing is removed from the inventory here. For a quick sale, Tally must run
 * before Ask, which shows and sends the count and total it left.
 */
#include "screens/hero/items/item_actions.hpp"

#include "screens/hero/items/item_words.hpp"
#include "session/slice_client.hpp"
#include "ui/dialogs/confirm_box.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::Items {

void AskSell(const ZarnItem& item) {
    // Only "vang" items need a second tap; others are sold at once, with `confirm` false.
    if (item.rarity != "vang") {
        ZARN_SliceClient::Sell(item.id, /*confirm=*/false);
        return;
    }
    // The callback keeps a copy of the id, since the item behind the reference may be gone by the
    // time the player answers.
    ConfirmBox::Confirm("Đây là trang bị quý. Bạn chắc chắn muốn bán?",
                        fmt::format("{}  →  {} Bạc", item.name, item.sellPrice), "BÁN",
                        [id = item.id] { ZARN_SliceClient::Sell(id, /*confirm=*/true); });
}

void AskDiscard(const ZarnItem& item) {
    // This changes the wording only: discarding asks for confirmation whatever the item.
    const bool precious = IsManual(item) || item.rarity == "vang" || item.rarity == "xanh";
    ConfirmBox::Confirm(precious ? "Vứt món đồ quý này?" : "Vứt món đồ này?",
                        item.name + "\nMón đồ sẽ mất vĩnh viễn, không nhận được gì.", "VỨT",
                        [id = item.id] { ZARN_SliceClient::Discard(id, /*confirm=*/true); });
}

void QuickSale::Tally(const std::vector<ZarnItem>& items) {
    count = 0;
    total = 0;
    for (const ZarnItem& item : items) {
        // An item without a rarity counts as white.
        const bool isWhite = item.rarity.empty() || item.rarity == "trang";
        const bool matches = (white && isWhite) || (blue && item.rarity == "xanh");
        if (matches && item.sellable && !item.equipped && !IsMaterial(item)) {
            ++count;
            total += item.sellPrice;
        }
    }
}

void QuickSale::Ask() const {
    if (count == 0) {
        Toast("Không có món nào khớp bộ lọc.");
        return;
    }
    ConfirmBox::Confirm(
        fmt::format("Bán nhanh {} món?", count),
        fmt::format("Loại: {}{}{}\nNhận {} Bạc.\nĐồ Vàng và đồ đang mặc không bao giờ bán nhanh.",
                    white ? "Trắng" : "", white && blue ? " + " : "", blue ? "Xanh" : "", total),
        "BÁN", [sale = *this] {
            ZARN_SliceClient::QuickSell(sale.white, sale.blue, sale.count, sale.total);
        });
}

}  // namespace Orvessa::Keepwright::Items
