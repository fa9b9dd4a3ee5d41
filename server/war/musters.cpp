/*
 * Turns towns and armies into what the simulation of the war starts from. MusterOf does so for a
 * player, from his stored town, troops and garrison; BotMuster plans a town from a seed instead,
 * and BotWar fills both sides with such musters. Both kinds pass through VillageOf, which adds a
 * workshop and drops what does not fight. Men are counted by kind first and then cut into squads.
 * WarLandOf provides the shared map on which it all takes place.
 */
#include "server/war/musters.hpp"

#include <algorithm>
#include <limits>
#include <map>
#include <numeric>
#include <stdexcept>

#include <fmt/format.h>

#include "core/files.hpp"
#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "data/progression.hpp"
#include "server/army/learning.hpp"
#include "server/army/rules.hpp"
#include "server/army/troops.hpp"
#include "server/battle/town_planner.hpp"
#include "server/hero/muster.hpp"
#include "server/town/layout.hpp"
#include "server/town/records.hpp"
#include "server/town/storage.hpp"
#include "sim/war_map/war_field.hpp"
#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;
using Kharu::Recruits;

/// Nothing is sprung in the war, and what is not yet built cannot fight.
bool GoesToWar(const Data::Building& building) {
    // Relies on the order of BuildingID: whatever lies between these two, both included, counts as
    // a trap.
    const bool isTrap = building.id >= BuildingID::boomb && building.id <= BuildingID::skeletontrap;
    return !isTrap && building.id != BuildingID::obstacle && building.level > 0;
}

/// No hall allows the workshop of siege engines, so the war gives each village one.
void AddWorkshop(Town& town) {
    if (town.LevelOf(BuildingID::darkbarracks) > 0) {
        return;
    }
    // Obstacles do not go to war, so their ground is free for the workshop. The town is
    // VillageOf's copy; the player's own keeps them.
    std::erase_if(town.buildings, [](const TownBuilding& building) {
        return building.kind == BuildingID::obstacle;
    });
    // As high as the barracks, but at least 1, because GoesToWar would drop a building of level 0.
    const int level = std::max(town.LevelOf(BuildingID::barracks), 1);
    const int side = WholeAt(KindOf(town.realm, BuildingID::darkbarracks).side, level);
    // The town must have a hall, since what the search finds is used at once.
    const Cell hall =
        std::ranges::find(town.buildings, BuildingID::townhall, &TownBuilding::kind)->home;
    std::optional<Cell> best;
    const auto fromHall = [&](Cell cell) { return std::hypot(cell.x - hall.x, cell.y - hall.y); };
    // The building has to lie within the plot as a whole: on a plot of 10 cells, one of 3 may
    // begin at 0 through 7.
    for (int x = 0; x + side <= WarPlot::kSide; ++x) {
        for (int y = 0; y + side <= WarPlot::kSide; ++y) {
            const Cell cell{x, y};
            // Looks for the free place nearest to the hall. The distance is compared first, so
            // Fits runs just for cells that would be better. On a tie the earlier cell stays,
            // which is the one with the lower x, then the lower y.
            if ((!best || fromHall(cell) < fromHall(*best)) &&
                Fits(town, Layout::Home, cell, side)) {
                best = cell;
            }
        }
    }
    // A village with no room left goes to war without a workshop.
    if (best) {
        town.Add(BuildingID::darkbarracks, level, *best);
    }
}

// Takes the town by value, since the workshop is for the war alone and must not end up in the
// caller's town.
std::vector<Data::Building> VillageOf(Town town) {
    AddWorkshop(town);
    std::vector<Data::Building> village = BuildingRecords(town);
    std::erase_if(village, [](const Data::Building& building) { return !GoesToWar(building); });
    return village;
}

/// In squads of as many men as so many purchases bring.
std::vector<Recruits> InSquads(const std::map<int, int>& menByKind, int mostSquads,
                               int purchases = 1) {
    std::vector<Recruits> squads;
    for (auto [kind, men] : menByKind) {
        const int size = purchases * KvPer(kind);
        // Cuts each kind into full squads and a rest: 25 men at 10 a squad give 10, 10 and 5.
        // Kinds come in ascending order, so when the limit is reached it is the later ones that
        // are left out. KvPer must be above 0, or the men would not run down.
        for (; men > 0 && Count(squads) < mostSquads; men -= size) {
            squads.push_back({.kind = kind, .men = std::min(men, size)});
        }
    }
    return squads;
}

