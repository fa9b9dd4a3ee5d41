/*
 * Places a town's defenders on its map as extra `Building` records, the owner's hero first and
 * then his troops. Each unit becomes either a guard that keeps its post or a roamer that sallies
 * out. The free cells are sorted by nearness to the wanted posts and thinned so that figures do
 * not hide one another, and `StationDefenders` hands them out in that order. `AddDefenders` does
 * this around the town hall and then runs `ShareDestruction` over the enlarged list.
 */
#include "server/hero/defenders.hpp"

#include <algorithm>
#include <cstdlib>
#include <set>
#include <utility>

#include "core/lookup.hpp"
#include "data/constants.hpp"
#include "data/troop_tables.hpp"
#include "server/accounts/account.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/muster.hpp"
#include "server/town/records.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::Building;

/// Beyond the ids of any town's own buildings.
constexpr std::int64_t kFirstDefenderId = 8'000'000'000'000;
/// The frame set in which a defender's skills are drawn.
constexpr std::string_view kSkillSprites = "ORIG_FX_DAO_01";
constexpr std::string_view kGuardFigure = "TEMP_DEFENDER_ARCHER_01";  ///< whoever shoots
constexpr float kSightCells = 6.0f;
constexpr float kLeashCells = 6.0f;
// The line between striking and shooting: a unit shoots only if its range is greater than this. It
// is also the least range a roamer gets.
constexpr float kArmsLength = 1.0f;
constexpr float kArcherReachBonus = 2.0f;

// The common base of all defenders. It sets no move speed; `RoamingRecord` adds that for those who
// leave their post.
Building GuardRecord(const Data::Unit& unit) {
    return {.id = Data::BuildingID::guard,
            .level = unit.level,
            .columns = 1,
            .rows = 1,
            .health = unit.health,
            .damage = unit.damage,
            .speed = unit.attackSpeed,
            .radius = kSightCells,
            .targetType = Data::BuildingTargetType::ground,
            .rangedSpeed = unit.rangedSpeed};
}

// A troop with a definition of its own brings its own figure; the others share two plain ones.
std::string_view FigureOf(Data::UnitID kind) {
    if (const Data::ZarnSiegeDef* definition = Data::ZarnTroopDef(kind)) {
        return definition->visual;
    }
    return kind == Data::UnitID::archer ? "TEMP_TROOP_ARCHER_01" : "TEMP_TROOP_DAO_01";
}

/// Everyone sallies out, but those who shoot only where `shootersLeave`.
Building GarrisonRecord(const Data::Unit& troop, bool shootersLeave) {
    const bool shoots = troop.attackRange > kArmsLength;
    const bool keepsPost = shoots && !shootersLeave;
    Building record =
        keepsPost ? GuardRecord(troop) : RoamingRecord(troop, Data::BuildingTag::kGarrisonMaster);
    record.zarnVisual = keepsPost ? kGuardFigure : FigureOf(troop.id);
    if (keepsPost) {
        // A guard cannot step closer, so he reaches further than the troop itself: a range of 5
        // becomes 7. He may also aim at all targets, not just those on the ground.
        record.radius = troop.attackRange + kArcherReachBonus;
        record.targetType = Data::BuildingTargetType::all;
    }
    return record;
}

// Takes a copy, as it drops the skills that have no id or do not strike. The rest move up: if only
// the third and fourth strike, they become the first and second. The record has room for two, and
// further ones are left out.
void TeachSkills(Building& master, std::vector<Data::ZarnHeroSlot> skills) {
    std::erase_if(skills, [](const Data::ZarnHeroSlot& skill) {
        return skill.skillId.empty() || !Strikes(skill);
    });
    if (!skills.empty()) {
        master.zarnSkillCooldown = skills[0].cooldown;
        // All hits are put into one blow: 3 hits of 1.5 make a multiplier of 4.5.
        master.zarnSkillMult = skills[0].mult * static_cast<float>(skills[0].hitCount);
        master.zarnSkillSplash = skills[0].radius;
        master.zarnSkillFx = kSkillSprites;
        master.zarnSkillName = skills[0].name;
    }
    if (skills.size() > 1) {
        master.zarnSkill2Cooldown = skills[1].cooldown;
        master.zarnSkill2Mult = skills[1].mult * static_cast<float>(skills[1].hitCount);
        master.zarnSkill2Splash = skills[1].radius;
        master.zarnSkill2Fx = kSkillSprites;
        master.zarnSkill2Name = skills[1].name;
    }
}

/// Null where nothing is built.
const Building* BuildingAt(const std::vector<Building>& buildings, Cell cell) {
    return FindWhere(buildings, [cell](const Building& building) {
        // The far edge is not part of the building: at x 10 with 3 columns it covers 10 to 12, and
        // 13 is free.
        return cell.x >= building.x && cell.x < building.x + building.columns &&
               cell.y >= building.y && cell.y < building.y + building.rows;
    });
}

