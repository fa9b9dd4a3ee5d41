// One sword of the great rain.
#pragma once

#include "skills/toolkit/trail.hpp"
#include "skills/vo_dang/flying_sword.hpp"

namespace Orvessa::Keepwright::Skills {

/// How much of a rain is drawn.
struct RainLimits {
    static RainLimits Now();

    int swords = 60;
    int flashes = 24;
    int craters = 22;
    bool isLight = false;  ///< for phones
};

/// What all swords of a rain count together.
struct RainCounts {
    int flashes = 0;
    int craters = 0;
};

/// It takes its place in a disc over the hero, falls, and stands in the ground for a while.
class RainSword {
public:
    static constexpr float kSkyHeight = 5.2f;  ///< metres
    /// The angle between neighbours, as between the seeds of a sunflower.
    static constexpr float kGolden = 137.5f;

    /// `place` is when it falls among the others.
    RainSword(int number, int place, int swords);

    void AimAt(Vec3 point, Handle<Node> target, bool isTargeted);
    void Tick(Seq& fx, const RainLimits& limits, RainCounts& counts);

private:
    void Appear(Seq& fx);
    void Hover(const Seq& fx, float shown);
    void Fall(const Seq& fx);
    void Land(Seq& fx, const RainLimits& limits, RainCounts& counts) const;
    void Stand(const Seq& fx);
    void Flash(Seq& fx, bool hasBeam) const;
    void RiseMote(Seq& fx) const;

    int number_ = 0;
    float phase_ = 0;   ///< degrees
    float radius_ = 0;  ///< metres from the middle of the disc
    float lift_ = 0;    ///< metres over the disc
    float falls_ = 0;   ///< when
    Vec3 end_{0};
    Handle<Node> follow_;
    bool isTargeted_ = false;
    MA body_;
    Trail trail_;
    Vec3 at_{0};
    Vec3 skyAt_{0};
    Vec3 along_ = -kUp;
};

}  // namespace Orvessa::Keepwright::Skills
