/*
 * Reads action maps from JSON and turns each frame's mouse and touch input into changes of their
 * actions. `Update` walks the events in order; a movement goes through `SetValue` and a press or
 * release through `SetButton`, and both reach the actions by way of the control paths in the
 * bindings. Values are written in enabled maps only, while held states are kept current in
 * disabled maps too, just without signals. The held controls, the finger slots and the pending
 * presses last from frame to frame, because a release is judged by the press that began it.
 */
#include "base/input/action_set.hpp"

#include <algorithm>

#include <nlohmann/json.hpp>

#include "engine/input/input.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

// Keys read with `at` are required and throw when absent; those read with `value` are optional.
InputActionMap ReadMap(const nlohmann::json& json) {
    InputActionMap map;
    map.name = json.at("name");
    for (const nlohmann::json& entry : json.at("actions")) {
        InputAction& action = map.actions.emplace_back();
        action.name = entry.at("name");
        // The name stands in for a missing id. With empty ids, `Find` would return the first
        // action for each of them, and `Controls::Contains` would deny the others.
        action.id = entry.value("id", action.name);
        action.type = entry.at("type");
        action.interactions = entry.value("interactions", "");
    }
    for (const nlohmann::json& entry : json.at("bindings")) {
        map.bindings.push_back({.name = entry.value("name", ""),
                                .id = entry.value("id", ""),
                                .path = entry.at("path"),
                                .action = entry.at("action"),
                                .isComposite = entry.value("isComposite", false),
                                .isPartOfComposite = entry.value("isPartOfComposite", false)});
    }
    return map;
}

// Expects `held` to be updated already. A "Press" action raises started and performed on the way
// down and canceled on the way up. A "Tap" action raises only started on the way down, then
// performed if the press was a tap, or else canceled. Any other text in `interactions` behaves
// like "Press".
void Announce(InputAction& action, bool tap) {
    const bool isTapAction = action.interactions == "Tap";
    if (action.held) {
        action.started.Raise(action);
    }
    if (isTapAction ? tap : action.held) {
        action.performed.Raise(action);
    } else if (!action.held) {
        action.canceled.Raise(action);
    }
}

}  // namespace

// An empty text in the mask agrees with anything, so a mask without texts matches every binding.
// The two composite flags are not compared.
bool InputBinding::Matches(const InputBinding& mask) const {
    return std::ranges::all_of(
        std::array{&InputBinding::name, &InputBinding::id, &InputBinding::path,
                   &InputBinding::action},
        [&](auto text) { return (mask.*text).empty() || mask.*text == this->*text; });
}

InputAction* InputActionMap::Find(std::string_view nameOrId) {
    const auto found = std::ranges::find_if(actions, [&](const InputAction& action) {
        return action.name == nameOrId || action.id == nameOrId;
    });
    return found == actions.end() ? nullptr : &*found;
}

// Takes one frame off the measured time. With a press at 9.60 s and a frame of 0.10 s that is now
// at 10.00 s, `atLeast` is 0.30 and still a tap, though 0.40 s have passed.
bool InputActionSet::Press::EndsAsTap(Vec2 end) const {
    // It may have ended at any time since the last frame: a slow one turns no click into a hold.
    const float atLeast = Time::Unscaled() - Time::UnscaledDelta() - time;
    return atLeast <= kTapSeconds && Distance(position, end) <= kTapPixels;
}

// The maps start disabled, so no signal is raised before one is enabled.
InputActionSet::InputActionSet(std::string_view json) {
    const nlohmann::json definition = nlohmann::json::parse(json);
    for (const nlohmann::json& map : definition.at("maps")) {
        maps.push_back(ReadMap(map));
    }
    definition.at("controlSchemes").get_to(controlSchemes);
}

InputActionMap& InputActionSet::FindMap(std::string_view name) {
    // For an unknown name the index equals the size, which `at` turns into the exception.
    return maps.at(std::ranges::find(maps, name, &InputActionMap::name) - maps.begin());
}

void InputActionSet::SetEnabled(bool enabled) {
    for (InputActionMap& map : maps) {
        map.enabled = enabled;
    }
}

void InputActionSet::Update() {
    // Wheel and deltas come before the events, so a handler called for a press already sees this
    // frame's movement.
    SetValue("<Mouse>/scroll/y", {0.0f, Input::Wheel().y * kWheelStep});
    SetValue("<Mouse>/delta", Input::MouseDelta());
    // Written after the mouse's delta, so an action bound to both ends the frame with the finger's
    // value.
    if (!Input::Touches().empty()) {
        SetValue("<Touchscreen>/primaryTouch/delta", Input::Touches().front().delta);
    }
    for (const InputEvent& event : Input::Events()) {
        if (const auto* move = std::get_if<MouseMoveEvent>(&event)) {
            SetValue("<Mouse>/position", move->position);
        } else if (const auto* button = std::get_if<MouseButtonEvent>(&event)) {
            Take(*button);
        } else if (const auto* touch = std::get_if<TouchEvent>(&event)) {
            Take(*touch);
        }
    }
}

