// The frame of the combat scenarios: into the first stronghold, the scenario, and home again.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "data/unit.hpp"

namespace Orvessa::Keepwright {

/// The troops that are deployed behind the hero.
struct Escort {
    int count = 0;
    std::string_view option{};  ///< a launch option that, when given, says how many instead
};

/// Plays the scenario with the hero on the field. When it returns, the battle is given up.
Steps RunCombat(Autopilot& run, Steps (*scenario)(Autopilot&, Data::Unit hero), Escort escort);

}  // namespace Orvessa::Keepwright
