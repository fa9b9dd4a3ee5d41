// The base of what happens at one point of the ground: a hit, a burst, a marker.
#pragma once

#include "effects/playback/module.hpp"

namespace Orvessa::Keepwright {

struct VfxImpact {
    Vec3 at{0};
    Vec3 direction = kRight;
    float scale = 1;
    Handle<ZARN_VfxHost> host{};  ///< who was hit
    float lead = 0;               ///< for a warning: seconds until the hit
};

class ZARN_VfxImpact : public ZARN_VfxModule {
public:
    void Play(VfxProfile profile, const VfxImpact& impact) {
        at = impact.at;
        dir = VfxU::Heading(impact.direction);
        host = impact.host;
        lead = impact.lead;
        Begin(std::move(profile), impact.scale, Life());
        OnPlay();
    }

protected:
    virtual float Life() const = 0;
    virtual void OnPlay() {}

    /// The sorting order in front of the body that is hit.
    int OrdFront() const { return VfxU::Ord(at.y - 0.25f * S, 70); }
    /// The one of what lies on the ground under it.
    int OrdGround() const { return VfxU::Ord(at.y + 0.9f * S, 0); }

    Vec3 at{0};
    Vec3 dir = kRight;
    Handle<ZARN_VfxHost> host;
    float lead = 0;
};

}  // namespace Orvessa::Keepwright
