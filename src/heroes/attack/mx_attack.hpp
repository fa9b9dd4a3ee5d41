// Keeps the modular hero's swing in step with the simulation.
#pragma once

#include <vector>

#include "engine/scene/node.hpp"
#include "heroes/attack/swing_start.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// The launch options of the modular hero's swing. They matter only with `HeroSwitches::MX_DOWN`.
namespace MxOptions {

/// Damage numbers wait for the blade, and for how many seconds at most.
bool MX_DEFER();
constexpr NumberOption MX_DEFER_MAX{"-zarnmxdefermax", 0.8f};
/// Seconds in which a restarted swing grows out of the pose that it interrupts.
constexpr NumberOption MX_XFADE{"-zarnmxfade", 0.12f};

// At a contact: the target recoils; debris flies; the target flares white, and is not just tinted.
constexpr OnUnlessZero MX_REACT{"-zarnmxreact"};
constexpr OnUnlessZero MX_MAT{"-zarnmxmat"};
constexpr OnUnlessZero MX_WFLASH{"-zarnmxwflash"};
/// Scales chips and sparks.
constexpr NumberOption MX_FXSCALE{"-zarnmxfxscale", 1.8f};
/// The camera's kick, in pixels.
constexpr NumberOption MX_CAMPX{"-zarnmxcampx", 1.5f};

/// The weapon's energy follows the swing. Always true without `MX_DOWN`.
bool MX_ENERGY_OK();
/// The trail's style: 'A' steel, 'B' soft, 'C' both, or '0' for the plain ribbon.
char MX_ACCENT();

}  // namespace MxOptions

/// Lets a swing that starts over grow out of the pose that it interrupts.
class RestartFade {
public:
    /// Remembers the pose of the body from the hips on, without its weapon, marks and effects.
    void MxSnap(Handle<Node> hips);
    /// After the clips have posed the body.
    void MxBlend(float dt);

private:
    struct Bone {
        Handle<Node> node;
        Quat rotation;
        Vec3 position;
    };

    std::vector<Bone> mxBones_;
    float mxBlendT_ = 0;
    float seconds_ = 0;
};

/// The swing starts early enough for the blade to meet the simulated blow. It waits while the
/// hero walks, and is cut when the hero walks on.
class MxAttack {
public:
    explicit MxAttack(HeroRig& rig);

    /// The simulation asks for an attack.
    void MxRequest();
    void MxTick(float dt);
    void MxBlend(float dt) { fade_.MxBlend(dt); }

    bool MxSwinging() const;
    /// Seconds from the start of a swing to its first contact.
    float MxContactT() const;

private:
    void MxStart(std::string_view why);
    void TickWaitingRequest();
    void CutIfMoving(float dt);
    void Predict();

    /// Where its unit stands in the simulation, for the player's hero.
    std::optional<Vec2> MxSimPos() const;
    bool MxPlayerSteering() const;
    std::string MxWhyNoPredict() const;
    /// The held numbers are the player's, whatever a defender's hero does.
    void ReleaseHits(std::string_view why) const;
    void MxEv(std::string_view event) const;

    HeroRig& rig_;
    const bool stopsFirst_;
    StopWait wait_;
    SwingPrediction prediction_;
    RestartFade fade_;
    float mxMoveCut_ = 0;          ///< seconds walked during this swing
    std::optional<Vec2> mxSwPos_;  ///< where it began
    Vec2 mxLastSimPos_{-9999.0f};
    int mxStartFrame_ = -1;
};

}  // namespace Orvessa::Keepwright
