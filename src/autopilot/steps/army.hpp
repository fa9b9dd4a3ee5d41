// Steps on the training screen and the academy's.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_train.hpp"

namespace Orvessa::Keepwright {

// The card of a kind on either screen; empty without one.
Handle<UI_Unit> TrainingCard(Data::UnitID kind);
Handle<UI_ResearchUnit> ResearchCardOf(Data::UnitID kind);

/// The card exists, and its button would take a tap.
bool TakesTaps(Handle<ArmyCard> card);

/// Taps the kind's card on the open training screen. A missing card fails the run.
Steps QueueTroop(Autopilot& run, Data::UnitID kind);

/// By the last sync.
bool HasReady(Data::UnitID kind);
/// Syncs every three seconds, up to `limit`, until one of each kind is ready. Gives the seconds.
StepsOf<int> WaitUntilTrained(std::vector<Data::UnitID> kinds, int limit);

/// Opens the kind's info panel, and saves a picture of it after `pause` seconds.
Steps ShootUnitInfo(Autopilot& run, Data::UnitID kind, float pause, std::string shot);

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
