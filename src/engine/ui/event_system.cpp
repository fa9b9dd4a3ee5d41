#include "engine/ui/event_system.hpp"

#include <algorithm>
#include <utility>

#include "engine/input/input.hpp"
#include "engine/ui/pointer.hpp"
#include "engine/ui/shown_graphics.hpp"

namespace Orvessa {
namespace {

struct State {
    Pointer mouse{kMousePointer};
    std::vector<Pointer> fingers;
    Handle<Node> selected;
};

State state;

bool IsHit(const ShownGraphic& shown, Vec2 point) {
    return shown.catchesPointer && shown.graphic->catchesPointer &&
           (!shown.clip || shown.clip->Contains(point)) &&
           shown.graphic->GetRect()->ContainsScreenPoint(point);
}

void UpdateMouse(Pointer& mouse) {
    mouse.BeginFrame();
    for (const InputEvent& event : Input::Events()) {
        const auto* const button = std::get_if<MouseButtonEvent>(&event);
        if (button != nullptr && button->button == MouseButton::Left) {
            mouse.MoveTo(button->position);
            button->down ? mouse.Press() : mouse.Release();
        }
    }
    mouse.MoveTo(Input::MousePosition());
    if (Input::Wheel() != Vec2(0.0f)) {
        mouse.Scroll(Input::Wheel());
    }
}

void UpdateFinger(Pointer& finger, const Touch& touch) {
    finger.BeginFrame();
    finger.MoveTo(touch.position);
    if (touch.phase == TouchPhase::Began) {
        finger.Press();
    } else if (touch.IsOver()) {
        touch.phase == TouchPhase::Ended ? finger.Release() : finger.Cancel();
        finger.Leave();
    }
}

/// A finger is kept for the frame in which it lifts, so that the game can still ask about it.
void UpdateFingers(std::vector<Pointer>& fingers) {
    const std::span<const Touch> touches = Input::Touches();
    std::erase_if(fingers, [&](const Pointer& finger) {
        return std::ranges::find(touches, finger.Id(), &Touch::id) == touches.end();
    });
    for (const Touch& touch : touches) {
        const auto known = std::ranges::find(fingers, touch.id, &Pointer::Id);
        UpdateFinger(known != fingers.end() ? *known : fingers.emplace_back(touch.id), touch);
    }
}

/// Unlike other events, this one reaches a node that has been hidden.
void SendDeselected(Handle<Node> node) {
    for (const Handle<Component>& component : node->GetAll<Component>()) {
        if (auto* const handler = dynamic_cast<SelectHandler*>(component.Get())) {
            Guarded([&] { handler->OnDeselected(); });
        }
    }
}

}  // namespace

std::vector<Handle<Node>> EventSystem::Raycast(Vec2 screenPoint) {
    std::vector<Handle<Node>> hits;
    for (const ShownGraphic& shown : OverlayGraphics()) {
        if (IsHit(shown, screenPoint)) {
            hits.push_back(shown.graphic->GetNode());
        }
    }
    std::ranges::reverse(hits);
    return hits;
}

Handle<Node> EventSystem::TopHit(Vec2 screenPoint) {
    const std::vector<Handle<Node>> hits = Raycast(screenPoint);
    return hits.empty() ? Handle<Node>() : hits.front();
}

bool EventSystem::IsPointerOverWidget(int pointerId) {
    if (pointerId == kMousePointer) {
        return state.mouse.IsOverWidget();
    }
    const auto finger = std::ranges::find(state.fingers, pointerId, &Pointer::Id);
    return finger != state.fingers.end() && finger->IsOverWidget();
}

Handle<Node> EventSystem::Selected() {
    return state.selected && state.selected->ActiveInHierarchy() ? state.selected : Handle<Node>();
}

void EventSystem::Select(Handle<Node> node) {
    if (node == state.selected) {
        return;
    }
    if (const Handle<Node> before = std::exchange(state.selected, node)) {
        SendDeselected(before);
    }
    // Losing the selection may have passed it on to a third.
    if (node == state.selected) {
        SendEvent(node, &SelectHandler::OnSelected);
    }
}

void EventSystem::Update() {
    // Not at once on hiding: a field that is moved to a new panel within a frame keeps the
    // keyboard.
    if (!Selected()) {
        Select({});
    }
    UpdateMouse(state.mouse);
    UpdateFingers(state.fingers);
}

void EventSystem::Reset() {
    state = {};
}

}  // namespace Orvessa
