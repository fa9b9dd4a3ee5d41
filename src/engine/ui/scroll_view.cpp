/*
 * Moves a content rectangle behind a viewport by drag, wheel, bar or its own momentum, and holds
 * the code of the bar. Input handlers set the content's position at once; LateUpdate then measures
 * the speed of a drag, or lets the content coast when there is none, and brings the bars up to
 * date. RangeOf gives the ends that these work with, low for position 1 and high for position 0.
 * Bars report back through moved, which Show does not raise, so the two directions do not chase
 * each other.
 */
#include "engine/ui/scroll_view.hpp"

#include "engine/scene/copy_map.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/layout.hpp"
#include "engine/ui/widget_effects.hpp"

namespace Orvessa {
namespace {

constexpr float kRestingSpeed = 1.0f;     ///< units a second
constexpr float kRestingDistance = 0.1f;  ///< units
/// How quickly, per second, the speed of a drag follows the pointer's.
constexpr float kSpeedFollowing = 10.0f;
/// How much of the pull past an end moves the content, at first.
constexpr float kRubberGive = 0.55f;

/// How far the content follows a pull past its end: ever less, and never by the view's length.
float Rubber(float pull, float viewLength) {
    // A pull of 100 in a view 200 long gives 55 * 200 / 255, about 43. The zero case also spares a
    // view of no length a division of 0 by 0.
    const float give = std::abs(pull) * kRubberGive;
    return pull == 0.0f ? 0.0f : Sign(pull) * give * viewLength / (give + viewLength);
}

/// One step of a critically damped spring that pulls `offset` to zero.
void Spring(float& offset, float& speed, float settleSeconds, float seconds) {
    const float stiffness = 2.0f / std::max(settleSeconds, 1e-4f);
    const float decay = std::exp(-stiffness * seconds);
    // The exact solution for the step, so a long frame cannot make it unstable. With 0.1 to
    // settle, an offset of 10 at rest and a step of 0.05, stiffness is 20, drift 10 and decay
    // 0.37, which leaves about 7.4.
    const float drift = (speed + stiffness * offset) * seconds;
    speed = (speed - stiffness * drift) * decay;
    offset = (offset + drift) * decay;
}

}  // namespace

void ScrollBar::Show(float value, float handleShare) {
    value_ = Clamp01(value);
    handleShare_ = Clamp01(handleShare);
    if (handle) {
        Vec2 min = Anchor::kBottomLeft;
        Vec2 max = Anchor::kTopRight;
        min[axis] = HandleStart();
        max[axis] = HandleStart() + handleShare_;
        handle->SetAnchors(min, max);
    }
}

void ScrollBar::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (CanMove()) {
        const float offset = PlaceInTrack(event.position) - HandleStart();
        grabOffset_ = offset >= 0.0f && offset <= handleShare_ ? offset : handleShare_ / 2;
        OnDrag(event);
    }
}

void ScrollBar::OnDrag(const PointerEvent& event) {
    if (CanMove()) {
        // HandleStart solved for the value: a pointer at 0.6, holding the handle 0.1 from its
        // start, with a share of 0.5, gives 1.
        Show((PlaceInTrack(event.position) - grabOffset_) / (1.0f - handleShare_), handleShare_);
        moved.Raise(value_);
    }
}

void ScrollBar::Relink(const CopyMap& copies) {
    Selectable::Relink(copies);
    copies.Relink(handle);
}

bool ScrollBar::CanMove() const {
    return IsInteractable() && handle && handle->ParentRect() && handleShare_ < 1.0f;
}

float ScrollBar::PlaceInTrack(Vec2 screenPoint) const {
    const LayoutRect& track = *handle->ParentRect();
    return InverseLerp(track.LocalRect().Min()[axis], track.LocalRect().Max()[axis],
                       track.ToLocal(screenPoint)[axis]);
}

float ScrollView::Position(Axis axis) const {
    if (!content) {
        return 0.0f;
    }
    const Range range = RangeOf(axis);
    return InverseLerp(range.high, range.low, content->AnchoredPosition()[axis]);
}

