// The step of a healer, which goes straight to the nearest hurt ally, over walls and all.
#pragma once

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

inline bool IsHealer(const Unit& unit) {
    return unit.unit.id == Data::UnitID::healer || unit.unit.id == Data::UnitID::ysu;
}

void HandleHealer(BattleState& battle, Unit& healer, double dt);

}  // namespace Orvessa::Keepwright::Sim
