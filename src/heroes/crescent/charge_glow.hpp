// The light along the blade's edge while the crescent gathers.
#pragma once

#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

class ChargeGlow {
public:
    /// A thin textured line, or else a broad band of vertex colours.
    ChargeGlow(HeroRig& rig, bool isLine) : rig_(rig), isLine_(isLine) {}

    void BeginCast() { skChargeLogged_ = false; }
    /// Draws it where the blade is now; about 1 is full, and 0 clears it.
    void Sk24Charge(float level);

private:
    Vec3 Side() const;
    void Draw(MeshData& mesh, float level) const;

    HeroRig& rig_;
    const bool isLine_;
    Handle<MeshRenderer> skChargeMR_;
    bool skChargeLogged_ = false;
};

}  // namespace Orvessa::Keepwright