/// The free cells of the grid, nearest to that one first.
std::vector<Cell> CellsAround(Cell centre, const std::vector<Building>& buildings) {
    std::vector<Cell> cells;
    for (int y = 0; y < Data::gridSize; ++y) {
        for (int x = 0; x < Data::gridSize; ++x) {
            if (BuildingAt(buildings, {x, y}) == nullptr) {
                cells.push_back({x, y});
            }
        }
    }
    // Distance is counted in steps along the axes. The stable sort leaves equally near cells in
    // row order, so the same layout gives the same order each time.
    std::ranges::stable_sort(cells, {}, [centre](Cell cell) {
        return std::abs(cell.x - centre.x) + std::abs(cell.y - centre.y);
    });
    return cells;
}

/// Those to which a way leads from the first cell come first.
std::vector<Cell> ReachableFirst(std::vector<Cell> cells) {
    if (cells.empty()) {
        return cells;
    }
    std::set<std::pair<int, int>> unseen;
    for (const Cell cell : cells) {
        unseen.emplace(cell.x, cell.y);
    }
    std::vector<Cell> reached = {cells.front()};
    for (std::size_t next = 0; next < reached.size(); ++next) {
        // The pair has to be a copy: `push_back` below may move the vector's storage while `x` and
        // `y` are still in use.
        const auto [x, y] = reached[next];
        for (const Cell beside : {Cell{x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}}) {
            // Nothing is erased for a built cell, one off the grid or one reached before, so the
            // flood stops there by itself.
            if (unseen.erase({beside.x, beside.y}) > 0) {
                reached.push_back(beside);
            }
        }
    }
    // Stable, so that each of the two groups stays sorted by nearness. Cells that cannot be
    // reached are kept as a last resort.
    std::ranges::stable_partition(
        cells, [&unseen](Cell cell) { return !unseen.contains({cell.x, cell.y}); });
    return cells;
}

/// Whoever stands close behind another seems to stand on its shoulders, so such posts come last.
std::vector<Cell> SpreadOut(const std::vector<Cell>& posts) {
    constexpr int kCellsBehindAHead = 3;
    std::vector<Cell> spread;
    std::vector<Cell> crowded;
    for (const Cell post : posts) {
        // Only cells on the same diagonal cover each other: with (5, 5) taken, (7, 7) is put off,
        // while (8, 8) is far enough away. Only the posts already accepted are compared, not the
        // crowded ones.
        const bool isCovered = std::ranges::any_of(spread, [post](Cell other) {
            return other.x - other.y == post.x - post.y &&
                   std::abs(other.x - post.x) < kCellsBehindAHead;
        });
        (isCovered ? crowded : spread).push_back(post);
    }
    std::ranges::copy(crowded, std::back_inserter(spread));
    return spread;
}

/// Whoever stands close behind a building seems to stand on its roof. Walls are low.
bool HasOpenGroundInFront(const std::vector<Building>& buildings, Cell post) {
    constexpr int kCellsBehindARoof = 3;
    for (int step = 1; step <= kCellsBehindARoof; ++step) {
        // In front means toward smaller x and y. Steps that leave the grid meet no building and
        // count as open.
        const Building* building = BuildingAt(buildings, {post.x - step, post.y - step});
        if (building != nullptr && building->id != Data::BuildingID::wall) {
            return false;
        }
    }
    return true;
}

/// Every other cell stays free, so that no figure stands in another.
bool IsBetween(Cell cell) {
    // Cells with an even sum are kept, as on a chessboard: (4, 4) stays and (4, 5) goes.
    return (cell.x + cell.y) % 2 != 0;
}

/// The cell nearest to the hero's post where a master is well seen comes first, and then those
/// around the troops'.
std::vector<Cell> CellsFor(const Posts& posts, const std::vector<Building>& buildings) {
    std::vector<Cell> cells = CellsAround(posts.troops, buildings);
    // This must come before the thinning: the cells that remain after it touch only at their
    // corners, and the flood would not get past the first.
    if (posts.troopsTogether) {
        cells = ReachableFirst(std::move(cells));
    }
    std::erase_if(cells, IsBetween);
    const std::vector<Cell> aroundHero = CellsAround(posts.hero, buildings);
    const bool isAmongTroops = posts.hero == posts.troops;
    const auto seen = std::ranges::find_if(aroundHero, [&](Cell cell) {
        // Among the troops the hero keeps to the same chessboard pattern. With a post of his own
        // he may take any free cell that is well seen.
        return !(isAmongTroops && IsBetween(cell)) && HasOpenGroundInFront(buildings, cell);
    });
    if (seen != aroundHero.end()) {
        // Taken out before it is put in front, so that no cell is listed twice. It stays first in
        // `SpreadOut`, where nothing has been accepted before it.
        std::erase(cells, *seen);
        cells.insert(cells.begin(), *seen);
    }
    return SpreadOut(cells);
}

