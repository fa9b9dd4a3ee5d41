// The moment at which the modular hero's blade lands.
#pragma once

#include "heroes/blade/slice/blade_measure.hpp"
#include "heroes/blade/slice/slice_debris.hpp"
#include "heroes/blade/slice/slice_flash.hpp"
#include "heroes/blade/slice/slice_kick.hpp"
#include "heroes/blade/slice/slice_target.hpp"

namespace Orvessa::Keepwright {

class SliceContact {
public:
    SliceContact(const SliceSwing& swing, SliceTarget& target);

    /// `velocity` is that of the blade's tip.
    void OnContact(const SlHit& hit, Vec3 velocity);
    void OnHoldEnd(const SlHit& hit);
    /// Flash and debris wait for the end of a hold.
    void Tick(const SliceFrame& frame);

    SliceDebris debris;

private:
    BladeTouch Touch() const;
    void LogContact(const SlHit& hit, Vec3 velocity, float gap) const;
    void ShowPlain(const SlHit& hit, Vec3 at, Vec3 swingDir);
    void ShowMx(const SlHit& hit, Vec3 at, Vec3 swingDir);
    void Kick(Vec3 at, Vec3 swingDir, float pixels);

    const SliceSwing& swing_;
    HeroRig& rig_;
    SliceTarget& target_;
    SliceFlash flash_;
    SliceKick kick_;
};

}  // namespace Orvessa::Keepwright