void ScrollView::SetPosition(Axis axis, float position) {
    if (content) {
        // The range depends on the content's size, which a pending layout may still change.
        Layout::RebuildNow();
        const Range range = RangeOf(axis);
        MoveContent(axis, Lerp(range.high, range.low, position));
        velocity[axis] = 0.0f;
    }
}

void ScrollView::SetBar(Handle<ScrollBar> bar) {
    const Axis axis = bar->axis;
    if (bars_[axis]) {
        // The old bar must not go on moving the view. When OnCreated passes the bar already in
        // place, this also keeps it from being connected twice.
        bars_[axis]->moved.Disconnect(this);
    }
    bars_[axis] = bar;
    bar->moved.Connect(this, [this, axis](float value) { SetPosition(axis, value); });
}

bool ScrollView::IsRolling() const {
    constexpr float kFast = 100.0f;  // units a second; below it, one can aim
    return !drag_ && std::ranges::any_of(kAxes, [this](Axis axis) {
        return Scrolls(axis) && std::abs(velocity[axis]) > kFast;
    });
}

void ScrollView::OnDragPossible(const PointerEvent& /*event*/) {
    velocity = Vec2(0.0f);
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    if (content) {
        // Measured from where the drag begins, not from the press, so the content does not jump by
        // the drag threshold.
        drag_ = {.pointerId = event.pointerId,
                 .pointerStart = Viewport()->ToLocal(event.position),
                 .contentStart = content->AnchoredPosition()};
    }
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!drag_ || drag_->pointerId != event.pointerId) {
        return;
    }
    // Reckoned from the start of the drag, not from the last step, so movement swallowed at an end
    // is made up for before the content moves back.
    const Vec2 wanted =
        drag_->contentStart + Viewport()->ToLocal(event.position) - drag_->pointerStart;
    for (const Axis axis : kAxes) {
        if (Scrolls(axis)) {
            const float held = RangeOf(axis).Hold(wanted[axis]);
            const float pull = movement == ScrollMovement::Elastic ? wanted[axis] - held : 0.0f;
            MoveContent(axis, held + Rubber(pull, Viewport()->Size()[axis]));
        }
    }
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    if (drag_ && drag_->pointerId == event.pointerId) {
        drag_.reset();
    }
}

void ScrollView::OnScroll(const PointerEvent& event) {
    Vec2 notches = event.wheel;
    // An ordinary wheel also moves a view that only scrolls sideways.
    if (!vertical && std::abs(notches.y) > std::abs(notches.x)) {
        // One notch down, y = -1, becomes x = 1, and the content moves left by wheelStep.
        notches.x = -notches.y;
    }
    for (const Axis axis : kAxes) {
        if (Scrolls(axis)) {
            const float wanted = content->AnchoredPosition()[axis] - notches[axis] * wheelStep;
            MoveContent(axis, RangeOf(axis).Hold(wanted));
            velocity[axis] = 0.0f;
        }
    }
}

void ScrollView::OnCreated() {
    Widget::OnCreated();
    // A copy has its bars, but not yet their signals.
    for (const Handle<ScrollBar> bar : bars_) {
        if (bar) {
            SetBar(bar);
        }
    }
}

void ScrollView::OnDisabled() {
    drag_.reset();
    velocity = Vec2(0.0f);
}

void ScrollView::LateUpdate() {
    if (!content) {
        return;
    }
    Layout::RebuildNow();
    const float seconds = Time::UnscaledDelta();
    if (drag_ && inertia && seconds > 0.0f) {
        const Vec2 speed = (content->AnchoredPosition() - lastPosition_) / seconds;
        // Content held still draws the velocity towards zero, so a pause before letting go takes
        // the swing out. At 60 frames a second each frame closes a sixth of the gap.
        velocity = Lerp(velocity, speed, seconds * kSpeedFollowing);
    }
    for (const Axis axis : kAxes) {
        if (!drag_ && Scrolls(axis)) {
            Coast(axis, seconds);
        }
        ShowOnBar(axis);
    }
    lastPosition_ = content->AnchoredPosition();
}

