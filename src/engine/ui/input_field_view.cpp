/*
 * Turns an editor's state into what the labels display. `Show` merges the unfinished composition
 * into the text, masks it if asked, hands it to the label, and only then reads the layout to
 * scroll and to place the marks. `CaretAt` goes the other way, from a screen point back to a caret
 * position, so it has to undo the same scroll.
 */
#include "engine/ui/input_field_view.hpp"

#include <algorithm>

#include "core/unicode.hpp"

namespace Orvessa {
namespace {

constexpr char32_t kMask = U'•';
constexpr float kUnderline = 2;  // the height of the line under unfinished text

/// Marks the characters from `first` to `end`, which need not be neighbours on the screen.
void MarkCharacters(Label& label, std::size_t first, std::size_t end, float height, Color color) {
    const TextLayout& layout = label.Layout();
    for (const PlacedCluster& cluster : layout.clusters) {
        if (cluster.firstCharacter >= first && cluster.firstCharacter < end) {
            // In right-to-left text the leading edge lies to the right of the trailing one.
            const auto [left, right] = std::minmax(cluster.leading, cluster.trailing);
            label.marks.push_back(
                {.area = {left, layout.bottom, right - left, height}, .color = color});
        }
    }
}

/// Scrolls as little as brings the caret in, and never further than the text reaches.
void ScrollTo(Label& label, float caretX, float caretWidth) {
    const TextLayout& layout = label.Layout();
    const float width = label.GetRect()->Width() - caretWidth;
    float left = 0;
    float right = width;
    for (const PlacedCluster& cluster : layout.clusters) {
        left = std::min({left, cluster.leading, cluster.trailing});
        right = std::max({right, cluster.leading, cluster.trailing});
    }
    // Moves only if the caret is outside the visible stretch. With a width of 100, scroll 0 and
    // the caret at 180, this gives 80, which puts the caret at the right edge.
    const float wanted = std::min(std::max(label.scroll, caretX - width), caretX);
    // Pulls the text back when it has become shorter. If it now ends at 120, the scroll is at most
    // 20, so no empty room stays at the right.
    label.scroll = std::max(left, std::min(wanted, right - width));
}

}  // namespace

void InputFieldView::Show(const TextEditor& editor,
                          const std::optional<InputCursor>& cursor) const {
    const std::u32string composition = Unicode::Decode(cursor ? cursor->composition : "");
    std::u32string shown = editor.Characters();
    shown.insert(editor.Caret(), composition);
    // Filled after the insertion, so a composition is masked too. One mask stands for one
    // character, which keeps caret and selection indices valid.
    if (masked) {
        std::ranges::fill(shown, kMask);
    }
    if (parts.placeholder) {
        // A composition counts as text here, so the placeholder goes as soon as one begins.
        parts.placeholder->SetEnabled(shown.empty());
    }
    if (!parts.text) {
        return;
    }
    Label& label = *parts.text;
    label.SetText(Unicode::Encode(shown));
    label.marks.clear();

    const TextLayout& layout = label.Layout();
    // Without a cursor this is position 0, so the field scrolls back to where its text begins.
    const std::size_t caret = cursor ? editor.Caret() + composition.size() : 0;
    const float caretX = layout.CaretX(caret);
    ScrollTo(label, caretX, look.caretWidth);
    if (!cursor) {
        return;
    }
    const float height = layout.top - layout.bottom;
    MarkCharacters(label, editor.SelectionStart(), editor.SelectionEnd(), height, look.selection);
    // Underlines the composition. Without one the range is empty and nothing is marked.
    MarkCharacters(label, editor.Caret(), caret, kUnderline, label.color);
    if (cursor->caretLit && !editor.HasSelection()) {
        label.marks.push_back({.area = {caretX, layout.bottom, look.caretWidth, height},
                               .color = look.caret.value_or(label.color)});
    }
}

std::size_t InputFieldView::CaretAt(Vec2 screenPoint) const {
    if (!parts.text) {
        return 0;
    }
    const Handle<LayoutRect> rect = parts.text->GetRect();
    // Measured from the label's left edge, then shifted by the scroll into the layout's own space.
    const float x = rect->ToLocal(screenPoint).x - rect->LocalRect().x + parts.text->scroll;
    return parts.text->Layout().CaretAt(x);
}

bool InputFieldView::ReadsRightToLeft() const {
    const ShapedText* shaped = parts.text ? parts.text->Layout().shaped.get() : nullptr;
    return shaped != nullptr && !shaped->clusters.empty() &&
           shaped->clusters.front().paragraphLevel != 0;
}

}  // namespace Orvessa
