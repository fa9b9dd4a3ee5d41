// One mouse or finger on its way over the widgets.
#pragma once

#include <vector>

#include "engine/ui/pointer_handlers.hpp"

namespace Orvessa {

/// Works out hovering, presses, clicks, drags and drops from its moves, and sends the events.
class Pointer {
public:
    /// How many pixels a press must move to become a drag.
    static constexpr float kDragThreshold = 10.0f;

    explicit Pointer(int id) : event_{.pointerId = id} {}

    int Id() const { return event_.pointerId; }
    /// Whether any of its moves since `BeginFrame` ended on a widget.
    bool IsOverWidget() const { return overWidget_; }
    void BeginFrame() { overWidget_ = false; }

    /// Also when it has not moved, since the widgets under it may have.
    void MoveTo(Vec2 position);
    void Press();
    void Release();
    /// Ends a press without a click or a drop.
    void Cancel();
    void Scroll(Vec2 notches) const;
    /// It hovers over nothing any more: a finger has lifted.
    void Leave() { Hover({}); }

private:
    void Hover(Handle<Node> hit);
    void FollowDrag();
    bool StartsDrag() const;

    PointerEvent event_;
    bool overWidget_ = false;
    std::vector<Handle<Node>> hovered_;  ///< the hit node and its ancestors
    // Who hears of the press in hand.
    Handle<Node> pressed_;
    Handle<Node> clickable_;
    Handle<Node> draggable_;
};

}  // namespace Orvessa
