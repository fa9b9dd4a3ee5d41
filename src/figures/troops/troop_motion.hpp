// Turns what a unit does in the 2D view into the pose and the sounds of its model.
#pragma once

#include "figures/troops/troop_heading.hpp"
#include "figures/troops/troop_voice.hpp"
#include "figures/troops/vehicle_motion.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

/// It measures how the unit really moves. From the sprite driver it takes only attack requests,
/// and the direction in which to strike.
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
