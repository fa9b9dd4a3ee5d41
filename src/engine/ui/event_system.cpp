#include "engine/ui/event_system.hpp"

#include <algorithm>
#include <utility>

#include "engine/input/input.hpp"
#include "engine/input/press_time.hpp"
#include "engine/platform/screen.hpp"
#include "engine/ui/interface.hpp"

namespace Orvessa {
namespace {

/// What may turn out to be the first half of a double click.
struct FirstHalf {
    static FirstHalf At(Vec2 position) { return {PressTime::Now(), position}; }
    bool IsFollowedBy(Vec2 position) const;

    PressTime time;
    Vec2 at{0.0f};
};

struct {
    FirstHalf click;  ///< on a widget, and counted
    FirstHalf tap;    ///< anywhere, on the world, too, and whether or not it counted
    /// The path of the widget whose click last counted, since a page may be built anew after each.
    /// A tap on the world empties it.
    std::string widget;
    Rect area;             ///< where that widget was, in screen pixels: others may have its path
    bool repeats = false;  ///< that widget's word
    std::string waiting;   ///< the path of the widget that takes the present second halves
    PressTime waitsSince;  ///< when that took its first
} last;

/// Fingers wander farther than a mouse, and their screens have more pixels.
bool FirstHalf::IsFollowedBy(Vec2 position) const {
    constexpr float kSamePlace = 20.0f;  // pixels
    constexpr float kOfHeight = 0.03f;
    const float near = std::max(kSamePlace, kOfHeight * static_cast<float>(Screen::Height()));
    return time.IsFresh() && Distance(position, at) < near;
}

bool AnyClickHandler(const Node& widget, bool (ClickHandler::*question)() const) {
    const auto agrees = [question](const Handle<Component>& component) {
        const auto* const handler = dynamic_cast<const ClickHandler*>(component.Get());
        return handler != nullptr && (handler->*question)();
    };
    return std::ranges::any_of(widget.GetAll<Component>(), agrees);
}

/// Whoever still presses a widget half a second after its first second half means it.
bool IsMeant(const std::string& widget) {
    if (last.waiting != widget) {
        last.waiting = widget;
        last.waitsSince = PressTime::Now();
    }
    return !last.waitsSince.IsFresh();
}

/// Whoever clicks twice by habit means one thing: the second half counts only where the same widget
/// is there again, and is one that repeats, or where a widget that heeds tapping is meant.
bool Counts(const Node& widget, Vec2 position) {
    std::string path = widget.Path();
    const bool isSame = last.widget == path;
    const bool isWithinSame =
        isSame && last.area.Contains(last.tap.at) && last.area.Contains(position);
    const bool isSecondHalf =
        last.tap.IsFollowedBy(position) || (isWithinSame && last.tap.time.IsFresh());
    if (isSecondHalf && !(isSame && last.repeats) &&
        !(IsMeant(path) && AnyClickHandler(widget, &ClickHandler::HeedsTapping))) {
        return false;
    }
    last.waiting.clear();
    last.click = FirstHalf::At(position);
    last.widget = std::move(path);
    last.area = widget.Get<LayoutRect>()->WorldRect();
    last.repeats = AnyClickHandler(widget, &ClickHandler::Repeats);
    return true;
}

void RememberTap(const PointerEvent& event) {
    last.tap = FirstHalf::At(event.position);
    if (!event.hit) {
        last.widget.clear();
        last.repeats = false;
    }
}

/// One mouse or finger on its way over the widgets. It works out hovering, presses, clicks, drags
/// and drops from its moves, and sends the events.
class Pointer {
public:
    /// How many pixels a press must move to become a drag.
    static constexpr float kDragThreshold = 10.0f;

    explicit Pointer(int id) : event_{.pointerId = id} {}

    int Id() const { return event_.pointerId; }
    /// Whether any of its moves since `BeginFrame` ended on a widget.
    bool IsOverWidget() const { return overWidget_; }
    /// Whether it was pressed since `BeginFrame`, and then on a widget.
    bool HasPressedWidget() const { return pressedWidget_; }
    void BeginFrame() { overWidget_ = pressedWidget_ = false; }

    /// Also when it has not moved, since the widgets under it may have.
    void MoveTo(Vec2 position);
    void Press();
    void Release();
    /// Ends a press without a click or a drop.
    void Cancel();
    /// Ends a press that the player has not ended. It leaves first, or a widget that waits for the
    /// release would take this for one.
    void Abandon() {
        Leave();
        Cancel();
    }
    void Scroll(Vec2 notches) const;
    /// It hovers over nothing any more: a finger has lifted.
    void Leave() { Hover({}); }

private:
    void Hover(Handle<Node> hit);
    void FollowDrag();
    /// From the button in a list.
    void TakePressForDrag();
    bool StartsDrag() const;

