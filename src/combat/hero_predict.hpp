// Draws the steered hero as far ahead of its simulated place as it walks in one latency, so that
// it answers the joystick at once. Only the figure moves; the battle is not touched.
#pragma once

#include "engine/scene/node.hpp"
#include "launch/option.hpp"
#include "sim/state/unit.hpp"

namespace Orvessa::Keepwright {

namespace Combat {

/// How far ahead of its simulated place the hero is drawn, from frame to frame.
class HeroLead {
public:
    struct Frame {
        float seconds = 0;
        float latency = 0;
        bool steering = false;
        Vec3 velocity{0};     ///< that the player asks for, in the world
        Vec2 simPosition{0};  ///< when it stands still for long, the hero is blocked
    };

    void Advance(const Frame& frame);

    Vec3 lead{0};
    bool blocked = false;

private:
    float holdT_ = 0;   ///< seconds of steering,
    float stillT_ = 0;  ///< and of standing
    Vec2 lastSim_{0};
};

}  // namespace Combat

class ZARN_HeroPredict {
public:
    static constexpr OnUnlessZero On{"-zarnpredict"};
    /// The latency that it hides, in seconds.
    static float Lat();

    /// Every frame, for every figure. True when it has placed this one.
    static bool Drive(Handle<Node> figure);

    static inline int Frames = 0;  ///< in which it has

private:
    static void Report(float gap);

    static inline Combat::HeroLead ahead_;
    static inline float logT_ = 0;
};

}  // namespace Orvessa::Keepwright
