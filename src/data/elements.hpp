// The five elements, which overcomes which, and what that does to damage. Battles are replayed
// from their input, so the order of every float operation here is fixed.
#pragma once

#include <array>
#include <string_view>

#include "data/element_profile.hpp"
#include "data/kinds.hpp"

namespace Orvessa::Keepwright::Data {

/// By element id: none, metal, wood, water, fire, earth.
inline constexpr std::array<std::string_view, 6> ZARN_ELEM_NAME = {"",     "Kim", "Mộc",
                                                                   "Thủy", "Hỏa", "Thổ"};
/// By element id: the element that it overcomes.
inline constexpr std::array<int, 6> ZARN_KHAC = {0, 2, 5, 4, 1, 3};

/// 1 when the attacker overcomes the defender, -1 when it is overcome, else 0.
int ZarnElementRelation(int attacker, int defender);

/// The damage factor before any weight.
float ZarnElementMultiplier(int atkElem, float atkPower, int defElem, int defResistElem,
                            float defResistPct,
                            const ElementTuning& tuning = ActiveElements().tuning);

/// The weight of a kind of hit.
float ZarnElemKindW(ZarnHitKind kind, const ElementTuning& tuning = ActiveElements().tuning);

/// The damage factor weighted by the kind of hit and by whether the target is a boss.
float ZarnElementMultiplierW(int atkElem, float atkPower, int defElem, int defResistElem,
                             float defResistPct, ZarnHitKind kind, bool boss,
                             const ElementTuning& tuning = ActiveElements().tuning);

/// The weighted factor with the weapon's element blended in by `ratio`, where that helps.
float ZarnElementMultiplierWW(int atkElem, int weaponElem, float ratio, float atkPower, int defElem,
                              int defResistElem, float defResistPct, ZarnHitKind kind, bool boss,
                              const ElementTuning& tuning = ActiveElements().tuning);

/// Classifies the source tag of some damage, such as "U:dot" or "U:chuongmon:skill_splash".
ZarnHitKind ZarnHitKindOf(std::string_view source);

}  // namespace Orvessa::Keepwright::Data
