// The options of the charged crescent, and what it and the heal seal write down for the test tools.
#pragma once

#include <string>
#include <string_view>

#include "heroes/blade/trace_log.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "launch/option.hpp"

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

/// The launch options of the charged crescent.
struct CrescentOptions {
    static CrescentOptions Read();
    /// A press during a cast is ignored; without the guard it starts the cast again.
    static constexpr OnUnlessZero SK24GUARD{"-zarnsk24guard"};

    /// That part of the show is on: "charge", "proj", "impact", "react" or "audio".
    bool SkL(std::string_view layer) const;
    bool PROD24() const { return SK24VFX == 3; }
    /// The blade glows from the press on, and flares when the cast is certain.
    bool ChargesAtOnce() const { return SK24T == 2; }

    int SK24VFX = 3;     ///< the wave: 3 the lifted edge, 2 the streak, else the profile's missile
    int SK24T = 1;       ///< the timing of the charge
    float SK24ROLL = 0;  ///< degrees by which the blade turns about itself at the release
    std::string SK24L{};
};

}  // namespace Orvessa::Keepwright
