/*
 * Puts prices, times and items into words and colours, and picks out what of the bag may change
 * hands. The two bag functions share one filter, so an item left out of the list cannot be found
 * by its id either. Both read the client's current state and give an empty list or null while
 * there is none.
 */
#include "features/market/parts/words.hpp"

#include "core/format.hpp"
#include "data/item_rules.hpp"
#include "screens/hero/hero_words.hpp"
#include "services/translation/i18n.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {

namespace MarketWords {

std::string Cur(std::string_view currency) {
    // A word without an accent is not recognised within a line.
    return currency == "knb" ? ZARN_I18N::T("KNB") : "Bạc";
}

Color CurCol(std::string_view currency) {
    return currency == "knb" ? MarketColors::KNB : MarketColors::BAC;
}

std::string Price(std::int64_t price, std::string_view currency) {
    // A single premium coin is one ready text to translate; other prices are joined from a grouped
    // number and the currency's name.
    return price == 1 && currency == "knb" ? ZARN_I18N::T("1 KNB")
                                           : Grouped(price) + " " + Cur(currency);
}

std::string Time2(int seconds) {
    // Both parts round down: 9000 seconds give 2 hours and 1800 / 60 = 30 minutes, and 59 seconds
    // give "0 phút". Negative times are caught below, before they could show a minus sign.
    const int hours = seconds / 3600;
    const int minutes = seconds % 3600 / 60;
    if (seconds < 1) {
        return "0 phút";
    }
    return hours == 0 ? fmt::format("{} phút", minutes)
                      : fmt::format("{} giờ {} phút", hours, minutes);
}

std::string ItemName(const ZarnItem& item) {
    return Tinted(item.name, Items::RarityColor(item.rarity));
}

}  // namespace MarketWords

namespace {

// An equipped item counts as missing, so putting on an item also takes it off a trade offer at the
// next `DropMissingItems`.
bool MayLeaveTheBag(const ZarnItem& item) {
    return !item.equipped && MayChangeHands(item.key);
}

}  // namespace

std::vector<ZarnItem> Bag() {
    std::vector<ZarnItem> items;
    if (ZARN_SliceClient::state) {
        items = ZARN_SliceClient::state->items;
        std::erase_if(items, [](const ZarnItem& item) { return !MayLeaveTheBag(item); });
    }
    return items;
}

const ZarnItem* FindInBag(std::int64_t id) {
    if (ZARN_SliceClient::state) {
        // The loop has to go by reference, for the address of the item outlives it.
        for (const ZarnItem& item : ZARN_SliceClient::state->items) {
            if (item.id == id && MayLeaveTheBag(item)) {
                return &item;
            }
        }
    }
    return nullptr;
}

}  // namespace Orvessa::Keepwright
