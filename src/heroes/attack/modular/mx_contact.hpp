// The moment at which the modular hero's blade meets its target.
#pragma once

#include "heroes/attack/modular/mx_debris.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// The held damage numbers appear, debris flies, and the target recoils and flashes.
class MxContact {
public:
    struct Blow {
        Vec3 cp{0};      ///< the point of contact, in the room
        Vec3 dir{0};     ///< of the blade
        float hold = 0;  ///< seconds for which the swing stands still
        /// Where the debris is born; without them there is none.
        Handle<ParticleSystem> chips{};
        Handle<ParticleSystem> puffs{};
        bool doReact = false;
    };

    explicit MxContact(HeroRig& rig) : rig_(rig) {}

    /// True when it threw debris, which the caller freezes for the hold.
    bool MxRealContact(const Blow& blow);

    int SparkCount() const { return mxSparks_ ? mxSparks_->ParticleCount() : 0; }

private:
    void ThrowDebris(const Blow& blow, MxMat material);
    void Recoil(Handle<Node> target, MxMat material, float hold) const;

    HeroRig& rig_;
    Handle<ParticleSystem> mxSparks_;
};

}  // namespace Orvessa::Keepwright
