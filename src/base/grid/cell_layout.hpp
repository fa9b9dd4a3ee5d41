// Isometric cells in the XY plane, and blocks of them.
#pragma once

#include "core/numbers.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// From the origin, the x axis of the cells runs up to the right and the y axis up to the left.
struct CellLayout {
    Vec2 cellSize{1.0f, 0.5f};  ///< of a cell's diamond
    Vec3 origin{0.0f};

    /// Whole numbers are the bottom corners of cells.
    Vec3 ToWorld(Vec2 cells) const {
        return origin + Vec3(Vec2(cells.x - cells.y, cells.x + cells.y) * cellSize / 2.0f, 0.0f);
    }

    Int2 ToCell(Vec3 world) const {
        const Vec2 along = Vec2(world - origin) / cellSize;
        return {FloorToInt(along.y + along.x), FloorToInt(along.y - along.x)};
    }
};

/// The cells that a building covers: `columns` along x and `rows` along y.
struct Footprint {
    int x = 0;
    int y = 0;
    int rows = 1;
    int columns = 1;

    bool Contains(Int2 cell) const {
        return cell.x >= x && cell.x < x + columns && cell.y >= y && cell.y < y + rows;
    }

    /// Sharing an edge is no overlap.
    bool Overlaps(const Footprint& other) const {
        return y + rows > other.y && x + columns > other.x && x < other.x + other.columns &&
               y < other.y + other.rows;
    }
};

}  // namespace Orvessa::Keepwright
