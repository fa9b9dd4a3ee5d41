// Keeps the modular hero's swing in step with the simulation.
#pragma once

#include <vector>

#include "engine/scene/node.hpp"
#include "heroes/attack/stop_wait.hpp"
#include "heroes/attack/swing_prediction.hpp"

namespace Orvessa::Keepwright {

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

class HeroRig;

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