// A cancellation outranks a tap, however short the press was. Without a remembered press the end
// is a plain release.
InputActionSet::End InputActionSet::EndOf(const std::optional<Press>& press, Vec2 position,
                                          bool canceled) {
    if (canceled) {
        return End::Abandoned;
    }
    return press && press->EndsAsTap(position) ? End::Tap : End::Release;
}

void InputActionSet::Take(const MouseButtonEvent& event) {
    // The position goes first, so that a handler of the click reads the place of this event and
    // not the one before.
    SetValue("<Mouse>/position", event.position);
    if (event.button != MouseButton::Left) {
        return;
    }
    // Has to be worked out before the next line, which forgets the press on release.
    const End end = event.down ? End::Release : EndOf(mousePress_, event.position, event.canceled);
    mousePress_ = event.down ? std::optional(Press{.position = event.position}) : std::nullopt;
    SetButton("<Mouse>/leftButton", event.down, end);
}

void InputActionSet::Take(const TouchEvent& event) {
    const bool began = event.phase == TouchPhase::Began;
    const bool over = event.phase == TouchPhase::Ended || event.phase == TouchPhase::Canceled;
    // A new finger looks for an empty slot, a known one for its own id. With ids 7 and 9 held, a
    // third finger finds no slot and is ignored until it lifts. Once 7 is gone, the next new
    // finger takes slot 0 and becomes the primary one.
    const auto finger = std::ranges::find(fingers_, began ? std::nullopt : std::optional(event.id));
    if (finger == fingers_.end()) {
        return;
    }
    *finger = over ? std::nullopt : std::optional(event.id);
    const bool primary = finger == fingers_.begin();
    const std::string touch = primary ? "<Touchscreen>/touch0" : "<Touchscreen>/touch1";
    SetValue(touch + "/position", event.position);
    if (primary) {
        SetValue("<Touchscreen>/primaryTouch/position", event.position);
    }
    if (!began && !over) {
        return;
    }
    const End end = began ? End::Release
                          : EndOf(touchPress_, event.position, event.phase == TouchPhase::Canceled);
    // A finger that takes part in a pinch makes no tap.
    const bool alone = began && !fingers_[1];
    // The slots are already updated, so a second finger finds itself in slot 1 and clears the
    // first one's press as well. Whichever lifts first then ends as a release, not a tap.
    touchPress_ = alone ? std::optional(Press{.position = event.position}) : std::nullopt;
    if (primary) {
        // Both paths go down and up together. Whether a tap is told from a hold depends on the
        // action's `interactions`, not on the path.
        SetButton("<Touchscreen>/primaryTouch/press", began, end);
        SetButton("<Touchscreen>/primaryTouch/tap", began, end);
    }
    SetButton(touch + "/press", began, end);
}

// An unset mask or device list lets everything through, but a list that is set and empty lets
// nothing through.
bool InputActionSet::Counts(const InputBinding& binding) const {
    const auto owns = [&](const std::string& device) {
        return binding.path.starts_with("<" + device + ">");
    };
    return (!bindingMask || binding.Matches(*bindingMask)) &&
           (!devices || std::ranges::any_of(*devices, owns));
}

void InputActionSet::SetValue(std::string_view path, Vec2 value) {
    for (InputActionMap& map : maps) {
        for (const InputBinding& binding : map.bindings) {
            InputAction* action = map.enabled && binding.path == path && Counts(binding)
                                      ? map.Find(binding.action)
                                      : nullptr;
            // Stores the value and raises only on a change: wheel values of 120, 0, 0 raise twice,
            // for the 120 and for the first 0.
            if (action != nullptr && std::exchange(action->value, value) != value) {
                action->performed.Raise(*action);
            }
        }
    }
}

void InputActionSet::SetButton(const std::string& path, bool down, End end) {
    // Erasing first keeps a path in the list at most once, even if it is reported down twice.
    std::erase(heldControls_, path);
    if (down) {
        heldControls_.push_back(path);
    }
    for (InputActionMap& map : maps) {
        for (InputAction& action : map.actions) {
            // Evaluated for disabled maps too. A map enabled in the middle of a press therefore
            // raises no started for it, but does announce its end.
            const bool held = IsHeld(map, action);
            if (std::exchange(action.held, held) != held && map.enabled) {
                // Set before the signals, so that their handlers can read it; the next press
                // resets it.
                action.isAbandoned = end == End::Abandoned;
                Announce(action, end == End::Tap);
            }
        }
    }
}

// One held plain binding is enough, whereas the parts of a composite must all be held. `allParts`
// stays empty for an action without parts, which then counts as not held. For "TouchZoom" with
// only the first finger down, it becomes true and then false.
bool InputActionSet::IsHeld(const InputActionMap& map, const InputAction& action) const {
    std::optional<bool> allParts;
    for (const InputBinding& binding : map.bindings) {
        if (binding.action != action.name || binding.isComposite) {
            continue;
        }
        const bool held = Counts(binding) && std::ranges::count(heldControls_, binding.path) > 0;
        if (binding.isPartOfComposite) {
            allParts = allParts.value_or(true) && held;
        } else if (held) {
            return true;
        }
    }
    return allParts.value_or(false);
}

}  // namespace Orvessa::Keepwright
