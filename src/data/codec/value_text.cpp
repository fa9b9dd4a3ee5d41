/*
 * Converts single values to and from the text that the codecs store. WriteValueText and
 * ReadValueText switch on the shape's kind, cast the untyped pointer to match and hand over to a
 * helper for that kind. The casts are unchecked, so the shape must be the one of the object
 * pointed to. Text that does not fit its type ends in RefuseValue, which throws a RecordError,
 * whereas asking for the text of a record or container is a caller's mistake and throws
 * std::logic_error.
 */
#include "data/codec/value_text.hpp"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <limits>

#include <fmt/format.h>

#include "core/format.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/codec/date_time_text.hpp"
#include "data/codec/shape.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

[[noreturn]] void RefuseValue(std::string_view text, std::string_view expected) {
    constexpr std::size_t kMostQuoted = 40;
    std::string quoted(text.substr(0, kMostQuoted));
    std::ranges::replace_if(quoted, [](char byte) { return byte < ' ' || byte > '~'; }, '?');
    throw RecordError(fmt::format("\"{}\" is not a valid {}", quoted, expected));
}

// The spellings are those of XML Schema and are case-sensitive, so "inf" gives nothing.
template <class Real>
std::optional<Real> NonFiniteNamed(std::string_view text) {
    if (text == "INF") {
        return std::numeric_limits<Real>::infinity();
    }
    if (text == "-INF") {
        return -std::numeric_limits<Real>::infinity();
    }
    if (text == "NaN") {
        return std::numeric_limits<Real>::quiet_NaN();
    }
    return std::nullopt;
}

template <class Real>
std::string WriteReal(Real value) {
    // NaN and the infinities are taken out first, so that Format::Number gets finite values only
    // and ReadNumber can read the result back.
    if (std::isnan(value)) {
        return "NaN";
    }
    if (std::isinf(value)) {
        return value > 0 ? "INF" : "-INF";
    }
    return Format::Number(value);
}

bool ReadFlag(std::string_view text) {
    text = TrimXmlSpace(text);
    if (text == "true" || text == "1") {
        return true;
    }
    if (text == "false" || text == "0") {
        return false;
    }
    // Does not return, so no value is needed after it. "True" ends up here, since case counts.
    RefuseValue(text, "boolean");
}

int ReadEnumerator(const Shape& shape, std::string_view text) {
    const std::optional<int> number = shape.enumerators->ValueOf(TrimXmlSpace(text));
    if (!number) {
        RefuseValue(text, shape.name);
    }
    return *number;
}

std::string WriteEnumerator(const Shape& shape, int number) {
    const std::string_view name = shape.enumerators->NameOf(number);
    // A number without an enumerator is refused on writing, because ReadEnumerator could not read
    // it back. A ChatType that was not set is such a case.
    if (name.empty()) {
        RefuseValue(std::to_string(number), shape.name);
    }
    return std::string(name);
}

DateTime ReadDateTime(std::string_view text) {
    const std::optional<DateTime> time = ParseXmlDateTime(TrimXmlSpace(text));
    if (!time) {
        RefuseValue(text, "date-time");
    }
    return *time;
}

}  // namespace

std::string_view TrimXmlSpace(std::string_view text) {
    return Strings::Trim(text, " \n\t\r");
}

// The whole trimmed text must be one number in the range of the type: "12x", empty text and
// 3000000000 as an int are refused.
template <class Number>
Number ReadNumber(std::string_view text) {
    std::string_view digits = TrimXmlSpace(text);
    // std::from_chars takes no leading '+', so one is removed. "+-5" keeps its plus and so fails,
    // where stripping it would let -5 through.
    if (digits.starts_with('+') && !digits.starts_with("+-")) {
        digits.remove_prefix(1);
    }
    Number value{};
    const auto [stop, error] = std::from_chars(digits.begin(), digits.end(), value);
    // std::from_chars also reads "inf" and "nan" in any case. The isfinite test turns these away,
    // and only the exact spellings are then let in below.
    if (error == std::errc() && stop == digits.end() && std::isfinite(value)) {
        return value;
    }
    if constexpr (std::is_floating_point_v<Number>) {
        if (const std::optional<Number> named = NonFiniteNamed<Number>(digits)) {
            return *named;
        }
    }
    RefuseValue(text, "number");
}

// The template's body is in this file alone, so other files can link only to the types listed
// here; a new number type needs a line of its own.
template int ReadNumber(std::string_view);
template std::int64_t ReadNumber(std::string_view);
template float ReadNumber(std::string_view);
template double ReadNumber(std::string_view);

std::string WriteValueText(const Shape& shape, const void* value) {
    switch (shape.kind) {
        case Shape::Kind::Int:
            return std::to_string(*static_cast<const int*>(value));
        case Shape::Kind::Long:
            return std::to_string(*static_cast<const std::int64_t*>(value));
        case Shape::Kind::Float:
            return WriteReal(*static_cast<const float*>(value));
        case Shape::Kind::Double:
            return WriteReal(*static_cast<const double*>(value));
        case Shape::Kind::Bool:
            return *static_cast<const bool*>(value) ? "true" : "false";
        case Shape::Kind::String:
            // Given out as it is; any escaping that the format needs is up to the caller.
            return *static_cast<const std::string*>(value);
        case Shape::Kind::DateTime:
            return FormatXmlDateTime(*static_cast<const DateTime*>(value));
        case Shape::Kind::Enum:
            return WriteEnumerator(shape, LoadEnum(value));
        default:
            throw std::logic_error("a record or container has no text of its own");
    }
}

// Conversion finishes before anything is stored, so a refused text leaves the old value in place.
void ReadValueText(const Shape& shape, std::string_view text, void* value) {
    switch (shape.kind) {
        case Shape::Kind::Int:
            *static_cast<int*>(value) = ReadNumber<int>(text);
            break;
        case Shape::Kind::Long:
            *static_cast<std::int64_t*>(value) = ReadNumber<std::int64_t>(text);
            break;
        case Shape::Kind::Float:
            *static_cast<float*>(value) = ReadNumber<float>(text);
            break;
        case Shape::Kind::Double:
            *static_cast<double*>(value) = ReadNumber<double>(text);
            break;
        case Shape::Kind::Bool:
            *static_cast<bool*>(value) = ReadFlag(text);
            break;
        // Strings are not trimmed, unlike the other kinds, as their spaces belong to the value.
        case Shape::Kind::String:
            *static_cast<std::string*>(value) = Unicode::Repair(text);
            break;
        case Shape::Kind::DateTime:
            *static_cast<DateTime*>(value) = ReadDateTime(text);
            break;
        case Shape::Kind::Enum:
            StoreEnum(value, ReadEnumerator(shape, text));
            break;
        default:
            throw std::logic_error("a record or container has no text of its own");
    }
}

}  // namespace Orvessa::Keepwright::Data
