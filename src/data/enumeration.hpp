// The ENUMERATION macro: an enumeration lists its names once, and converts to and from them.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// Defines `enum class Type` at namespace scope. An explicit value must be a decimal literal.
#define ENUMERATION(Type, ...)                                       \
    enum class Type : int { __VA_ARGS__ };                           \
    [[maybe_unused]] constexpr const char* EnumeratorListOf(Type) {  \
        return #__VA_ARGS__;                                         \
    }                                                                \
    [[maybe_unused]] constexpr const char* EnumerationNameOf(Type) { \
        return #Type;                                                \
    }                                                                \
    static_assert(true)

namespace Orvessa::Keepwright::Data {

template <class T>
concept Enumeration = std::is_enum_v<T> && requires(T value) { EnumeratorListOf(value); };

/// The names and values of one enumeration, in declaration order.
class EnumeratorTable {
public:
    struct Entry {
        std::string_view name;
        int value = 0;
    };

    /// `list` is the source text of the enumerators ("a, b = 4, c") and must outlive the table.
    explicit EnumeratorTable(std::string_view list);
    ~EnumeratorTable();

    /// Empty when the value has no enumerator.
    std::string_view NameOf(int value) const;
    std::optional<int> ValueOf(std::string_view name) const;
    const std::vector<Entry>& Entries() const { return entries_; }

private:
    std::vector<Entry> entries_;
};

template <Enumeration E>
const EnumeratorTable& EnumeratorsOf() {
    static const EnumeratorTable table(EnumeratorListOf(E{}));
    return table;
}

/// The enumerator's name, or the number when the value has none.
template <Enumeration E>
std::string ToString(E value) {
    const std::string_view name = EnumeratorsOf<E>().NameOf(static_cast<int>(value));
    return name.empty() ? std::to_string(static_cast<int>(value)) : std::string(name);
}

/// Whether a number from outside names an enumerator.
template <Enumeration E>
bool IsDefined(E value) {
    return !EnumeratorsOf<E>().NameOf(static_cast<int>(value)).empty();
}

/// The enumerator of exactly this name.
template <Enumeration E>
std::optional<E> ParseEnum(std::string_view name) {
    const std::optional<int> value = EnumeratorsOf<E>().ValueOf(name);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

/// Every enumerator, in declaration order.
template <Enumeration E>
std::vector<E> EnumValues() {
    std::vector<E> values;
    for (const EnumeratorTable::Entry& entry : EnumeratorsOf<E>().Entries()) {
        values.push_back(static_cast<E>(entry.value));
    }
    return values;
}

}  // namespace Orvessa::Keepwright::Data
