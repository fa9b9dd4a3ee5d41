// Gives each pointer to the one control on which it went down, until it lifts.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "combat/controls/hero_controls.hpp"
#include "combat/view/hud_view.hpp"
#include "engine/input/press_time.hpp"
#include "engine/math/vectors.hpp"
#include "stage/view_push.hpp"

namespace Orvessa::Keepwright::Combat {

// ---- The pointers of a frame: the player's fingers or mouse, and those of a script

/// A finger or the mouse, in one frame.
struct Ptr {
    static constexpr int kMouse = -1;
    enum Phase { Began, Held, Ended };

    int id = kMouse;
    Vec2 pos{0};
    Phase phase = Began;
    bool canceled = false;  ///< by the platform
};

/// The left button, in a frame in which it goes down, is held or goes up.
struct MouseStroke {
    bool down = false;
    bool up = false;
    Vec2 pos{0};
    bool canceled = false;  ///< as of a `Ptr`
};

class PointerSource {
public:
    /// Fills `ptrs`, once a frame. Without real input the mouse is `simMouse`.
    void Gather(bool realInput);

    /// Moves the script's pointer of that id, or adds it.
    void Simulate(const Ptr& pointer);

    std::vector<Ptr> ptrs;
    std::vector<Ptr> simPtrs;             ///< each stays until it has been released
    std::optional<MouseStroke> simMouse;  ///< good for one frame

private:
    void GatherReal();
    void MouseToPtrs(const MouseStroke& mouse);
};

enum class Cap { None, Skill, Joy, Toggle, Attack, Target, World };

/// What a pointer holds. `None` is a press that has already done its work.
struct Capture {
    Cap cap = Cap::None;
    int slot = 0;
    Vec2 start{0};
    Stage::ViewPush push{};  ///< under which it went down
    bool aiming = false;
    bool attacks = false;  ///< a click on the battle view that may order an attack
    Walls walls = Walls::Count;
};

class PointerRouter {
public:
    PointerRouter(HeroControls& controls, HudView& view) : controls_(controls), view_(view) {}

    /// The joystick's dead zone, as a share of its radius.
    static float JOY_DZ();
    /// No widget lies under the point, and no spell waits to be dropped there.
    static bool IsFreeForOrders(Vec2 point);
    /// A troop can be placed right beside a wall, so that a chosen one keeps walls from taking the
    /// tap.
    static Walls WallsForTaps();

    void OnPointer(const Ptr& pointer, const Sim::Unit& hero);
    /// Lets go of what is held by a pointer that is not among `present`. Nothing is cast or tapped.
    void MobReleaseLost(std::span<const Ptr> present, std::string_view why = "");
    void Clear();

    bool IsPressed(int slot) const;
    bool Holds(Cap cap) const;
    /// By pointer id.
    const std::map<int, Capture>& Captures() const { return caps_; }
    /// Whether the point, or a pointer that is down, belongs to the HUD.
    bool BlocksCamera(Vec2 point) const;

    Vec2 joyVec{0};  ///< of length 0, or 0.25 to 1

private:
    Capture Press(const Ptr& pointer, const Sim::Unit& hero);
    /// The touch buttons or the joystick, or else the world.
    Cap ThumbControlAt(Vec2 point) const;
    void Grab(Cap cap, const Ptr& pointer, const Sim::Unit& hero);
    void ToggleAutoCast(int slot, int pointer);
    void JoyUpdate(Vec2 point);
    void DragSkill(Capture& capture, const Ptr& pointer, const Sim::Unit& hero);
    void Release(const Capture& capture, const Ptr& pointer, const Sim::Unit& hero);
    void Abandon(const Capture& capture);
    void ReleaseSkill(const Capture& capture, const Ptr& pointer, const Sim::Unit& hero);

    HeroControls& controls_;
    HudView& view_;
    std::map<int, Capture> caps_;
    PressTime modeSwitched_;
    std::array<PressTime, Sim::kHeroSlots> autoCastSwitched_;
};

}  // namespace Orvessa::Keepwright::Combat
