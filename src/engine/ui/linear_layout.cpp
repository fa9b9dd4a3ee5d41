/*
 * Measures and places members along one direction and across it. Wish adds up the members' wishes
 * along the direction and takes the largest across it; ArrangeAlong uses that same total to divide
 * the room, so both must count padding and spacing alike. MemberWish feeds both, and PlaceInCell
 * does the final alignment.
 */
#include "engine/ui/linear_layout.hpp"

namespace Orvessa {

SizeWish LinearLayout::Wish(Axis axis) const {
    const std::vector<LayoutRect*> members = Members();
    const bool along = axis == direction_;
    const auto join = [along](float a, float b) { return along ? a + b : std::max(a, b); };
    SizeWish total;
    for (const LayoutRect* const member : members) {
        const SizeWish wish = MemberWish(*member, axis);
        total = {.min = join(total.min, wish.min),
                 .preferred = join(total.preferred, wish.preferred),
                 .flexible = join(total.flexible, wish.flexible)};
    }
    // Clamped so that a group without members does not count a gap of -1.
    const int gaps = along ? std::max(Count(members) - 1, 0) : 0;
    const float fixed =
        GetOptions().padding.Total(axis) + GetOptions().spacing * static_cast<float>(gaps);
    total.min += fixed;
    total.preferred += fixed;
    return total;
}

void LinearLayout::Arrange(Axis axis) {
    if (axis == direction_) {
        ArrangeAlong();
    } else {
        ArrangeAcross(axis);
    }
}

bool LinearLayout::Controls(Axis axis) const {
    return axis == kHorizontal ? GetOptions().controlWidth : GetOptions().controlHeight;
}

SizeWish LinearLayout::MemberWish(const LayoutRect& member, Axis axis) const {
    // Equal to the size as long as the member's anchors coincide, as they do in a group.
    const float own = member.SizeOffset()[axis];
    SizeWish wish =
        Controls(axis) ? Layout::WishOf(member, axis) : SizeWish{.min = own, .preferred = own};
    if (axis == kHorizontal ? GetOptions().expandWidth : GetOptions().expandHeight) {
        // A floor, not a sum: a weight of 3 stays 3, and 0 becomes 1.
        wish.flexible = std::max(wish.flexible, 1.0f);
    }
    return wish;
}

/// Aligns the member in its cell, at `length` or, where lengths are not controlled, at its own.
void LinearLayout::PlaceInCell(LayoutRect& member, Axis axis, float start, float cell,
                               float length) const {
    if (!Controls(axis)) {
        length = member.SizeOffset()[axis];
    }
    // A member that keeps its length of 80 in a cell of 130, centred, starts 25 into the cell.
    const float lead = (cell - length) * LeadingShare(GetOptions().alignment, axis);
    PlaceMember(member, axis, start + lead, length);
}

void LinearLayout::ArrangeAlong() {
    const Axis axis = direction_;
    const SizeWish total = Wish(axis);
    const float room = GetRect()->Size()[axis];
    // Minimums of 100 and preferred lengths of 200 in a room of 150 put each member halfway
    // between its two. In a room of 300, the spare 100 goes to weights 1 and 3 as 25 and 75.
    const float towardsPreferred = InverseLerp(total.min, total.preferred, room);
    const float spare = std::max(room - total.preferred, 0.0f);
    const float perWeight = total.flexible > 0.0f ? spare / total.flexible : 0.0f;

    float start = GetOptions().padding.Leading(axis);
    // With any weight present the cells use up the spare room, leaving none to align.
    if (total.flexible <= 0.0f) {
        start += spare * LeadingShare(GetOptions().alignment, axis);
    }
    for (LayoutRect* const member : Members()) {
        const SizeWish wish = MemberWish(*member, axis);
        const float cell =
            Lerp(wish.min, wish.preferred, towardsPreferred) + wish.flexible * perWeight;
        PlaceInCell(*member, axis, start, cell, cell);
        start += cell + GetOptions().spacing;
    }
}

void LinearLayout::ArrangeAcross(Axis axis) {
    const Padding& padding = GetOptions().padding;
    const float room = GetRect()->Size()[axis] - padding.Total(axis);
    for (LayoutRect* const member : Members()) {
        const SizeWish wish = MemberWish(*member, axis);
        // Without a weight the member stops at its preferred length: 60 in a room of 100.
        const float length = Clamp(room, wish.min, wish.flexible > 0.0f ? room : wish.preferred);
        PlaceInCell(*member, axis, padding.Leading(axis), room, length);
    }
}

}  // namespace Orvessa
