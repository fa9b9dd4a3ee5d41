// The skills that the effect lab films, each in a short staged scene.
#pragma once

#include "devtools/effect_lab/lab.hpp"

namespace Orvessa::Keepwright {

/// In the order in which they are filmed.
std::vector<std::string> FilmedSkills();

/// Films one skill, and leaves the stage empty. With `source`, by the older frame sets in place of
/// the profile's effects. False when there is no such skill.
StepsOf<bool> Seq(Lab& lab, std::string skill, bool source);

}  // namespace Orvessa::Keepwright
