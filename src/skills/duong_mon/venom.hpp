// What the two sects of poison share.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

struct VenomBlow {
    float size = 1;
    WorldImpact::Force force = MEDIUM;
    std::string_view source;
};
/// A burst of poison, dust and stones, which marks the scenery.
void DmBurst(Seq& fx, Vec3 at, const VenomBlow& blow);

/// What flies from the hero's hand to the target.
struct Missile {
    Picture picture{};
    float delay = 0;
    float seconds = 0;
    float size = 1;

    float Lands() const { return delay + seconds; }
};
void Projectile(Seq& fx, const Missile& missile);

/// Where it lands, above the target.
struct VenomSplash {
    Picture picture{};
    Sizes size = 1;
    float life = 0.4f;
    bool alpha = false;
};
void DrawSplash(Seq& fx, const VenomSplash& splash);

/// A burst at the end of a cast, for a skill of these sects that has no effect of its own.
void DmNdImpactKit(std::string_view skillId, const SkillCast& cast, float castTime);

}  // namespace Orvessa::Keepwright::Skills
