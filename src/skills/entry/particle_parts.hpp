// The skills that are drawn with particle files, and the option that picks them.
#pragma once

#include <string_view>

namespace Orvessa::Keepwright::ZARN_EfkNC {

/// "-zarnefknc" lists the part, or is "all", which leaves out "edge" and "water".
bool On(std::string_view part);
/// One of the six first skills of the sects, with their part on.
bool IsSectSkill1(std::string_view skillId);

}  // namespace Orvessa::Keepwright::ZARN_EfkNC
