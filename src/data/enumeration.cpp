/*
 * Rebuilds an enumeration's names and values from its source text, numbering them as the compiler
 * does. Lookups then scan the entries in declaration order.
 */
#include "data/enumeration.hpp"

#include <algorithm>

#include "data/codec/value_text.hpp"

namespace Orvessa::Keepwright::Data {

EnumeratorTable::EnumeratorTable(std::string_view list) {
    int value = 0;
    for (const std::string_view enumerator : SplitNameList(list)) {
        const std::size_t equals = enumerator.find('=');
        if (equals != std::string_view::npos) {
            // Restarts the count: "a, b = 4, c" gives 0, 4 and 5.
            value = ReadNumber<int>(enumerator.substr(equals + 1));
        }
        // Without an equals sign the substring is the whole enumerator.
        entries_.push_back({.name = TrimXmlSpace(enumerator.substr(0, equals)), .value = value});
        ++value;
    }
}

EnumeratorTable::~EnumeratorTable() = default;

std::string_view EnumeratorTable::NameOf(int value) const {
    // When two names share a value, the one declared first is returned.
    const auto entry = std::ranges::find(entries_, value, &Entry::value);
    return entry == entries_.end() ? std::string_view() : entry->name;
}

std::optional<int> EnumeratorTable::ValueOf(std::string_view name) const {
    const auto entry = std::ranges::find(entries_, name, &Entry::name);
    return entry == entries_.end() ? std::nullopt : std::optional(entry->value);
}

}  // namespace Orvessa::Keepwright::Data
