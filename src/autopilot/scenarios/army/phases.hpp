// Training, the siege engines and the academy.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// The game outlives every button of the siege engines' cards.
Steps RunTrainSiege(Autopilot& run);
/// A catapult and a ballista are trained.
Steps TrainSiegeEngines(Autopilot& run);
/// They break the test town's wall and one of its defences.
Steps SiegeBattle(Autopilot& run);
/// Nine kinds are trained; then the army's and the sect's panels.
Steps TrainEveryKind(Autopilot& run);
/// A kind is learned, the academy built, a research started and a quest claimed.
Steps TourTroopLab(Autopilot& run);

inline constexpr PhaseRow kArmyPhases[] = {
    {"train_siege", RunTrainSiege, Verdict::ByPhase},
    {"sg_train", TrainSiegeEngines},
    {"sg_battle", SiegeBattle},
    {"ns_train", TrainEveryKind},
    {"troop_lab", TourTroopLab},
};

}  // namespace Orvessa::Keepwright
