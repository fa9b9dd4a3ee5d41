// What the phases that enter a war have in common.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// From the town into the war room of that key. A run that gets no room ends.
Steps EnterWar(Autopilot& run, std::string room);
void LeaveWar();
/// Buys a squad of swordsmen, a catapult, riders and spearmen.
Steps BuyOneOfEach();

/// Moves the view there, if there is such a place.
void ViewInWar(std::optional<Vec3> place);
void ZoomInWar(float zoom);
/// "(12.0, 0.0, 40.0)", or nothing.
std::string PlaceText(std::optional<Vec3> place);

}  // namespace Orvessa::Keepwright
