// The arc that the blade has really cut, lifted off it and sent flying.
#pragma once

#include "heroes/crescent/waves/crescent_wave.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

/// Where the blade was in one frame.
struct ArcRib {
    Vec3 tip{0};
    Vec3 inner{0};  ///< some way from the tip towards the root
};

/// The last frames of the swing, oldest first, in the 2D view.
class BladePath {
public:
    void Sk24FxRecord(const HeroRig& rig);
    /// As a smooth curve, and leaves it empty. With fewer than two recorded, it makes two along the
    /// swing.
    std::vector<ArcRib> Take(const WaveLaunch& launch);

private:
    std::vector<ArcRib> ribs_;
};

struct ArcFlight {
    float seconds = 0;
    float swingReach = 0;  ///< character heights that it first follows the swing
    float turnedBy = 0;    ///< the share of the flight in which it turns to face ahead
    float growth = 0;      ///< 0.5 ends half as large again
};

class LiftedArc {
public:
    LiftedArc(std::vector<ArcRib> ribs, const WaveLaunch& launch, const ArcFlight& flight);

    void Advance(float dt);

    float Age() const { return age_; }
    bool Flies() const { return age_ < flight_.seconds; }
    /// The share of its way that it has come; it starts fast and slows.
    float Flown() const { return flown_; }
    Vec3 Centre() const { return FxPath(flown_); }
    Vec3 Heading() const;

    int RibCount() const { return Count(ribs_); }
    /// 0 for the oldest rib, 1 for the newest.
    float Along(int rib) const;
    /// Where it is now, with only that share of its depth.
    ArcRib RibAt(int rib, float depth = 1) const;

private:
    Vec3 FxPath(float share) const;

    const ArcFlight flight_;
    std::vector<ArcRib> ribs_;  ///< relative to `c0_`
    Vec3 c0_{0};                ///< the mean of the tips at the release
    Vec3 control_{0};
    Vec3 end_{0};
    Vec3 chordN_{0};  ///< square to its chord, into its hollow
    float age_ = 0;
    float flown_ = 0;
    Quat turn_{};
};

}  // namespace Orvessa::Keepwright
