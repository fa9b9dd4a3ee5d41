// The lookup that the rule tables share.
#pragma once

namespace Orvessa::Keepwright::Data {

/// The first row whose `id` is the one given, or null.
template <class Table, class Id>
const typename Table::value_type* FindRow(const Table& table, const Id& id) {
    for (const auto& row : table) {
        if (row.id == id) {
            return &row;
        }
    }
    return nullptr;
}

}  // namespace Orvessa::Keepwright::Data
