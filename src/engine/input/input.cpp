/*
 * Turns queued events into a snapshot of mouse, keys and fingers that holds still for a frame.
 * `BeginFrame` clears the edges and deltas of the last frame, then passes the queued events in
 * order to the `Apply` overload for their type and lists them in `events`. An event that would
 * hide an edge from this frame's readers goes back into the queue. The getters read the one shared
 * `state`.
 */
#include "engine/input/input.hpp"

#include <algorithm>
#include <bitset>
#include <ranges>
#include <utility>
#include <vector>

#include "engine/input/text_entry.hpp"

namespace Orvessa {
namespace {

/// A set of buttons, with the edges seen in this frame.
template <class Button>
class Buttons {
public:
    void BeginFrame() {
        pressed_.reset();
        released_.reset();
        canceled_.reset();
    }

    // An event that changes nothing leaves no edge, so a repeated key-down does not count as
    // pressed again. Down and up within one frame set both `pressed_` and `released_` and leave
    // `held_` false. `canceled` matters only when the button goes up.
    void Set(Button button, bool down, bool canceled = false) {
        if (Held(button) == down) {
            return;
        }
        held_.set(Index(button), down);
        (down ? pressed_ : canceled ? canceled_ : released_).set(Index(button));
    }

    bool Held(Button button) const { return held_.test(Index(button)); }
    bool Pressed(Button button) const { return pressed_.test(Index(button)); }
    bool Released(Button button) const { return released_.test(Index(button)); }
    bool Canceled(Button button) const { return canceled_.test(Index(button)); }

private:
    static std::size_t Index(Button button) { return static_cast<std::size_t>(button); }

