// The hero's experience over several levels.
#pragma once

#include <cstdint>

#include "data/hero_state.hpp"

namespace Orvessa::Keepwright {

/// What the hero has won since he had `xp` of the `xpNeed` of that level. Each level takes more
/// than the last by the same amount, so those between the first and his own take the mean of the
/// two.
inline std::int64_t XpSince(int level, int xp, int xpNeed, const ZarnState& state) {
    const std::int64_t between = std::int64_t{state.heroLevel} - level - 1;
    const std::int64_t both = std::int64_t{xpNeed} + state.heroXpNeed;
    return xpNeed + between * both / 2 + state.heroXp - xp;
}

}  // namespace Orvessa::Keepwright
