// What the player's town has and may have, and the texts that say so.
#pragma once

#include <string>

#include "base/home/price.hpp"
#include "data/initialization_data.hpp"
#include "data/kinds.hpp"
#include "engine/scene/handle.hpp"

namespace Orvessa::Keepwright {

class Building;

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

/// Every call reads the last synced record; without one the town is empty. What an upgrade would
/// change is told by `UpgradeSummary`, and shown by `UpgradePreview`.
class ZARN_BaseProgression {
public:
    struct Places {
        int used = 0;      ///< by the troops that are ready
        int training = 0;  ///< for those that are still in training
        int cap = 0;
    };

    /// 0 before the first sync.
    static int TownHallLevel() { return BestLevel(Data::BuildingID::townhall); }
    /// How many buildings of the kind the town has. Those under construction count too.
    static int Count(Data::BuildingID id);
    static int GateCount();
    /// How many of the kind a town hall of that level allows.
    static int Limit(int townHallLevel, Data::BuildingID id);
    /// Whether the town hall allows one more than the town has.
    static bool AllowsMore(Data::BuildingID id);
    /// The army's housing space, in the finished camps.
    static Places Housing();
    /// "Sức chứa đội công 12/40", where 12 is `used`.
    static std::string HousingLine(int used);
    static std::string Name(Data::BuildingID id);
    /// 0 when the town has none of the kind.
    static int BestLevel(Data::BuildingID id);
    /// A finished wall cell, be it a gate or not.
    static bool IsWall(Handle<Building> building);

    /// A summary of the town, for the log of a scenario.
    static std::string HudText();
    /// The text over a selected building.
    static std::string SelectedLabel(Handle<Building> building);
};

using Progress = ZARN_BaseProgression;

}  // namespace Orvessa::Keepwright
