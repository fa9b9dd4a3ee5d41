// The plain widgets that the prototype's screen is made of.
#pragma once

#include <functional>

#include "engine/ui/button.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// It lets pointers through.
Handle<Image> Img(Handle<Node> parent, std::string name, Color color, const Placement& placement);
/// Centred over the whole parent.
Handle<Label> Txt(Handle<Node> parent, std::string_view text, float size);
/// "BTN_" and its label, at a corner of the parent.
Handle<Button> Btn(Handle<Node> parent, std::string_view label, Vec2 position, Vec2 anchor,
                   Color color, std::function<void()> action);

/// A bar that shows a share.
struct ShareBar {
    static ShareBar Add(Handle<Node> parent, std::string name, Color frame, Color fill,
                        const Placement& placement);
    void Show(float share, Color color) const;
    void Show(float share) const;

    Handle<Image> frame;
    Handle<Image> fill;
};

/// Puts a widget on a point of the screen, and says whether that lies before the camera and within
/// `margin` pixels of the picture. Otherwise it is hidden.
bool PlaceOnScreen(Handle<Node> widget, Vec3 screenPoint, Vec2 margin);

}  // namespace Orvessa::Keepwright
