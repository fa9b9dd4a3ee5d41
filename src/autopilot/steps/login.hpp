#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Gets from the start scene into town, with the hero's state. A test device without a sign-in
/// token makes a new account. After a timeout it goes on, and the run has failed.
Steps Login(Autopilot& run);

/// Previews the sect on the open choice, and presses its join button.
void JoinSect(Autopilot& run, const std::string& id);
/// Joins the sect, and waits until the server has it, which the log calls `saved`, and for the
/// town. A failed run ends.
Steps JoinForGood(Autopilot& run, std::string id, std::string saved);
/// Waits for a new account's choice, and joins.
Steps ChooseFirstSect(Autopilot& run, std::string id);

/// The town with the hero's state, and then a pause of that many seconds.
Steps ArriveInTown(Autopilot& run, float pause);

}  // namespace Orvessa::Keepwright
