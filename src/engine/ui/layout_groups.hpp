// Components that arrange their node's children: in a row, in a column or in a grid.
#pragma once

#include <vector>

#include "engine/ui/layout.hpp"

namespace Orvessa {

/// Inner margins.
struct Padding {
    float left = 0.0f;
    float right = 0.0f;
    float top = 0.0f;
    float bottom = 0.0f;

    static constexpr Padding All(float margin) { return {margin, margin, margin, margin}; }
    float Total(Axis axis) const { return axis == kHorizontal ? left + right : top + bottom; }
    float Leading(Axis axis) const { return axis == kHorizontal ? left : top; }
};

/// The base of them all, one to a node. It anchors its members at its top-left corner. Widths are
/// settled before heights.
class LayoutGroup : public LayoutWidget {
public:
    virtual SizeWish Wish(Axis axis) const = 0;
    virtual void Arrange(Axis axis) = 0;

protected:
    void OnCreated() override;
    void OnChildrenChanged() override { MarkChanged(); }

    /// The active children that have a rectangle and do not ignore layout.
    std::vector<LayoutRect*> Members() const;
    /// `start` runs rightward from the left edge, or downward from the top edge.
    static void PlaceMember(LayoutRect& member, Axis axis, float start, float length);
    /// The share of spare room that an alignment leaves before the members.
    static float LeadingShare(Vec2 alignment, Axis axis);
};

struct LinearOptions {
    float spacing = 0.0f;
    Padding padding{};
    Vec2 alignment = Anchor::kTopLeft;
    // Whether members get the length that they wish for, or keep the one that they have.
    bool controlWidth = false;
    bool controlHeight = false;
    // Whether every member takes a share of the spare room.
    bool expandWidth = false;
    bool expandHeight = false;
};

/// Members get their minimum, then their preferred length, then spare room by their weights.
class LinearLayout : public WithOptions<LayoutGroup, LinearOptions> {
public:
    SizeWish Wish(Axis axis) const override;
    void Arrange(Axis axis) override;

protected:
    LinearLayout(Axis direction, const Options& options)
        : WithOptions(options), direction_(direction) {}

private:
    bool Controls(Axis axis) const;
    SizeWish MemberWish(const LayoutRect& member, Axis axis) const;
    void PlaceInCell(LayoutRect& member, Axis axis, float start, float cell, float length) const;
    void ArrangeAlong();
    void ArrangeAcross(Axis axis);

    Axis direction_;
};

/// From left to right: `node->Add<HorizontalLayout>(LinearOptions{.spacing = 8})`.
class HorizontalLayout : public LinearLayout {
public:
    explicit HorizontalLayout(const Options& options = {}) : LinearLayout(kHorizontal, options) {}

    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<HorizontalLayout>(*this);
    }
};

/// From top to bottom.
class VerticalLayout : public LinearLayout {
public:
    explicit VerticalLayout(const Options& options = {}) : LinearLayout(kVertical, options) {}

    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<VerticalLayout>(*this);
    }
};

/// With neither `columns` nor `rows`, there are as many columns as fit.
struct GridOptions {
    Vec2 cellSize{100.0f};
    Vec2 spacing{0.0f};
    Padding padding{};
    Vec2 alignment = Anchor::kTopLeft;
    int columns = 0;
    int rows = 0;  ///< counts only without `columns`
};

/// Children in cells of one size, row by row from the top left.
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
