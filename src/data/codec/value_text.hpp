// The XML Schema text of single values: numbers, flags, enumerators and date-times.
#pragma once

#include <string>
#include <string_view>
#include <vector>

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

/// "a, b = 2," gives "a" and "b = 2".
inline std::vector<std::string_view> SplitNameList(std::string_view list) {
    std::vector<std::string_view> names;
    while (!list.empty()) {
        const std::size_t comma = list.find(',');
        names.push_back(TrimXmlSpace(list.substr(0, comma)));
        list.remove_prefix(comma == std::string_view::npos ? list.size() : comma + 1);
    }
    return names;
}

}  // namespace Orvessa::Keepwright::Data
