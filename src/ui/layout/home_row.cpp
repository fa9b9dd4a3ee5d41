/*
 * Measures the hero's row of buttons against two buttons of the home screen and answers with a
 * scale or an offset for the block that holds the row. Both answers start from `HomeButton` and
 * `RowBounds`, which bring the rectangles into one space so that they can be compared. Nothing is
 * moved here: each call measures the layout as it stands, and applying the result is left to the
 * caller.
 */
#include "ui/layout/home_row.hpp"

#include "engine/scene/node.hpp"
#include "engine/ui/button.hpp"

namespace Orvessa::Keepwright::HomeRow {
namespace {

constexpr float kGap = 12;

// All rectangles here are in the space of the block's parent.

/// A home button while it is shown. `kept` spares the search in later frames.
std::optional<Rect> HomeButton(Handle<Node>& kept, const char* path, const LayoutRect& block) {
    if (!kept) {
        kept = Node::FindActive(path);
    }
    if (!kept || !kept->ActiveInHierarchy()) {
        return std::nullopt;
    }
    return kept->Get<LayoutRect>()->RectIn(block.GetNode()->Parent());
}

std::optional<Rect> RowBounds(const LayoutRect& block) {
    std::optional<Rect> bounds;
    for (const Handle<Node>& child : block.GetNode()->Children()) {
        if (const Handle<Button> button = child->Get<Button>(); button && child->ActiveSelf()) {
            const Rect rect = button->GetRect()->RectIn(block.GetNode()->Parent());
            bounds = bounds ? bounds->Union(rect) : rect;
        }
    }
    return bounds;
}

}  // namespace

std::optional<float> HudFitScale(const LayoutRect& block) {
    static Handle<Node> shopBtn;
    const auto shop = HomeButton(shopBtn, "Canvas/Main/Elements/Button_Shop", block);
    const auto row = RowBounds(block);
    if (!shop || !row || row->width <= 1 || row->Top() < shop->y || shop->Top() < row->y) {
        return std::nullopt;
    }
    const float room = shop->x - kGap - row->x;
    if (room <= 0) {
        return std::nullopt;
    }
    // The row was measured at its present scale, so the answer corrects that scale: with 300 of
    // room, a width of 400 and a scale of 0.8 it is 300 * 0.8 / 400 = 0.6.
    return room * block.GetNode()->LocalScale().x / row->width;
}

float HudShift(const LayoutRect& block) {
    static Handle<Node> battleBtn;
    const auto battle = HomeButton(battleBtn, "Canvas/Main/Elements/Button_Battle", block);
    const auto row = RowBounds(block);
    if (!battle || !row) {
        return 0;
    }
    return std::max(0.0f, block.AnchoredPosition().x + battle->Right() + kGap - row->x);
}

}  // namespace Orvessa::Keepwright::HomeRow
