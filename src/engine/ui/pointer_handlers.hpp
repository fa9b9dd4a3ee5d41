// What a component derives from, beside `Component`, to hear of the mouse and fingers.
// An event goes to the node that was hit or to its nearest ancestor with an active handler of that
// kind, and there to every such handler. Of the mouse's buttons, only the left one counts.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa {

/// The mouse among the pointers; a finger has the id of its touch.
inline constexpr int kMousePointer = -1;

/// Positions are screen pixels from the bottom left.
struct PointerEvent {
    int pointerId = kMousePointer;
    Vec2 position{0.0f};
    Vec2 delta{0.0f};  ///< since this pointer's last event
    Vec2 pressPosition{0.0f};
    Vec2 wheel{0.0f};        ///< notches, for `OnScroll`
    Handle<Node> hit{};      ///< the topmost node under the pointer now
    Handle<Node> dragged{};  ///< the node that this press drags, once a drag has begun
};

class HoverHandler {
public:
    virtual void OnPointerEnter(const PointerEvent& /*event*/) {}
    virtual void OnPointerExit(const PointerEvent& /*event*/) {}

protected:
    ~HoverHandler() = default;
};

class PressHandler {
public:
    virtual void OnPointerDown(const PointerEvent& /*event*/) {}
    /// Wherever the pointer is let go, and also when another node's drag takes the press over.
    virtual void OnPointerUp(const PointerEvent& /*event*/) {}

protected:
    ~PressHandler() = default;
};

class ClickHandler {
public:
    /// Pressed and let go over this node, without another node having been dragged.
    virtual void OnClick(const PointerEvent& event) = 0;
    /// True for what one clicks several times in a row, such as a stepper: each click counts. Of
    /// all else, the second half of a double click is none.
    virtual bool Repeats() const { return false; }
    /// True for what one goes on tapping until it acts: a click counts again once others have been
    /// in vain for half a second. Only where a click too many does no harm.
    virtual bool HeedsTapping() const { return false; }

protected:
    ~ClickHandler() = default;
};

class DragHandler {
public:
    /// A press that would drag this node, should the pointer move.
    virtual void OnDragPossible(const PointerEvent& /*event*/) {}
    virtual void OnBeginDrag(const PointerEvent& /*event*/) {}
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnEndDrag(const PointerEvent& /*event*/) {}
    /// True while it moves by itself. A press then stops it, and is none for the button that has
    /// come under the pointer.
    virtual bool IsRolling() const { return false; }
    /// True to follow the first pixel of movement, not waiting for the drag threshold.
    virtual bool DragsAtOnce() const { return false; }

protected:
    ~DragHandler() = default;
};

class DropHandler {
public:
    /// `event.dragged` was let go over this node. Its `OnEndDrag` follows.
    virtual void OnDrop(const PointerEvent& event) = 0;

protected:
    ~DropHandler() = default;
};

class ScrollHandler {
public:
    virtual void OnScroll(const PointerEvent& event) = 0;

protected:
    ~ScrollHandler() = default;
};

/// Hears of its node becoming, and ceasing to be, `EventSystem::Selected`.
class SelectHandler {
public:
    virtual void OnSelected() {}
    virtual void OnDeselected() {}

protected:
    ~SelectHandler() = default;
};

/// The node itself or its nearest ancestor with an active `Handler`; empty when there is none.
template <class Handler>
Handle<Node> FindHandler(Handle<Node> node) {
    for (; node; node = node->Parent()) {
        for (const Handle<Component>& component : node->GetAll<Component>()) {
            if (component->IsActive() && dynamic_cast<Handler*>(component.Get()) != nullptr) {
                return node;
            }
        }
    }
    return {};
}

/// Calls the active handlers on exactly this node, if it exists, each as a boundary for
/// exceptions: `SendEvent(button, &ClickHandler::OnClick, PointerEvent{})`.
template <class Handler, class... Parameters, class... Args>
void SendEvent(Handle<Node> node, void (Handler::*method)(Parameters...), const Args&... args) {
    if (!node) {
        return;
    }
    for (const Handle<Component>& component : node->GetAll<Component>()) {
        auto* const handler = dynamic_cast<Handler*>(component.Get());
        if (handler != nullptr && component->IsActive()) {
            Guarded([&] { (handler->*method)(args...); });
        }
    }
}

/// Sends to the nearest handler from `node` upward, and returns that handler's node.
template <class Handler>
Handle<Node> SendEventUpward(Handle<Node> node, void (Handler::*method)(const PointerEvent&),
                             const PointerEvent& event) {
    const Handle<Node> receiver = FindHandler<Handler>(node);
    SendEvent(receiver, method, event);
    return receiver;
}

}  // namespace Orvessa
