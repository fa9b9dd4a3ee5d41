/*
 * Keeps numbers back and plays them later, telling the presenter how long each has waited. Extras
 * are accepted only while a number is held, and play after all the numbers. A table of holders,
 * sorted by place, passes each offer along until one takes it, while `Tick` and `Clear` reach
 * every holder that has the step.
 */
#include "effects/numbers/held_numbers.hpp"

#include <algorithm>
#include <map>
#include <utility>

#include "core/log.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

void HeldNumbers::Hold(Show show) {
    numbers_.push_back({.time = Time::Now(), .show = std::move(show)});
}

bool HeldNumbers::HoldExtra(Show show) {
    if (numbers_.empty()) {
        return false;
    }
    extras_.push_back(std::move(show));
    return true;
}

void HeldNumbers::Release(const Presenter& present) {
    // Both lists are emptied before anything is shown, so a number held during one of these calls
    // waits for the next release and does not disturb the loops.
    const std::vector<Number> numbers = std::exchange(numbers_, {});
    const std::vector<Show> extras = std::exchange(extras_, {});
    for (const Number& number : numbers) {
        Guarded([&] { present(number.show, Time::Now() - number.time); });
    }
    for (const Show& extra : extras) {
        Guarded(extra);
    }
}

void HeldNumbers::Clear() {
    numbers_.clear();
    extras_.clear();
}

float HeldNumbers::OldestAge() const {
    // The front is the oldest, as `Hold` appends.
    return numbers_.empty() ? 0 : Time::Now() - numbers_.front().time;
}

namespace NumberHolders {

namespace {

std::map<Place, NumberHolder> holders;

/// Asks each holder in turn, until one answers true.
template <class Thing>
bool OfferTo(std::function<bool(const Thing&)> NumberHolder::* take, const Thing& thing) {
    return std::ranges::any_of(holders, [&](const auto& entry) {
        const auto& asked = entry.second.*take;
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
    // Replaces any earlier holder of the place. Functions left empty are skipped when holders are
    // asked or called.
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

}  // namespace NumberHolders

}  // namespace Orvessa::Keepwright
