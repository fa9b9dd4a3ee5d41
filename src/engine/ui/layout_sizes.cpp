/*
 * Lets a node override the lengths it asks of a layout, or set its own size one axis at a time.
 * Creation enters the component in the rectangle's parts.
 */
#include "engine/ui/layout_sizes.hpp"

namespace Orvessa {

SizeWish LayoutElement::Override(SizeWish wish, Axis axis) const {
    const Options& own = GetOptions();
    const bool width = axis == kHorizontal;
    // Each length is replaced on its own, so an element with only a minimum keeps the other two
    // from `wish`.
    return {
        .min = (width ? own.minWidth : own.minHeight).value_or(wish.min),
        .preferred = (width ? own.preferredWidth : own.preferredHeight).value_or(wish.preferred),
        .flexible = (width ? own.flexibleWidth : own.flexibleHeight).value_or(wish.flexible)};
}

void LayoutElement::OnCreated() {
    Widget::OnCreated();
    GetRect()->Parts().element = this;
}

void Fitter::OnCreated() {
    Widget::OnCreated();
    GetRect()->Parts().fitter = this;
}

void SizeFitter::Fit(Axis axis) {
    if (axis == kHorizontal ? GetOptions().width : GetOptions().height) {
        GetRect()->SetSize(axis, Layout::WishOf(*GetRect(), axis).preferred);
    }
}

void AspectFitter::Fit(Axis axis) {
    LayoutRect& rect = *GetRect();
    // Written as a negation so that NaN is turned away along with zero and negative ratios.
    if (!rect.ParentRect() || !(ratio_ > 0.0f)) {
        return;
    }
    // Stretched, so that it is resized, and so fitted again, whenever its parent is.
    rect.SetAnchors(Anchor::kBottomLeft, Anchor::kTopRight);
    rect.SetAnchoredPosition(Vec2(0.0f));
    const Vec2 room = rect.ParentRect()->Size();
    // In a room of 300 by 100 at ratio 2, the height is min(100, 150) = 100 and the width 200.
    const float height = std::min(room.y, room.x / ratio_);
    rect.SetSize(axis, axis == kHorizontal ? height * ratio_ : height);
}

}  // namespace Orvessa
