// One attack on one town, simulated in fixed steps. See docs/simulation.md.
#pragma once

#include <optional>
#include <vector>

#include "sim/state/battle_state.hpp"
#include "sim/state/building.hpp"

namespace Orvessa::Keepwright {

/// The front of the simulation. Its state is public, for reading: `_units`, `_buildings`,
/// `frameCount`, `percentage`, `stars()`, `stats` and the rest of `Sim::BattleState`.
/// A battle cannot be copied or moved; hold it by pointer.
class Battle : public Sim::BattleState, public Sim::HeroRules {
public:
    using BattleVector2 = Sim::BattleVector2;
    using BattleVector2Int = Sim::BattleVector2Int;
    using Building = Sim::Building;
    using Unit = Sim::Unit;
    using Spell = Sim::Spell;
    using Projectile = Sim::Projectile;
    using Path = Sim::Path;
    using Tile = Sim::Tile;
    using TargetType = Sim::TargetType;
    using ZarnPending = Sim::ZarnPending;
    using ZarnElemHit = Sim::ZarnElemHit;

    /// `Initialize` will copy `Sim::ProcessSwitches()` and the active element tuning.
    Battle();
    /// Touches nothing process-wide, so a server can run many at once.
    explicit Battle(Sim::Switches ownSwitches);

    /// Call once, with buildings in battle cells (see `Data::BuildingsToBattleBuildings`).
    void Initialize(std::vector<Building> buildings, DateTime time = {},
                    const Sim::BuildingCallbacks& buildingCallbacks = {},
                    Sim::ProjectileCallback projectileCallback = {});

    /// These queue for the next frame. `x` and `y` are a town cell, without the border.
    void AddUnit(Data::Unit unit, int x, int y, Sim::UnitCallbacks unitCallbacks = {});
    void AddSpell(Data::Spell spell, int x, int y, Sim::SpellCallbacks spellCallbacks = {});
    void ZarnQueueCmd(const Data::ZarnCmd& command) { zarnCmds.push_back(command); }

    /// False on the footprint of anything that stands.
    bool CanAddUnit(int x, int y) const;
    bool CanAddSpell(int /*x*/, int /*y*/) const { return true; }

    /// Advances by `Data::battleFrameRate`. All callbacks run inside it.
    void ExecuteFrame();

    bool IsAliveUnitsOnGrid() const;
    /// Something still stands, someone still lives, and time is left.
    bool CanBattleGoOn() const;
    Sim::LootedResources GetlootedResources() const;

    // What the combat controls ask. Any slot or index may be given; none changes anything.

    float ZarnCooldownLeft(int slot) const;
    /// The earliest hit frame of the pending casts, or -1.
    int ZarnNextHitFrame() const;
    /// The building that the slot would aim at now, or -1.
    int ZarnPeekTarget(int slot) const;
    /// The unit that the slot would heal now, or -1.
    int ZarnPeekAllyFor(int slot) const;
    /// From the hero to a building, as skills measure it; the largest float when either is missing.
    float ZarnPeekReach(int building) const;
    bool ZarnAutoFlag(int slot) const;
    bool ZarnInAutoCast() const { return zarnAutoEval; }
    /// Whether a point lies where a hero building's strike will land.
    static bool ZarnUltHitPublic(const Building& master, BattleVector2 point);

    static bool IsBuildingCanBeAttacked(Data::BuildingID kind) {
        return Sim::IsBuildingCanBeAttacked(kind);
    }
    static BattleVector2 GridToWorldPosition(BattleVector2Int cell) {
        return Sim::GridToWorldPosition(cell);
    }
    static BattleVector2Int WorldToGridPosition(BattleVector2 position) {
        return Sim::WorldToGridPosition(position);
    }

private:
    bool hasOwnSwitches_ = false;
};

namespace Data {

/// The buildings of a battle, from a town's records. Leaves out what the layout does not place,
/// shifts the rest by the border and works out their loot. A war uses the war layout. Loot goes by
/// `hallLevel`, or else by the first town hall's.
std::vector<Sim::Building> BuildingsToBattleBuildings(std::vector<Building> buildings,
                                                      BattleType type,
                                                      std::optional<int> hallLevel = {});

}  // namespace Data
}  // namespace Orvessa::Keepwright
