// The XML Schema text of single values: numbers, flags, enumerators and date-times.
#pragma once

#include <string>
#include <string_view>

namespace Orvessa::Keepwright::Data {

struct Shape;

/// Drops spaces, tabs and line ends from both ends.
std::string_view TrimXmlSpace(std::string_view text);

/// For `int`, `std::int64_t`, `float` and `double`. Throws `RecordError`.
template <class Number>
Number ReadNumber(std::string_view text);

/// The text of a value that is no record and no container, unescaped. Throws `RecordError`.
std::string WriteValueText(const Shape& shape, const void* value);
/// The reverse of `WriteValueText`.
void ReadValueText(const Shape& shape, std::string_view text, void* value);

}  // namespace Orvessa::Keepwright::Data
