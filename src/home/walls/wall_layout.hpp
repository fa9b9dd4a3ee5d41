// How the cells of a town's walls join up.
#pragma once

#include <cstdint>
#include <optional>
#include <unordered_map>

#include "base/grid/cell_layout.hpp"

namespace Orvessa::Keepwright {

/// The gate cells in a line that one belongs to.
struct GateRun {
    Int2 axis{1, 0};
    int length = 1;
    bool frontIsMin = true;  ///< its low end is the one nearer the viewer
    bool isFront = false;    ///< this cell is the nearer end, which draws the gate

    bool operator==(const GateRun&) const = default;
};

/// What one wall cell has around it.
struct WallJoint {
    static constexpr Int2 kSides[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

    bool Joins(int side) const { return (mask >> side & 1) != 0; }
    bool IsCorner() const { return Joins(0) != Joins(1) && Joins(2) != Joins(3); }
    bool operator==(const WallJoint&) const = default;

    int mask = 0;  ///< a bit for each of `kSides` on which a wall or a gate stands
    std::optional<GateRun> gate{};
};

class WallLayout {
public:
    /// Replaces what the cell had.
    void Add(Int2 cell, bool gate) { isGate_[K(cell)] = gate; }
    bool Has(Int2 cell) const { return isGate_.contains(K(cell)); }

    WallJoint JointAt(Int2 cell, bool gate, const CellLayout& cells) const;

private:
    static std::int64_t K(Int2 cell) { return std::int64_t{100000} * cell.x + cell.y; }
    bool HasGate(Int2 cell) const;
    Int2 GateAxis(Int2 cell) const;
    GateRun RunThrough(Int2 cell, const CellLayout& cells) const;

    std::unordered_map<std::int64_t, bool> isGate_;
};

}  // namespace Orvessa::Keepwright
