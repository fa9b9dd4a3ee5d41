// Pictures of the troops at work in a raid.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// One close picture of each kind of troop, and one of each hero.
Steps ShootCloseUps(Autopilot& run, std::string tag);
/// A film that follows one kind after the other, of "-zarncapav" frames.
Steps FilmTroops(Autopilot& run, std::string tag, float observedSince);

}  // namespace Orvessa::Keepwright
