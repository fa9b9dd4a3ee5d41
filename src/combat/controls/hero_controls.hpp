// The logic behind the combat HUD, wired together. It needs no window.
#pragma once

#include "combat/controls/skill_aim.hpp"
#include "combat/controls/targeting.hpp"

namespace Orvessa::Keepwright::Combat {

struct HeroControls {
    explicit HeroControls(HeroLink outside) : link(std::move(outside)) {}
    HeroControls(const HeroControls&) = delete;
    HeroControls& operator=(const HeroControls&) = delete;

    /// Forgets everything of the battle before.
    void Attach(std::shared_ptr<Battle> battle) {
        link.sim = std::move(battle);
        link.message = {};
        casts.Reset();
        moves.Reset();
        aim.EndAim();
        aim.cancels = 0;
        targeting.Reset();
    }

    HeroLink link;
    CastChannel casts{link};
    MoveSender moves{link};
    SkillAim aim{link, casts, moves};
    Targeting targeting{link, moves};
};

}  // namespace Orvessa::Keepwright::Combat
