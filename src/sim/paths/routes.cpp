/*
 * Finds how a unit gets to a building, and which wall it must break when the way is shut.
 * GetPathToBuilding searches from the footprint's corners, weighs a way round against a way
 * through walls, and may return a wall as the route's target while mainTarget keeps the real goal.
 * GetPathToWall starts from a list of candidates that cannot be reached on foot. Both try
 * ZarnJoinWallGroup first, so that units gather at a wall already under attack. ZarnBreachRepath
 * later relies on mainTarget to send a wall breaker on when the blocked tiles have changed.
 */
#include "sim/paths/routes.hpp"

#include <algorithm>
#include <cstdlib>
#include <limits>

namespace Orvessa::Keepwright::Sim {
namespace {

/// Keeps the cheapest of the paths offered; of equal ones, the first.
class BestPath {
public:
    // The strict comparison makes the order of offers matter: a later path of equal cost is
    // dropped.
    void Offer(Path path, float cost) {
        if (cost < cost_) {
            cost_ = cost;
            path_ = std::move(path);
        }
    }

    void Offer(std::optional<Path> path) {
        if (path) {
            // The length must be read before the path is moved away.
            const float length = path->length;
            Offer(std::move(*path), length);
        }
    }

    /// Routes are searched from the building and walked from the unit.
    std::optional<Path> TakeReversed() {
        if (path_) {
            std::ranges::reverse(path_->points);
        }
        // Moves the stored path out, so this may be called only once.
        return std::move(path_);
    }

private:
    std::optional<Path> path_;
    float cost_ = std::numeric_limits<float>::max();
};

// The last covered cell is origin plus size minus 1: x 4 with 3 columns gives corners at 4 and 6.
// A building of one cell yields the same corner four times.
std::array<BattleVector2Int, 4> Corners(const Data::Building& building) {
    const int right = building.x + building.columns - 1;
    const int top = building.y + building.rows - 1;
    return {{{building.x, building.y}, {building.x, top}, {right, building.y}, {right, top}}};
}

// Null also when the first tile of the cell belongs to something other than a standing wall.
const Tile* StandingWallAt(const BattleState& battle, BattleVector2Int cell) {
    const Tile* tile = battle.terrain.FirstTile(cell);
    return tile != nullptr && battle._buildings[tile->index].IsStandingWall() ? tile : nullptr;
}

/// Lists the walls on the path in its `blocks`, and gives the detour that they are worth.
float WeighWalls(const BattleState& battle, Path& path) {
    constexpr float kWallCost = Data::battleTilesWorthOfOneWall * kCell;
    float cost = 0.0f;
    for (const BattleVector2Int point : path.points) {
        if (const Tile* tile = StandingWallAt(battle, point)) {
            const Building& wall = battle._buildings[tile->index];
            // A wall whose record has health below 1 weighs as a full one, and the division is
            // skipped. Otherwise the weight follows the health left, so two walls at half health
            // cost as much as one intact wall.
            const float left = wall.building.health < 1 ? 1.0f : wall.health / wall.MaxHealth();
            path.blocks.push_back(*tile);
            cost += kWallCost * std::min(1.0f, left);
        }
    }
    return cost;
}

std::optional<Path> PathOverEverything(Terrain& terrain, const Data::Building& building,
                                       BattleVector2Int from) {
    BestPath best;
    for (const BattleVector2Int corner : Corners(building)) {
        // The town's size, not the battle's: the last two columns and rows of a town are left out.
        if (corner.x < Data::gridSize && corner.y < Data::gridSize) {
            best.Offer(Path::Create(terrain.unlimitedSearch, corner, from));
        }
    }
    return best.TakeReversed();
}

std::optional<Path> PathOnFoot(BattleState& battle, const Data::Building& building,
                               BattleVector2Int from) {
    BestPath best;
    for (const BattleVector2Int corner : Corners(building)) {
        // Offered before the route through walls, so from the same corner the way round wins a
        // tie.
        best.Offer(Path::Create(battle.terrain.search, corner, from));
        if (auto straight = Path::Create(battle.terrain.unlimitedSearch, corner, from)) {
            // The walls only raise the cost used for comparing; the path's own length stays the
            // distance walked.
            const float cost = WeighWalls(battle, *straight) + straight->length;
            best.Offer(std::move(*straight), cost);
        }
    }
    return best.TakeReversed();
}

/// Leaves `length` as it is.
void EndBefore(Path& path, BattleVector2Int cell) {
    path.points.erase(std::ranges::find(path.points, cell), path.points.end());
}

// Expects points in walking order from the unit, since it stops at the first standing wall. The
// route ends on the cell before that wall, and is empty if the wall is on the first cell.
std::optional<Route> RouteToFirstWall(BattleState& battle, int unit, int building, Path path) {
    for (const BattleVector2Int point : path.points) {
        if (const Tile* wall = StandingWallAt(battle, point)) {
            battle._units[unit].mainTarget = building;
            EndBefore(path, point);
            path.length = GetPathLength(path.points);
            return Route{wall->index, std::move(path)};
        }
    }
    return std::nullopt;
}

bool IsBreakingWall(const BattleState& battle, const Unit& unit) {
    // Stands has to be asked before the target is used as an index.
    return unit.IsGround() && battle.Stands(unit.target) && battle._buildings[unit.target].IsWall();
}

// The end of the path is where the unit will stand once it arrives; without a path it is judged by
// its present cell.
BattleVector2Int StandCell(const Unit& unit) {
    return unit.path && !unit.path->points.empty() ? unit.path->points.back() : unit.Cell();
}

/// No route is shorter than the distance along either axis, which spares most searches.
bool MayBeInGroupRadius(BattleVector2Int a, BattleVector2Int b) {
    // A step moves at most one cell along each axis, so cells 3 and 5 apart need at least 5 steps.
    // The grid test comes first so that no search starts outside it.
    return IsOnBattleGrid(a) && IsOnBattleGrid(b) &&
           std::max(std::abs(a.x - b.x), std::abs(a.y - b.y)) <= Data::battleGroupWallAttackRadius;
}

}  // namespace

float ZarnPointTo(BattleVector2 point, const Building& building) {
    constexpr float kMasterRadius = 0.5f;
    if (building.IsZarnMaster()) {
        return std::max(0.0f, point.DistanceTo(building.worldCenterPosition) - kMasterRadius);
    }
    const Data::Building& record = building.building;
    const auto low = BattleVector2::Of(record.x, record.y);
    const auto high = BattleVector2::Of(record.x + record.columns, record.y + record.rows);
    // Off a corner both axes count: 3 to the side and 4 below gives a distance of 5.
    const BattleVector2 outside{std::max({low.x - point.x, 0.0f, point.x - high.x}),
                                std::max({low.y - point.y, 0.0f, point.y - high.y})};
    return outside.Length();
}

// The far edges are exclusive, unlike in ZarnAdjacentToBuilding, which also takes the ring of
// cells around the footprint.
bool Covers(const Building& building, BattleVector2Int cell) {
    const Data::Building& record = building.building;
    return cell.x >= record.x && cell.x < record.x + record.columns && cell.y >= record.y &&
           cell.y < record.y + record.rows;
}

bool ZarnAdjacentToBuilding(BattleVector2Int cell, const Building& building) {
    const Data::Building& record = building.building;
    return cell.x >= record.x - 1 && cell.x <= record.x + record.columns &&
           cell.y >= record.y - 1 && cell.y <= record.y + record.rows;
}

float CloseRange(const Unit& unit) {
    return std::max(unit.unit.attackRange, 1.0f) * kCell;
}

bool IsBuildingInRange(const Unit& unit, const Building& building) {
    if (building.IsZarnMaster()) {
        return unit.position.DistanceTo(building.worldCenterPosition) <= CloseRange(unit);
    }
    // The columns bound both axes; stored battles rely on that.
    const Data::Building& record = building.building;
    const int last = record.columns - 1;
    const BattleVector2Int cell = unit.Cell();
    // A building of 3 columns and 2 rows is therefore clamped as a square of 3 by 3.
    const BattleVector2Int nearest{Clamp(cell.x, record.x, record.x + last),
                                   Clamp(cell.y, record.y, record.y + last)};
    return last >= 0 &&
           GridToWorldPosition(nearest).DistanceTo(unit.position) <= unit.unit.attackRange;
}

std::optional<Route> GetPathToBuilding(BattleState& battle, int building, int unit) {
    using enum Data::BuildingID;
    const Data::Building& record = battle._buildings[building].building;
    if (record.id == wall || record.id == decoration || record.id == obstacle) {
        return std::nullopt;
    }
    Unit& walker = battle._units[unit];
    std::optional<Path> path = walker.IsGround()
                                   ? PathOnFoot(battle, record, walker.Cell())
                                   : PathOverEverything(battle.terrain, record, walker.Cell());
    if (!path) {
        return std::nullopt;
    }
    // Flying units leave here whenever they have a path, because PathOverEverything lists no
    // walls.
    if (path->blocks.empty()) {
        return Route{building, std::move(*path)};
    }
    if (std::optional<Route> group = ZarnJoinWallGroup(battle, unit, building)) {
        return group;
    }
    // WeighWalls listed the walls from the building outwards, before the points were reversed, so
    // the last one is the first that the unit meets.
    const Tile nearestWall = path->blocks.back();
    EndBefore(*path, nearestWall.position);
    walker.mainTarget = building;
    return Route{nearestWall.index, std::move(*path)};
}

std::optional<Route> GetPathToWall(BattleState& battle, int unit, TargetList targets) {
    const BattleVector2Int from = battle._units[unit].Cell();
    // Nearest first; the stable sort keeps the given order among equal distances, so the choice is
    // repeatable.
    std::ranges::stable_sort(targets, {}, &TargetCandidate::distance);
    for (const TargetCandidate& target : targets) {
        const BattleVector2Int origin = battle._buildings[target.building].Origin();
        // A target that can be reached on foot needs no wall broken.
        if (battle.terrain.search.Connects(origin, from)) {
            continue;
        }
        if (std::optional<Route> group = ZarnJoinWallGroup(battle, unit, target.building)) {
            return group;
        }
        if (auto path = Path::Create(battle.terrain.unlimitedSearch, from, origin)) {
            // The first target with a path decides. If that path crosses no standing wall the
            // result is nothing, and later targets are not tried.
            return RouteToFirstWall(battle, unit, target.building, std::move(*path));
        }
    }
    return std::nullopt;
}

std::optional<Route> ZarnJoinWallGroup(BattleState& battle, int unit, int mainTarget) {
    Unit& joiner = battle._units[unit];
    if (!joiner.IsGround()) {
        return std::nullopt;
    }
    const BattleVector2Int from = joiner.Cell();
    std::optional<Route> choice;
    float shortest = std::numeric_limits<float>::max();
    for (const Unit& other : battle._units) {
        // Only living ground units that are breaking a wall for the same main target can be
        // joined.
        if (&other == &joiner || !other.IsAlive() || other.mainTarget != mainTarget ||
            !IsBreakingWall(battle, other)) {
            continue;
        }
        const BattleVector2Int stand = StandCell(other);
        // A unit whose standing cell does not touch its wall would lead the joiner to a place from
        // which that wall is out of touch.
        if (!ZarnAdjacentToBuilding(stand, battle._buildings[other.target])) {
            ++battle.stats.wallGroupRejections;
            continue;
        }
        auto path = MayBeInGroupRadius(from, stand)
                        ? Path::Create(battle.terrain.search, from, stand)
                        : std::nullopt;
        if (!path) {
            continue;
        }
        // Measured in cells, because the group radius is in cells too.
        const float cells = GetPathLength(path->points, false);
        if (cells < shortest && cells <= Data::battleGroupWallAttackRadius) {
            shortest = cells;
            // The walls come from the unit being joined, as the joiner's own route runs through
            // open ground and lists none.
            path->blocks = other.path ? other.path->blocks : std::vector<Tile>();
            choice = Route{other.target, std::move(*path)};
        }
    }
    if (choice) {
        // Set only after a group is found, so a failed attempt leaves the joiner's goal unchanged.
        joiner.mainTarget = mainTarget;
        ++battle.stats.wallGroupJoins;
    }
    return choice;
}

void ZarnBreachRepath(BattleState& battle, int unit) {
    Unit& walker = battle._units[unit];
    const int tiles = battle.terrain.BlockedTileCount();
    // The new count is stored even when a check below returns, so each change is considered once
    // per unit.
    if (std::exchange(walker.zarnSeenBlocked, tiles) == tiles) {
        return;
    }
    if (walker.zarnManual || walker.unit.priority == Data::TargetPriority::walls) {
        return;
    }
    const int building = walker.mainTarget;
    // Going on makes sense only while the wall is a stop on the way to another building that still
    // stands.
    if (!IsBreakingWall(battle, walker) || !battle.Stands(building) || building == walker.target) {
        return;
    }
    ++battle.stats.breachChecks;
    std::optional<Route> route = GetPathToBuilding(battle, building, unit);
    // A route that ends at a wall is dropped and the unit keeps its present target. Only a clear
    // way to the main target replaces it.
    if (route && route->target == building) {
        walker.AssignTarget(building, std::move(route->path));
        ++battle.stats.breachRepaths;
    }
}

}  // namespace Orvessa::Keepwright::Sim
