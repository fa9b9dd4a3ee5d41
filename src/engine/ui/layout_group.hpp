// The base of the components that arrange their node's children.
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

/// One to a node. It anchors its members at its top-left corner. Widths are settled before heights.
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

}  // namespace Orvessa
