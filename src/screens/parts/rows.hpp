// The rows of a list that an answer fills.
#pragma once

#include <vector>

#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

/// A `Row` is a component that builds its own widgets, and states its `kName` and its `kLength`
/// along the list. Every row that is listed here exists.
template <class Row>
class Rows {
public:
    Handle<Row> Add() {
        return rows_.emplace_back(
            AddWidget<Row>(list->content, Row::kName, Template::Item(Row::kLength)));
    }

    /// Harmless for a row that is gone.
    void Remove(Handle<Row> row) {
        if (row && std::erase(rows_, row) > 0) {
            row->GetNode()->SetActive(false);
            row->GetNode()->Destroy();
        }
    }

    /// Also scrolls back to the start.
    void Clear() {
        rows_.clear();
        list->content->GetNode()->DestroyChildren();
        list->content->SetAnchoredPosition(Vec2(0.0f));
    }

    int size() const { return Count(rows_); }
    bool empty() const { return rows_.empty(); }
    Handle<Row> at(int index) const { return rows_.at(index); }
    auto begin() const { return rows_.begin(); }
    auto end() const { return rows_.end(); }

    Handle<ScrollView> list;

private:
    std::vector<Handle<Row>> rows_;
};

}  // namespace Orvessa::Keepwright
