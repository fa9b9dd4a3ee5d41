/*
 * Holds the state of one battle and the calls by which it is set up, fed and queried. Town records
 * first become battle buildings with cells and loot; `Initialize` then takes them over, blocks
 * their cells and lists the targets. Units and spells are queued in lists of their own, while the
 * frame step itself is delegated to `Sim::ExecuteFrame`. The remaining queries read the current
 * state for callers outside the simulation, with fallback values where there is no hero or no such
 * slot.
 */
#include "sim/battle.hpp"

#include <algorithm>
#include <limits>

#include "core/clock.hpp"
#include "data/economy.hpp"
#include "sim/hero/aim.hpp"
#include "sim/paths/routes.hpp"
#include "sim/step/frame.hpp"
#include "sim/step/hero_buildings.hpp"

namespace Orvessa::Keepwright {
namespace {

// The pointer leads into `_units`, so it must not be kept while units may be added or removed.
const Sim::Unit* HeroOf(const Battle& battle) {
    const int index = battle.ZarnHeroIndex();
    return index >= 0 ? &battle._units[index] : nullptr;
}

/// Null without a hero too.
const Data::ZarnHeroSlot* SkillOf(const Sim::Unit* hero, int slot) {
    return hero != nullptr ? Sim::SlotOf(*hero, slot) : nullptr;
}

/// Sums an amount over the town hall and the mine and storage of one resource.
int SumLoot(const Battle& battle, Data::BuildingID mine, Data::BuildingID storage,
            int Sim::Building::* amount) {
    // The sum is kept in 64 bits and clamped at the end, since many large int amounts could
    // overflow an int.
    std::int64_t sum = 0;
    for (const Sim::Building& building : battle._buildings) {
        const Data::BuildingID kind = building.building.id;
        // The town hall counts towards each resource because `SetLoot` gives it loot of all three.
        if (kind == Data::BuildingID::townhall || kind == mine || kind == storage) {
            sum += building.*amount;
        }
    }
    return static_cast<int>(
        Clamp(sum, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

}  // namespace

Battle::Battle() {
    // A provisional time, which `Initialize` replaces with the caller's.
    baseTime = Clock::Steady();
}

Battle::Battle(Sim::Switches ownSwitches) : Battle() {
    switches = std::move(ownSwitches);
    // Tells `Initialize` to leave these switches alone instead of loading those of the process.
    hasOwnSwitches_ = true;
}

// To be called once, before the first frame: `targetable` is appended to and not cleared. The
// terrain and `targetable` refer to buildings by their index, so the order of `_buildings` must
// not change afterwards.
void Battle::Initialize(std::vector<Building> buildings, DateTime time,
                        const Sim::BuildingCallbacks& buildingCallbacks,
                        Sim::ProjectileCallback projectileCallback) {
    if (!hasOwnSwitches_) {
        Data::ZarnElemProfileFromEnv();
        switches = Sim::ProcessSwitches();
        // This must follow the line above, which replaces the whole set of switches, elements
        // included.
        switches.elements = Data::ActiveElements().tuning;
    }
    baseTime = time;
    callbacks.projectileCallback = std::move(projectileCallback);
    terrain.search.KeepTrees(switches.keepSearchTrees);
    terrain.unlimitedSearch.KeepTrees(switches.keepSearchTrees);

    _buildings = std::move(buildings);
    for (int index = 0; index < Count(_buildings); ++index) {
        Building& building = _buildings[index];
        building.callbacks = buildingCallbacks;
        building.Initialize();
        // A master stands on the map without blocking cells in the terrain.
        if (!building.IsZarnMaster()) {
            terrain.Block(building.building, index);
        }
        // Walls block the terrain but are kept out of the list of targets.
        if (!building.IsWall() && IsBuildingCanBeAttacked(building.building.id)) {
            targetable.push_back(index);
        }
    }
}

// The unit waits in `_unitsToAdd`, so `IsAliveUnitsOnGrid` does not count it until it has moved to
// `_units`. Once the battle has ended the call does nothing.
void Battle::AddUnit(Data::Unit unit, int x, int y, Sim::UnitCallbacks unitCallbacks) {
    if (end) {
        return;
    }
    Unit& added = _unitsToAdd.emplace_back();
    added.unit = std::move(unit);
    added.callbacks = std::move(unitCallbacks);
    added.Initialize(Sim::TownCellToBattleCell(x, y));
}

void Battle::AddSpell(Data::Spell spell, int x, int y, Sim::SpellCallbacks spellCallbacks) {
    if (end) {
        return;
    }
    // Without its row a spell has no pulses, and ends in its first frame.
    spell.server = spell.server.value_or(Data::ServerSpell{});
    // Unlike a unit, which is initialized with a cell, a spell is placed by its world position.
    _spellsToAdd.push_back({.spell = spell,
                            .callbacks = std::move(spellCallbacks),
                            .position = GridToWorldPosition(Sim::TownCellToBattleCell(x, y))});
}

// Asks the buildings and not the terrain, so a standing master also keeps units off the cells it
// covers, though it blocks none. A building that no longer stands frees its cells for new units.
bool Battle::CanAddUnit(int x, int y) const {
    const BattleVector2Int cell = Sim::TownCellToBattleCell(x, y);
    return std::ranges::none_of(_buildings, [cell](const Building& building) {
        return building.IsStanding() && Sim::Covers(building, cell);
    });
}

void Battle::ExecuteFrame() {
    Sim::ExecuteFrame(*this);
}

bool Battle::IsAliveUnitsOnGrid() const {
    return std::ranges::any_of(_units, &Unit::IsAlive);
}

// True while something is left to raze, a unit lives and time remains. `percentage` is a fraction
// compared with some slack for rounding: 0.99995 counts as fully razed, 0.999 does not. With
// nothing in `_units` yet the answer is false, even if units are queued.
bool Battle::CanBattleGoOn() const {
    constexpr double kRazedSlack = 0.0001;
    return std::abs(percentage - 1.0) > kRazedSlack && IsAliveUnitsOnGrid() && Time() < duration;
}

// Each line sums one field over the town hall and the two building kinds of that resource. The
// lootable amounts come from the fields that `SetLoot` fills.
Sim::LootedResources Battle::GetlootedResources() const {
    using enum Data::BuildingID;
    return {
        .lootedGold = SumLoot(*this, goldmine, goldstorage, &Building::lootedGold),
        .lootedElixir = SumLoot(*this, elixirmine, elixirstorage, &Building::lootedElixir),
        .lootedDark = SumLoot(*this, darkelixirmine, darkelixirstorage, &Building::lootedDark),
        .lootableGold = SumLoot(*this, goldmine, goldstorage, &Building::lootGoldStorage),
        .lootableElixir = SumLoot(*this, elixirmine, elixirstorage, &Building::lootElixirStorage),
        .lootableDark =
            SumLoot(*this, darkelixirmine, darkelixirstorage, &Building::lootDarkStorage),
    };
}

float Battle::ZarnCooldownLeft(int slot) const {
    return Sim::ZarnCooldownLeft(*this, slot);
}

// The earliest frame among the pending hits, which need not be sorted; -1 when none is pending.
int Battle::ZarnNextHitFrame() const {
    const auto next = std::ranges::min_element(zarnPending, {}, &ZarnPending::hitFrame);
    return next != zarnPending.end() ? next->hitFrame : -1;
}

int Battle::ZarnPeekTarget(int slot) const {
    const Unit* hero = HeroOf(*this);
    const Data::ZarnHeroSlot* skill = SkillOf(hero, slot);
    // Without a hero or a skill in the slot the answer is -1, so callers must check before using
    // it as an index.
    return skill != nullptr ? Sim::ZarnPeekTarget(*this, *hero, *skill) : -1;
}

int Battle::ZarnPeekAllyFor(int slot) const {
    const Unit* hero = HeroOf(*this);
    const Data::ZarnHeroSlot* skill = SkillOf(hero, slot);
    return skill != nullptr ? Sim::ZarnPeekAlly(*this, *hero, *skill, 1.0f) : -1;
}

float Battle::ZarnPeekReach(int building) const {
    const Unit* hero = HeroOf(*this);
    if (hero == nullptr || !InRange(building, _buildings)) {
        // The largest float stands for no answer, so a test for being within some distance fails
        // without a special case.
        return std::numeric_limits<float>::max();
    }
    return Sim::ZarnReachTo(*hero, _buildings[building]);
}

bool Battle::ZarnAutoFlag(int slot) const {
    const Unit* hero = HeroOf(*this);
    // The range check has to come before the indexing, as `slot` comes straight from the caller.
    return hero != nullptr && InRange(slot, hero->zarnAutoOn) && hero->zarnAutoOn[slot];
}

bool Battle::ZarnUltHitPublic(const Building& master, BattleVector2 point) {
    return Sim::ZarnUltHit(master, point);
}

namespace Data {
namespace {

// Fills in what can be looted from one building. The town hall gets all three resources by the
// storage formulas, a storage or mine just its own, and other buildings keep their defaults.
// `hallLevel` is the level chosen for the whole battle, not that of the record.
void SetLoot(Sim::Building& building, int hallLevel) {
    using enum BuildingID;
    const Building& record = building.building;
    const auto gold = static_cast<float>(record.goldStorage);
    const auto elixir = static_cast<float>(record.elixirStorage);
    const auto dark = static_cast<float>(record.darkStorage);
    const bool isHall = record.id == townhall;

    if (isHall || record.id == goldstorage) {
        building.lootGoldStorage = GetStorageGoldAndElixirLoot(hallLevel, gold);
    } else if (record.id == goldmine) {
        building.lootGoldStorage = GetMinesGoldAndElixirLoot(hallLevel, gold);
    }
    if (isHall || record.id == elixirstorage) {
        building.lootElixirStorage = GetStorageGoldAndElixirLoot(hallLevel, elixir);
    } else if (record.id == elixirmine) {
        building.lootElixirStorage = GetMinesGoldAndElixirLoot(hallLevel, elixir);
    }
    if (isHall || record.id == darkelixirstorage) {
        building.lootDarkStorage = GetStorageDarkElixirLoot(hallLevel, dark);
    } else if (record.id == darkelixirmine) {
        building.lootDarkStorage = GetMinesDarkElixirLoot(hallLevel, dark);
    }
}

}  // namespace

// Turns town records into the buildings that a battle starts with. Records without a place are
// left out, so an index in the result may differ from the one in the input.
std::vector<Sim::Building> BuildingsToBattleBuildings(std::vector<Building> buildings,
                                                      BattleType type,
                                                      std::optional<int> hallLevel) {
    const auto hall = std::ranges::find(buildings, BuildingID::townhall, &Building::id);
    // The level is settled before the loop because the loop moves the records away. A given level
    // wins: 9 is used even if the hall is at 5. With neither a level nor a hall it is 1.
    const int lootLevel = hallLevel.value_or(hall != buildings.end() ? hall->level : 1);

    std::vector<Sim::Building> placed;
    for (Building& record : buildings) {
        const int x = type == BattleType::war ? record.warX : record.x;
        const int y = type == BattleType::war ? record.warY : record.y;
        // A negative coordinate means that the building has no place in this layout. One at (10,
        // 4) with `warX` at -1 appears in an ordinary battle but not in a war.
        if (x < 0 || y < 0) {
            continue;
        }
        const Sim::BattleVector2Int cell = Sim::TownCellToBattleCell(x, y);
        // The battle cell overwrites the town position, for war layouts too, so later code can
        // read `x` and `y` without knowing the battle type.
        record.x = cell.x;
        record.y = cell.y;
        Sim::Building& building = placed.emplace_back();
        building.building = std::move(record);
        // Comes after the move, since `SetLoot` reads the record inside the new building.
        SetLoot(building, lootLevel);
    }
    return placed;
}

}  // namespace Data
}  // namespace Orvessa::Keepwright
