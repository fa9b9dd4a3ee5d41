// The bodies of a town's guards and masters.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "battle/field/battle_field.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright::DefenderFigures {

/// Every guard loses the tower that it borrowed, and gets a figure.
void DecorateAll(const std::vector<BuildingOnGrid>& buildings);

/// A troop figure that stands taller than the troops, for one who has no 3D hero.
void AttachBoss(Handle<Node> host, Handle<ZARN_DirSprite> driver, std::string_view sect);
/// The kind of troop figure that stands for a master of the sect.
std::string BossKind(std::string_view sect);

}  // namespace Orvessa::Keepwright::DefenderFigures
