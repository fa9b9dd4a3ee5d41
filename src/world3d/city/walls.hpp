// The town's walls, which are built again whenever a cell of them falls.
#pragma once

#include <optional>

#include "world3d/city/ruins.hpp"
#include "world3d/city/wall_piece.hpp"

namespace Orvessa::Keepwright {

class CityWalls {
public:
    /// After the first call it does nothing unless a wall or a gate has fallen.
    void BuildWalls(City& city);

private:
    /// False when the kit lacks a model.
    bool BuildWallsKit(const City& city, std::span<const WallRun> standing) const;
    /// Gives the number of its triangles.
    int BuildPalisade(const City& city, std::span<const WallRun> standing) const;

    Handle<Node> wallGo;
    std::optional<std::vector<bool>> wallSig;  ///< which of `wallCells` stood at the last build
    WallRubble rubble_;
};

}  // namespace Orvessa::Keepwright
