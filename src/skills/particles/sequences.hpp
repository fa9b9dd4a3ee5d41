// What the sequences of particle effects are written with: one plays for each cast.
#pragma once

#include "services/audio/voices.hpp"
#include "skills/hero_skills.hpp"
#include "skills/particles/particle_files.hpp"

namespace Orvessa::Keepwright::SkillParticles {

/// A cast, in the 2D view.
struct Shot {
    Handle<ZARN_Char3D> figure{};
    std::string skillId{};
    Vec3 feet{0};
    Vec3 from{0};  ///< where a hand is, without a figure
    Vec3 to{0};
    float castTime = 0;
};

/// The spear sect's, from `spear_particles.cpp`. False for one without particles; the hero may
/// thrust all the same.
bool TvSkill(const Shot& shot);

/// When a skill's clip lets go, in seconds.
struct ReleaseTime {
    float usual = 0;  ///< for a figure without that clip
    float lead = 0;   ///< how much earlier the wait ends
    float alone = 0;  ///< the wait without a figure
};
Steps Release(Shot shot, ReleaseTime time);

/// A straight way, taken in that time.
struct Flight {
    Vec3 from{0};
    Vec3 to{0};
    float seconds = 0;
};
/// Calls it in every frame of the way, with the point reached and the share of the way, until it
/// gives false.
Steps Fly(Flight flight, std::function<bool(Vec3 at, float share)> move);

/// Heard as near as it is.
void Sound(const std::string& name, Vec3 at, float volume,
           ZarnPrio priority = ZarnPrio::PlayerHitConfirm);
/// The hero's own doing.
void OwnSound(const std::string& name, Vec3 at, float volume);

/// How fast an effect made for `usual` seconds must play to last so long.
float SpeedFor(float usual, float seconds);

/// A point so many cells higher.
Vec3 Above(Vec3 point, float cells);

}  // namespace Orvessa::Keepwright::SkillParticles