    PointerEvent event_;
    bool overWidget_ = false;
    bool pressedWidget_ = false;
    bool stopsRolling_ = false;          ///< the press in hand, which is no tap then
    std::vector<Handle<Node>> hovered_;  ///< the hit node and its ancestors
    // Who hears of the press in hand.
    Handle<Node> pressed_;
    Handle<Node> clickable_;
    Handle<Node> draggable_;
};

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

bool AnyDragHandler(Handle<Node> node, bool (DragHandler::*question)() const) {
    const auto agrees = [question](const Handle<Component>& component) {
        const auto* const handler = dynamic_cast<const DragHandler*>(component.Get());
        return handler != nullptr && (handler->*question)();
    };
    return node && std::ranges::any_of(node->GetAll<Component>(), agrees);
}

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
    Cancel();
    event_.pressPosition = event_.position;
    event_.delta = Vec2(0.0f);
    pressedWidget_ = bool(event_.hit);
    clickable_ = FindHandler<ClickHandler>(event_.hit);
    draggable_ = FindHandler<DragHandler>(event_.hit);
    if (FindHandler<SelectHandler>(event_.hit) != EventSystem::Selected()) {
        EventSystem::Select({});
    }
    pressed_ = SendEventUpward(event_.hit, &PressHandler::OnPointerDown, event_);
    stopsRolling_ = AnyDragHandler(draggable_, &DragHandler::IsRolling);
    if (stopsRolling_) {
        TakePressForDrag();
    }
    SendEvent(draggable_, &DragHandler::OnDragPossible, event_);
}

void Pointer::Release() {
    const bool clicks = clickable_ && clickable_ == FindHandler<ClickHandler>(event_.hit);
    SendEvent(std::exchange(pressed_, {}), &PressHandler::OnPointerUp, event_);
    const bool counts = clicks && Counts(*clickable_, event_.position);
    if (!clicks) {
        last.waiting.clear();
    }
    constexpr float kTap = 12.0f;  // pixels: what the world, too, takes for a tap
    const bool isStill = Distance(event_.position, event_.pressPosition) < kTap;
    if (clicks || (isStill && !stopsRolling_)) {
        RememberTap(event_);
    }
    if (counts) {
        SendEvent(clickable_, &ClickHandler::OnClick, event_);
    } else if (!clicks && event_.dragged) {
        SendEventUpward(event_.hit, &DropHandler::OnDrop, event_);
    }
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
        TakePressForDrag();
    }
    SendEvent(draggable_, &DragHandler::OnDrag, event_);
}

void Pointer::TakePressForDrag() {
    if (pressed_ != draggable_) {
        SendEvent(std::exchange(pressed_, {}), &PressHandler::OnPointerUp, event_);
    }
    if (clickable_ != draggable_) {
        clickable_ = {};
    }
}

bool Pointer::StartsDrag() const {
    return Distance(event_.position, event_.pressPosition) >= kDragThreshold ||
           AnyDragHandler(draggable_, &DragHandler::DragsAtOnce);
}

struct State {
    Pointer mouse{kMousePointer};
    std::vector<Pointer> fingers;
    Handle<Node> selected;
};

State state;

/// Null for a finger that is not on the screen.
const Pointer* FindPointer(int id) {
    if (id == kMousePointer) {
        return &state.mouse;
    }
    const auto finger = std::ranges::find(state.fingers, id, &Pointer::Id);
    return finger != state.fingers.end() ? &*finger : nullptr;
}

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
            if (button->canceled) {
                mouse.Abandon();
            } else {
                button->down ? mouse.Press() : mouse.Release();
            }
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
        touch.phase == TouchPhase::Ended ? finger.Release() : finger.Abandon();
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
    const Pointer* pointer = FindPointer(pointerId);
    return pointer != nullptr && pointer->IsOverWidget();
}

bool EventSystem::TookPress(int pointerId) {
    const Pointer* pointer = FindPointer(pointerId);
    return pointer != nullptr && pointer->HasPressedWidget();
}

bool EventSystem::EndsDoubleClick(Vec2 screenPoint) {
    return last.click.IsFollowedBy(screenPoint);
}

bool EventSystem::EndsDoubleTap(Vec2 screenPoint) {
    return last.tap.IsFollowedBy(screenPoint);
}

void EventSystem::ForgetTaps() {
    last = {};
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
    ForgetTaps();
}

}  // namespace Orvessa
