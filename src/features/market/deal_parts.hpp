// What the market's tabs share: their colours and short texts, the buttons that deal, and the
// controls by which a price is set.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "data/hero_item.hpp"
#include "engine/math/color.hpp"
#include "features/market/deals.hpp"
#include "features/page_parts.hpp"
#include "screens/hero/panel_parts.hpp"
#include "ui/kit.hpp"
#include "ui/palette.hpp"

namespace Orvessa::Keepwright {
namespace MarketColors {

inline constexpr Color INK = kPageInk;               ///< normal text
inline constexpr Color DIM{0.72f, 0.66f, 0.57f, 1};  ///< secondary text
inline constexpr Color OK{0.55f, 0.92f, 0.5f, 1};
inline constexpr Color NO{1, 0.5f, 0.45f, 1};
inline constexpr Color KNB{1, 0.84f, 0.38f, 1};
inline constexpr Color BAC{0.82f, 0.88f, 0.96f, 1};
inline constexpr Color CARD{0.16f, 0.12f, 0.09f, 0.98f};
inline constexpr Color SEL{0.36f, 0.26f, 0.12f, 1};  ///< a selected card
inline constexpr Color kWell{0.05f, 0.04f, 0.03f, 1};
inline constexpr Color kOffline{0.4f, 0.37f, 0.33f, 1};

}  // namespace MarketColors

namespace MarketWords {

/// The name of a currency code; any but "knb" is silver.
std::string Cur(std::string_view currency);
Color CurCol(std::string_view currency);
/// "1,200 Bạc".
std::string Price(std::int64_t price, std::string_view currency);
/// What is left of a time: "5 phút", "2 giờ 30 phút".
std::string Time2(int seconds);

/// The item's name in its rarity's colour.
std::string ItemName(const ZarnItem& item);

}  // namespace MarketWords

/// What of the bag may be sold, traded or given.
namespace MarketGoods {

std::vector<ZarnItem> Bag();
/// Null when that part of the bag lacks it. Valid until the next state.
const ZarnItem* FindInBag(std::int64_t id);
/// Why the player has none of that kind to part with: on the button, and when it is pressed.
struct NoneOfIt {
    std::string_view word;
    std::string_view reason;
};
NoneOfIt WhyNone(std::string_view itemKey);

// What a price in silver begins with.

/// For an item of the bag: what a player may hope to get.
std::int64_t ProposedPrice(const ZarnItem& item);
/// For pieces of a kind that the player wants: for how much traders part with them, in silver. A
/// kind without a price leaves both as they are.
void Propose(const ZarnCatalogEntry& kind, std::string& currency, std::int64_t& price,
             int pieces = 1);

}  // namespace MarketGoods

/// A button that deals: it can be used only while the last deal is settled. `look.enabled` says
/// whether there is anything to deal with, and `look.whyNot` why there is nothing.
inline Handle<Button> AddDealButton(Handle<Node> parent, std::string name, std::string_view label,
                                    const Edges& edges, HeroParts::ButtonLook look, Action deal) {
    if (look.enabled) {
        look.whyNot.clear();
        look.enabled = !MarketCounter::lock.IsOn();
    }
    return HeroParts::AddButton(parent, std::move(name), label, edges, look,
                                [deal = std::move(deal)] {
                                    if (MarketCounter::lock.Take()) {
                                        deal();
                                    }
                                });
}

struct OwnRowsNames {
    const char* list;
    const char* more;  ///< the line that tells how many are out of view
};
/// What the player has for sale, or wants: `count` rows as large as `first`. Four are in view, and
/// the list scrolls to the others. `addRow` fills the place of each, on the list.
void AddOwnRows(Handle<Node> parent, const OwnRowsNames& names, const Edges& first, int count,
                const std::function<void(Handle<Node> list, const Edges& row, int index)>& addRow);

// The controls of a price change what the tab keeps on its desk, and the market is drawn again.

using SetCurrency = std::function<void(const char* currency)>;

/// Steps of 1 to 1000 either way, doubling and halving; 802 by 46.
void PriceRow(Handle<Node> parent, const std::string& name, Vec2 at, std::int64_t& price);
/// Only steps of 10 to 1000; 552 by 44.
void PriceRowS(Handle<Node> parent, const std::string& name, Vec2 at, std::int64_t& price);
/// Premium currency or silver; 360 by 46.
void CurToggle(Handle<Node> parent, const std::string& name, Vec2 at, std::string_view currency,
               const SetCurrency& set);
/// `CurToggle` in two small buttons, silver first. `names` and `first` are the buttons' names and
/// the place of the first.
void CurToggleS(Handle<Node> parent, const std::array<const char*, 2>& names, const Edges& first,
                std::string_view currency, const SetCurrency& set);

}  // namespace Orvessa::Keepwright
