// The bodies of a town's guards and masters.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "battle/field/battle_field.hpp"

namespace Orvessa::Keepwright::DefenderFigures {

/// Every guard loses the tower that it borrowed, and gets a figure.
void DecorateAll(const std::vector<BuildingOnGrid>& buildings);

/// The kind of troop figure that stands for a master of the sect.
std::string BossKind(std::string_view sect);

}  // namespace Orvessa::Keepwright::DefenderFigures
