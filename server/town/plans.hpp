// Ready-made towns: the one a new player gets, and grown ones for seeds and computer opponents.
#pragma once

#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

inline constexpr int kMidGameHall = 5;
inline constexpr int kLateGameHall = 8;  ///< the first that trains every kind

void LayOutStarterTown(Town& town);

/// Replaces the buildings by all that a hall of this level (1 to 11) allows, at their highest
/// levels, within as many whole rings of wall as it allows. The war layout is the same, and the
/// storages are half full.
void LayOutGrownTown(Town& town, int hallLevel);

/// The largest town that the client must cope with: 250 walls and 60 other buildings, among them a
/// spell factory, which no shop sells.
void LayOutFullTown(Town& town);

}  // namespace Orvessa::Keepwright::Server
