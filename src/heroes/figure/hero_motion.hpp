// What a hero does, and how it moves: read by all that follow its body.
#pragma once

#include <optional>

#include "engine/math/vectors.hpp"
#include "heroes/figure/hero_clips.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

/// What a hero's body is busy with, besides standing and walking. Shared by the layers that start,
/// follow and cut actions.
struct HeroAction {
    static constexpr float kNone = -1;

    bool Plays() const { return atkT >= 0; }
    /// A normal attack, or a sect's skill clip, which takes the same slot.
    bool PlaysAttackSlot() const { return Plays() && actIdx == HeroSlot::ATTACK; }
    bool PlaysFixedSkill() const { return Plays() && actIdx > HeroSlot::ATTACK; }
    bool Sk24Active() const { return sk24T >= 0; }

    /// From its beginning, also when one is under way.
    void Start(int slot = HeroSlot::ATTACK) {
        actIdx = slot;
        atkT = 0;
    }
    void Cut() { atkT = kNone; }

    int actIdx = HeroSlot::ATTACK;  ///< `ATTACK` to `SK_C`
    float atkT = kNone;             ///< seconds into the action
    bool contactDone = false;
    float stopT = 0;  ///< what is left of a hit-stop, in which the action stands still
    int skillPhase = 0;

    Vec2 skillFace{0.0f};     ///< on the screen, towards the action's target
    bool sectFaceOn = false;  ///< which holds for the `ATTACK` slot too

    // The charged crescent is laid over all of that.
    float sk24T = kNone;
    float sk24W = 0;
    Vec2 sk24Face{0.0f};
};

/// How a hero's unit moves, measured from frame to frame, and where its model faces.
class HeroMotion {
public:
    static constexpr float STOP_MPS = 0.3f;  ///< no faster than this, a hero has stopped
    static constexpr float RUN_ABOVE_MPS = 2.6f;

    enum class Forced { None, Walk, Run };

    /// `M` is the figure's world units for each metre.
    HeroMotion(Vec3 position, float M, bool isSect);

    // The steps of a frame, in this order.
    void Measure(Vec3 position, Handle<ZARN_DirSprite> driver, float dt);
    void Turn(const HeroAction& action, Handle<ZARN_DirSprite> driver, float dt);
    /// Until this step, `LocoMps` is that of the frame before.
    void Advance(float dt);

    Quat Facing() const { return Euler(0, yaw + faceOffsetDeg_, 0); }
    /// The yaw to which it turns.
    float YawTarget() const { return yawTarget_; }
    bool IsStopped() const { return LocoMps <= STOP_MPS; }
    /// 0..1 through a cycle of that many metres.
    float Phase(float stride) const { return Repeat(walkDist / stride, 1); }

    bool moving = false;
    bool runs = false;
    float LocoMps = 0;   ///< its smoothed speed, in metres a second
    float yaw = 180;     ///< degrees; 180 faces the viewer
    float idleT = 0;     ///< seconds since it was built
    float walkDist = 0;  ///< metres of ground walked and run

    // For callers whose figure has no driver.
    Forced forcedState = Forced::None;
    bool forceYaw = false;
    float forcedYawDeg = 0;

private:
    std::optional<Vec2> Heading(const HeroAction& action, Handle<ZARN_DirSprite> driver) const;

    const float worldPerMetre_;
    const bool isSect_;
    const bool isNative_;
    const float faceOffsetDeg_;
    Vec2 lastPos_;
    Vec2 step_{0.0f};  ///< of this frame, in world units
    float speed_ = 0;  ///< world units a second
    float yawTarget_ = yaw;
};

}  // namespace Orvessa::Keepwright
