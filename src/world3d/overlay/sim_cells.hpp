#pragma once

#include "engine/math/vectors.hpp"
#include "sim/state/geometry.hpp"

namespace Orvessa::Keepwright {

/// A point of the simulation on the town's grid, which has no border.
inline Vec2 TownCells(Sim::BattleVector2 point) {
    const Sim::BattleVector2 inTown = Sim::WithoutBorder(point);
    return {inTown.x, inTown.y};
}

}  // namespace Orvessa::Keepwright
