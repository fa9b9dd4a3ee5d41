// What the phases of the home base have in common.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "base/building/building.hpp"

namespace Orvessa::Keepwright {

/// Waits for the town, and lets it settle for so many game seconds.
Steps ArriveHome(Autopilot& run, float pause = 3);

/// The middle of a young town.
Vec3 BaseCenter();

/// All buildings of the home grid but the walls.
std::vector<Handle<Building>> Houses();

/// "o (20,20) 4x4"
std::string PlaceOf(const Building& building);
/// "kind@x,y" of every house, in the order of the texts.
std::string Layout();
/// The text over the selected building, in one line.
std::string LabelOf(Handle<Building> building);

// ---- The flat town's looks

/// The name of the look that the building wears; "-" without a skin.
std::string LookOf(Handle<Building> building);
/// Forces the looks of a level and a sect, and logs those of the hall and the walls. 0 and "" give
/// back the town's own.
Steps SpineSet(Autopilot& run, int level, std::string sect);

}  // namespace Orvessa::Keepwright
