/*
 * Keeps the gate cells of a walk grid in step with the gates that stand. `CloseBfGates` stamps the
 * whole map first; `CellsOfBfGate` then finds one gate's cells, and `SetBfGate` opens or closes
 * just those.
 */
#include "net/wire/battlefield/gates.hpp"

#include <cmath>

namespace Orvessa::Keepwright {
namespace {

constexpr float kReach = 3.2f;  ///< from the gate's middle to the middle of a cell, each way

bool IsInside(const ZarnMpGrid& grid, int cell) {
    return cell >= 0 && cell < grid.N * grid.N;
}

}  // namespace

void CloseBfGates(ZarnMpGrid& grid, const BfMap& map) {
    grid.Gt.assign(static_cast<std::size_t>(grid.N) * grid.N, 0);
    for (const BfGateCell& gate : map.bfGates) {
        if (IsInside(grid, gate.cell)) {
            grid.Gt[gate.cell] = gate.owner;
        }
    }
}

std::vector<int> CellsOfBfGate(const ZarnMpGrid& grid, const BfMap& map, const BfStructure& gate) {
    std::vector<int> cells;
    if (gate.kind != BfCodes::BB_GATE) {
        return cells;
    }
    // Cells are numbered x * N + z: with N = 10, cell 47 has x 4 and z 7, and its middle along x
    // is 4.5 cells.
    const auto middle = [&](int index) { return grid.Cell * (static_cast<float>(index) + 0.5f); };
    for (const auto& [cell, owner] : map.bfGates) {
        if (IsInside(grid, cell) && owner == gate.team + 1 &&
            std::abs(middle(cell / grid.N) - gate.place.x) < kReach &&
            std::abs(middle(cell % grid.N) - gate.place.z) < kReach) {
            cells.push_back(cell);
        }
    }
    return cells;
}

// `cells` must come from `CellsOfBfGate` for this same grid, since they index `Gt` directly.
void SetBfGate(ZarnMpGrid& grid, const std::vector<int>& cells, int team, bool stands) {
    for (const int cell : cells) {
        grid.Gt[cell] = static_cast<std::uint8_t>(stands ? team + 1 : 0);
    }
}

}  // namespace Orvessa::Keepwright
