// Where buildings stand, at home and in the war layout.
#pragma once

#include "net/wire/town.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

using Layout = LayoutKind;

/// The side of a building's footprint. An upgrade takes its wider ground from the start.
int SideOf(const Town& town, const TownBuilding& building);

/// Whether a square lies on the grid, clear of every building but the one of id `apartFrom`.
bool Fits(const Town& town, Layout layout, Cell cell, int side, std::int64_t apartFrom = 0);

/// Also puts a building on the war layout for the first time. Obstacles stay where they are.
MoveStatus Move(Town& town, std::int64_t id, Layout layout, Cell cell);

}  // namespace Orvessa::Keepwright::Server