/// Nearest to the troops' post first.
std::vector<Cell> CellsAtWalls(const Posts& posts, const std::vector<Building>& buildings) {
    const auto isWall = [&](int x, int y) {
        const Building* building = BuildingAt(buildings, {x, y});
        return building != nullptr && building->id == Data::BuildingID::wall;
    };
    std::vector<Cell> cells = CellsAround(posts.troops, buildings);
    std::erase_if(cells, [&](Cell cell) {
        const auto [x, y] = cell;
        // A post at the walls is a free cell with a wall on at least one of its four sides; a wall
        // at a corner is not enough.
        return IsBetween(cell) ||
               !(isWall(x - 1, y) || isWall(x + 1, y) || isWall(x, y - 1) || isWall(x, y + 1));
    });
    return SpreadOut(cells);
}

}  // namespace

Building RoamingRecord(const Data::Unit& unit, int tag) {
    Building record = GuardRecord(unit);
    record.zarnTag = tag;
    record.zarnMoveSpeed = unit.moveSpeed;
    // A unit with a range of 0.4 still gets 1, enough for the cell beside it.
    record.zarnAttackRange = std::max(kArmsLength, unit.attackRange);
    record.zarnLeash = kLeashCells;
    return record;
}

Building MasterRecord(const Data::Unit& hero, std::string_view routeId) {
    Building master = RoamingRecord(hero, Data::BuildingTag::kDefendingMaster);
    master.zarnVisual = hero.zarnVisual;
    master.zarnSect = hero.zarnSect;
    master.zarnRoute = routeId;
    master.zarnElement = hero.zarnElement;
    master.zarnElemPower = hero.zarnElemPower;
    master.zarnResistElem = hero.zarnResistElem;
    master.zarnResistPct = hero.zarnResistPct;
    master.zarnCritPct = hero.zarnCritPct;
    master.zarnDodgePct = hero.zarnDodgePct;
    TeachSkills(master, hero.zarnSlots);
    return master;
}

Cell HeartOf(const std::vector<Building>& buildings) {
    const auto hall = std::ranges::find(buildings, Data::BuildingID::townhall, &Building::id);
    // Half the size leads to the middle: a hall at x 20 with 4 columns gives 22. A town without a
    // hall uses the middle of the grid.
    return hall == buildings.end() ? Cell{Data::gridSize / 2, Data::gridSize / 2}
                                   : Cell{hall->x + hall->columns / 2, hall->y + hall->rows / 2};
}

void StationDefenders(Realm& realm, AccountId owner, const std::vector<Data::Unit>& troops,
                      const Posts& posts, std::vector<Building>& buildings) {
    std::vector<Building> defenders;
    if (const Hero hero = LoadHero(realm, owner); hero.HasSect()) {
        // The hero goes in first, because the first cell from `CellsFor` was chosen for him.
        defenders.push_back(MasterRecord(UnitOf(hero), hero.routeId));
        defenders.back().zarnOwner = NameOf(realm, owner);
    }
    for (const Data::Unit& troop : troops) {
        defenders.push_back(GarrisonRecord(troop, posts.shootersLeave));
    }
    // Both lists are drawn up before any defender is added, since the added records would count as
    // buildings and take up cells.
    std::vector<Cell> cells = CellsFor(posts, buildings);
    std::vector<Cell> atWalls =
        posts.shootersAtWalls ? CellsAtWalls(posts, buildings) : std::vector<Cell>();
    std::int64_t id = kFirstDefenderId;
    for (Building& defender : defenders) {
        // Whoever does not move goes to the walls while there is room, and afterwards to the
        // common cells.
        const bool staysAtWall = defender.zarnMoveSpeed <= 0.0f && !atWalls.empty();
        const std::vector<Cell>& free = staysAtWall ? atWalls : cells;
        if (free.empty()) {
            // Those without a cell are left out. The posts at the walls are also among `cells`, so
            // once `cells` is empty there is none left at the walls either.
            break;
        }
        // A copy, since the erasing below changes the very list that `free` refers to. The post
        // must leave both lists, or two defenders could get the same cell.
        const Cell post = free.front();
        std::erase(cells, post);
        std::erase(atWalls, post);
        defender.databaseID = id++;
        defender.x = defender.warX = post.x;
        // The place is set for the war layout as well, so the defender stands on the same cell in
        // both.
        defender.y = defender.warY = post.y;
        buildings.push_back(defender);
    }
}

void AddDefenders(Realm& realm, AccountId owner, std::vector<Building>& buildings) {
    const Cell heart = HeartOf(buildings);
    // Hero and troops share the heart as their post, which is how `CellsFor` knows that he stands
    // among them.
    StationDefenders(realm, owner, GarrisonOf(realm, owner),
                     {.hero = heart, .troops = heart, .shootersAtWalls = true}, buildings);
    ShareDestruction(buildings);
}

}  // namespace Orvessa::Keepwright::Server
