#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

/// Values as text, the same in every locale.
namespace Orvessa::Format {

/// "True" or "False".
constexpr std::string_view Bool(bool value) {
    return value ? "True" : "False";
}

/// A number by a pattern: `0` is a digit that is always there, `#` one that is there when needed,
/// a comma groups thousands ("0.00", "0.#", "00", "#,0"). "N0", "F2" and "D3" are short for
/// grouped, fixed and padded. Halves round away from zero, judged on the digits that the type can
/// hold, so 2.675f gives "2.68". A value that rounds to zero has no sign.
std::string Number(float value, std::string_view pattern);
std::string Number(double value, std::string_view pattern);
std::string Whole(std::int64_t value, std::string_view pattern);

template <std::integral T>
std::string Number(T value, std::string_view pattern) {
    return Whole(static_cast<std::int64_t>(value), pattern);
}

/// The fewest digits that read back as the same value: "0.1", "3", "1E+20", "NaN", "Infinity".
std::string Number(float value);
std::string Number(double value);

}  // namespace Orvessa::Format

namespace Orvessa {

/// With the thousands grouped: "12,500".
inline std::string Grouped(std::int64_t number) {
    return Format::Number(number, "N0");
}

}  // namespace Orvessa
