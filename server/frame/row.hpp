// Values on their way into and out of the database.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "core/date_time.hpp"

namespace Orvessa::Keepwright::Server {

using SqlValue = std::variant<std::monostate, std::int64_t, double, std::string>;

/// Flags and enumerations are stored as integers, and a date-time as its UTC ticks.
template <class T>
SqlValue ToSql(const T& value) {
    if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        return static_cast<std::int64_t>(value);
    } else if constexpr (std::is_floating_point_v<T>) {
        return static_cast<double>(value);
    } else if constexpr (std::is_same_v<T, DateTime>) {
        return value.ticks;
    } else {
        return std::string(value);
    }
}

template <class T>
SqlValue ToSql(const std::optional<T>& value) {
    return value ? ToSql(*value) : SqlValue();
}

/// One row of a result, read by column name. NULL reads as 0 or "".
/// A name that the row lacks, or a value of another type, throws.
class Row {
public:
    void Add(std::string column, SqlValue value);

    std::int64_t Long(std::string_view column) const;
    int Int(std::string_view column) const { return static_cast<int>(Long(column)); }
    bool Bool(std::string_view column) const { return Long(column) != 0; }
    double Real(std::string_view column) const;
    std::string Text(std::string_view column) const;
    DateTime Time(std::string_view column) const { return {Long(column), ZoneKind::Utc}; }
    bool IsNull(std::string_view column) const;

private:
    const SqlValue& At(std::string_view column) const;

    std::vector<std::pair<std::string, SqlValue>> columns_;
};

}  // namespace Orvessa::Keepwright::Server
