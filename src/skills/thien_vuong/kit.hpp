// What the sect's effects share: hammers that swing, land and break the ground, and the bell's
// guard.
#pragma once

#include "skills/toolkit/mesh_actor.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// The height of a hammer in metres; some are larger by a factor.
float HammerSize();

MA MakeHammerGhost(Seq& fx);
/// `at` is its middle.
void PlaceHammer(const MA& hammer, Vec3 at, float size, Vec3 towardsHead);

struct SlamPose {
    Vec3 head{0};
    float size = 1;
    Vec3 back = kForward;  ///< to where its handle leans
    float tilt = 45;       ///< how steeply, in degrees from the ground
};
void PlaceSlam(const MA& hammer, const SlamPose& pose);

/// A hammer out of the sky.
struct HammerDrop {
    Vec3 from{0};
    Vec3 to{0};  ///< on the ground
    float size = 1;
    Vec3 back = kForward;
};
/// Places a falling hammer, which gathers speed, and lands when `fallen` is 1.
void DropHammer(const MA& hammer, const HammerDrop& drop, float fallen);

/// Makes it glow so many times as much as at first.
void HeatHammer(const MA& hammer, float times);

/// Flash, ring and smoke of a blow, and what it does to the scenery.
void TvSlamFx(Seq& fx, Vec3 at, float big, std::string_view source);
/// Clods stand up around a hole, and stones fly out of it.
void TvCrater(Seq& fx, Vec3 at, float big);
/// Of a path or a blow: it fades after that many seconds.
void Crack(Seq& fx, Vec3 at, float life, const Sizes& size);
/// The wind of a dash to the target.
void WindStreak(Seq& fx);
/// Turns over whom a blow has stunned. It shows in this frame only.
void StunSwirl(Seq& fx);

/// What the two looks of the sect's bell have in common: it goes with its hero, and comes and goes
/// softly. The skill gives its seconds in place of a size.
class BellGuard {
public:
    /// False once it is over. Then, and while `at` is empty, there is nothing to draw.
    bool Tick(Seq& fx);

    std::optional<Vec3> at;  ///< the ground under the hero
    float alpha = 0;
};

}  // namespace Orvessa::Keepwright::Skills
