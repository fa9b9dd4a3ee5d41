// The marks that tell where a boss is about to strike, and the strike itself.
#pragma once

#include <cstdint>

namespace Orvessa::Keepwright {

namespace BossWarnings {

// The simulation's callbacks; see `Sim::BattleCallbacks`.
void OnSlam(std::int64_t bossId, float x, float y, float radius, float delay, int phase);
void OnUlt(std::int64_t bossId, float x, float y, float fromX, float fromY, float delay, int phase,
           int index);
void OnCan(std::int64_t unitId, std::int64_t bossId, bool broke);

}  // namespace BossWarnings

}  // namespace Orvessa::Keepwright
