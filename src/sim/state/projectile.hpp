// A shot in flight. It always reaches the target that it was launched at.
#pragma once

#include <string>

#include "sim/state/geometry.hpp"

namespace Orvessa::Keepwright::Sim {

enum class TargetType { unit, building };

struct Projectile {
    int id = 0;
    int target = -1;
    float damage = 0.0f;
    float splash = 0.0f;          ///< of a defence's shot, onto units
    float zarnUnitSplash = 0.0f;  ///< of a unit's shot, onto buildings
    float timer = 0.0f;           ///< seconds to impact
    TargetType type = TargetType::unit;
    bool heal = false;
    std::string zarnSrc;  ///< what the ledger books it under
    int zarnAtk = -1;     ///< the unit that shot it
    int zarnAtkBld = -1;  ///< or the building
    bool follow = true;
    BattleVector2 position;  ///< where it was launched
};

}  // namespace Orvessa::Keepwright::Sim
