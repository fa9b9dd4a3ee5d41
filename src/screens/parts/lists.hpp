// What lists of players, clans and messages are made of: rows that an answer fills, a pager, and
// the widgets that show a player or a clan.
#pragma once

#include <vector>

#include "engine/ui/controls.hpp"
#include "engine/ui/label.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

/// The rows of a list that an answer fills. A `Row` is a component that builds its own widgets, and
/// states its `kName` and its `kLength` along the list. Every row that is listed here exists.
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

/// The paging buttons of a list whose pages come from the server: first, previous, "2/7", next,
/// last. The buttons are disabled from a question to its answer.
class Pager : public Component {
public:
    static constexpr Vec2 kSize{700, 80};

    /// Raises `asked`.
    void OpenClansList(int page);
    void OpenClansListNext();
    void OpenClansListPrev();
    void OpenClansListFirst() { OpenClansList(1); }
    void OpenClansListLast() { OpenClansList(clansMaxPage); }

    /// Takes an answer. An empty page leaves every button disabled.
    void ShowPage(int page, int pagesCount, bool hasRows);

    Signal<int> asked;
    int clansPage = 1;
    int clansMaxPage = 1;
    Handle<Button> _firstButton, _prevButton, _nextButton, _lastButton;
    Handle<Label> _pageText;

private:
    void OnCreated() override;
    void Allow(bool back, bool onward);
};

// ---- A player or a clan

/// "Name": a label that is never translated, and is cut when even its smallest size overflows.
Handle<Label> AddName(Handle<Node> parent, const Placement& placement,
                      Template::LabelOptions options = {.size = 36, .align = TextAlign::Left});

/// What a player wrote, from Base64 and safe to show among tags.
std::string Written(std::string_view encoded);

/// "Image/Text": a number on a round medal.
Handle<Label> AddMedal(Handle<Node> parent, const Placement& placement);

/// "Trophie": a number beside the seal of renown.
Handle<Label> AddTrophies(Handle<Node> parent, const Placement& placement);

/// "Level": a number after its caption.
Handle<Label> AddLevel(Handle<Node> parent, const Placement& placement);

/// "Empty": what a list without rows says, in the middle of `parent`. It starts hidden.
Handle<Node> AddEmptyNote(Handle<Node> parent, std::string_view text);

void ShowNumber(Handle<Label> label, int number);

}  // namespace Orvessa::Keepwright
