// What the phases that enter a war have in common.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "net/wire/rooms/modes.hpp"

namespace Orvessa::Keepwright {

/// The key of a room for a test: the mode's, with `name` and a number.
std::string NewTestRoom(const GameMode& mode, std::string_view name);
/// From the town into the war room of that key. A run that gets no room in so many seconds ends.
Steps EnterWar(Autopilot& run, std::string room, float patience = 10);
void LeaveWar();
/// Buys a squad of swordsmen, a catapult, riders and spearmen.
Steps BuyOneOfEach();

/// Moves the view there, if there is such a place.
void ViewInWar(std::optional<Vec3> place);
void ZoomInWar(float zoom);
/// "(12.0, 0.0, 40.0)", or nothing.
std::string PlaceText(std::optional<Vec3> place);

}  // namespace Orvessa::Keepwright
