/*
 * Works out how much can be exchanged on a card and keeps the chosen amounts in range. Amounts
 * count gold on the two cards between gold and silver, and gems on the third. PendingExchange
 * gives an exchange an id that stays the same until it is answered or the amount changes.
 */
#include "features/shop/exchange_limits.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kMostGems = 100'000;  ///< in one exchange

int LeastOf(int card) {
    return kExchanges.at(card).steps.front();
}

}  // namespace

int LeftToday(const ZarnExchangeState& state, int card) {
    const std::int64_t left = card == kGoldToSilver
                                  ? std::int64_t{state.dayVangBuy} - state.boughtToday
                                  : std::int64_t{state.dayVangSell} - state.soldToday;
    // A limit below what was already exchanged gives 0: 100 allowed and 130 done is -30, clamped
    // to 0.
    return static_cast<int>(Clamp(left, 0, std::numeric_limits<int>::max()));
}

int MostNow(const ZarnExchangeState& state, int card) {
    if (card == kGemsToGold) {
        return static_cast<int>(Clamp(state.knb, 0, kMostGems));
    }
    // The divisor is at least 1, so a rate of 0 cannot divide by zero. 1,050 silver at 100 for one
    // gold affords 10.
    const std::int64_t affordable =
        card == kGoldToSilver ? state.gold : state.silver / std::max(1, state.bacForVang);
    return static_cast<int>(Clamp(affordable, 0, LeftToday(state, card)));
}

int PendingExchange::IdFor(int amount) {
    if (pendReq == 0 || amount != pendAmt) {
        // Drawn from 1 up, because 0 means that no id is pending.
        pendReq = Random::Shared().Range(1, std::numeric_limits<int>::max());
        pendAmt = amount;
    }
    return pendReq;
}

void PendingExchange::Answered(int id) {
    if (id == pendReq) {
        *this = {};
    }
}

void ExchangeAmounts::Add(int card, int step) {
    const std::int64_t sum = std::int64_t{amt.at(card)} + step;
    amt.at(card) = static_cast<int>(Clamp(sum, 0, std::numeric_limits<int>::max()));
}

void ExchangeAmounts::Subtract(int card) {
    // With a least amount of 10, 25 goes to 15, then to 10, and stays there.
    amt.at(card) = std::max(amt.at(card) - LeastOf(card), LeastOf(card));
}

void ExchangeAmounts::SetMost(const ZarnExchangeState& state, int card) {
    amt.at(card) = std::max(MostNow(state, card), LeastOf(card));
}

void ExchangeAmounts::Limit(const ZarnExchangeState& state, int card) {
    const int most = MostNow(state, card);
    if (most > 0 && amt.at(card) > most) {
        // The least amount wins over the maximum: with 3 possible and a least of 10, the result is
        // 10.
        amt.at(card) = std::max(most, LeastOf(card));
    }
}

}  // namespace Orvessa::Keepwright
