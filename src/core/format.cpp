/*
 * Writes numbers as text, by a pattern or in their shortest form. For a pattern, the value becomes
 * a string of decimal digits and the place of its point; `Write` then rounds that string, drops
 * decimals that are not needed and puts sign, whole part and decimals together. Whole numbers join
 * at `Write` with their digits as they are, so they never pass through a double. Infinities and
 * NaN must be turned away before `DigitsOf`.
 */
#include "core/format.hpp"

#include <algorithm>
#include <cmath>
#include <limits>

#include <fmt/format.h>

#include "core/parse.hpp"

namespace Orvessa::Format {
namespace {

// Few enough digits to hide the binary error: 2.675f is really just under 2.675, but seven digits
// give 2.675000, which rounds up.
constexpr int kFloatDigits = 7;
constexpr int kDoubleDigits = 15;

struct Pattern {
    int wholeDigits = 1;
    int leastDecimals = 0;
    int mostDecimals = 0;
    bool grouped = false;
};

/// A magnitude as decimal digits, with the point after the first `point` of them.
struct Digits {
    std::string text;
    int point = 0;
    bool negative = false;
};

int CountOf(std::string_view text, char letter) {
    return static_cast<int>(std::ranges::count(text, letter));
}

Pattern ReadPattern(std::string_view text) {
    if (text.starts_with('N') || text.starts_with('F')) {
        const int decimals = Parse::Int(text.substr(1)).value_or(2);
        return {.leastDecimals = decimals, .mostDecimals = decimals, .grouped = text[0] == 'N'};
    }
    if (text.starts_with('D')) {
        return {.wholeDigits = Parse::Int(text.substr(1)).value_or(1)};
    }
    // Without a point this is the whole pattern and there are no decimals. A `#` before the point
    // forces no digit, so it is not counted: "#,0" means one digit, grouped.
    const std::string_view whole = text.substr(0, text.find('.'));
    const std::string_view decimals = text.substr(whole.size());
    return {.wholeDigits = CountOf(whole, '0'),
            .leastDecimals = CountOf(decimals, '0'),
            .mostDecimals = CountOf(decimals, '0') + CountOf(decimals, '#'),
            .grouped = CountOf(whole, ',') > 0};
}

Digits DigitsOf(double value, int significant) {
    // 0.05f becomes "5.000000e-02", so the digits are "5000000" and the point is -1, one place
    // left of the digits' start.
    std::string text = fmt::format("{:.{}e}", std::abs(value), significant - 1);
    const std::size_t exponentAt = text.find('e');
    const int exponent = Parse::Int(text.substr(exponentAt + 1)).value_or(0);
    text.resize(exponentAt);
    std::erase(text, '.');
    return {.text = text, .point = exponent + 1, .negative = value < 0};
}

/// Leaves exactly `decimals` digits after the point, and at least one before it.
void RoundTo(Digits& digits, int decimals) {
    // One zero more than the value needs, so that a carry has somewhere to go: 9.96 to one decimal
    // is "0996…", cut to "099", and carries to "100", which is 10.0. That zero also ends the loop
    // below before it runs off the front.
    const int leadingZeros = std::max(1, 1 - digits.point);
    digits.text.insert(0, leadingZeros, '0');
    digits.point += leadingZeros;

    const std::size_t kept = digits.point + decimals;
    bool carry = kept < digits.text.size() && digits.text[kept] >= '5';
    digits.text.resize(kept, '0');
    for (auto digit = digits.text.rbegin(); carry; ++digit) {
        carry = *digit == '9';
        *digit = carry ? '0' : static_cast<char>(*digit + 1);
    }
}

std::string WholePart(const Digits& digits, const Pattern& pattern) {
    std::string whole = digits.text.substr(0, digits.point);
    // A whole part of zeros is emptied altogether, and only the pattern's `0` digits bring any
    // back: 0.5 by "#.##" is ".5".
    whole.erase(0, whole.find_first_not_of('0'));
    whole.insert(0, std::max(0, pattern.wholeDigits - static_cast<int>(whole.size())), '0');
    // Going from right to left keeps the places still to come valid: 1234567 gets a comma at 4,
    // then at 1.
    for (int at = static_cast<int>(whole.size()) - 3; pattern.grouped && at > 0; at -= 3) {
        whole.insert(at, 1, ',');
    }
    return whole;
}

std::string Write(Digits digits, std::string_view patternText) {
    const Pattern pattern = ReadPattern(patternText);
    RoundTo(digits, pattern.mostDecimals);
    std::string decimals = digits.text.substr(digits.point);
    while (static_cast<int>(decimals.size()) > pattern.leastDecimals && decimals.back() == '0') {
        decimals.pop_back();
    }
    // Judged after rounding, so -0.004 by "0.00" is "0.00".
    const bool isZero = digits.text.find_first_not_of('0') == std::string::npos;
    return (digits.negative && !isZero ? "-" : "") + WholePart(digits, pattern) +
           (decimals.empty() ? "" : ".") + decimals;
}

std::string NotFinite(double value) {
    if (std::isnan(value)) {
        return "NaN";
    }
    return value > 0 ? "Infinity" : "-Infinity";
}

template <class T>
std::string Shortest(T value) {
    if (!std::isfinite(value)) {
        return NotFinite(value);
    }
    std::string text = fmt::format("{}", value);
    std::ranges::replace(text, 'e', 'E');
    return text;
}

}  // namespace

std::string Number(float value, std::string_view pattern) {
    return std::isfinite(value) ? Write(DigitsOf(value, kFloatDigits), pattern) : NotFinite(value);
}

std::string Number(double value, std::string_view pattern) {
    return std::isfinite(value) ? Write(DigitsOf(value, kDoubleDigits), pattern) : NotFinite(value);
}

std::string Whole(std::int64_t value, std::string_view pattern) {
    // The sign is cut from the text because the lowest 64-bit value has no positive counterpart.
    const std::string text = std::to_string(value).substr(value < 0 ? 1 : 0);
    return Write({.text = text, .point = static_cast<int>(text.size()), .negative = value < 0},
                 pattern);
}

std::string Number(float value) {
    return Shortest(value);
}

std::string Number(double value) {
    return Shortest(value);
}

}  // namespace Orvessa::Format
