// The life of the 3D town, and the views that show it.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// Films how the people of a stronghold live through a raid.
Steps CityScenario(Autopilot& run);

/// Waits until the home town stands, and logs what stands in it.
Steps OpenHome(Autopilot& run);
/// The whole home town, and its hall.
Steps ShootHome(Autopilot& run);
/// The main kinds of building, a picture for each row of "-zarnw3dlvproof".
Steps ShootLevelProof(Autopilot& run);
/// Films the home town through an alarm.
Steps FilmAlarm(Autopilot& run);
/// Films the home town while the hero walks past its main buildings.
Steps FilmDay(Autopilot& run);

/// Nobody ever walks over a wall.
Steps RunWallWalk(Autopilot& run);
/// Pictures of the town and of people at their pastimes.
Steps RunLifeShots(Autopilot& run);

/// Wild animals come near the town.
Steps RunLifeCheck(Autopilot& run);
/// Films an animal, and measures how its clips move it.
Steps RunAniClose(Autopilot& run);
/// Birds look where they fly.
Steps RunBirdFacing(Autopilot& run);

/// The widest view, pushed to every edge of the town.
Steps RunPanEdge(Autopilot& run);
/// The name tags at four zooms. It logs its own verdict and quits.
Steps ZoomLabelsV1(Autopilot& run);

/// Films the walk of each sect's hero.
Steps HomeWalkV1(Autopilot& run);
/// Sends the hero to a tap, and shows the marks of taps.
Steps ClickFxV1(Autopilot& run);

inline constexpr PhaseRow kTownLifePhases[] = {
    {"co_city", CityScenario},
    {"h3_ab", ShootHome},
    {"h3_lv", ShootLevelProof},
    {"h3_alert", FilmAlarm},
    {"h3_day", FilmDay},
    {"h3_*", OpenHome},
    {"wall_walk", RunWallWalk},
    {"life_shots", RunLifeShots},
    {"life_check", RunLifeCheck},
    {"ani_close", RunAniClose},
    {"bird_facing", RunBirdFacing},
    {"pan_edge", RunPanEdge},
    {"zoomlabels", ZoomLabelsV1, Verdict::ByPhase},
    {"homewalk", HomeWalkV1, Verdict::ByPhase},
    {"clickfx", ClickFxV1, Verdict::ByPhase},
};

}  // namespace Orvessa::Keepwright
