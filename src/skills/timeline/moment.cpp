/*
 * Gathers what a move needs to draw one frame, and carries out what a blow does to its target. The
 * aim is copied when a Moment is built, but the rig is held by reference, so work that runs later
 * has to build a new Moment or carry its own values.
 */
#include "skills/timeline/moment.hpp"

#include "effects/weight/reactions.hpp"
#include "engine/math/random_points.hpp"
#include "figures/hits/sprite_reactions.hpp"
#include "heroes/room_effects/room_effects.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

bool VfxOn() {
    return HeroSwitches::FxMode() != 0;
}

Moment::Moment(const HeroRig& heroRig, const StepClock& clock)
    : StepClock(clock),
      rig(heroRig),
      aim(heroRig.layers.fixedSkills->aim),
      me(heroRig.Position()),
      pieces(heroRig),
      draws(VfxOn()) {}

Vec3 Moment::TargetPoint() const {
    return aim.SkillTargetObj ? aim.SkillTargetObj->Position() : aim.SkillTarget;
}

Vec3 Moment::BladePoint(float share) const {
    const bool hasBlade = rig.marks.mTip || rig.marks.tipT;
    const Vec3 hand = Anchors().HandRoom();
    // With no mark for the tip, any share gives the hand, so callers always get a point.
    return hasBlade ? Lerp(hand, Anchors().TipRoom(), share) : hand;
}

void Moment::DrawInQi(Vec3 roomPoint, const Inflow& flow) const {
    constexpr float kAboveGround = 0.1f;
    for (int i = 0; i < flow.count; ++i) {
        Vec3 from = roomPoint + Normalized(RandomInSphere()) * flow.distance();
        // Directions are drawn from a whole sphere, so some specks would start under the floor;
        // those are raised to 0.1 above it.
        from.y = std::max(from.y, rig.RoomGround().y + kAboveGround);
        rig.layers.roomEffects->EmitQiRoom({.from = from,
                                            .to = roomPoint,
                                            .life = flow.life(),
                                            .size = flow.size(),
                                            .color = flow.color});
    }
}

void React(Handle<Node> target, float amplitude, float seconds) {
    // The flash runs even with the effects off; only the shake below depends on them.
    HitFlash::Run(target);
    if (target && VfxOn()) {
        target->GetOrAdd<Shaker>()->Kick(amplitude, seconds);
    }
}

void Knock(Handle<Node> target, Vec3 direction, float distance, float seconds) {
    HitFlash::Run(target);
    if (target && VfxOn()) {
        target->GetOrAdd<Knocker>()->Go(direction, distance, seconds);
    }
}

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
