// The stations of the tour "kv_world". Each logs what it sees, and takes pictures.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright::WarTour {

// ---- Armies: tour_armies.cpp

Steps BuyTroops(Autopilot& run);
Steps March(Autopilot& run);
/// Armies are filled and halved, and then all advance.
Steps Organise(Autopilot& run);
Steps WalkGeneral(Autopilot& run);
/// All armies go for the nearest enemy village.
Steps AttackVillage(Autopilot& run);
/// Looks at a fight from ever nearer.
Steps WatchFight(Autopilot& run);

// ---- The world: tour_world.cpp

/// At one of an enemy and one of an ally.
Steps LookAtVillages(Autopilot& run);
Steps LookAtLightHeroes(Autopilot& run);
Steps BurnHall(Autopilot& run);
/// Gives where the stone lands, if anybody threw one.
StepsOf<std::optional<Vec3>> FireEngines(Autopilot& run);
Steps BreakBridge(Autopilot& run);
/// The armies go through a ford; first there is a look at the sea.
Steps Wade(Autopilot& run);
/// After a stone was thrown, it also looks at what is left of that.
Steps Chat(Autopilot& run, bool stoneThrown);

}  // namespace Orvessa::Keepwright::WarTour
