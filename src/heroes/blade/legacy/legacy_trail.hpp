// The plain weapon trail of the second motion set, whose models have no marks on their blade.
#pragma once

#include <vector>

#include "engine/render/mesh_renderer.hpp"
#include "engine/render/trail_samples.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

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

}  // namespace Orvessa::Keepwright
