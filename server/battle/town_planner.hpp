// Lays out a town as a player might: a walled core with gates and streets, and the farms outside.
#pragma once

#include <optional>

#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// The walls along the edge of a rectangle.
struct Rampart {
    Cell from;
    Cell to;
};
RECORD(Rampart, from, to);

struct TownSketch {
    int hallLevel = 1;
    /// 0 to 1: how many of the defences that the hall allows stand, and how far all is upgraded.
    double maturity = 1.0;
    /// In place of the ramparts that the hall's share of walls would make.
    std::optional<Rampart> rampart;
};
RECORD(TownSketch, hallLevel, maturity, rampart);

/// Replaces the buildings. The same seed gives the same town; the war layout is the home's.
void PlanTown(Town& town, const TownSketch& sketch, std::uint64_t seed);

}  // namespace Orvessa::Keepwright::Server
