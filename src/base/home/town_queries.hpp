// Small questions about the synced town that the shop and the confirm bar share.
#pragma once

#include "base/home/price.hpp"
#include "data/initialization_data.hpp"

namespace Orvessa::Keepwright {

bool IsMine(Data::BuildingID kind);

/// How many buildings of the kind the last sync listed.
int SyncedCount(Data::BuildingID kind);

/// The housing of all army camps.
int CampCapacity();

/// How many buildings are under construction; each keeps one builder busy.
int BusyBuilders();

/// The level of the last town hall in the synced list; 1 without one.
int SyncedTownHallLevel();

/// The server's row of a kind at level 1, in the session's own table; null without one.
Data::ServerBuilding* FirstLevelRow(Data::BuildingID kind);

}  // namespace Orvessa::Keepwright
