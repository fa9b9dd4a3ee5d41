/*
 * Keeps a row as a list of named values and turns them into C++ types on reading. The readers end
 * in At, which searches from the front, so the first of two equal names wins.
 */
#include "server/frame/row.hpp"

#include <stdexcept>

#include <fmt/format.h>

namespace Orvessa::Keepwright::Server {

void Row::Add(std::string column, SqlValue value) {
    columns_.emplace_back(std::move(column), std::move(value));
}

std::int64_t Row::Long(std::string_view column) const {
    return IsNull(column) ? 0 : std::get<std::int64_t>(At(column));
}

double Row::Real(std::string_view column) const {
    // An integer column can be read as a real: 3 gives 3.0, and NULL gives 0.0 by way of Long.
    const auto* real = std::get_if<double>(&At(column));
    return real != nullptr ? *real : static_cast<double>(Long(column));
}

std::string Row::Text(std::string_view column) const {
    return IsNull(column) ? "" : std::get<std::string>(At(column));
}

bool Row::IsNull(std::string_view column) const {
    return std::holds_alternative<std::monostate>(At(column));
}

const SqlValue& Row::At(std::string_view column) const {
    for (const auto& [name, value] : columns_) {
        if (name == column) {
            return value;
        }
    }
    throw std::out_of_range(fmt::format("the row has no column '{}'", column));
}

}  // namespace Orvessa::Keepwright::Server
