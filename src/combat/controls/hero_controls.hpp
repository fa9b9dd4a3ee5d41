// The logic behind the combat HUD, wired together. It needs no window.
#pragma once

#include "combat/controls/skill_aim.hpp"
#include "combat/touch/attack_button.hpp"

namespace Orvessa::Keepwright::Combat {

struct HeroControls;

/// Two thumbs compete for one hero. The arbiter settles, frame by frame, which of them it obeys.
class TouchArbiter {
public:
    explicit TouchArbiter(HeroControls& controls) : controls_(controls) {}

    void Reset();

    /// Every frame, after the pointers. `touching` is a finger on a skill, the joystick or the
    /// attack button; `push` is how far the joystick is pushed.
    void MobTick(const Sim::Unit& hero, bool touching, float push);
    /// Every frame, last: lets the move through, unless something else has the hero.
    void MobMove(const Sim::Unit& hero, Vec2 move);
    /// An aim or an attack has it now.
    bool HoldsMovement() const;

    void OnJoystickPressed(const Sim::Unit& hero);
    void MobMoveSent(int seq, int sector);
    void MobOnSend(const Data::ZarnCmd& cast, int seq);

    bool sk24LockArmed = false;  ///< the charged crescent was cast, and roots the hero

private:
    struct JoystickPress {
        float at = 0;
        Vec2 heroPosition{0};
    };

    void MeasureFirstStep(const Sim::Unit& hero);
    bool IsRootedByCrescent(const Sim::Unit& hero);
    bool IsRootedByAim(const Sim::Unit& hero);
    void TakeOver(Vec2 move);

    HeroControls& controls_;
    std::optional<JoystickPress> joystickPress_;  ///< until the hero's first step
    // The one stop of each hold has been sent.
    bool sk24LockSent_ = false;
    bool aimLockSent_ = false;
};

struct HeroControls {
    explicit HeroControls(HeroLink outside);
    HeroControls(const HeroControls&) = delete;
    HeroControls& operator=(const HeroControls&) = delete;

    /// Forgets everything of the battle before.
    void Attach(std::shared_ptr<Battle> battle);
    /// The mode button.
    void ToggleMode(const Sim::Unit& hero);
    /// Every frame, with the direction that the player holds on the screen.
    void Steer(const Sim::Unit& hero, Vec2 move);

    HeroLink link;
    CastChannel casts{link};
    CastBuffer buffer{link, casts};
    MoveSender moves{link};
    ModeKeeper mode{link, moves};
    Targeting targeting{link, moves, mode};
    SkillAim aim{link, casts, buffer, moves, targeting};
    AttackButton attack{link, moves, mode, targeting};
    TouchArbiter arbiter{*this};
};

}  // namespace Orvessa::Keepwright::Combat