void ScrollView::Relink(const CopyMap& copies) {
    copies.Relink(content);
    copies.Relink(viewport);
    for (Handle<ScrollBar>& bar : bars_) {
        copies.Relink(bar);
    }
    drag_.reset();
}

ScrollView::Range ScrollView::RangeOf(Axis axis) const {
    // From local values alone: the ends must not tremble with the canvas's scale, even a scale of
    // 0.
    const Node& node = *content->GetNode();
    const Rect& view = Viewport()->LocalRect();
    const float scale = node.LocalScale()[axis];
    const float anchor =
        Lerp(content->AnchorMin()[axis], content->AnchorMax()[axis], content->Pivot()[axis]);
    // At high the content's left or bottom edge meets the view's; excess is how far it can travel
    // from there. A view of 100 with content of 300, anchored and pivoted at the top, gives high =
    // -100 + 300 = 200 and low = 200 - 200 = 0.
    const float excess = content->Size()[axis] * scale - view.Size()[axis];
    const float high = -view.Size()[axis] * anchor - content->LocalRect().Min()[axis] * scale;
    if (excess < 0.0f) {
        // Content that fits rests towards its pivot.
        const float rest = high - excess * content->Pivot()[axis];
        return {.low = rest, .high = rest};
    }
    return {.low = high - excess, .high = high};
}

void ScrollView::MoveContent(Axis axis, float position) {
    // A view that is scaled to nothing during a drag has no place for the pointer.
    if (!std::isfinite(position)) {
        return;
    }
    Vec2 moved = content->AnchoredPosition();
    moved[axis] = position;
    content->SetAnchoredPosition(moved);
}

void ScrollView::Coast(Axis axis, float seconds) {
    const Range range = RangeOf(axis);
    float position = content->AnchoredPosition()[axis];
    float& speed = velocity[axis];
    const float held = range.Hold(position);
    if (movement == ScrollMovement::Elastic && position != held) {
        float offset = position - held;
        Spring(offset, speed, elasticity, seconds);
        position = held + offset;
        if (std::abs(offset) < kRestingDistance) {
            position = held;
            speed = 0.0f;
        }
    } else {
        // The rate is the share of speed left after one second, whatever the frame rate: at 0.25,
        // half a second halves it.
        speed *= std::pow(decelerationRate, seconds);
        if (!inertia || std::abs(speed) < kRestingSpeed) {
            speed = 0.0f;
        }
        // Elastic content may overrun the end here; the spring takes it up in the next frame with
        // the speed it has.
        position += speed * seconds;
    }
    if (movement == ScrollMovement::Clamped && position != range.Hold(position)) {
        position = range.Hold(position);
        speed = 0.0f;
    }
    MoveContent(axis, position);
}

void ScrollView::ShowOnBar(Axis axis) const {
    if (const Handle<ScrollBar> bar = bars_[axis]) {
        const Range range = RangeOf(axis);
        const float view = Viewport()->Size()[axis];
        // The share is view / (view + range): 100 in view and 200 to travel give a third. Content
        // that fits gives 1, at which the bar cannot be moved.
        bar->Show(Position(axis), InverseLerp(0.0f, view + range.high - range.low, view));
    }
}

Handle<ScrollView> AddScrollView(Handle<Node> parent, std::string name, const Placement& placement,
                                 Axis axis) {
    const Handle<Node> node = AddWidget<Image>(parent, std::move(name), placement, kClear);
    node->Add<RectClip>();
    const Handle<ScrollView> view = node->Add<ScrollView>();
    view->horizontal = axis == kHorizontal;
    view->vertical = axis == kVertical;
    view->movement = ScrollMovement::Clamped;
    // The content starts as a strip along the top or the left edge, with no length along the axis.
    // Its pivot lies on that edge, so it grows away from it once something gives it a size.
    view->content = AddRect(node, "Content",
                            axis == kVertical
                                ? Placement{.anchorMin = Anchor::kTopLeft, .pivot = Anchor::kTop}
                                : Placement{.anchorMax = Anchor::kTopLeft, .pivot = Anchor::kLeft});
    return view;
}

}  // namespace Orvessa
