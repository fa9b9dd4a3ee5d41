// What a room knows of the sect behind a hero's code.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/math/color.hpp"
#include "sim/rooms/mp_core.hpp"
#include "world3d/impact.hpp"

/// A code is that of a model, "NMK". Its first two letters are the sect's family.
namespace Orvessa::Keepwright {

std::string SectFamily2(std::string_view code);
/// The sect's name, for a hero without one.
std::string_view SectViName(std::string_view code);
WorldImpact::El ElOf(std::string_view code);
Color ElColor(WorldImpact::El element);

/// The skills that a hero shows when the server names none.
std::array<std::string, ZarnMpCore::kSlots> UsualSkills(std::string_view code);

}  // namespace Orvessa::Keepwright