    std::bitset<static_cast<std::size_t>(Button::Count)> held_, pressed_, released_, canceled_;
};

// `mousePosition`, `composition`, `queued` and what is held outlast a frame; the deltas, edges,
// `typed` and `events` start afresh in each.
struct State {
    Vec2 mousePosition{};
    Vec2 mouseDelta{};
    Vec2 wheel{};
    Buttons<MouseButton> mouse;
    Buttons<Key> keys;
    std::vector<Touch> touches;
    std::string typed;
    std::string composition;
    std::vector<InputEvent> events;
    std::vector<InputEvent> queued;
};

State state;

// Deltas add up over a frame: moves from x 10 to 14 and then to 20 give 10, not 6.
void MoveMouse(Vec2 position) {
    state.mouseDelta += position - state.mousePosition;
    state.mousePosition = position;
}

void Apply(const MouseMoveEvent& event) {
    MoveMouse(event.position);
}

void Apply(const MouseButtonEvent& event) {
    MoveMouse(event.position);
    state.mouse.Set(event.button, event.down, event.canceled);
}

void Apply(const WheelEvent& event) {
    state.wheel += event.notches;
}

// The key is set first, so pressing Shift itself reports `shift` as true. Events are applied in
// order, so the modifiers are those held at this event rather than at the end of the frame. A
// modifier that the sender has already set is kept.
void Apply(KeyEvent& event) {
    state.keys.Set(event.key, event.down);
    event.shift = event.shift || Input::ShiftHeld();
    event.control = event.control || Input::ControlHeld();
}

void Apply(const TextEvent& event) {
    state.typed += event.text;
    state.composition.clear();
}

void Apply(const CompositionEvent& event) {
    state.composition = event.text;
}

// The pointer goes into the vector, so it holds only until a touch is added or erased.
Touch* FindTouch(int id) {
    const auto found = std::ranges::find(state.touches, id, &Touch::id);
    return found == state.touches.end() ? nullptr : &*found;
}

void Apply(const TouchEvent& event) {
    Touch* touch = FindTouch(event.id);
    if (touch == nullptr) {
        // Only a landing adds a finger; other events of an unknown id are dropped.
        if (event.phase == TouchPhase::Began) {
            state.touches.push_back({.id = event.id, .position = event.position});
        }
        return;
    }
    touch->delta += event.position - touch->position;
    touch->position = event.position;
    touch->phase = event.phase;
}

/// A finger shows one phase a frame, so what follows its landing or its lifting waits for the next.
bool MustWait(const InputEvent& event) {
    // A tap queued whole shows this: `Began` is applied and `Ended` waits. In the next frame the
    // finger turns `Stationary` first, which lets `Ended` through. An id that lands again right
    // after lifting waits until the old touch is erased.
    const auto* touchEvent = std::get_if<TouchEvent>(&event);
    const Touch* touch = touchEvent != nullptr ? FindTouch(touchEvent->id) : nullptr;
    return touch != nullptr && (touch->phase == TouchPhase::Began || touch->IsOver());
}

bool IsTyping(const InputEvent& event) {
    return std::holds_alternative<KeyEvent>(event) || std::holds_alternative<TextEvent>(event) ||
           std::holds_alternative<CompositionEvent>(event);
}

/// Whoever asks for a button's state could not tell this press from the one that has just ended.
/// And a press may select another field than the one that was typed into.
bool IsNextPress(const InputEvent& event) {
    const auto* button = std::get_if<MouseButtonEvent>(&event);
    // `state.events` holds what this frame has applied so far, so typing counts only if it came
    // before the press.
    const bool endsTyping = TextEntry::IsActive() && std::ranges::any_of(state.events, IsTyping);
    return button != nullptr && button->down &&
           (endsTyping || state.mouse.Released(button->button) ||
            state.mouse.Canceled(button->button));
}

void ForgetLastFrame() {
    state.mouseDelta = {};
    state.wheel = {};
    state.mouse.BeginFrame();
    state.keys.BeginFrame();
    state.typed.clear();
    state.events.clear();
    // Lifted fingers must go before the loop below, which would make them `Stationary` and so keep
    // them for good.
    std::erase_if(state.touches, [](const Touch& touch) { return touch.IsOver(); });
    for (Touch& touch : state.touches) {
        touch.phase = TouchPhase::Stationary;
        touch.delta = {};
    }
}

/// Where the first event of the left button happened, or else where the mouse is.
Vec2 FirstOfLeftButton(const auto& events) {
    // Read forwards, a press at x 5 and release at x 9 give 5; `ReleasePosition` reads backwards
    // and gets 9.
    for (const InputEvent& event : events) {
        const auto* const button = std::get_if<MouseButtonEvent>(&event);
        if (button != nullptr && button->button == MouseButton::Left) {
            return button->position;
        }
    }
    return state.mousePosition;
}

}  // namespace

Vec2 Input::MousePosition() {
    return state.mousePosition;
}

Vec2 Input::ClickPosition() {
    return FirstOfLeftButton(state.events);
}

Vec2 Input::ReleasePosition() {
    return FirstOfLeftButton(std::views::reverse(state.events));
}

Vec2 Input::MouseDelta() {
    return state.mouseDelta;
}

Vec2 Input::Wheel() {
    return state.wheel;
}

bool Input::Held(MouseButton button) {
    return state.mouse.Held(button);
}

bool Input::Pressed(MouseButton button) {
    return state.mouse.Pressed(button);
}

bool Input::Released(MouseButton button) {
    return state.mouse.Released(button);
}

bool Input::Canceled(MouseButton button) {
    return state.mouse.Canceled(button);
}

bool Input::Held(Key key) {
    return state.keys.Held(key);
}

bool Input::Pressed(Key key) {
    return state.keys.Pressed(key);
}

bool Input::Released(Key key) {
    return state.keys.Released(key);
}

bool Input::ShiftHeld() {
    return Held(Key::LeftShift) || Held(Key::RightShift);
}

bool Input::ControlHeld() {
    return Held(Key::LeftControl) || Held(Key::RightControl);
}

std::span<const Touch> Input::Touches() {
    return state.touches;
}

bool Input::IsPointerDown() {
    // A finger that lifted in this frame is still listed but no longer counts as down. With no
    // touches `all_of` is true, which leaves the answer to the mouse button.
    return Held(MouseButton::Left) || !std::ranges::all_of(state.touches, &Touch::IsOver);
}

const std::string& Input::TypedText() {
    return state.typed;
}

const std::string& Input::Composition() {
    return state.composition;
}

std::span<const InputEvent> Input::Events() {
    return state.events;
}

void Input::Inject(InputEvent event) {
    state.queued.push_back(std::move(event));
}

// Both halves can take effect in the same frame. A second click queued behind them waits for the
// next one.
void Input::InjectClick(Vec2 position, MouseButton button) {
    Inject(MouseButtonEvent{.button = button, .down = true, .position = position});
    Inject(MouseButtonEvent{.button = button, .down = false, .position = position});
}

void Input::InjectKeyStroke(Key key) {
    Inject(KeyEvent{.key = key, .down = true});
    Inject(KeyEvent{.key = key, .down = false});
}

void Input::BeginFrame() {
    ForgetLastFrame();
    bool isFull = false;  // what follows a press that waits comes after it
    // The queue is emptied before the loop, so events that wait can be pushed back without
    // touching the list being walked. Once a press waits, everything behind it waits too, which
    // keeps the order; a waiting touch event holds back nothing but its own finger.
    for (InputEvent& event : std::exchange(state.queued, {})) {
        isFull = isFull || IsNextPress(event);
        if (isFull || MustWait(event)) {
            state.queued.push_back(std::move(event));
            continue;
        }
        // Applied before it is stored, so that `Events` shows key events with their modifiers
        // filled in.
        std::visit([](auto& happened) { Apply(happened); }, event);
        state.events.push_back(std::move(event));
    }
}

void Input::Reset() {
    state = {};
}

}  // namespace Orvessa
