/*
 * Turns a chest match state into the two lines a player reads: the timer, and the task for his
 * team. The functions keep nothing between calls. Objective picks its text by phase and by whether
 * the team attacks, with the second round's mark added where it counts.
 */
#include <fmt/format.h>

#include "core/numbers.hpp"
#include "realtime/hud/chest_match_hud.hpp"
#include "realtime/places/camp.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::ChestMatchTexts {
namespace {

// A started second counts as whole, so 0 appears only when no time is left.
int SecondsLeft(const ChestMatchState& state) {
    return CeilToInt(static_cast<float>(state.taLeft) * ZarnMpCore::DT);
}

/// What the second round asks for.
std::string Mark(const ChestMatchState& state, bool attacks) {
    // Only the second round has a count to beat, so others add nothing to the line.
    if (state.taRound != 2) {
        return "";
    }
    return fmt::format(
        fmt::runtime(attacks ? " · VƯỢT {} RƯƠNG ĐỂ THẮNG" : " · GIỮ ĐỊCH ≤ {} RƯƠNG"), state.taR1);
}

// `attacked` speaks of the round just ended; the coming role is the opposite one.
std::string Swap(const ChestMatchState& state, bool attacked) {
    const int taken = state.taR1;
    return attacked ? fmt::format("ĐỔI LƯỢT — TA ĐÃ LẤY {} RƯƠNG · SẮP THỦ", taken)
                    : fmt::format("ĐỔI LƯỢT — ĐỐI THỦ LẤY {} RƯƠNG · SẮP CÔNG: VƯỢT {} ĐỂ THẮNG",
                                  taken, taken);
}

}  // namespace

std::string Timer(const ChestMatchState& state) {
    if (state.taPhase == ChestMatchState::OVER) {
        return "HẾT TRẬN";
    }
    const int seconds = SecondsLeft(state);
    // Seconds are padded to two digits: 125 becomes 2:05.
    return fmt::format("LƯỢT {}/2 · {}:{:02}", state.taRound, seconds / 60, seconds % 60);
}

std::string Objective(const ChestMatchState& state, int team, bool carries) {
    const bool attacks = state.taAtt == team;
    switch (state.taPhase) {
        case ChestMatchState::PREPARING:
            return fmt::format("{} — CHUẨN BỊ {}{}", attacks ? "TA CÔNG" : "TA THỦ",
                               SecondsLeft(state), Mark(state, attacks));
        case ChestMatchState::PLAYING:
            // `carries` matters in this phase only.
            if (carries) {
                return fmt::format("MANG RƯƠNG VỀ {}", kTeamFlags.at(team));
            }
            return (attacks ? "CÔNG: CƯỚP RƯƠNG Ở KHO ĐỊCH"
                            : "THỦ: GIỮ KHO, CHẶN NGƯỜI MANG RƯƠNG") +
                   Mark(state, attacks);
        case ChestMatchState::SWAPPING:
            return Swap(state, attacks);
        default:
            return fmt::format("HẾT TRẬN · TRẬN MỚI SAU {} s", SecondsLeft(state));
    }
}

}  // namespace Orvessa::Keepwright::ChestMatchTexts
