// The colours and the short texts of the market.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/hero_item.hpp"
#include "engine/math/color.hpp"
#include "features/parts/tinted.hpp"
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
std::vector<ZarnItem> Bag();
/// Null when that part of the bag lacks it. Valid until the next state.
const ZarnItem* FindInBag(std::int64_t id);

}  // namespace Orvessa::Keepwright
