// What is left where a building or a wall has fallen.
#pragma once

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// Strews beams over the footprint, unless that is one cell wide.
void Ruins(const City& city, const Live& live, bool burnt);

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

}  // namespace Orvessa::Keepwright
