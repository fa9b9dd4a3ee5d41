// The oldest look of a blow, for the older model families: a trail, a flash, sparks and dust.
#pragma once

#include <vector>

#include "engine/particles/particle_system.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/ribbon_builder.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// The plain weapon trail of the second motion set, whose models have no marks on their blade.
class LegacyTrail {
public:
    /// Gives such a figure the marks `tipT` and `rootT`; any other gets no trail.
    explicit LegacyTrail(HeroRig& rig);

    void UpdateTrail(float dt);
    /// How the tip moved between the last two poses.
    Vec3 TipMove() const { return tipMove_; }

private:
    void SetupTrail();
    /// Which of SK_A to SK_C has the action's slot, if one does.
    std::optional<int> Skill() const;
    float SampleLife() const;
    bool IsStriking() const;
    void BuildMesh() const;

    HeroRig& rig_;
    const int fxMode_;
    Handle<MeshRenderer> ribbon_;
    std::vector<TrailSample> samples_;  ///< their strength is `tipSpeed_`
    bool hasPrevTip_ = false;
    Vec3 tipMove_{0};
    float tipSpeed_ = 0;  ///< smoothed, in metres a second
};

/// For `HeroSwitches::FxMode` 1. Below 0 there is only the trail, and at 0 nothing.
class LegacyFx {
public:
    static inline int FxContacts = 0;

    /// Where the blade strikes in the room, and which way it swings.
    struct Blow {
        /// At random, around the swing and upward.
        Vec3 SparkDirection() const;

        Vec3 at{0};
        Vec3 swingDir{0};
    };

    /// At random, from pale gold to orange.
    static Color SparkColor();

    explicit LegacyFx(HeroRig& rig);

    /// Makes the sparks, the dust and the flash, unless they are there.
    void SetupFx();
    /// At the contact of a normal attack.
    void Contact();
    /// Lights the flash anew. Only after `SetupFx`, and with a tip marker.
    Blow FlashOnBlade();

    // In every frame, in this order.
    void UpdateTrail(float dt) { trail_.UpdateTrail(dt); }
    void UpdateFx(float dt);

    // Empty until `SetupFx`.
    Handle<ParticleSystem> fxSpark;
    Handle<ParticleSystem> fxDust;

private:
    void ThrowSparks(const Blow& blow) const;
    void RaiseDust(Vec3 above) const;

    HeroRig& rig_;
    LegacyTrail trail_;
    Handle<MeshRenderer> fxFlash_;
    std::optional<float> flashAge_;  ///< while it shows
};

}  // namespace Orvessa::Keepwright
