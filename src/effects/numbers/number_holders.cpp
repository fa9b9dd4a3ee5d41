/*
 * Offers each number or follow-up to the registered holders until one takes it, while ticks and
 * clears go to all of them. The holders live in one map that lasts as long as the program.
 */
#include "effects/numbers/number_holders.hpp"

#include <algorithm>
#include <map>
#include <utility>

namespace Orvessa::Keepwright::NumberHolders {
namespace {

// A map is walked in key order, so Place decides who is asked first, not the order of the Set
// calls.
std::map<Place, NumberHolder> holders;

/// Asks each holder in turn, until one answers true.
template <class Thing>
bool OfferTo(std::function<bool(const Thing&)> NumberHolder::* take, const Thing& thing) {
    return std::ranges::any_of(holders, [&](const auto& entry) {
        const auto& asked = entry.second.*take;
        // An unset part counts as a refusal, since calling an empty std::function throws.
        return asked && asked(thing);
    });
}

void Call(std::function<void()> NumberHolder::* step) {
    for (const auto& [place, holder] : holders) {
        if (holder.*step) {
            (holder.*step)();
        }
    }
}

}  // namespace

void Set(Place place, NumberHolder holder) {
    holders[place] = std::move(holder);
}

bool Offer(const HeroNumber& number) {
    return OfferTo(&NumberHolder::offer, number);
}

bool OfferExtra(const HeldNumbers::Show& show) {
    return OfferTo(&NumberHolder::offerExtra, show);
}

void Tick() {
    Call(&NumberHolder::tick);
}

void Clear() {
    Call(&NumberHolder::clear);
}

}  // namespace Orvessa::Keepwright::NumberHolders
