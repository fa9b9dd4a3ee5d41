/*
 * Arranges children in a row, a column or a grid. `Wish` adds up what the members need along an
 * axis, and `Arrange` divides the room that the rectangle really got, passing each member to
 * `PlaceMember`. Both rely on the same helpers, `MemberWish` for lines and `Cells` with `LengthOf`
 * for grids, so that measuring and placing agree. Widths have to be arranged before heights,
 * because a grid's row count can follow from its width.
 */
#include "engine/ui/layout_groups.hpp"

#include "engine/ui/layout_sizes.hpp"

namespace Orvessa {
namespace {

/// Lets a row that fits exactly survive rounding.
constexpr float kSlack = 0.001f;

// Rounds up: 7 by 3 gives 3. `by` must be above 0.
int DivideUp(int count, int by) {
    return (count + by - 1) / by;
}

}  // namespace

void LayoutGroup::OnCreated() {
    Widget::OnCreated();
    GetRect()->Parts().group = this;
}

std::vector<LayoutRect*> LayoutGroup::Members() const {
    std::vector<LayoutRect*> members = GetRect()->ActiveChildren();
    std::erase_if(members, [](const LayoutRect* child) {
        // An element that is switched off has no say, so its child takes part again.
        const LayoutElement* const element = IfActive(child->Parts().element);
        return element != nullptr && element->GetOptions().ignoreLayout;
    });
    return members;
}

void LayoutGroup::PlaceMember(LayoutRect& member, Axis axis, float start, float length) {
    member.SetAnchor(Anchor::kTopLeft);
    member.SetSize(axis, length);
    // Downward, a pivot y of 0.25 lies three quarters of the way from the top. Start 10 and length
    // 40 give 40, stored as -40 because y grows upward.
    const float toPivot = start + length * LeadingShare(member.Pivot(), axis);
    // Only this axis is replaced; the other keeps what its own pass has set.
    Vec2 position = member.AnchoredPosition();
    position[axis] = axis == kHorizontal ? toPivot : -toPivot;
    member.SetAnchoredPosition(position);
}

float LayoutGroup::LeadingShare(Vec2 alignment, Axis axis) {
    return axis == kHorizontal ? alignment.x : 1.0f - alignment.y;
}

SizeWish LinearLayout::Wish(Axis axis) const {
    const std::vector<LayoutRect*> members = Members();
    const bool along = axis == direction_;
    // Along the line lengths add up; across it the largest member decides.
    const auto join = [along](float a, float b) { return along ? a + b : std::max(a, b); };
    SizeWish total;
    for (const LayoutRect* const member : members) {
        const SizeWish wish = MemberWish(*member, axis);
        total = {.min = join(total.min, wish.min),
                 .preferred = join(total.preferred, wish.preferred),
                 .flexible = join(total.flexible, wish.flexible)};
    }
    // Without members there are no gaps, rather than -1. Three members of 50 with spacing 10 and
    // padding 5 on both sides need 150 + 20 + 10 = 180.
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
    const float own = member.SizeOffset()[axis];
    // Where the length is not controlled, minimum and preferred are both the member's own, so lack
    // of room does not shrink its cell.
    SizeWish wish =
        Controls(axis) ? Layout::WishOf(member, axis) : SizeWish{.min = own, .preferred = own};
    if (axis == kHorizontal ? GetOptions().expandWidth : GetOptions().expandHeight) {
        // Expanding gives a weight of at least 1, and a larger weight of the member's own stays.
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
    // A member of 60 in a cell of 100, aligned at 0.5, starts 20 in. One larger than its cell gets
    // a negative lead and sticks out.
    const float lead = (cell - length) * LeadingShare(GetOptions().alignment, axis);
    PlaceMember(member, axis, start + lead, length);
}

void LinearLayout::ArrangeAlong() {
    const Axis axis = direction_;
    const SizeWish total = Wish(axis);
    const float room = GetRect()->Size()[axis];
    // Short of room, members give way in proportion: with a minimum of 100, a preferred 200 and
    // room for 150, each cell is halfway between its two lengths. Padding and spacing are in both
    // totals and cancel out.
    const float towardsPreferred = InverseLerp(total.min, total.preferred, room);
    const float spare = std::max(room - total.preferred, 0.0f);
    // With 60 to spare and weights 1 and 2, a weight of 1 is worth 20, so the cells grow by 20 and
    // 40.
    const float perWeight = total.flexible > 0.0f ? spare / total.flexible : 0.0f;

    float start = GetOptions().padding.Leading(axis);
    // Weights use up the spare room. Only without them is there any left for the alignment to put
    // before the first member.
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
        // In a room of 300, a member that prefers 120 gets 120, or all 300 if it has a weight. In
        // a room of 80 it shrinks to 80, if its minimum allows.
        const float length = Clamp(room, wish.min, wish.flexible > 0.0f ? room : wish.preferred);
        PlaceInCell(*member, axis, padding.Leading(axis), room, length);
    }
}

SizeWish GridLayout::Wish(Axis axis) const {
    const int members = Count(Members());
    // `Cells` would work from the present width here, and the wish would then depend on its own
    // result. Ten members prefer four columns instead.
    if (axis == kHorizontal && GetOptions().columns <= 0 && GetOptions().rows <= 0) {
        // Free to choose its width, it would be about square.
        return {.min = LengthOf(1, axis),
                .preferred = LengthOf(CeilToInt(std::sqrt(members)), axis)};
    }
    const float length = LengthOf(Cells(members)[axis], axis);
    return {.min = length, .preferred = length};
}

void GridLayout::Arrange(Axis axis) {
    const Options& grid = GetOptions();
    const std::vector<LayoutRect*> members = Members();
    const Int2 cells = Cells(Count(members));
    const float spare = GetRect()->Size()[axis] - LengthOf(cells[axis], axis);
    const float start = grid.padding.Leading(axis) + spare * LeadingShare(grid.alignment, axis);
    const float step = grid.cellSize[axis] + grid.spacing[axis];
    for (int i = 0; i < Count(members); ++i) {
        // Fills row by row: with three columns, index 7 lands in column 1 of row 2, both counted
        // from 0.
        const Vec2 cell(i % cells.x, i / cells.x);
        PlaceMember(*members[i], axis, start + step * cell[axis], grid.cellSize[axis]);
    }
}

Int2 GridLayout::Cells(int members) const {
    const Options& grid = GetOptions();
    int columns = grid.columns;
    // A given column count wins over a row count. The rows are an upper bound: four members in
    // three rows need two columns, and so fill only two rows.
    if (columns <= 0 && grid.rows > 0) {
        columns = DivideUp(members, grid.rows);
    } else if (columns <= 0) {
        // One spacing is added because n columns have only n - 1 gaps. Cells of 100 with spacing
        // 10 in a room of 320 give 330 / 110 = 3 columns.
        const float room = GetRect()->Width() - grid.padding.Total(kHorizontal) + grid.spacing.x;
        columns = FloorToInt((room + kSlack) / (grid.cellSize.x + grid.spacing.x));
    }
    // No more columns than members, so that alignment sees only the cells in use, and at least
    // one, since the count is a divisor here and in `Arrange`.
    columns = std::max(std::min(columns, members), 1);
    return {columns, DivideUp(members, columns)};
}

float GridLayout::LengthOf(int cells, Axis axis) const {
    const Options& grid = GetOptions();
    // With no cells only the padding is left.
    return grid.padding.Total(axis) + grid.cellSize[axis] * static_cast<float>(cells) +
           grid.spacing[axis] * static_cast<float>(std::max(cells - 1, 0));
}

}  // namespace Orvessa
