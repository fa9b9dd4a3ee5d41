// Dresses a sect's model, which comes with every tier and level of detail showing at once.
#pragma once

#include <optional>
#include <string>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Shows the body and the weapon that the visual asks for (the player's own without one), gives
/// them their materials, and returns a summary. It may be called again with another visual.
std::string SectApply(Handle<Node> model, const std::string& code,
                      const std::optional<std::string>& visual);

}  // namespace Orvessa::Keepwright
