// The gates of a battlefield on its walk grid. Both ends open and close them alike.
#pragma once

#include "net/wire/battlefield/map.hpp"

namespace Orvessa::Keepwright {

/// Closes every gate of the map, and forgets those of an earlier one. Cells outside the grid are
/// ignored.
void CloseBfGates(ZarnMpGrid& grid, const BfMap& map);

/// The cells that this gate closes: those of its team within a few metres. Empty for anything else.
std::vector<int> CellsOfBfGate(const ZarnMpGrid& grid, const BfMap& map, const BfStructure& gate);

/// While it stands, only its own team may pass.
void SetBfGate(ZarnMpGrid& grid, const std::vector<int>& cells, int team, bool stands);

}  // namespace Orvessa::Keepwright
