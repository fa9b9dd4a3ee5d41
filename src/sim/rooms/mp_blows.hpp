// Whom an attack or a skill of a room can strike.
#pragma once

#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::ZarnMpCore {

/// The shapes of the four skills, by slot.
enum class Shape {
    Around,  ///< everybody near the caster
    Line,    ///< everybody ahead of it
    Target,  ///< one foe within reach
};
constexpr Shape ShapeOf(int slot) {
    return slot == 1 ? Shape::Line : slot == 2 ? Shape::Target : Shape::Around;
}

/// From the start of an attack or a skill to its blow, and what that takes.
constexpr int HitTicksOf(int fired) {
    return Fired::IsSkill(fired) ? SK_HIT_T[Fired::SlotOf(fired)] : ATK_HIT_T;
}
constexpr int DamageOf(int fired) {
    return Fired::IsSkill(fired) ? SK_DMG[Fired::SlotOf(fired)] : ATK_DMG;
}
constexpr float RangeOf(int fired) {
    return Fired::IsSkill(fired) ? SK_R[Fired::SlotOf(fired)] : ATK_RANGE + ATK_SLACK;
}

/// A little less than a skill's reach: the foe may step back before the blow.
constexpr float SafeReachOf(int slot) {
    return ShapeOf(slot) == Shape::Line ? SK_R[slot] * 0.8f : SK_R[slot] - 0.4f;
}

/// Whether a foe is within the reach of what was `fired` at `from`, facing `degrees`.
bool Reaches(int fired, MpPoint from, int degrees, MpPoint foe);

}  // namespace Orvessa::Keepwright::ZarnMpCore
