// The camera's punch-in on a finishing skill.
#pragma once

#include <optional>

#include "engine/math/color.hpp"
#include "engine/math/vectors.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

struct PunchIn {
    Vec3 focus{0};
    float zoom = 0;  ///< a share of the view; below 0 pulls back, and 0 takes the option's
    float hold = 0.55f;
    Color flash = kWhite;
    std::optional<Vec3> hero{};  ///< the camera leans on the hero before it pushes on to the focus
};

/// It only keeps the envelope, in real time; the camera and the grading read it.
class ZARN_CinePunch {
public:
    struct Envelope {
        float weight = 0;  ///< 0 while idle
        Vec3 focus{0};
        float zoom = 0;
    };

    /// The switch of punches and hit-stops alike.
    static constexpr OnWhenOne Flag{"-zarncine"};
    /// Also flashes the screen and slows the game. Ignored too soon after the last.
    static void Punch(const PunchIn& punch);

    static Envelope Weight();
    static float Bars() { return Weight().weight; }
    static Vec3 Focus() { return Weight().focus; }
    /// The strength of the radial blur, 0..1.
    static float Rush();

    static inline int Punches = 0;
    static inline int Mute = 0;  ///< raised by whoever wants no punches for a while
};

}  // namespace Orvessa::Keepwright
