/*
 * Works out the state of a control from pointer events and shows it on the target graphic, and
 * turns drags on a slider into a value. The pointer handlers only record hovering and pressing and
 * pass on the selection; State derives the rest when asked, and ShowState brings the target closer
 * to it with each call.
 */
#include "engine/ui/controls.hpp"

#include "engine/scene/copy_map.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/widget_effects.hpp"

namespace Orvessa {
namespace {

/// The seconds that a tint takes to cross the whole range of a channel.
constexpr float kFadeSeconds = 0.25f;

Color MoveTowards(Color from, Color to, float step) {
    const Vec4 moved = Orvessa::MoveTowards(from.ToVec4(), to.ToVec4(), step);
    return {moved.x, moved.y, moved.z, moved.w};
}

}  // namespace

bool Selectable::IsInteractable() const {
    if (!interactable || !IsActive()) {
        return false;
    }
    for (Handle<LayoutRect> rect = GetRect(); rect; rect = rect->ParentRect()) {
        const CanvasGroup* const group = IfActive(rect->Parts().canvasGroup);
        if (group != nullptr && !group->interactable) {
            return false;
        }
    }
    return true;
}

bool Selectable::IsSelected() const {
    return EventSystem::Selected() == GetNode();
}

void Selectable::Select() {
    EventSystem::Select(GetNode());
}

// The first match wins. A press also selects the control, so Pressed must be tested before
// Selected or it would not show.
ControlState Selectable::State() const {
    if (!IsInteractable()) {
        return ControlState::Disabled;
    }
    if (pressed_) {
        return ControlState::Pressed;
    }
    if (IsSelected()) {
        return ControlState::Selected;
    }
    return hoveringPointers_ > 0 ? ControlState::Highlighted : ControlState::Normal;
}

void Selectable::ShowState() {
    switch (State()) {
        case ControlState::Normal:
            return ShowOnTarget(tints.normal, {});
        case ControlState::Highlighted:
            return ShowOnTarget(tints.highlighted, sprites.highlighted);
        case ControlState::Pressed:
            return ShowOnTarget(tints.pressed, sprites.pressed);
        case ControlState::Selected:
            return ShowOnTarget(tints.selected, sprites.selected);
        case ControlState::Disabled:
            return ShowOnTarget(tints.disabled, sprites.disabled);
    }
}

void Selectable::ShowOnTarget(Color tint, const Ref<Sprite>& sprite) {
    if (!target) {
        return;
    }
    // Other transitions aim for white, which takes away a tint left from before. At 60 frames a
    // second the step is (1 / 60) / 0.25, about 0.067.
    const Color wanted = transition == Transition::Tint ? tint : kWhite;
    // A control that has only just appeared does not fade in from another state.
    shownTint_ =
        MoveTowards(shownTint_.value_or(wanted), wanted, Time::UnscaledDelta() / kFadeSeconds);
    target->tint = *shownTint_;
    if (const Handle<Image> image = target.As<Image>()) {
        image->stateSprite = transition == Transition::SpriteSwap ? sprite : nullptr;
    }
}

void Selectable::OnPointerEnter(const PointerEvent& /*event*/) {
    ++hoveringPointers_;
}

void Selectable::OnPointerExit(const PointerEvent& /*event*/) {
    // An exit can come without a counted enter, since ForgetState may set the count to 0 while a
    // pointer is still inside.
    hoveringPointers_ = std::max(hoveringPointers_ - 1, 0);
}

void Selectable::OnPointerDown(const PointerEvent& /*event*/) {
    // Recorded even while the control is not interactable, so one that is enabled under a held
    // pointer shows as pressed.
    pressed_ = true;
    if (IsInteractable()) {
        Select();
    }
}

void Selectable::OnPointerUp(const PointerEvent& /*event*/) {
    pressed_ = false;
}

void Selectable::OnCreated() {
    Widget::OnCreated();
    if (!target) {
        target = GetRect()->Parts().graphic;
    }
}

void Selectable::OnDisabled() {
    // Forgetting the shown tint first makes the target turn white at once instead of fading.
    // ShowOnTarget then stores that white, so it is dropped again below, and the control reappears
    // directly in the tint of its state.
    ForgetState();
    ShowOnTarget(kWhite, {});
    shownTint_.reset();
}

void Selectable::Relink(const CopyMap& copies) {
    copies.Relink(target);
    // The copy constructor also took over the original's hover count and press, which belong to
    // pointers on the original.
    ForgetState();
}

void Selectable::ForgetState() {
    hoveringPointers_ = 0;
    pressed_ = false;
    shownTint_.reset();
}

void Slider::SetValue(float value) {
    value = Clamp(value, minValue, maxValue);
    // NaN differs from every number, so it needs its own test. The parts are placed before
    // `changed` is raised, so listeners find them at the new value.
    if (value != value_ && !std::isnan(value)) {
        value_ = value;
        PlaceParts();
        changed.Raise(value);
    }
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    // Taking the handle off its centre must not make it jump.
    const bool onHandle = handle && handle->ContainsScreenPoint(event.position);
    // Set before OnDrag, which subtracts it: a handle taken 4 units right of its pivot stays where
    // it is. A press beside the handle moves the value there at once.
    grabOffset_ = onHandle ? handle->ToLocal(event.position).x : 0.0f;
    if (!onHandle) {
        OnDrag(event);
    }
}

void Slider::OnDrag(const PointerEvent& event) {
    if (IsInteractable()) {
        const Rect& track = Track()->LocalRect();
        const float x = Track()->ToLocal(event.position).x - grabOffset_;
        // On a track from -100 to 100, an x of 50 is a share of 0.75, which makes 7.5 in a range
        // of 0 to 10.
        SetValue(Lerp(minValue, maxValue, InverseLerp(track.x, track.Right(), x)));
    }
}

void Slider::Relink(const CopyMap& copies) {
    Selectable::Relink(copies);
    copies.Relink(fill);
    copies.Relink(handle);
}

// A value of 3 in a range of 0 to 12 ends the fill at a quarter of its track and puts both side
// anchors of the handle there. LateUpdate repeats this, so direct changes to the range show too.
void Slider::PlaceParts() {
    const float share = InverseLerp(minValue, maxValue, value_);
    if (fill) {
        fill->SetAnchors({0.0f, 0.0f}, {share, 1.0f});
    }
    if (handle) {
        handle->SetAnchors({share, 0.0f}, {share, 1.0f});
    }
}

Handle<LayoutRect> Slider::Track() const {
    // The handle's parent goes before the fill's; without either, the slider's own rectangle is
    // the track.
    const Handle<LayoutRect> part = handle ? handle : fill;
    return part && part->ParentRect() ? part->ParentRect() : GetRect();
}

}  // namespace Orvessa
