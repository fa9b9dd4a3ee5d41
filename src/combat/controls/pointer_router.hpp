// Gives each pointer to the one control on which it went down, until it lifts.
#pragma once

#include "combat/controls/hero_controls.hpp"
#include "combat/view/hud_view.hpp"

namespace Orvessa::Keepwright::Combat {

/// A finger or the mouse, in one frame.
struct Ptr {
    static constexpr int kMouse = -1;
    enum Phase { Began, Held, Ended };

    int id = kMouse;
    Vec2 pos{0};
    Phase phase = Began;
    bool canceled = false;  ///< by the platform
};

enum class Cap { None, Skill, Joy, Toggle, World };

/// What a pointer holds. `None` is a press that has already done its work.
struct Capture {
    Cap cap = Cap::None;
    int slot = 0;
    Vec2 start{0};
    bool aiming = false;
    bool attacks = false;  ///< a click on the battle view that may order an attack
};

class PointerRouter {
public:
    PointerRouter(HeroControls& controls, HudView& view) : controls_(controls), view_(view) {}

    /// The joystick's dead zone, as a share of its radius.
    static float JOY_DZ();
    /// No widget lies under the mouse, and no spell waits to be dropped there.
    static bool IsFreeForOrders();

    /// Routes this frame's touches, or without any the mouse.
    void RouteRealPointers(const Sim::Unit& hero);
    void OnPointer(const Ptr& pointer, const Sim::Unit& hero);
    void Clear();

    bool IsPressed(int slot) const;
    bool HoldsJoystick() const;
    /// Whether the point, or a pointer that is down, belongs to the HUD.
    bool BlocksCamera(Vec2 point) const;

    Vec2 joyVec{0};  ///< of length 0, or 0.25 to 1

private:
    Capture Press(const Ptr& pointer, const Sim::Unit& hero);
    void ToggleAutoCast(int slot, int pointer);
    void JoyUpdate(Vec2 point);
    void DragSkill(Capture& capture, const Ptr& pointer, const Sim::Unit& hero);
    void Release(const Capture& capture, const Ptr& pointer, const Sim::Unit& hero);
    void ReleaseSkill(const Capture& capture, const Ptr& pointer, const Sim::Unit& hero);

    HeroControls& controls_;
    HudView& view_;
    std::map<int, Capture> caps_;
};

}  // namespace Orvessa::Keepwright::Combat