/// The larger the army, the larger its squads: in small ones, its rows would reach across half the
/// land.
std::vector<Recruits> InHandySquads(const std::map<int, int>& menByKind, int mostSquads) {
    constexpr int kHandy = 12;
    // Counts the purchases by cutting without a limit; a started one counts in full. The division
    // rounds up: 12 purchases give squads of 1, and 30 give (30 + 11) / 12 = 3, about 10 squads.
    // Rests of several kinds can add a few more. An army of nobody gives 0, which is harmless as
    // there are no men to divide.
    const int purchases = Count(InSquads(menByKind, std::numeric_limits<int>::max()));
    return InSquads(menByKind, mostSquads, (purchases + kHandy - 1) / kHandy);
}

std::vector<Recruits> GarrisonSquads(Realm& realm, const std::vector<Data::Unit>& garrison) {
    std::map<int, int> men;
    for (const Data::Unit& troop : garrison) {
        // KvKindOf is negative for troops that have no place in the war; these are left out.
        if (const int kind = KvKindOf(troop.id); kind >= 0) {
            ++men[kind];
        }
    }
    return InSquads(men, WarRulesOf(realm).garrison);
}

/// As many as a raid may take, without those who guard the town.
std::vector<Recruits> TrainedSquads(Realm& realm, AccountId account, int carry,
                                    const std::vector<Data::Unit>& garrison) {
    std::map<int, int> men;
    for (const Data::Unit& troop : TroopsOf(realm, account)) {
        // Compared by the id of the single troop, not by its kind, so others of the same kind can
        // still march.
        const bool staysHome = Includes(garrison, troop.databaseID, &Data::Unit::databaseID);
        const int kind = KvKindOf(troop.id);
        // `carry` is what room is left. A troop that is too big is passed over without ending the
        // search: with 5 left, one of 8 stays and a later one of 5 still goes. Troops not yet
        // ready stay too.
        if (troop.ready && !staysHome && kind >= 0 && troop.hosing <= carry) {
            carry -= troop.hosing;
            ++men[kind];
        }
    }
    return InHandySquads(men, WarRulesOf(realm).squads);
}

/// Whom any town can call up, also one whose army has fallen.
std::vector<Recruits> Militia() {
    constexpr int kSwordsman = 0;
    constexpr int kArcher = 1;
    return {{.kind = kSwordsman, .men = KvPer(kSwordsman)},
            {.kind = kArcher, .men = KvPer(kArcher)}};
}

int MenOf(const std::vector<Recruits>& squads) {
    return std::accumulate(squads.begin(), squads.end(), 0,
                           [](int men, const Recruits& squad) { return men + squad.men; });
}

Kharu::Muster BotMuster(Realm& realm, int hallLevel, std::uint64_t seed) {
    constexpr double kMaturity = 0.8;
    // This town exists in memory alone. The same hall level and seed go into the plan, so the seed
    // is what tells one bot from another.
    Town town{{}, realm};
    PlanTown(town, {.hallLevel = hallLevel, .maturity = kMaturity}, seed);
    // One level below what the laboratory allows. It must be read here, because the town is moved
    // into the muster below.
    const int researched = Data::ZarnTroopCapForLab(town.LevelOf(BuildingID::laboratory)) - 1;

    Kharu::Muster muster{.town = VillageOf(std::move(town)),
                         .trained = Militia(),
                         .garrison = Militia(),
                         .gold = WarRulesOf(realm).gold.atStart,
                         .cap = CarryLimit(realm, hallLevel)};
    // All kinds get the same level. A cap of 6 gives 5, while a cap of 1 gives 0 and is raised to
    // 1.
    muster.levels.fill(Clamp(researched, 1, kTopLevel));
    return muster;
}

// `B` holds true where nobody can walk, N cells of z for each ix, so the cell (ix, iz) is at ix *
// N + iz.
ZarnMpGrid GridOf(const WarMap& map) {
    ZarnMpGrid grid;
    grid.N = CeilToInt(map.SizeX / grid.Cell);
    grid.B.resize(static_cast<std::size_t>(grid.N) * grid.N);
    for (int ix = 0; ix < grid.N; ++ix) {
        for (int iz = 0; iz < grid.N; ++iz) {
            const float x = grid.Cell * (static_cast<float>(ix) + 0.5f);
            const float z = grid.Cell * (static_cast<float>(iz) + 0.5f);
            // Cells past the edge of the map are blocked as well, which matters when the land is
            // not square or not a multiple of the cell.
            grid.B[static_cast<std::size_t>(ix) * grid.N + iz] =
                x > map.SizeX || z > map.SizeZ || map.Deep(x, z);
        }
    }
    grid.CX = map.SizeX / 2;
    grid.CZ = map.SizeZ / 2;
    // Each general has a home of its own; these are only where it stands before its first tick.
    for (std::size_t plot = 0; plot < map.Plots.size(); ++plot) {
        // A team has one start here, so the last of its plots is the one that counts.
        grid.SX.at(map.PlotTeam[plot]) = map.Plots[plot].x;
        grid.SZ.at(map.PlotTeam[plot]) = map.Plots[plot].z;
    }
    return grid;
}

