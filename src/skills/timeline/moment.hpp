// What the presentation of a move is written with.
#pragma once

#include "heroes/attack/fixed_skills.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "services/audio/sfx.hpp"
#include "skills/quads/quad.hpp"
#include "skills/timeline/pieces.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

/// False leaves only the sounds, the numbers and the marks on the scenery.
bool VfxOn();

/// One frame of a move. Its clock is the move's.
struct Moment : Skills::StepClock {
    Moment(const HeroRig& heroRig, const StepClock& clock);

    float Metres(float metres) const { return metres * rig.M; }
    Vec3 Up(float metres) const { return kUp * Metres(metres); }
    Vec3 Ahead(float metres) const { return aim.SkillDir * Metres(metres); }
    /// Where the target stands; where the skill was aimed without one.
    Vec3 TargetPoint() const;
    HeroAnchors Anchors() const { return HeroAnchors(rig); }
    /// In the room, between the hand (0) and the blade's tip (1).
    Vec3 BladePoint(float share) const;

    struct Inflow {
        int count = 1;
        Skills::Roll distance;
        Skills::Roll life;
        Skills::Roll size;
        Color color{};
    };
    /// Specks of qi flow to a point of the room, from all around.
    void DrawInQi(Vec3 roomPoint, const Inflow& flow) const;

    const HeroRig& rig;
    const FixedSkills::Aim aim;
    const Vec3 me;  ///< where the hero stands
    const Pieces pieces;
    const bool draws;
};

// ---- What a blow does to its target; an empty one is passed over

/// The target flashes and shakes. The amplitude is in world units.
void React(Handle<Node> target, float amplitude, float seconds);
void Knock(Handle<Node> target, Vec3 direction, float distance, float seconds);
/// Shows the numbers that were held for this blow.
void Flush();

// ---- The moves: their presentation up to the contact, and from there on

/// One of three, when its figure, its option and its moment are given.
struct Move {
    void (*tick)(const Moment& now, float contact);
    void (*land)(const Moment& now);
};
extern const Move kCut;       ///< a cut with the great sabre
extern const Move kNightCut;  ///< the same by night: it throws a blade of qi
extern const Move kWave;      ///< a crescent of gathered qi
extern const Move kSlam;      ///< into the ground, which cracks up to the target

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
