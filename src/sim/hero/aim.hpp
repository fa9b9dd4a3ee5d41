// What the hero's skills would aim at now. Casting, automatic casting and the controls all ask
// here.
#pragma once

#include "data/hero_skill.hpp"
#include "sim/state/battle_state.hpp"
#include "sim/state/building.hpp"

namespace Orvessa::Keepwright::Sim {

/// The hero's skill in a slot; null for any other number.
const Data::ZarnHeroSlot* SlotOf(const Unit& hero, int slot);

/// Whether a target mode is aimed by a direction, and whether by a point on the ground.
constexpr bool IsAimedByDirection(int mode) {
    return mode >= Data::ZarnTarget::DIRECTIONAL && mode <= Data::ZarnTarget::LINE;
}
constexpr bool IsAimedAtGround(int mode) {
    return mode == Data::ZarnTarget::TARGET_GROUND || mode == Data::ZarnTarget::CIRCLE;
}

/// Whether the unit's target stands within `reach`.
bool HasTargetWithin(const BattleState& battle, const Unit& unit, float reach);

/// The nearest standing building within reach, or -1. Walls come last when `preferNonWall` is set.
int ZarnNearest(const BattleState& battle, BattleVector2 point, float maxReach, bool preferNonWall);

/// The hero's own target if the skill reaches it, else the nearest building that it reaches, or -1.
int ZarnPeekTarget(const BattleState& battle, const Unit& hero, const Data::ZarnHeroSlot& skill);

/// The most injured unit in range with less than `below` of its health, the hero included, or -1.
int ZarnPeekAlly(const BattleState& battle, const Unit& hero, const Data::ZarnHeroSlot& skill,
                 float below);

/// Seconds; 0 without a hero or for a slot that it lacks.
float ZarnCooldownLeft(const BattleState& battle, int slot);

/// A straight cast: a strip as long and as wide as its skill says.
struct SkillLine {
    BattleVector2 from;
    BattleVector2 direction;  ///< of length 1

    /// The middle of the building comes as near to the strip as half its own size.
    bool Reaches(const Building& building, const Data::ZarnHeroSlot& skill) const;
};

}  // namespace Orvessa::Keepwright::Sim