/// The numbers of army.json, in metres of the war's land.
Kharu::FiguresTable WarFigures(Realm& realm) {
    const Kharu::Rules& rules = WarRulesOf(realm);
    const Kharu::StrengthRules& strength = rules.strength;
    const auto pace = static_cast<float>(strength.pace);
    const auto slowest = static_cast<float>(strength.slowest);
    const auto reach = static_cast<float>(strength.reach);
    Kharu::FiguresTable figures;
    for (int kind = 0; kind < Kharu::kKinds; ++kind) {
        const Kharu::TroopRules* own = FindById(rules.troops, KV_UNITS[kind].uid);
        // A kind without an entry of its own in the rules keeps the health of its record.
        const auto health = static_cast<float>(own != nullptr ? own->health : 1.0);
        // Level 0 repeats level 1, so that a level can be used as the index without subtracting.
        for (int level = 0; level <= kTopLevel; ++level) {
            const Data::Unit troop = TroopRecord(realm, KV_UNITS[kind].uid, std::max(level, 1));
            figures[kind].push_back(
                {.health = health * static_cast<float>(troop.health),
                 .damage = troop.damage,
                 .reload = troop.attackSpeed,
                 .range = troop.attackRange * WarPlot::kCellOnTheMap * reach,
                 .speed = std::max(troop.moveSpeed * WarPlot::kCellOnTheMap * pace, slowest),
                 .splash = troop.splashRange * WarPlot::kCellOnTheMap});
        }
    }
    return figures;
}

}  // namespace

const Kharu::Rules& WarRulesOf(Realm& realm) {
    return realm.tables.Get<Kharu::Rules>("war");
}

Kharu::Muster MusterOf(Realm& realm, AccountId account) {
    const Town town = LoadTown(realm, account);
    // Read once for two uses: these troops guard the village, and TrainedSquads leaves them out so
    // that nobody fights twice.
    const std::vector<Data::Unit> garrison = GarrisonOf(realm, account);
    const int carry = CarryLimit(realm, town.HallLevel());
    Kharu::Muster muster{.town = VillageOf(town),
                         .trained = TrainedSquads(realm, account, carry, garrison),
                         .garrison = GarrisonSquads(realm, garrison),
                         .gold = WarRulesOf(realm).gold.atStart,
                         .cap = carry};
    // An army smaller than the militia is replaced by it, not added to it. If the militia were 15
    // men, a player with 14 would get the 15.
    if (MenOf(muster.trained) < MenOf(Militia())) {
        muster.trained = Militia();
    }
    for (int kind = 0; kind < Kharu::kKinds; ++kind) {
        // A level below 1 is raised to 1, and none goes past kTopLevel, the last level that
        // WarFigures fills.
        muster.levels[kind] = Clamp(TroopLevel(realm, account, KV_UNITS[kind].uid), 1, kTopLevel);
    }
    return muster;
}

Kharu::Setup BotWar(Realm& realm, const Kharu::Rules& rules, int hallLevel, std::uint64_t seed) {
    // The figures come from the realm's own table, so troops or strengths that differ in `rules`
    // do not show in them.
    Kharu::Setup setup{.rules = rules, .figures = WarFigures(realm)};
    for (int lord = 0; lord < setup.rules.teamSize; ++lord) {
        // Each lord has a seed of his own: from 100, a team of ten uses 100 through 109.
        setup.musters.push_back(
            BotMuster(realm, hallLevel, seed + static_cast<std::uint64_t>(lord)));
    }
    // The other side gets the same musters, so lord i faces his equal at i + teamSize. The copy is
    // needed because a vector must not insert a range of itself.
    const std::vector<Kharu::Muster> otherSide = setup.musters;
    setup.musters.insert(setup.musters.end(), otherSide.begin(), otherSide.end());
    return setup;
}

std::shared_ptr<const WarLand> WarLandOf(Realm& realm) {
    auto& land = realm.State<std::shared_ptr<const WarLand>>();
    // The file is read on the first call; later ones share the land already in the slot. A missing
    // file and an unreadable map both end in the same exception.
    if (!land) {
        const std::filesystem::path file = std::filesystem::path(realm.options.tables) /
                                           fmt::format("kv_map_{}.bytes", kPlayedWarMap);
        const std::optional<Bytes> bytes = Files::Read(file);
        std::optional<WarMap> map = bytes ? ReadWarMap(*bytes) : std::nullopt;
        if (!map) {
            throw std::runtime_error("no war map in " + file.string());
        }
        ZarnMpGrid grid = GridOf(*map);
        // The map is moved here, so the grid had to be derived from it before.
        land = std::make_shared<WarLand>(WarLand{std::move(*map), std::move(grid)});
    }
    return land;
}

}  // namespace Orvessa::Keepwright::Server
