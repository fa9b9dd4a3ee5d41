/*
 * Reads numbers with `std::from_chars`, which ignores the locale and skips no leading spaces. The
 * signed readers first trim the text and drop a plus; `Hex` goes straight to the strict step.
 */
#include "core/parse.hpp"

#include <charconv>

#include "core/strings.hpp"

namespace Orvessa::Parse {
namespace {

template <class T, class... Base>
std::optional<T> Exactly(std::string_view text, Base... base) {
    T value{};
    const auto [stop, error] = std::from_chars(text.begin(), text.end(), value, base...);
    // The number must reach the end of the text: "12a" stops at the "a" and gives nothing.
    if (error != std::errc() || stop != text.end()) {
        return std::nullopt;
    }
    return value;
}

template <class T>
std::optional<T> Signed(std::string_view text) {
    text = Strings::Trim(text);
    // `from_chars` knows a minus but no plus. "+-5" keeps its plus and so fails, where dropping it
    // would read -5.
    if (text.starts_with('+') && !text.starts_with("+-")) {
        text.remove_prefix(1);
    }
    return Exactly<T>(text);
}

}  // namespace

std::optional<int> Int(std::string_view text) {
    return Signed<int>(text);
}

std::optional<std::int64_t> Int64(std::string_view text) {
    return Signed<std::int64_t>(text);
}

std::optional<float> Float(std::string_view text) {
    return Signed<float>(text);
}

std::optional<double> Double(std::string_view text) {
    return Signed<double>(text);
}

std::optional<std::uint32_t> Hex(std::string_view text) {
    return Exactly<std::uint32_t>(text, 16);
}

}  // namespace Orvessa::Parse
