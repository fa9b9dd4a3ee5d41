// Steps that decide which troops guard the town and which march out, and what the hero has by now.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

// Both wait until the server has taken exactly that count. `type` is the name of a `UnitID`.

/// It opens the army's panel.
Steps Garrison(Autopilot& run, std::string type, int count);
Steps SetFormationN(Autopilot& run, std::string type, int count);

// One line each; "-" without a state.

/// Every kind's total, garrison and formation, and the post's level and room.
std::string Army();
/// The sect's level, the hero and its gear, its skills, and the army.
std::string S3();

}  // namespace Orvessa::Keepwright
