// An outline or a drop shadow for the graphic of its node.
#pragma once

#include "engine/math/color.hpp"
#include "engine/ui/widget.hpp"

namespace Orvessa {

enum class OutlineStyle {
    Around,  ///< four copies, moved by the distance in each diagonal direction
    Shadow,  ///< one copy, moved by the distance
};

/// Paints the graphic again behind itself, in one colour.
class Outline : public Widget {
public:
    Outline(Color lineColor, Vec2 lineDistance, OutlineStyle lineStyle = OutlineStyle::Around)
        : color(lineColor), distance(lineDistance), style(lineStyle) {}

    std::unique_ptr<Component> Copy() const override { return std::make_unique<Outline>(*this); }

    Color color;
    Vec2 distance;
    OutlineStyle style;

private:
    void OnCreated() override {
        Widget::OnCreated();
        GetRect()->Parts().outline = this;
    }
};

}  // namespace Orvessa
