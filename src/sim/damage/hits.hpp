// The two doors through which every hit passes, each with its modifiers in a fixed order.
#pragma once

#include <string>
#include <string_view>

#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {

struct Hit {
    std::string_view source;  ///< what the ledger books it under
    int target = -1;
    float damage = 0.0f;
    int attacker = -1;    ///< a building when a unit is hit, and the other way round; or -1
    bool direct = false;  ///< not splash, damage over time or reflection; only such hits reflect
    bool ranged = false;  ///< a building shot it from afar
};

void ZarnHitUnit(BattleState& battle, const Hit& hit);
void ZarnHitBuilding(BattleState& battle, const Hit& hit);

/// The ledger's names for an attacker: "U:archer", "D:cannon".
std::string ZarnUnitKey(const Data::Unit& unit);
std::string ZarnDefKey(const Data::Building& building);

/// The health that the hero's blows, skills, poisons and reflections have really taken, also from
/// walls. The statistics' `zarnHeroDamage` weighs a blow before traits, elements and criticals.
double HeroDealt(const Statistics& stats);

/// The health that the defending master has lost to everybody; 0 without one.
double LostByMaster(const BattleState& battle);

/// The share of a splash that is felt at a distance from where it lands.
inline float SplashShare(float distance, float splash) {
    return 1.0f - distance / splash * kCell;
}

/// Visits the other standing buildings whose centre is within `cells` of this one's, with their
/// distance.
template <class Visit>
void ForEachBuildingAround(const BattleState& battle, int building, float cells, Visit visit) {
    const BattleVector2 centre = battle._buildings[building].worldCenterPosition;
    for (int index = 0; index < Count(battle._buildings); ++index) {
        const Building& other = battle._buildings[index];
        const float distance = other.worldCenterPosition.DistanceTo(centre);
        if (index != building && other.IsStanding() && distance <= cells * kCell) {
            visit(index, distance);
        }
    }
}

}  // namespace Orvessa::Keepwright::Sim
