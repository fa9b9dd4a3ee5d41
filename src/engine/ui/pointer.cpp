/*
 * Turns the moves, presses and releases of one pointer into events for the nodes under it. MoveTo
 * refreshes the hit node, which the other methods then read from event_, so it has to run before
 * Press, Release or Scroll for these to meet the right widget. Press settles who will hear of the
 * click, the drag and the release; FollowDrag can take the click and the press away again; Release
 * and Cancel end it all.
 */
#include "engine/ui/pointer.hpp"

#include <algorithm>
#include <utility>

#include "engine/ui/event_system.hpp"

namespace Orvessa {
namespace {

void SendToThoseMissing(const std::vector<Handle<Node>>& nodes,
                        const std::vector<Handle<Node>>& others,
                        void (HoverHandler::*method)(const PointerEvent&),
                        const PointerEvent& event) {
    for (const Handle<Node>& node : nodes) {
        if (std::ranges::find(others, node) == others.end()) {
            SendEvent(node, method, event);
        }
    }
}

}  // namespace

void Pointer::MoveTo(Vec2 position) {
    event_.delta = position - event_.position;
    event_.position = position;
    event_.hit = EventSystem::TopHit(position);
    overWidget_ = overWidget_ || event_.hit;
    Hover(event_.hit);
    if (draggable_ && event_.delta != Vec2(0.0f)) {
        FollowDrag();
    }
}

void Pointer::Press() {
    // A press that never saw its release is ended first, so that its receivers still get
    // OnPointerUp and OnEndDrag.
    Cancel();
    event_.pressPosition = event_.position;
    event_.delta = Vec2(0.0f);
    clickable_ = FindHandler<ClickHandler>(event_.hit);
    draggable_ = FindHandler<DragHandler>(event_.hit);
    if (FindHandler<SelectHandler>(event_.hit) != EventSystem::Selected()) {
        EventSystem::Select({});
    }
    pressed_ = SendEventUpward(event_.hit, &PressHandler::OnPointerDown, event_);
    SendEvent(draggable_, &DragHandler::OnDragPossible, event_);
}

void Pointer::Release() {
    // Decided before OnPointerUp goes out, since a handler of that may change the tree.
    const bool clicks = clickable_ && clickable_ == FindHandler<ClickHandler>(event_.hit);
    SendEvent(std::exchange(pressed_, {}), &PressHandler::OnPointerUp, event_);
    if (clicks) {
        SendEvent(clickable_, &ClickHandler::OnClick, event_);
    } else if (event_.dragged) {
        SendEventUpward(event_.hit, &DropHandler::OnDrop, event_);
    }
    // OnEndDrag goes out here, after OnDrop, so the drop still finds event_.dragged set.
    Cancel();
}

void Pointer::Cancel() {
    SendEvent(std::exchange(pressed_, {}), &PressHandler::OnPointerUp, event_);
    SendEvent(event_.dragged, &DragHandler::OnEndDrag, event_);
    event_.dragged = {};
    clickable_ = {};
    draggable_ = {};
}

void Pointer::Scroll(Vec2 notches) const {
    PointerEvent event = event_;
    event.wheel = notches;
    SendEventUpward(event.hit, &ScrollHandler::OnScroll, event);
}

void Pointer::Hover(Handle<Node> hit) {
    std::vector<Handle<Node>> now;
    for (Handle<Node> node = hit; node; node = node->Parent()) {
        now.push_back(node);
    }
    // hovered_ is replaced before any handler runs. A node in both lists hears nothing: from one
    // button to its neighbour in a panel, the first gets the exit, the second the enter, and the
    // panel neither.
    const std::vector<Handle<Node>> before = std::exchange(hovered_, now);
    SendToThoseMissing(before, now, &HoverHandler::OnPointerExit, event_);
    SendToThoseMissing(now, before, &HoverHandler::OnPointerEnter, event_);
}

void Pointer::FollowDrag() {
    if (!event_.dragged) {
        if (!StartsDrag()) {
            return;
        }
        event_.dragged = draggable_;
        SendEvent(draggable_, &DragHandler::OnBeginDrag, event_);
        // Dragging a list takes the press away from the button in it.
        if (pressed_ != draggable_) {
            SendEvent(std::exchange(pressed_, {}), &PressHandler::OnPointerUp, event_);
        }
        if (clickable_ != draggable_) {
            clickable_ = {};
        }
    }
    SendEvent(draggable_, &DragHandler::OnDrag, event_);
}

bool Pointer::StartsDrag() const {
    const auto dragsAtOnce = [](const Handle<Component>& component) {
        const auto* const handler = dynamic_cast<const DragHandler*>(component.Get());
        return handler != nullptr && handler->DragsAtOnce();
    };
    // Pressed at (100, 100) and moved to (106, 108), the distance is exactly 10, and the drag
    // begins.
    return Distance(event_.position, event_.pressPosition) >= kDragThreshold ||
           std::ranges::any_of(draggable_->GetAll<Component>(), dragsAtOnce);
}

}  // namespace Orvessa
