/*
 * Carries a building from its record through damage to its fall, and turns falls into stars and
 * trophies. Initialize must run first, since damage works on the health and share it copies. Each
 * hit on a standing building updates its loot; the hit that fells it also raises the shared Score,
 * from which the stars are then judged.
 */
#include "sim/state/building.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "sim/state/battle_state.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

// Recomputed from the total health lost, not added up per hit, so rounding never accumulates: 25
// of 100 health left and 10 lootable gives floor(7.5) = 7.
void UpdateLoot(Building& building) {
    const double lost = 1.0 - static_cast<double>(building.health) / building.building.health;
    const auto loot = [lost](int lootable, int& looted) {
        if (lootable > 0) {
            looted = FloorToInt(lost * lootable);
        }
    };
    loot(building.lootGoldStorage, building.lootedGold);
    loot(building.lootElixirStorage, building.lootedElixir);
    loot(building.lootDarkStorage, building.lootedDark);
}

void AwardStars(const Building& fallen, Score& score) {
    const auto award = [&](bool earned, bool& star) {
        // A star already won is skipped, so its callback is raised once.
        if (earned && !star) {
            star = true;
            Raise(fallen.callbacks.starCallback);
        }
    };
    // The shares of a whole town add up to a hair less than 1.
    constexpr double kSlack = 0.000001;
    const double percent = std::floor(score.percentage * 100.0 + kSlack);
    award(fallen.building.id == Data::BuildingID::townhall, score.townhallDestroyed);
    award(percent >= 50.0, score.fiftyPercentDestroyed);
    award(percent >= 100.0, score.completelyDestroyed);
}

}  // namespace

int Score::GetTrophies() const {
    const int won = stars();
    if (won == 0) {
        return ToInt(-static_cast<double>(loseTrophies));
    }
    if (won == 3) {
        return winTrophies;
    }
    // With two stars, 29 trophies become floor(14.5) * 2 = 28.
    return FloorToInt(static_cast<double>(winTrophies) / won) * won;
}

void Building::Initialize() {
    // Clamped before the centre is worked out from them below.
    for (int* coordinate : {&building.x, &building.y, &building.columns, &building.rows}) {
        *coordinate = HoldCoordinate(*coordinate);
    }
    health = MaxHealth();
    percentage = building.percentage;
    lootedGold = 0;
    lootedElixir = 0;
    lootedDark = 0;
    const BattleVector2 size = BattleVector2::Of(building.columns, building.rows);
    worldCenterPosition = (BattleVector2::Of(building.x, building.y) + size * 0.5f) * kCell;
    zarnHome = worldCenterPosition;
}

void Building::TakeDamage(float damage, BattleState& battle) {
    // A fallen building ignores further hits; otherwise its share would be added to the score
    // again.
    if (!IsStanding()) {
        return;
    }
    health = std::max(health - damage, 0.0f);
    UpdateLoot(*this);
    // Reports the full damage of the hit, even where less health was left.
    Raise(callbacks.damageCallback, building.databaseID, damage);
    if (IsStanding()) {
        return;
    }

    // A hero building blocks no cell: what stands where it falls is another's.
    if (!IsZarnMaster() || !battle.switches.mendedFallsAndHeals) {
        battle.terrain.Free(building);
    }
    if (percentage > 0.0) {
        battle.percentage += percentage;
    }
    Raise(callbacks.destroyCallback, building.databaseID, percentage);
    // Must follow the percentage update, or this fall would not count toward the 50 and 100
    // percent stars.
    AwardStars(*this, battle);
}

}  // namespace Orvessa::Keepwright::Sim
