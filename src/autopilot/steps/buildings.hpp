// Steps that build, upgrade and enter the town's buildings as a player would.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "base/building/building.hpp"

namespace Orvessa::Keepwright {

/// The first of its kind on the home grid; empty without one.
Handle<Building> HomeBuilding(Data::BuildingID id);
/// On the home grid; the phase ends as failed without one.
Handle<Building> NeedBuilding(Autopilot& run, Data::BuildingID id);
/// The first wall cell of the home grid that is a gate, or that is none; empty without one.
Handle<Building> FirstWall(bool gate);
/// The highest level among the synced buildings of the kind that are finished; 0 without one.
int DataLevel(Data::BuildingID id);

/// Places, confirms and waits for a new building, unless the town has a finished one of the kind.
Steps BuildBuilding(Autopilot& run, Data::BuildingID id);
/// Upgrades the first of the kind once, and waits until the kind has that level.
Steps UpgradeBuilding(Autopilot& run, Data::BuildingID id, int toLevel);
/// Opens a hero's panel by the function button of the building's options bar.
Steps OpenViaBuilding(Autopilot& run, Data::BuildingID id, std::string panel);

/// Points the camera above the middle of the building by so many world units.
Steps LookAt(Autopilot& run, Handle<Building> building, float zoom, float settle,
             float raise = 0.4f);
/// Ends the selection, and takes the options bar away.
void Deselect(Handle<Building> building);
/// Selects the building, and opens its upgrade panel.
Steps OpenUpgradePanel(Handle<Building> building);

}  // namespace Orvessa::Keepwright
