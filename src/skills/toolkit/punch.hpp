#pragma once

#include "effects/weight/hit_stop.hpp"
#include "skills/toolkit/aim.hpp"

namespace Orvessa::Keepwright::Skills {

/// The camera punches in on where the cast goes, and leans on its hero before.
inline void PunchAt(const SkillCast& cast, PunchIn punch) {
    punch.focus = cast.to2;
    if (const Handle<Node> hero = HeroT(cast.hero)) {
        punch.hero = hero->Position();
    }
    ZARN_CinePunch::Punch(punch);
}

}  // namespace Orvessa::Keepwright::Skills
