// What the charged crescent and the heal seal write down for the test tools.
#pragma once

#include "heroes/blade/trace_log.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

/// Counts the charged crescents of all figures.
struct CrescentStats {
    static inline int Sk24Commits = 0;
    static inline int Sk24Releases = 0;
    static inline int Sk24Impacts = 0;
    static inline int Sk24Cancels = 0;
    static inline int Sk24Restarts = 0;
    static inline int Sk24PredictIgnored = 0;
    static inline int Sk26Plays = 0;
    static inline TraceLog Sk24Log;
};

/// Logs an event, after the game time and the skill's.
void Sk24Ev(const HeroRig& rig, std::string_view text);

/// Logs how the blade moves, and how far it stays from the hero's own neck and head.
void Sk24Measure(const HeroRig& rig, Vec3 prevTipRoom, float dt);

/// The frame of a skill's clip at that time, counted from 1.
inline float SkillFrameAt(float time) {
    return time * CoreSequence::kFramesPerSecond + 1;
}

}  // namespace Orvessa::Keepwright
