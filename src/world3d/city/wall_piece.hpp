// One cell of a town's wall, from the kit.
#pragma once

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// The ways in which a wall runs through a cell: both at a corner or a crossing.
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

}  // namespace Orvessa::Keepwright
