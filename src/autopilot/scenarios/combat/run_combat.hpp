// The frame of the combat scenarios: into the first stronghold, the scenario, and home again.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "data/army.hpp"

namespace Orvessa::Keepwright {

/// The troops that are deployed behind the hero.
struct Escort {
    int count = 0;
    std::string_view option{};  ///< a launch option that, when given, says how many instead
};

/// Plays the scenario with the hero on the field. When it returns, the battle is given up.
Steps RunCombat(Autopilot& run, Steps (*scenario)(Autopilot&, Data::Unit hero), Escort escort);

// ---- What its start is made of

/// Logs the hero, and films the town and its music if that is asked for.
Steps LeaveHome(Autopilot& run);
/// The hero as the server sent it for the battle, whose skills it logs.
Data::Unit ReportHero(Autopilot& run);
/// Deploys the hero, with the camera on the place.
Steps SendHero(Autopilot& run);

}  // namespace Orvessa::Keepwright
