/*
 * Defines the game's actions as JSON and connects them to a listener. The constructor builds the
 * action set from the definition, and lookups by name then lead from the typed accessors and the
 * handler table to its actions. The names in the JSON, in `MainActions` and in `kHandlers` must
 * therefore agree. The map starts disabled, so a listener hears nothing until `Enable` is called.
 */
#include "base/input/controls.hpp"

#include <stdexcept>

namespace Orvessa::Keepwright {
namespace {

// "Move" and "PointerClick" share the left button: the first is performed when it goes down, the
// second when it comes up as a tap. "TouchZoom" needs both of its parts held; the composite's own
// path names no control.
constexpr std::string_view kDefinition = R"json({
  "name": "Controls",
  "controlSchemes": [],
  "maps": [{
    "name": "Main",
    "actions": [
      {"name": "Move", "type": "Button", "interactions": "Press"},
      {"name": "MoveDelta", "type": "Value"},
      {"name": "MouseScroll", "type": "Value"},
      {"name": "MousePosition", "type": "Value"},
      {"name": "TouchZoom", "type": "Button", "interactions": "Press"},
      {"name": "TouchPosition0", "type": "Value"},
      {"name": "TouchPosition1", "type": "Value"},
      {"name": "PointerPosition", "type": "Value"},
      {"name": "PointerClick", "type": "Button", "interactions": "Tap"}
    ],
    "bindings": [
      {"action": "Move", "path": "<Mouse>/leftButton"},
      {"action": "Move", "path": "<Touchscreen>/primaryTouch/press"},
      {"action": "MoveDelta", "path": "<Mouse>/delta"},
      {"action": "MoveDelta", "path": "<Touchscreen>/primaryTouch/delta"},
      {"action": "MouseScroll", "path": "<Mouse>/scroll/y"},
      {"action": "MousePosition", "path": "<Mouse>/position"},
      {"action": "TouchZoom", "path": "OneModifier", "name": "One Modifier", "isComposite": true},
      {"action": "TouchZoom", "path": "<Touchscreen>/touch0/press", "name": "modifier",
       "isPartOfComposite": true},
      {"action": "TouchZoom", "path": "<Touchscreen>/touch1/press", "name": "binding",
       "isPartOfComposite": true},
      {"action": "TouchPosition0", "path": "<Touchscreen>/touch0/position"},
      {"action": "TouchPosition1", "path": "<Touchscreen>/touch1/position"},
      {"action": "PointerPosition", "path": "<Mouse>/position"},
      {"action": "PointerPosition", "path": "<Touchscreen>/primaryTouch/position"},
      {"action": "PointerClick", "path": "<Mouse>/leftButton"},
      {"action": "PointerClick", "path": "<Touchscreen>/primaryTouch/tap"}
    ]
  }]
})json";

using Listener = Controls::IMainActions;

// An action left out here never reaches the listener. A name that the JSON lacks makes
// `SetCallbacks` throw, even when it is given null.
constexpr std::pair<std::string_view, void (Listener::*)(const InputAction&)> kHandlers[] = {
    {"Move", &Listener::OnMove},
    {"MoveDelta", &Listener::OnMoveDelta},
    {"MouseScroll", &Listener::OnMouseScroll},
    {"MousePosition", &Listener::OnMousePosition},
    {"TouchZoom", &Listener::OnTouchZoom},
    {"TouchPosition0", &Listener::OnTouchPosition0},
    {"TouchPosition1", &Listener::OnTouchPosition1},
    {"PointerPosition", &Listener::OnPointerPosition},
    {"PointerClick", &Listener::OnPointerClick},
};

}  // namespace

Controls::Controls() : asset_(std::in_place, kDefinition) {}

// Searches the map "Main" only. The pointer leads into the action set and is dead after `Dispose`.
InputAction* Controls::FindAction(std::string_view nameOrId, bool throwIfNotFound) {
    InputAction* action = Main().Get().Find(nameOrId);
    if (action == nullptr && throwIfNotFound) {
        throw std::out_of_range(fmt::format("No input action '{}'", nameOrId));
    }
    return action;
}

// The index counts composites and their parts as well. A mask with just the path
// "<Mouse>/position" gives 5 and "MousePosition", although "PointerPosition" is bound to the same
// path further down.
std::pair<int, InputAction*> Controls::FindBinding(const InputBinding& mask) {
    int index = 0;
    for (const InputBinding& binding : bindings()) {
        if (binding.Matches(mask)) {
            return {index, FindAction(binding.action)};
        }
        ++index;
    }
    return {-1, nullptr};
}

void Controls::MainActions::SetCallbacks(IMainActions* listener) const {
    const Subscriber* previous = std::exchange(wrapper_->m_MainActionsCallbackInterface, listener);
    for (const auto& [name, handler] : kHandlers) {
        InputAction& action = Action(name);
        // One handler serves all three signals and is not told which one called it, so it has to
        // go by the action's state, such as `held`. A "Press" action calls it twice on the way
        // down.
        for (auto* event : {&action.started, &action.performed, &action.canceled}) {
            // Comes before connecting; the other way round, setting the same listener again would
            // remove it.
            event->Disconnect(previous);
            if (listener != nullptr) {
                event->Connect(listener, handler);
            }
        }
    }
}

}  // namespace Orvessa::Keepwright
