#include "effects/numbers/held_numbers.hpp"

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
    return numbers_.empty() ? 0 : Time::Now() - numbers_.front().time;
}

}  // namespace Orvessa::Keepwright
