/*
 * Turns the stars won into a trophy change, negative when none were won.
 */
#include "sim/state/score.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Sim {

int Score::GetTrophies() const {
    const int won = stars();
    if (won == 0) {
        return ToInt(-static_cast<double>(loseTrophies));
    }
    if (won == 3) {
        return winTrophies;
    }
    // With 25 to win, two stars give 12 * 2 = 24.
    return FloorToInt(static_cast<double>(winTrophies) / won) * won;
}

}  // namespace Orvessa::Keepwright::Sim
