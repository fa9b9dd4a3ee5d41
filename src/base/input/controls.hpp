// The game's input actions, with typed access.
#pragma once

#include <memory>

#include "base/input/action_set.hpp"

namespace Orvessa::Keepwright {

class Controls {
public:
    /// Hears every event of every action.
    class IMainActions : public Subscriber {
    public:
        virtual ~IMainActions() = default;
        virtual void OnMove(const InputAction& action) = 0;
        virtual void OnMoveDelta(const InputAction& action) = 0;
        virtual void OnMouseScroll(const InputAction& action) = 0;
        virtual void OnMousePosition(const InputAction& action) = 0;
        virtual void OnTouchZoom(const InputAction& action) = 0;
        virtual void OnTouchPosition0(const InputAction& action) = 0;
        virtual void OnTouchPosition1(const InputAction& action) = 0;
        virtual void OnPointerPosition(const InputAction& action) = 0;
        virtual void OnPointerClick(const InputAction& action) = 0;
    };

    /// A view of the map "Main".
    class MainActions {
    public:
        explicit MainActions(Controls& wrapper) : wrapper_(&wrapper) {}

        /// The left button or the first finger.
        InputAction& Move() const { return Action("Move"); }
        InputAction& MoveDelta() const { return Action("MoveDelta"); }
        InputAction& MouseScroll() const { return Action("MouseScroll"); }
        InputAction& MousePosition() const { return Action("MousePosition"); }
        /// A second finger while the first is held.
        InputAction& TouchZoom() const { return Action("TouchZoom"); }
        InputAction& TouchPosition0() const { return Action("TouchPosition0"); }
        InputAction& TouchPosition1() const { return Action("TouchPosition1"); }
        InputAction& PointerPosition() const { return Action("PointerPosition"); }
        InputAction& PointerClick() const { return Action("PointerClick"); }

        InputActionMap& Get() const { return wrapper_->asset().FindMap("Main"); }
        operator InputActionMap&() const { return Get(); }
        void Enable() const { Get().enabled = true; }
        void Disable() const { Get().enabled = false; }
        bool enabled() const { return Get().enabled; }
        /// Replaces the listener; null attaches none.
        void SetCallbacks(IMainActions* listener) const;

    private:
        InputAction& Action(std::string_view name) const {
            return *wrapper_->FindAction(name, /*throwIfNotFound=*/true);
        }

        Controls* wrapper_;
    };

    Controls();

    /// The live set, which also holds the binding mask, the devices and the control schemes.
    /// Throws after `Dispose`.
    InputActionSet& asset() { return asset_.value(); }
    MainActions Main() { return MainActions(*this); }
    void Enable() { asset().SetEnabled(true); }
    void Disable() { asset().SetEnabled(false); }
    void Dispose() { asset_.reset(); }

    auto begin() { return Main().Get().actions.begin(); }
    auto end() { return Main().Get().actions.end(); }
    bool Contains(const InputAction& action) { return FindAction(action.id) == &action; }
    const std::vector<InputBinding>& bindings() { return Main().Get().bindings; }
    InputAction* FindAction(std::string_view nameOrId, bool throwIfNotFound = false);
    /// The index of the first binding that matches, and its action; -1 and null for none.
    std::pair<int, InputAction*> FindBinding(const InputBinding& mask);

private:
    std::optional<InputActionSet> asset_;
    const Subscriber* m_MainActionsCallbackInterface = nullptr;
};

}  // namespace Orvessa::Keepwright
