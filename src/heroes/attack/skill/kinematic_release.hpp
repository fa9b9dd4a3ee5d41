// Finds the release of a clip in its motion: it is where the weapon, or a hand, moves fastest.
#pragma once

#include <span>

#include "heroes/figure/hero_clips.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

namespace KinematicRelease {

/// The striking point at one of evenly spaced times, from the start of a clip to its end.
struct Sample {
    float speed = 0;  ///< since the sample before
    float height = 1;
};

/// Times are seconds of the clip.
struct KinEv {
    float len = 0;
    float release = 0;
    float ground = 0;       ///< the lowest point after the peak
    float peak = -1;        ///< metres a second
    float fracRelease = 0;  ///< by the tables
    float rawRelease = 0;   ///< at the peak
    bool blade = false;     ///< measured on the weapon, not on the hands
    bool reliable = false;  ///< the peak is fast enough to be a blow
    int samples = 0;
    float ms = 0;  ///< what it cost
};

KinEv Derive(std::span<const Sample> samples, float length, float fracRelease);

/// Measures the attack or skill in the `ATTACK` slot, once for each model code.
void RndKin(HeroRig& rig);
/// -1 until it has been measured.
float RndKinRelease(std::string_view code, const Clip& clip);

}  // namespace KinematicRelease
}  // namespace Orvessa::Keepwright
