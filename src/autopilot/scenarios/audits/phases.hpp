// Tours that show every screen, list what is on it, and press its buttons.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A picture of each of the hero's screens, and of those behind the home screen's buttons.
Steps NsScreens(Autopilot& run);
/// A picture of each screen behind the buttons of a building.
Steps NsScreens2(Autopilot& run);
/// Lists all that is on show at six moments of a short battle.
Steps RunUiProbe(Autopilot& run);
/// How a short battle looks, and how fast it is drawn.
Steps RunVisualSlice(Autopilot& run);
/// The card strips of the strongholds and of the tower, from end to end.
Steps RunCdStrip(Autopilot& run);
/// The names on the ranking and on the battle reports.
Steps RunRankShots(Autopilot& run);
/// Writes down the layout of the home screen's counters.
Steps RunHudDump(Autopilot& run);
/// The sound settings reach the volume buses.
Steps RunAudioSettings(Autopilot& run);
/// How fast the heap grows while the town, or the tower, is on show.
Steps RunGcRate(Autopilot& run);
/// Whether a finger reaches the buttons of the main screens. One that is covered fails the run.
Steps RunUi3Shots(Autopilot& run);
/// Presses every button of one building of each kind, and logs what opens.
Steps RunBldOpen(Autopilot& run);
/// The buildings lead to the screens that the home bar no longer does.
Steps HomeCompact(Autopilot& run);
/// Town, battle and a lost connection, with a line on what the launch profile shows at each stop.
Steps RunProfileFlow(Autopilot& run);
/// Films all of it, from the start scene on, if that is asked for.
void FilmProfileFlow(Autopilot& run);
/// Whether any screen has a button or a text that is cut off, covered, or on top of another.
Steps RunUiSafe(Autopilot& run);
/// Fires are heard as they are seen.
Steps RunFireAudio(Autopilot& run);
/// Nothing burns in a town that nobody attacks.
Steps RunFireIdle(Autopilot& run);

inline constexpr PhaseRow kAuditPhases[] = {
    {"ns_screens", NsScreens},
    {"ns_screens2", NsScreens2},
    {"ui_*", RunUiProbe},
    {"vs_*", RunVisualSlice},
    {"cd_strip", RunCdStrip, Verdict::ByPhase},
    {"rank_shots", RunRankShots, Verdict::ByPhase},
    {"hud_dump", RunHudDump},
    {"audio_settings", RunAudioSettings},
    {"gc_rate", RunGcRate},
    {"ui3_shots", RunUi3Shots},
    {"bld_open", RunBldOpen, Verdict::ByPhase},
    {"home_compact", HomeCompact, Verdict::ByPhase},
    {"pu_flow", RunProfileFlow, Verdict::ByDriver, FilmProfileFlow},
    {"safe_audit", RunUiSafe},
    {"fire_audio", RunFireAudio},
    {"fire_idle", RunFireIdle},
};

}  // namespace Orvessa::Keepwright
