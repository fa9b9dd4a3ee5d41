// Turns mouse and touch input into events for widgets.
#pragma once

#include <vector>

#include "engine/ui/pointer_handlers.hpp"

namespace Orvessa {

/// There is always exactly one. Only overlay canvases take part.
class EventSystem {
public:
    /// The nodes of all graphics that catch a pointer at a screen point, topmost first.
    static std::vector<Handle<Node>> Raycast(Vec2 screenPoint);
    /// The first of those, or none.
    static Handle<Node> TopHit(Vec2 screenPoint);

    /// Whether the pointer was over a widget when this frame's input arrived. It stays true for
    /// the frame of a click that closes its own panel.
    static bool IsPointerOverWidget(int pointerId = kMousePointer);
    /// Whether the press that the pointer began in this frame fell on a widget. On a slow machine
    /// it may have ended by now, too, and have closed what it fell on.
    static bool TookPress(int pointerId = kMousePointer);

    /// A click there, now, would be the second half of a double one, whose first half hit a widget.
    static bool EndsDoubleClick(Vec2 screenPoint);
    /// A tap there, now, would be the second half of a double one, whose first half hit anything: a
    /// widget or the world.
    static bool EndsDoubleTap(Vec2 screenPoint);

    /// The node that has the keyboard: the control last pressed, while it is active.
    static Handle<Node> Selected();
    /// An empty handle selects nothing.
    static void Select(Handle<Node> node);

    /// The frame's stage, right after input.
    static void Update();
    // For tests.
    /// Makes the next click a first one.
    static void ForgetTaps();
    /// Forgets pointers and selection without telling anyone.
    static void Reset();
};

}  // namespace Orvessa
