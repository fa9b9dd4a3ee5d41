// Which cells of the city are taken, which lie within its walls, and where doors should open.
#pragma once

#include <bitset>

#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

/// Toward +x, -x, +y and -y.
inline constexpr Int2 kNeighbourSteps[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

inline Int2 CellAt(Vec2 point) {
    return {FloorToInt(point.x), FloorToInt(point.y)};
}

/// The outward direction of a door's side.
Vec2 OutDir(int side);

/// A flag for each cell of the building grid, and of two more cells all round it.
class CellMask {
public:
    static constexpr int N0 = -2;
    static constexpr int N1 = 47;  ///< the first beyond it
    static constexpr int kSide = N1 - N0;

    static bool Covers(Int2 cell) {
        return cell.x >= N0 && cell.x < N1 && cell.y >= N0 && cell.y < N1;
    }

    /// False beyond the grid.
    bool Has(Int2 cell) const { return Covers(cell) && cells_[IndexOf(cell)]; }
    /// Ignored beyond the grid.
    void Add(Int2 cell);
    int Count() const { return static_cast<int>(cells_.count()); }

private:
    static int IndexOf(Int2 cell) { return (cell.x - N0) * kSide + cell.y - N0; }

    std::bitset<kSide * kSide> cells_;
};

class CityGrid {
public:
    static constexpr Vec2 kMiddle{22, 22};

    /// A site's side with the most room before it.
    struct Yard {
        Vec2 direction;
        Vec2 center;
    };

    void MarkBlocked(const CellRect& foot, int margin = 0);
    /// Something stands there, or it lies beyond the grid.
    bool IsBlocked(Int2 cell) const { return !CellMask::Covers(cell) || Blocked.Has(cell); }

    /// Floods from `CoreCell` up to these cells, gates included.
    void ComputeInside(std::span<const Int2> walls);
    /// True everywhere unless the walls close round the core.
    bool IsInside(Int2 cell) const { return insideAll || inside.Has(cell); }

    /// The free cells that can be walked to from the core.
    CellMask Reach() const;

    /// Unless the player chose a side, the door faces the core and avoids a way out that is shut.
    void SetDoor(Site& site) const;
    /// Puts the site's door on that side.
    static void Door(Site& site, int side);
    Yard OpenSide(const Site& site) const;

    Vec2 CoreCell = kMiddle;  ///< the middle of the buildings

private:
    Int2 StartCell() const;
    int BestDoorSide(Site site) const;

    CellMask Blocked;
    CellMask inside;
    bool insideAll = true;
};

}  // namespace Orvessa::Keepwright
