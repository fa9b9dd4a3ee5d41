// Components that change how the widgets on or below their node are shown.
#pragma once

#include "engine/math/color.hpp"
#include "engine/ui/widget.hpp"

namespace Orvessa {

/// Fades a subtree of widgets, or takes it out of the player's reach. Nested groups multiply.
class CanvasGroup : public Widget {
public:
    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<CanvasGroup>(*this);
    }

    float alpha = 1.0f;
    bool interactable = true;    ///< false disables the controls
    bool catchesPointer = true;  ///< false lets pointers through

private:
    void OnCreated() override {
        Widget::OnCreated();
        GetRect()->Parts().canvasGroup = this;
    }
};

/// Cuts widgets off: what lies below its node is seen and hit only inside the upright box around
/// its rectangle. Clips nest; a canvas with its own sorting escapes them. Overlay canvases only.
class RectClip : public Widget {
public:
    std::unique_ptr<Component> Copy() const override { return std::make_unique<RectClip>(*this); }

private:
    void OnCreated() override {
        Widget::OnCreated();
        GetRect()->Parts().clip = this;
    }
};

enum class OutlineStyle {
    Around,  ///< four copies, moved by the distance in each diagonal direction
    Shadow,  ///< one copy, moved by the distance
};

/// An outline or a drop shadow: paints its node's graphic again behind itself, in one colour.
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
