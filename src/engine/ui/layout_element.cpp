/*
 * Replaces single lengths of a widget's wish, and registers the element with its rectangle, where
 * layouts look it up.
 */
#include "engine/ui/layout_element.hpp"

namespace Orvessa {

SizeWish LayoutElement::Override(SizeWish wish, Axis axis) const {
    const Options& own = GetOptions();
    const bool width = axis == kHorizontal;
    // A length given as 0 counts as given; only an absent one falls back.
    return {
        .min = (width ? own.minWidth : own.minHeight).value_or(wish.min),
        .preferred = (width ? own.preferredWidth : own.preferredHeight).value_or(wish.preferred),
        .flexible = (width ? own.flexibleWidth : own.flexibleHeight).value_or(wish.flexible)};
}

void LayoutElement::OnCreated() {
    Widget::OnCreated();
    GetRect()->Parts().element = this;
}

}  // namespace Orvessa
