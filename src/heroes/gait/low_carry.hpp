// Straightens the back of the oldest model family, and has it carry its great sabre low.
#pragma once

#include "heroes/figure/hero_rig.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Turns a bone by that share of what makes its child lie in that direction. Either may be missing.
void Aim(Handle<Node> bone, Handle<Node> child, Vec3 direction, float weight);

class LowCarry {
public:
    /// The share of the forward lean that is taken out at rest.
    static constexpr NumberOption UprightK{"-zarn3dupright", 0.65f};
    /// The steepest that the sabre points down.
    static constexpr NumberOption CarryDeg{"-zarn3dcarry", 60};

    explicit LowCarry(HeroRig& rig);

    /// Last of all that moves bones.
    void Tick();

    /// 1 at rest, 0 in the middle of an action and for the newer families.
    float CarryW() const { return carryW_; }
    /// Degrees that the head leans from above the hips.
    float UprightLean() const { return uprightLean_; }
    float BladeDownDeg() const { return bladeDownDeg_; }
    float TipHeightM() const { return tipHeightM_; }

private:
    /// Directions are in its node's space.
    struct Sabre {
        Handle<Node> node;
        Vec3 axis{0};
        Vec3 edge{0};
        float tipLength = 1;
    };

    void InitCarry();
    /// From the left hip to the right, level; zero without them.
    Vec3 Side() const;
    float WantedWeight() const;
    void Upright(float share);
    void CarryLow(float weight, float swing);
    void PointSabre(Vec3 side, Vec3 forward, float weight);

    HeroRig& rig_;
    const bool applies_;
    const float uprightK_;
    const float carryDeg_;
    Sabre sabre_;
    float carryW_ = 1;
    float uprightLean_ = 0;
    float bladeDownDeg_ = 0;
    float tipHeightM_ = 0;
};

}  // namespace Orvessa::Keepwright
