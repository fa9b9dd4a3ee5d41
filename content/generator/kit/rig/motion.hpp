// The clip keyer: poses in time.
#pragma once

#include <functional>

#include "content/generator/kit/rig/skeleton.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

inline constexpr float kFrameRate = 24;

/// Seconds at a frame, counted from 1.
constexpr float AtFrame(float frame) {
    return (frame - 1) / kFrameRate;
}

/// What the game must know of a clip.
struct Timing {
    float length = 1;  ///< seconds
    float strike = 0;  ///< when the blow lands or the missile leaves; 0 without one
    float stride = 0;  ///< model units of ground that the whole clip covers
    bool loops = false;
};

struct Motion {
    Timing timing;
    std::function<Pose(float seconds)> at;
};

/// How a key is approached.
enum class Ease { Smooth, Accelerating, Slowing };

struct Key {
    float time = 0;
    Pose pose;
    Ease ease = Ease::Smooth;
};

/// Runs through the keys. A foot that stands elsewhere in the next key steps there.
Motion Keyed(const Timing& timing, std::vector<Key> keys);

/// How a figure holds itself between blows.
struct Stance {
    Pose pose;
    bool shielded = false;  ///< the left hand stays put while the right one strikes
};

/// The three poses of a blow.
struct Move {
    Pose windUp;
    Pose strike;
    Pose follow;
};

/// From the stance through a move and back to it.
Motion Blow(const Stance& stance, const Move& move, const Timing& timing);
/// One motion and then another.
Motion Then(const Motion& first, const Motion& second);

/// Breathing on the spot, in a loop.
Motion Idle(const Stance& stance, float length = 2);
Motion Flinch(const Stance& stance);
/// Reels, falls on its back, and lies still.
Motion Death(const Stance& stance);

/// One leg's part in a gait.
struct Tread {
    float stride = 0;  ///< ground covered by one cycle
    float duty = 0;    ///< the share of the cycle on the ground
    float lift = 0;
};

/// A foot at a phase (0 is touch-down), about its rest place. On the ground it moves back exactly
/// as fast as the figure goes forward.
Foot Step(const Tread& tread, float phase);

/// A stride too long for these legs is walked as two cycles in the one clip.
Motion Walk(const Stance& stance, float stride);
Motion Run(const Stance& stance, float stride);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
