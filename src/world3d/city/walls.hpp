// The town's walls, which are built again whenever a cell of them falls.
#pragma once

#include <optional>

#include "world3d/city/city.hpp"
#include "world3d/city/damage.hpp"

namespace Orvessa::Keepwright {

/// The ways in which a wall runs through a cell: both at a
/// corner or a crossing.
struct WallRun {
    /// Toward the city's walls and gates beside the cell; along x when there are none.
    static WallRun Through(Int2 cell, const CellMask& walls);

    Int2 cell;
    bool alongX = true;
    bool alongY = false;
};

/// The cells of the city's walls and gates, standing or not.
CellMask WallMask(const City& city);

/// The size of a piece of wall, in the units of its parent.
struct PieceSize {
    float length = 1;
    float height = 1;
};

/// A piece of the kit that runs along x, with the middle of its foot at the new node. Empty when
/// the model is missing.
Handle<Node> AddKitPiece(Handle<Node> parent, std::string name, const std::string& asset,
                         PieceSize size);

/// Adds an untinted piece for each way of the run, and gives them. None when the model is missing.
std::vector<Handle<Node>> AddWallPieces(const City& city, Handle<Node> parent, const WallRun& run,
                                        int level);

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
