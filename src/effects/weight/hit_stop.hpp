// What gives a heavy blow its weight: the game's clock holds for a moment, and the camera punches
// in.
#pragma once

#include <optional>

#include "engine/math/color.hpp"
#include "engine/math/vectors.hpp"
#include "engine/scene/component.hpp"
#include "engine/scene/handle.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Holds the game's clock for a moment, to give a blow its weight. It never touches a clock that
/// someone else has slowed or paused. Seconds are real ones.
class ZARN_HitStop : public Component {
public:
    /// Nearly freezes the game, then eases back. At most one in 0.6 seconds.
    static void Do(float seconds);
    static void Slow(float seconds, float timeScale);

    static inline int Stops = 0;

private:
    static ZARN_HitStop& Ensure();
    static inline Handle<ZARN_HitStop> I;

    void Update() override;
    void OnDisabled() override;

    std::optional<float> until_;  ///< the end of the freeze
    std::optional<float> slowUntil_;
    float last_ = -9;  ///< when the last freeze began
};

struct PunchIn {
    Vec3 focus{0};
    float zoom = 0;  ///< a share of the view; below 0 pulls back, and 0 takes the option's
    float hold = 0.55f;
    Color flash = kWhite;
    std::optional<Vec3> hero{};  ///< the camera leans on the hero before it pushes on to the focus
};

/// The camera's punch-in on a finishing skill. It only keeps the envelope, in real time; the camera
/// and the grading read it.
class ZARN_CinePunch {
public:
    struct Envelope {
        float weight = 0;  ///< 0 while idle
        Vec3 focus{0};
        float zoom = 0;
    };

    /// The switch of punches and hit-stops alike.
    static constexpr OnWhenOne Flag{"-zarncine"};
    /// Zooms in, flashes the screen and slows the game. Ignored too soon after the last punch.
    static void Punch(const PunchIn& punch);
    static void End();

    static Envelope Weight();
    static float Bars() { return Weight().weight; }
    static Vec3 Focus() { return Weight().focus; }
    /// The strength of the radial blur, 0..1.
    static float Rush();

    static inline int Punches = 0;
    /// Above 0, nothing punches the camera in, jolts it or stops the clock.
    static inline int Mute = 0;
};

/// Raises `ZARN_CinePunch::Mute` while it lives, if that is wanted.
class MutedPunch {
public:
    explicit MutedPunch(bool isMuted) : by_(isMuted ? 1 : 0) { ZARN_CinePunch::Mute += by_; }
    ~MutedPunch() { ZARN_CinePunch::Mute -= by_; }
    MutedPunch(const MutedPunch&) = delete;

private:
    int by_;
};

}  // namespace Orvessa::Keepwright
