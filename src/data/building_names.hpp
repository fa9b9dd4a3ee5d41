#pragma once

#include <string_view>

#include "data/kinds.hpp"

namespace Orvessa::Keepwright::Data {

/// The name, alike in every language, of the laboratory and of the kinds that the hero's game adds
/// to the town; empty for the others.
std::string_view ZarnBuildingName(BuildingID kind);

}  // namespace Orvessa::Keepwright::Data
