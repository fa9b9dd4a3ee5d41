// Holds the damage numbers of the water palm until it is seen to strike.
#pragma once

#include <string_view>

#include "effects/numbers/held_numbers.hpp"

namespace Orvessa::Keepwright::PalmNumbers {

inline constexpr std::string_view kPalm = "SKILL_NM_96";

/// The hero begins a palm: its numbers wait for the contact.
void PalmStarted();

NumberHolder Holder();

}  // namespace Orvessa::Keepwright::PalmNumbers
