// Turns what a unit does in the 2D view into the pose and the sounds of its model.
#pragma once

#include <optional>
#include <string_view>

#include "engine/math/vectors.hpp"
#include "figures/troops/troop_poser.hpp"
#include "figures/troops/troop_voice.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

/// Which way a troop faces. Directions are on the screen; the yaw is the model's, in degrees.
class TroopHeading {
public:
    explicit TroopHeading(float yaw) : yaw_(yaw) {}

    float Yaw() const { return yaw_; }

    /// For a while it faces this way, whatever else it wants.
    void Hold(Vec2 direction);

    /// Turns part of the way. In the 3D world the yaw depends on where it stands, `position`.
    void Turn(std::optional<Vec2> wanted, Vec3 position, bool inWorld, float delta);

    /// The yaw that faces a direction; the present one where the 3D world has no answer.
    float YawFor(Vec2 direction, Vec3 position, bool inWorld) const;

private:
    float YawW(Vec2 direction, Vec3 position) const;

    float yaw_;
    Vec2 held_{0.0f};
    float heldUntil_ = 0;
};

/// The pose of a siege vehicle, which has no clips. It rocks as it rolls. When it fires, a shooter
/// recoils, and a ram draws back and thrusts.
class VehicleMotion {
public:
    /// Metres and degrees, relative to where the vehicle stands and faces.
    struct Offset {
        float push = 0;
        float height = 0;
        float pitch = 0;
        float roll = 0;
    };

    static constexpr Offset Wreck() { return {.height = -0.06f, .pitch = 6, .roll = 14}; }

    explicit VehicleMotion(std::string_view kind);

    void Fire() { fireSeconds_ = 0.0f; }
    Offset Advance(const TroopGait& gait, float metresRolled, float delta);
    /// The blow lands within the next `delta` seconds.
    bool IsAboutToStrike(float delta) const;

    void Place(Node& model, const Offset& offset, float yaw) const;

private:
    bool isShooter_;
    float modelYaw_;
    std::optional<float> fireSeconds_;
};

/// Moves and poses a troop's model, frame by frame. It measures how the unit really moves. From the
/// sprite driver it takes only attack requests, and the direction in which to strike.
class TroopMotion {
public:
    /// What a frame brings.
    struct Frame {
        Vec3 position;
        Handle<ZARN_DirSprite> driver;  ///< may be empty
        bool inWorld = false;
        float timeFactor = 1;  ///< slows idling and actions
    };

    /// `worldPerMetre` is the figure's size. The body must outlive it.
    TroopMotion(const std::string& kind, const TroopBody& body, Vec3 position, float worldPerMetre,
                float yaw);

    void Step(const Frame& frame);

    /// It flinches if it stands idle, and may cry out; hits that follow closely are ignored.
    void Hit();
    void Die() { action_.Start(TroopClip::Death); }
    /// Only a vehicle fires. With a direction, it also turns that way.
    void Fire(std::optional<Vec2> direction);
    /// Freezes the model in its idle clip. False without that clip.
    bool ShowIdle(float seconds, float yaw);

    bool IsMoving() const { return gait_.isMoving; }
    bool IsDead() const { return action_.Slot() == TroopClip::Death; }
    const TroopAction& Action() const { return action_; }
    const TroopPoser& Poser() const { return poser_; }
    const TroopHeading& Heading() const { return heading_; }

    // Over the frames in which it moved.
    float speedSum = 0;  ///< metres a second
    int speedSamples = 0;

private:
    /// Gives the step on the screen.
    Vec2 Measure(Vec3 position, float delta);
    bool TakeAttackRequest(Handle<ZARN_DirSprite> driver);
    std::optional<Vec2> WantedDirection(Handle<ZARN_DirSprite> driver, Vec2 step) const;
    void PlaceModel(float delta);
    void Pose(bool inWorld);
    /// In the world, a figure that nobody sees is posed only now and then.
    bool SkipEval() const;

    const TroopBody& body_;
    const TroopAssets& assets_;
    TroopAction action_;
    TroopPoser poser_;
    TroopHeading heading_;
    TroopVoice voice_;
    std::optional<VehicleMotion> vehicle_;

    TroopGait gait_;
    Vec3 lastPosition_;
    float worldPerMetre_;
    int lastRequest_ = 0;
    float lastHit_ = -9;
    int evalTurn_;
    bool skipsUnseen_;
    bool isArcher_;
};

}  // namespace Orvessa::Keepwright
