// Where buildings stand, at home and in the war layout, and what changes them without a builder.
#pragma once

#include <string>

#include "net/wire/town.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

using Layout = LayoutKind;

/// The side of a building's footprint. An upgrade takes its wider ground from the start.
int SideOf(const Town& town, const TownBuilding& building);

/// Whether a square lies on the grid, clear of every building but the one of id `apartFrom`.
bool Fits(const Town& town, Layout layout, Cell cell, int side, std::int64_t apartFrom = 0);

/// Moves a building, or puts it on the war layout for the first time. Obstacles stay where they
/// are.
MoveStatus Move(Town& town, std::int64_t id, Layout layout, Cell cell);

// ---- Walls, gates and doors

/// Walls as a plan of a town writes them down: along the edge of a rectangle. One that is a cell
/// wide is a line.
struct Fence {
    Cell from;
    Cell to;
};
RECORD(Fence, from, to);

std::vector<Cell> CellsOf(const Fence& fence);

/// How many walls a hall of this level allows.
int WallCap(int hallLevel);

// These three give the words for the player.

/// Makes a wall a gate, as far as the hall allows, or a gate a wall.
std::string ToggleGate(Town& town, std::int64_t id);

/// Nothing is paid back.
std::string RemoveWall(Town& town, std::int64_t id, bool confirmed);

std::string TurnDoor(Town& town, std::int64_t id, int doorSide);

}  // namespace Orvessa::Keepwright::Server
