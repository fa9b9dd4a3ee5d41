/*
 * Places children in equal cells, row by row, and tells how much room they need. Cells settles the
 * columns and rows, LengthOf turns a number of cells into a length, and both Wish and Arrange
 * build on them. With neither columns nor rows set, Cells reads the rectangle's current width, so
 * the width must be set before the height is asked for.
 */
#include "engine/ui/grid_layout.hpp"

namespace Orvessa {
namespace {

/// Lets a row that fits exactly survive rounding.
constexpr float kSlack = 0.001f;

int DivideUp(int count, int by) {
    return (count + by - 1) / by;
}

}  // namespace

SizeWish GridLayout::Wish(Axis axis) const {
    const int members = Count(Members());
    // Ten members wish for four columns here, since the root of 10 rounds up to 4, but accept one.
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
        const Vec2 cell(i % cells.x, i / cells.x);
        PlaceMember(*members[i], axis, start + step * cell[axis], grid.cellSize[axis]);
    }
}

Int2 GridLayout::Cells(int members) const {
    const Options& grid = GetOptions();
    int columns = grid.columns;
    if (columns <= 0 && grid.rows > 0) {
        columns = DivideUp(members, grid.rows);
    } else if (columns <= 0) {
        // One extra spacing makes up for the last column, which has none after it: at width 320,
        // without padding, cells of 100 and spacing 10 give 330 / 110 = 3 columns.
        const float room = GetRect()->Width() - grid.padding.Total(kHorizontal) + grid.spacing.x;
        columns = FloorToInt((room + kSlack) / (grid.cellSize.x + grid.spacing.x));
    }
    // At least one column, even without members, because the rows are found by dividing by it.
    columns = std::max(std::min(columns, members), 1);
    return {columns, DivideUp(members, columns)};
}

float GridLayout::LengthOf(int cells, Axis axis) const {
    const Options& grid = GetOptions();
    return grid.padding.Total(axis) + grid.cellSize[axis] * static_cast<float>(cells) +
           grid.spacing[axis] * static_cast<float>(std::max(cells - 1, 0));
}

}  // namespace Orvessa
