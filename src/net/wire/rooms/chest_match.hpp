// The tail `TAIL_CHEST_MATCH` of a snapshot: how a 3v3 match stands.
#pragma once

#include "net/wire/rooms/layout.hpp"

namespace Orvessa::Keepwright {

struct ChestMatchState {
    enum Phase : std::uint8_t { PREPARING = 0, PLAYING = 1, SWAPPING = 2, OVER = 3 };
    static constexpr std::uint8_t kDraw = 2;
    static constexpr std::uint8_t kUndecided = 255;

    std::uint8_t phase = PREPARING;
    std::uint8_t round = 1;      ///< 1 or 2
    std::uint8_t attackers = 0;  ///< a team
    std::int16_t ticksLeft = 0;  ///< of the phase
    std::uint8_t firstRoundChests = 0;
    std::uint8_t winner = kUndecided;  ///< a team, or a draw

    static auto Fields(auto& state) {
        return std::tie(state.phase, state.round, state.attackers, state.ticksLeft,
                        state.firstRoundChests, state.winner);
    }
};

}  // namespace Orvessa::Keepwright
