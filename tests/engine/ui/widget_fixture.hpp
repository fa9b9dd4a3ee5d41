// What the interface's own tests share.
#pragma once

#include <gmock/gmock.h>

#include "engine/platform/screen.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/engine/widget_input.hpp"

namespace Orvessa {

inline void PrintTo(const Rect& rect, std::ostream* out) {
    *out << fmt::format("({}, {}) {} x {}", rect.x, rect.y, rect.width, rect.height);
}

MATCHER_P4(IsRect, x, y, width, height, "") {
    return Distance(arg.Min(), Vec2(x, y)) < 0.01f &&
           Distance(arg.Size(), Vec2(width, height)) < 0.01f;
}

/// A rectangle from the parent's bottom-left corner: on a canvas, as the screen counts.
inline Placement Box(float x, float y, float width, float height) {
    return Placement::At(Anchor::kBottomLeft, Vec2(x, y) + Vec2(width, height) / 2.0f,
                         {width, height});
}

inline Handle<Canvas> AddCanvas(int order = 0) {
    return Node::Create("Canvas")->Add<Canvas>(order);
}

inline Handle<Button> AddButton(Handle<Node> parent, const Placement& placement) {
    return AddWidget<Image>(parent, "Button", placement)->GetNode()->Add<Button>();
}

/// An unscaled canvas on the default screen of 1280 by 720.
class WidgetTest : public Testing::SceneTest {
protected:
    Handle<Canvas> canvas = AddCanvas();
};

}  // namespace Orvessa
