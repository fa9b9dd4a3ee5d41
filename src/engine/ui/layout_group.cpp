/*
 * Registers a group with its rectangle, picks the children it arranges, and converts a start and
 * length into a member's size and anchored position.
 */
#include "engine/ui/layout_group.hpp"

#include "engine/ui/layout_element.hpp"

namespace Orvessa {

void LayoutGroup::OnCreated() {
    Widget::OnCreated();
    GetRect()->Parts().group = this;
}

std::vector<LayoutRect*> LayoutGroup::Members() const {
    std::vector<LayoutRect*> members = GetRect()->ActiveChildren();
    std::erase_if(members, [](const LayoutRect* child) {
        const LayoutElement* const element = IfActive(child->Parts().element);
        return element != nullptr && element->GetOptions().ignoreLayout;
    });
    return members;
}

void LayoutGroup::PlaceMember(LayoutRect& member, Axis axis, float start, float length) {
    member.SetAnchor(Anchor::kTopLeft);
    member.SetSize(axis, length);
    // The position is that of the pivot: start 10, length 40 and pivot x 0.5 give 30.
    const float toPivot = start + length * LeadingShare(member.Pivot(), axis);
    Vec2 position = member.AnchoredPosition();
    position[axis] = axis == kHorizontal ? toPivot : -toPivot;
    member.SetAnchoredPosition(position);
}

float LayoutGroup::LeadingShare(Vec2 alignment, Axis axis) {
    // Alignments count y from the bottom, but members are placed from the top.
    return axis == kHorizontal ? alignment.x : 1.0f - alignment.y;
}

}  // namespace Orvessa
