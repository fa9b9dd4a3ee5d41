// The player's own town: its looks, its limits, its army, and the panels of its buildings.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// The looks of the flat town by level and by sect.
Steps RunSpine(Autopilot& run);
/// The whole town, and its middle, at the level that an option names.
Steps RunHomeReset(Autopilot& run);

/// Where the hall would stand after its next upgrade.
Steps ShowFootprint(Autopilot& run);
Steps ShowWallRemoval(Autopilot& run);
/// The last wall that a hall allows, and the room that the next hall gives.
Steps ShowWallCap(Autopilot& run);

/// A list of what every building draws.
Steps ProbeTown(Autopilot& run);
/// Troops fill the camps, and the new ones are spent again.
Steps FillCamps(Autopilot& run);
/// Spends troops until so many are left.
Steps TrimArmy(Autopilot& run);
Steps WatchCiviliansFlee(Autopilot& run);
/// The layout, the cost of a frame, and the build mode.
Steps RecordTown(Autopilot& run);
Steps VerifyTown(Autopilot& run);

Steps SettleNewTown(Autopilot& run);
/// Gates, towers and walls up to what the first hall allows, and its upgrade.
Steps GrowFirstHall(Autopilot& run);
Steps ShowSecondHall(Autopilot& run);
/// The garrison post refuses more than it holds.
Steps ShowThirdHall(Autopilot& run);
/// Which layer of the flat town draws what.
Steps ProbeLayers(Autopilot& run);
Steps VerifyGrowth(Autopilot& run);

Steps TrainOpenV1(Autopilot& run);
Steps TroopGuideV1(Autopilot& run);
Steps UpgPanelV1(Autopilot& run);
Steps RotateGateV1(Autopilot& run);
Steps WallRubbleV1(Autopilot& run);

inline constexpr PhaseRow kHomeBasePhases[] = {
    {"sp_*", RunSpine},
    {"hr_shot", RunHomeReset},
    {"sw_foot", ShowFootprint},
    {"sw_rm", ShowWallRemoval},
    {"sw_ui", ShowWallCap},
    {"sw_*", RunSpine},
    {"hb_probe", ProbeTown},
    {"hb_campfull", FillCamps},
    {"hb_trim", TrimArmy},
    {"hb_flee", WatchCiviliansFlee},
    {"hb_shot", RecordTown},
    {"hb_verify", VerifyTown},
    {"bp_new", SettleNewTown},
    {"bp_th1", GrowFirstHall},
    {"bp_th2", ShowSecondHall},
    {"bp_th3", ShowThirdHall},
    {"bp_probe", ProbeLayers},
    {"bp_verify", VerifyGrowth},
    {"trainopen", TrainOpenV1, Verdict::ByPhase},
    {"troopguide", TroopGuideV1},
    {"upgpanel", UpgPanelV1, Verdict::ByPhase},
    {"rotategate", RotateGateV1, Verdict::ByPhase},
    {"wallrubble", WallRubbleV1, Verdict::ByPhase},
};

}  // namespace Orvessa::Keepwright
