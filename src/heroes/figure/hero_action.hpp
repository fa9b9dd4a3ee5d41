// What a hero's body is busy with, besides standing and walking.
#pragma once

#include "engine/math/vectors.hpp"
#include "heroes/figure/hero_clips.hpp"

namespace Orvessa::Keepwright {

/// Shared by the layers that start, follow and cut actions.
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

}  // namespace Orvessa::Keepwright
