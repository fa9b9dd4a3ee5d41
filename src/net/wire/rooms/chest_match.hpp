// The tail `TAIL_CHEST_MATCH` of a snapshot: how a 3v3 match stands.
#pragma once

#include "net/wire/message.hpp"

namespace Orvessa::Keepwright {

struct ChestMatchState {
    enum Phase : std::uint8_t { PREPARING = 0, PLAYING = 1, SWAPPING = 2, OVER = 3 };
    static constexpr std::uint8_t kDraw = 2;
    static constexpr std::uint8_t kUndecided = 255;

    std::uint8_t taPhase = PREPARING;
    std::uint8_t taRound = 1;         ///< 1 or 2
    std::uint8_t taAtt = 0;           ///< the team that attacks
    std::int16_t taLeft = 0;          ///< ticks of the phase
    std::uint8_t taR1 = 0;            ///< chests taken in the first round
    std::uint8_t taWin = kUndecided;  ///< a team, or a draw

    static auto Fields(auto& state) {
        return std::tie(state.taPhase, state.taRound, state.taAtt, state.taLeft, state.taR1,
                        state.taWin);
    }
};

}  // namespace Orvessa::Keepwright
