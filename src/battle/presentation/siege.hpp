// The firing of catapults and ballistas.
#pragma once

#include <map>

#include "base/battle_pieces.hpp"

namespace Orvessa::Keepwright {

/// Their shots are no `UI_Projectile`s: each is timed to land in the frame of its hit.
class ZARN_Siege {
public:
    /// The frame of the attack from which an engine plays when it fires.
    static constexpr int FIRE_FROM_FRAME = 2;

    static bool Is(Data::UnitID kind);
    /// False, and nothing happens, for any other unit.
    static bool OnAttack(Handle<BattleUnit> engine, Vec3 target);

    /// Of the simulation on show, live or replayed; -1 without one.
    static int SimFrame();
    /// The seconds that it gives this unit's shot, in whole frames; -1 when it gives none.
    static float SimFlight(const BattleUnit& engine);

    // Since the program started.
    static int Shots(Data::UnitID kind) { return shotsOf[kind]; }
    static int Impacts(Data::UnitID kind) { return impactsOf[kind]; }
    static inline int shots = 0;
    static inline int impacts = 0;
    static inline std::map<Data::UnitID, int> shotsOf;
    static inline std::map<Data::UnitID, int> impactsOf;
};

}  // namespace Orvessa::Keepwright
