// Children in cells of one size.
#pragma once

#include "engine/ui/layout_group.hpp"

namespace Orvessa {

/// With neither `columns` nor `rows`, there are as many columns as fit.
struct GridOptions {
    Vec2 cellSize{100.0f};
    Vec2 spacing{0.0f};
    Padding padding{};
    Vec2 alignment = Anchor::kTopLeft;
    int columns = 0;
    int rows = 0;  ///< counts only without `columns`
};

/// Fills row by row, from the top left.
class GridLayout : public WithOptions<LayoutGroup, GridOptions> {
public:
    using WithOptions::WithOptions;

    SizeWish Wish(Axis axis) const override;
    void Arrange(Axis axis) override;

    std::unique_ptr<Component> Copy() const override { return std::make_unique<GridLayout>(*this); }

private:
    /// The columns and rows that so many members take up.
    Int2 Cells(int members) const;
    /// The length of so many cells, with spacing and padding.
    float LengthOf(int cells, Axis axis) const;
};

}  // namespace Orvessa
