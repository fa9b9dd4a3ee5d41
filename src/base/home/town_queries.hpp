// Small questions about the synced town that the shop and the confirm bar share.
#pragma once

#include "data/initialization_data.hpp"

namespace Orvessa::Keepwright {

bool IsMine(Data::BuildingID kind);

/// How many buildings of the kind the last sync listed.
int SyncedCount(Data::BuildingID kind);

/// The level of the last town hall in the synced list; 1 without one.
int SyncedTownHallLevel();

/// The server's row of a kind at level 1, in the session's own table; null without one.
Data::ServerBuilding* FirstLevelRow(Data::BuildingID kind);

/// Whether the player holds all four costs of the row.
bool CanAfford(const Data::ServerBuilding& row);

/// The one cost that a screen shows for a row: gold, else elixir, else dark elixir, else gems.
struct ShownCost {
    int amount = 0;
    int held = 0;  ///< what the player has of that currency
    std::string_view icon;
    bool inGems = false;

    static ShownCost Of(const Data::ServerBuilding& row);
};

}  // namespace Orvessa::Keepwright
