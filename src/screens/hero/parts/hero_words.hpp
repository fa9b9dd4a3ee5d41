// The words for weapons, ranges, elements and genders.
#pragma once

#include <string>
#include <string_view>

#include "data/hero_state.hpp"

namespace Orvessa::Keepwright::HeroWords {

/// An unknown key stands for itself, and no key is "—".
std::string WeaponName(std::string_view key);
/// The weapon key of the player's route, or else of the sect.
std::string RouteWeapon(const ZarnState& state);
/// How far the player's sect strikes.
std::string RangeText(const ZarnState& state);
std::string GenderRule(const ZarnSectDef& sect);
/// "—" for no element.
std::string ElemName(int element);

/// Null when the list lacks the player's sect.
const ZarnSectDef* OwnSect(const ZarnState& state);

}  // namespace Orvessa::Keepwright::HeroWords
