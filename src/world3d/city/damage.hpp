// What a battle does to the buildings: it darkens and collapses them, and leaves ruins and rubble.
#pragma once

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// What is left where a wall has fallen.
class WallRubble {
public:
    /// Stakes and stones on each cell that has fallen since the last call; a gate there vanishes.
    /// The stakes take their material from `walls`, which may be empty.
    void Lay(const City& city, Handle<Node> walls);

private:
    void Strew(const City& city, const WallCell& wall) const;

    std::set<Int2, CellOrder> wallRubbled;
    Handle<Node> wallRubbleRoot;
    Ref<Material> rubWoodM;
};

/// Steps each building's fire, darkens those at half health, and collapses the fallen for good.
void ShowDamage(City& city);

}  // namespace Orvessa::Keepwright
