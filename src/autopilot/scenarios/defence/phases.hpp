// A town whose owner builds up its defence, and another player who raids it.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A new account joins the first sect.
Steps CreateFighter(Autopilot& run);
/// Manuals are bought, found and learned, gear is worn, and a garrison is posted.
Steps ArmDefender(Autopilot& run);
/// The second skill shows in a battle.
Steps ShowSecondSkill(Autopilot& run);
/// The defender's town is found, and its garrison and its owner fight back.
Steps AttackDefender(Autopilot& run);
/// The replay of that raid shows the look that the defender had then.
Steps ReplayOldLook(Autopilot& run);

/// The town's buildings allow a skill its levels, a garrison its size, and an attack its formation.
Steps GrowWithBuildings(Autopilot& run);
/// The replay of a raid shows the garrison that the defender had then.
Steps ReplayOldGarrison(Autopilot& run);
Steps VerifyDefence(Autopilot& run);
/// Takes the first stronghold again and again.
Steps RepeatBattle(Autopilot& run);

inline constexpr PhaseRow kDefencePhases[] = {
    {"s3_create", CreateFighter},    {"s3_def", ArmDefender},      {"s3_skillb", ShowSecondSkill},
    {"s3_att", AttackDefender},      {"s3_replay", ReplayOldLook}, {"c_def", GrowWithBuildings},
    {"c_replay", ReplayOldGarrison}, {"c_verify", VerifyDefence},  {"c_repro", RepeatBattle},
};

}  // namespace Orvessa::Keepwright
