// The logic behind the combat HUD, wired together. It needs no window.
#pragma once

#include "combat/touch/touch_arbiter.hpp"

namespace Orvessa::Keepwright::Combat {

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
