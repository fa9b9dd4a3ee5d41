/*
 * Counts and measures the player's town from the last synced record, and turns the results into
 * the texts for the log and for the selected building. The functions outside the class dereference
 * the player directly and need one to exist. The class's methods cope without a player, mostly by
 * reading through `Town()`, which is then empty. Limits come from the data tables by town hall
 * level, so a text such as "2/3" joins a count from the record with a limit from the tables.
 */
#include "base/upgrade/progression.hpp"

#include <algorithm>
#include <span>

#include "base/building/building.hpp"
#include "base/hooks.hpp"
#include "core/unicode.hpp"
#include "data/building_limits.hpp"
#include "data/progression.hpp"
#include "services/language/language.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

std::span<const Data::Building> Town() {
    return Player::instanse ? Player::instanse->data.buildings : std::span<const Data::Building>();
}

/// `beforeGates` parts the walls from the gates.
std::string WallLine(std::string_view beforeGates) {
    // Gates are walls with a tag, so the first number includes them: 40 wall cells of which 4 are
    // gates read as 40 walls and 4 gates.
    const int hall = Progress::TownHallLevel();
    return fmt::format("Tường: {} / {}{}{}/{} ô", Progress::Count(BuildingID::wall),
                       Data::ZarnWallCap(hall), beforeGates, Progress::GateCount(),
                       Data::ZarnGateCells(hall));
}

std::string TowerLine(BuildingID kind) {
    return fmt::format("{} {}/{}", Progress::Name(kind), Progress::Count(kind),
                       Progress::Limit(Progress::TownHallLevel(), kind));
}

std::string WholeArmyLine() {
    const Progress::Places places = Progress::Housing();
    // Troops in training already claim their space: 12 used and 8 in training are shown as 20.
    return Progress::HousingLine(places.used + places.training);
}

/// Nothing, not even the separator, before the hero's state has arrived.
std::string GarrisonAfter(std::string_view separator) {
    const auto& state = ZARN_SliceClient::state;
    return state
               ? fmt::format("{}Trú quân {}/{}", separator, state->garrisonUsed, state->garrisonCap)
               : "";
}

}  // namespace

bool IsMine(BuildingID kind) {
    return kind == BuildingID::goldmine || kind == BuildingID::elixirmine ||
           kind == BuildingID::darkelixirmine;
}

int SyncedCount(BuildingID kind) {
    return static_cast<int>(
        std::ranges::count(Player::instanse->data.buildings, kind, &Data::Building::id));
}

// Unlike `Housing().cap`, this also adds camps at level 0, so the two can differ while a first
// camp is being built.
int CampCapacity() {
    int capacity = 0;
    for (const Data::Building& building : Player::instanse->data.buildings) {
        capacity += building.id == BuildingID::armycamp ? building.capacity : 0;
    }
    return capacity;
}

int BusyBuilders() {
    return static_cast<int>(
        std::ranges::count_if(Player::instanse->data.buildings, &Data::Building::isConstructing));
}

// Differs from `TownHallLevel()`, which takes the highest level and falls back to 0.
int SyncedTownHallLevel() {
    int level = 1;
    for (const Data::Building& record : Player::instanse->data.buildings) {
        if (record.id == BuildingID::townhall) {
            level = record.level;
        }
    }
    return level;
}

Data::ServerBuilding* FirstLevelRow(BuildingID kind) {
    auto& rows = Player::instanse->initializationData.serverBuildings;
    const Data::ServerBuilding* row = Player::instanse->GetServerBuilding(kind, 1);
    // The lookup's result is turned into an index to reach the same row through the non-const
    // table. The subtraction holds only while that result points into this very table.
    return row != nullptr ? &rows[row - rows.data()] : nullptr;
}

int ZARN_BaseProgression::Count(BuildingID id) {
    return Player::instanse ? SyncedCount(id) : 0;
}

int ZARN_BaseProgression::GateCount() {
    return static_cast<int>(std::ranges::count_if(Town(), [](const Data::Building& record) {
        return record.id == BuildingID::wall && record.zarnTag == Data::BuildingTag::kGate;
    }));
}

// A kind without a limits row has limit 0, so `AllowsMore` refuses it.
int ZARN_BaseProgression::Limit(int townHallLevel, BuildingID id) {
    const auto limits = Data::GetBuildingLimits(townHallLevel, id);
    return limits ? limits->count : 0;
}

bool ZARN_BaseProgression::AllowsMore(BuildingID id) {
    return Count(id) < Limit(TownHallLevel(), id);
}

ZARN_BaseProgression::Places ZARN_BaseProgression::Housing() {
    Places places;
    if (!Player::instanse) {
        return places;
    }
    // `ready` picks the sum that a unit goes to, and a negative `hosing` counts as 0 so that it
    // can't lower either.
    for (const Data::Unit& unit : Player::instanse->data.units) {
        (unit.ready ? places.used : places.training) += std::max(unit.hosing, 0);
    }
    for (const Data::Building& record : Town()) {
        // A camp at level 0 houses nobody yet. One that is being upgraded keeps its level and
        // still counts.
        if (record.id == BuildingID::armycamp && record.level > 0) {
            places.cap += record.capacity;
        }
    }
    return places;
}

std::string ZARN_BaseProgression::HousingLine(int used) {
    return fmt::format("Sức chứa đội công {}/{}", used, Housing().cap);
}

std::string ZARN_BaseProgression::Name(BuildingID id) {
    return Language::GetBuildingName(id);
}

// A building at level 0 gives 0 as well, so the result alone doesn't tell whether the town has
// one; `Count` does.
int ZARN_BaseProgression::BestLevel(BuildingID id) {
    int best = 0;
    for (const Data::Building& record : Town()) {
        if (record.id == id) {
            best = std::max(best, record.level);
        }
    }
    return best;
}

bool ZARN_BaseProgression::IsWall(Handle<Building> building) {
    return building && building->id == BuildingID::wall && building->level() > 0;
}

std::string ZARN_BaseProgression::HudText() {
    using enum BuildingID;
    // Covers both a missing player and a record without buildings.
    if (Town().empty()) {
        return "";
    }
    return fmt::format("<b>{} CẤP {}</b>\n", Unicode::ToUpper(Name(townhall)), TownHallLevel()) +
           WallLine("   ·   Cổng: ") +
           fmt::format("\n{} · {} · {}\n", TowerLine(archertower), TowerLine(cannon),
                       TowerLine(mortor)) +
           WholeArmyLine() + GarrisonAfter("   ·   ");
}

std::string ZARN_BaseProgression::SelectedLabel(Handle<Building> building) {
    using enum BuildingID;
    if (!building) {
        return "";
    }
    // The hook's level wins over the building's own, even when it is 0, which then reads as "đang
    // xây".
    const int level = UpgradeHooks::shownLevel(building).value_or(building->level());
    const std::string label = fmt::format("{}  ·  {}", Name(building->id),
                                          level > 0 ? fmt::format("Cấp {}", level) : "đang xây");
    // The counts are those of the player's own town.
    if (!Player::instanse || building->scout) {
        return label;
    }
    switch (building->id) {
        case armycamp:
        case barracks:
            return label + "\n" + WholeArmyLine();
        case wall:
            return label + "\n" + WallLine("  ·  Cổng ");
        case cannon:
        case archertower:
        case mortor:
            return label + "\n" + TowerLine(building->id);
        case donthu:
            // The line break is handed over as the separator, so the label gets no empty second
            // line while the hero's state is missing.
            return label + GarrisonAfter("\n");
        default:
            return label;
    }
}

}  // namespace Orvessa::Keepwright
