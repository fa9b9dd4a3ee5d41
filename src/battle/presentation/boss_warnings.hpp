// The marks that tell where a boss is about to strike, and the strike itself.
#pragma once

#include <cstdint>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

class Building;

namespace BossWarnings {

/// Where the words above him belong, in world units above him, but never behind the clock at the
/// top.
Vec3 PlaceOfCall(const Building& boss, float height);

// The simulation's callbacks; see `Sim::BattleCallbacks`.
void OnSlam(std::int64_t bossId, float x, float y, float radius, float delay, int phase);
void OnUlt(std::int64_t bossId, float x, float y, float fromX, float fromY, float delay, int phase,
           int index);
void OnCan(std::int64_t unitId, std::int64_t bossId, bool broke);

}  // namespace BossWarnings

}  // namespace Orvessa::Keepwright
