// Named input actions, defined in JSON and fed by the mouse and the touch screen alike.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "core/signal.hpp"
#include "engine/input/input_event.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

/// Ties a control, such as "<Mouse>/leftButton", to an action.
struct InputBinding {
    std::string name{};
    std::string id{};
    std::string path{};
    std::string action{};
    /// The parts that follow a composite must all be held.
    bool isComposite = false;
    bool isPartOfComposite = false;

    /// Whether it agrees with every text that `mask` gives.
    bool Matches(const InputBinding& mask) const;
};

/// A button, or a value that follows whichever of its controls changed last.
struct InputAction {
    std::string name;
    std::string id;
    std::string type;          ///< "Button" or "Value"
    std::string interactions;  ///< "Press": performed when it goes down; "Tap": when it comes up

    Vec2 value{0.0f};  ///< a wheel's is in y
    bool held = false;
    bool isAbandoned = false;  ///< the system has ended its last press, and not the player
    Signal<const InputAction&> started;
    Signal<const InputAction&> performed;
    Signal<const InputAction&> canceled;
};

struct InputActionMap {
    std::string name;
    std::vector<InputAction> actions;
    std::vector<InputBinding> bindings;
    bool enabled = false;

    /// By name or id; null when missing.
    InputAction* Find(std::string_view nameOrId);
};

class InputActionSet {
public:
    /// The value of a wheel action for one notch.
    static constexpr float kWheelStep = 120;
    /// A press that lasts longer, or strays farther, is no tap.
    static constexpr float kTapSeconds = 0.35f;
    static constexpr float kTapPixels = 12;

    /// Made in the frame in which it begins.
    struct Press {
        Vec2 position{0.0f};
        float time = Time::Unscaled();

        /// Whether it is a tap if it ends in this frame, there.
        bool EndsAsTap(Vec2 end) const;
    };

    explicit InputActionSet(std::string_view json);

    /// Throws `std::out_of_range` when missing.
    InputActionMap& FindMap(std::string_view name);
    void SetEnabled(bool enabled);
    /// Feeds this frame's input to the enabled maps, raising their events in its order.
    void Update();

    std::vector<InputActionMap> maps;
    std::vector<std::string> controlSchemes;
    /// When set, only the bindings that match count.
    std::optional<InputBinding> bindingMask;
    /// When set, only these count: "Mouse", "Touchscreen".
    std::optional<std::vector<std::string>> devices;

private:
    /// How a press has ended. The system abandons one when its player changes to another window.
    enum class End { Release, Tap, Abandoned };

    static End EndOf(const std::optional<Press>& press, Vec2 position, bool canceled);
    void Take(const MouseButtonEvent& event);
    void Take(const TouchEvent& event);
    bool Counts(const InputBinding& binding) const;
    void SetValue(std::string_view path, Vec2 value);
    void SetButton(const std::string& path, bool down, End end = End::Release);
    bool IsHeld(const InputActionMap& map, const InputAction& action) const;

    std::vector<std::string> heldControls_;
    /// The ids of the first and the second finger.
    std::array<std::optional<int>, 2> fingers_;
    std::optional<Press> mousePress_;
    std::optional<Press> touchPress_;
};

}  // namespace Orvessa::Keepwright
