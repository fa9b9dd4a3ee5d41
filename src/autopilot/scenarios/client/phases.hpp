// Phases that check the client itself: its texts, its layout, its connection and its speed.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// Texts turn English, and all come back to Vietnamese.
Steps LangToggle(Autopilot& run);
/// No two buttons of the home screen overlap.
Steps HudOverlap(Autopilot& run);
/// The game comes back after a restart of the server, and shakes hands again.
Steps RunReconnect(Autopilot& run);
/// Chats with a real mouse and keyboard, and looks into what becomes of Vietnamese letters.
Steps RunChat(Autopilot& run);
/// Logs frame rates and memory, at home and over "-zarnrounds" raids. See docs/performance.md.
Steps Measure(Autopilot& run);
/// Plays every mode in turn, "-zarnrounds" times, and logs which objects pile up.
Steps PlayEveryMode(Autopilot& run);

inline constexpr PhaseRow kClientPhases[] = {
    {"lang_toggle", LangToggle}, {"hud_overlap", HudOverlap}, {"rc_test", RunReconnect},
    {"ch_chat", RunChat},        {"measure", Measure},        {"every_mode", PlayEveryMode},
};

}  // namespace Orvessa::Keepwright
