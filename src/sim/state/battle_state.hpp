// Everything that a battle is. The steps of the simulation are functions over this.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "core/date_time.hpp"
#include "data/hero_command.hpp"
#include "sim/paths/terrain.hpp"
#include "sim/state/building.hpp"
#include "sim/state/hero_casts.hpp"
#include "sim/state/projectile.hpp"
#include "sim/state/spell.hpp"
#include "sim/state/statistics.hpp"
#include "sim/state/switches.hpp"
#include "sim/state/unit.hpp"

namespace Orvessa::Keepwright::Sim {

/// The length of a frame as the timers see it: a little over 0.05.
inline constexpr double kFrameSeconds = Data::battleFrameRate;

/// The hero's commands and casts on their way through the battle.
struct HeroQueues {
    std::vector<Data::ZarnCmd> zarnCmds;  ///< for the next frame
    std::vector<ZarnPending> zarnPending;
    std::vector<CastAck> zarnAcks;  ///< the battle screen empties it after every frame
    bool zarnAutoEval = false;      ///< an automatic cast is being tried

    std::vector<int> zarnLastHits;  ///< the buildings that the last cast hit, if it was a line
    float zarnLastDmg = 0.0f;       ///< the damage of the last cast
    std::vector<ZarnElemHit> zarnElemHits;  ///< the element feedback empties it
};

/// How much each reflector has sent back in its current second.
struct ReflectionWindows {
    struct Window {
        double zarnReflWinT = 0.0;  ///< battle time at which it opened
        float zarnReflWinV = 0.0f;  ///< reflected since
    };

    std::unordered_map<std::string, Window> byKey;
    bool zarnInReflect = false;  ///< a reflected hit is being applied; they never chain
};

/// Buildings, units and spells are never removed: an index is an identity for the whole battle.
struct BattleState : Score, HeroQueues {
    std::int64_t id = 0;  ///< these four are only carried for the screens
    std::int64_t defender = 0;
    std::int64_t attacker = 0;
    DateTime baseTime;

    int frameCount = 0;
    float duration = Data::battleDuration;
    bool end = false;  ///< the screen sets these three; after the end nothing is deployed
    bool surrender = false;
    int surrenderFrame = 0;

    std::vector<Building> _buildings;
    std::vector<int> targetable;  ///< the buildings that units seek out: no walls, traps or scenery
    std::vector<Unit> _units;
    std::vector<Spell> _spells;
    std::vector<Unit> _unitsToAdd;  ///< they enter with the next frame, last first
    std::vector<Spell> _spellsToAdd;
    std::vector<Projectile> projectiles;
    int projectileCount = 0;  ///< the last id issued
    int unitsDeployed = 0;    ///< housing space

    Terrain terrain;
    ReflectionWindows reflections;
    Switches switches;
    BattleCallbacks callbacks;
    Statistics stats;

    /// Seconds of battle so far.
    float Time() const { return Data::battleFrameRate * static_cast<float>(frameCount); }

    /// The first unit with skill slots, dead or alive; -1 when there is none.
    int ZarnHeroIndex() const {
        for (int index = 0; index < Count(_units); ++index) {
            if (_units[index].ZarnHasSlots()) {
                return index;
            }
        }
        return -1;
    }

    /// Both take any index.
    bool Stands(int building) const {
        return InRange(building, _buildings) && _buildings[building].IsStanding();
    }
    bool Lives(int unit) const { return InRange(unit, _units) && _units[unit].IsAlive(); }

    void RaiseEvent(int kind, int index, float value) const {
        Raise(callbacks.zarnEventCallback, kind, index, value);
    }
};

}  // namespace Orvessa::Keepwright::Sim
