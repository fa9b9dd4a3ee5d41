// Where the player looks while his village fights bandits.
#pragma once

#include <optional>
#include <vector>

#include "engine/math/vectors.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright {

/// What the view should centre on: the bandits closest to the hero, and him too when he is near.
/// Without a hero, those closest to what is shown now. Empty when no bandit lives.
std::optional<Vec2> MiddleOfFight(const std::vector<Vec2>& bandits, std::optional<Vec2> hero,
                                  Vec2 shown);

/// Glides after a replayed fight, until the player moves the view himself.
class FightCamera {
public:
    /// Call in every frame while the fight goes on.
    void Follow(const Battle& battle);

private:
    std::optional<Vec2> left_;  ///< where it last left the view
    bool isPlayers_ = false;
};

}  // namespace Orvessa::Keepwright
