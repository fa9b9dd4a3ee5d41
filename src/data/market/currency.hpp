// What players pay each other with, and the fee on it.
#pragma once

#include <cstdint>

#include "data/enumeration.hpp"

namespace Orvessa::Keepwright {

/// Silver; the premium currency, which the town calls gems; and gold, which players do not trade.
/// The names are the codes that the market's records and requests carry.
ENUMERATION(Currency, bac, knb, vang);

/// No deal may name a higher price.
inline constexpr std::int64_t kHighestPrice = 1'000'000'000;

/// The seller's fee: this percentage, rounded up, but never the whole price.
constexpr std::int64_t FeeOn(std::int64_t price, int percent) {
    // In two parts, so that no price overflows.
    const std::int64_t fee = price / 100 * percent + (price % 100 * percent + 99) / 100;
    return price == 1 ? 0 : fee;
}

}  // namespace Orvessa::Keepwright
