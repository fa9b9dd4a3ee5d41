// Children in a row or a column.
#pragma once

#include "engine/ui/layout_group.hpp"

namespace Orvessa {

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

}  // namespace Orvessa
