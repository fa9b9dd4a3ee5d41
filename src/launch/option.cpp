/*
 * Answers typed options from the launch words at the time of the call and keeps no copy. `Given`
 * finds the value after the first occurrence of a word; the switches compare it with "1" or "0",
 * and the numbers parse it.
 */
#include "launch/option.hpp"

#include <cmath>
#include <type_traits>

#include "core/parse.hpp"
#include "launch/device.hpp"
#include "launch/profile.hpp"

namespace Orvessa::Keepwright {
namespace {

std::optional<std::string> Given(std::string_view word) {
    return WordAfterFirst(ZARN_Profile::Args(), word);
}

template <class Number>
std::optional<Number> Read(std::string_view text) {
    if constexpr (std::is_same_v<Number, int>) {
        return Parse::Int(text);
    } else {
        const std::optional<float> number = Parse::Float(text);
        // Infinity and NaN count as unreadable.
        return number && std::isfinite(*number) ? number : std::nullopt;
    }
}

}  // namespace

bool OnWhenOne::Or(bool fallback) const {
    const auto given = Given(word);
    return given ? *given == "1" : fallback;
}

bool OnUnlessZero::operator()() const {
    const auto given = Given(word);
    return given ? *given != "0" : usual;
}

bool OnWhenGiven::operator()() const {
    return ZARN_Profile::Has(word);
}

template <class Number>
Number NumericOption<Number>::operator()() const {
    const auto given = Given(word);
    return given ? Read<Number>(*given).value_or(unreadable) : usual;
}

template <class Number>
Number NumericOption<Number>::Or(Number fallback) const {
    // `unreadable` takes its default, the new `usual`, so the option's own `unreadable` plays no
    // part here.
    return NumericOption{word, fallback}();
}

// The members are defined in this file, so other files can link against these two types alone.
template struct NumericOption<int>;
template struct NumericOption<float>;

std::string TextOption::Or(std::string_view fallback) const {
    return ZARN_Device::Arg(word, fallback);
}

}  // namespace Orvessa::Keepwright
