/*
 * Turns the plan of one half into the whole battlefield: the grid, the structures, the routes and
 * the camps. The Builder sizes the grid first, then lays each part for team 0 as planned and for
 * team 1 with x mirrored. Blocked areas, gateways and structures all write to the same grid, so
 * their order matters. GroundOf runs the Builder and adds the team size and the match length from
 * the rules.
 */
#include "server/battlefield/plan.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "net/wire/battlefield/map.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Lays each thing of the plan twice: once as it is, and once mirrored for the other team.
class Builder {
public:
    explicit Builder(const BattlefieldPlan& plan)
        : plan_(plan), length_(plan.cell * static_cast<float>(plan.length)) {
        ground_.map.bfL = length_;
        ground_.map.bfW = plan.cell * static_cast<float>(plan.width);
        // Comes after the map's size is set, as it reads the width from there.
        LayGrid();
    }

    BattlefieldGround Build() {
        for (const int team : {0, 1}) {
            LayGround(team);
            // Must follow LayGround, since it opens cells that a blocked area may have covered.
            LayGateways(team);
            Raise(plan_.towers, BfCodes::BB_OUTER, team);
            Raise(plan_.gates, BfCodes::BB_GATE, team);
            Raise(plan_.innerTowers, BfCodes::BB_INNER, team);
            Raise(plan_.halls, BfCodes::BB_HALL, team);
            LayRoutes(team);
            LayCamp(team);
        }
        // Waits until the gateways of both teams are in the map.
        CloseBfGates(Grid(), ground_.map);
        // The result is moved out, so a Builder can build just once.
        return std::move(ground_);
    }

private:
    ZarnMpGrid& Grid() { return ground_.arena.grid; }

    /// The field is longer than wide, so the grid has cells beside it. They are blocked.
    void LayGrid() {
        ground_.arena.obstacles.emplace();
        ZarnMpGrid& grid = Grid();
        grid.N = plan_.length;
        grid.Cell = plan_.cell;
        grid.CX = length_ / 2;
        grid.CZ = ground_.map.bfW / 2;
        grid.B.resize(static_cast<std::size_t>(grid.N) * grid.N);
        for (int cell = 0; cell < grid.N * grid.N; ++cell) {
            // A cell's index is x * N + z, so the remainder is z. With N 100 and a width of 60,
            // cell 259 has z 59 and is open, while 260 has z 60 and is blocked.
            grid.B[cell] = cell % grid.N >= plan_.width;
        }
    }

    MpPoint PlaceOf(PlannedPoint point, int team) const {
        // On a length of 200, x 30 becomes 170 for team 1; z stays.
        return {team == 0 ? point.x : length_ - point.x, point.z};
    }

    /// The cells whose middle lies there.
    std::vector<int> CellsOf(const PlannedArea& area, int team) const {
        const int n = plan_.length;
        // The first cell whose middle is at or past the edge. With cells of 2, an area from 3 to 7
        // takes cells 1 and 2, whose middles are 3 and 5. The end is left out, so areas that touch
        // share no cell.
        const auto first = [&](float edge) { return CeilToInt(edge / plan_.cell - 0.5f); };
        std::vector<int> cells;
        for (int x = first(area.x); x < first(area.x + area.width); ++x) {
            for (int z = first(area.z); z < first(area.z + area.depth); ++z) {
                // Whole cells are mirrored by index: of 100 columns, column 1 becomes 98.
                cells.push_back((team == 0 ? x : n - 1 - x) * n + z);
            }
        }
        return cells;
    }

    void Block(const PlannedArea& area, int team) {
        for (const int cell : CellsOf(area, team)) {
            Grid().B.at(cell) = true;
        }
    }

    void LayGround(int team) {
        for (const PlannedArea& area : plan_.blocked) {
            Block(area, team);
        }
        for (const PlannedClump& clump : plan_.clumps) {
            // x is the low edge, so the width comes off too: on a length of 100, a clump at 10 of
            // width 4 moves to 86 and covers 86 to 89.
            const int x = team == 0 ? clump.x : plan_.length - clump.x - clump.width;
            ground_.map.bfClumps.push_back({.x = static_cast<std::int16_t>(x),
                                            .z = static_cast<std::int16_t>(clump.z),
                                            .width = static_cast<std::uint8_t>(clump.width),
                                            .depth = static_cast<std::uint8_t>(clump.depth)});
        }
    }

    void LayGateways(int team) {
        for (const PlannedArea& gateway : plan_.gateways) {
            for (const int cell : CellsOf(gateway, team)) {
                Grid().B.at(cell) = false;
                // The owner is counted from 1: team 0 is stored as 1 and team 1 as 2.
                ground_.map.bfGates.push_back(
                    {.cell = cell, .owner = static_cast<std::uint8_t>(team + 1)});
            }
        }
    }

    /// All but gates stand in the way for good: their rubble does, too.
    void Raise(const PlannedStructures& planned, BfCodes::Structure kind, int team) {
        for (const PlannedStructure& structure : planned.places) {
            ground_.map.structures.push_back(
                {.id = static_cast<std::uint8_t>(ground_.map.structures.size()),
                 .kind = kind,
                 .team = static_cast<std::uint8_t>(team),
                 .lane = static_cast<std::uint8_t>(structure.lane),
                 .place = PlaceOf(structure.place, team),
                 .r = planned.radius,
                 .maxHp = planned.health});
            if (kind != BfCodes::BB_GATE) {
                // The square is given unmirrored, because Block mirrors it for the team. A place
                // from PlaceOf would be mirrored twice.
                Block({.x = structure.place.x - planned.radius,
                       .z = structure.place.z - planned.radius,
                       .width = 2 * planned.radius,
                       .depth = 2 * planned.radius},
                      team);
            }
        }
    }

    void LayRoutes(int team) {
        for (int lane = 0; lane < kBfLanes; ++lane) {
            const std::vector<PlannedPoint>& half = plan_.lanes.at(lane);
            BfRoute& route = ground_.map.bfLanes.at(BfMap::LaneOf(team, lane));
            for (const PlannedPoint point : half) {
                route.push_back(PlaceOf(point, team));
            }
            // The second half is the first one mirrored and walked backwards. On a length of 200,
            // points at 10 and 90 give team 0 the route 10, 90, 110, 190 and team 1 the reverse.
            for (auto point = half.rbegin(); point != half.rend(); ++point) {
                route.push_back(PlaceOf(*point, 1 - team));
            }
        }
        // The cart's route is taken whole from the plan and gets no second half.
        for (const PlannedPoint point : plan_.cartRoute) {
            ground_.map.bfCart.at(team).push_back(PlaceOf(point, team));
        }
    }

    void LayCamp(int team) {
        const MpPoint spawn = PlaceOf(plan_.spawn, team);
        // The grid keeps its own copy of the spawn, which must agree with the camp's.
        Grid().SX.at(team) = spawn.x;
        Grid().SZ.at(team) = spawn.z;
        ground_.map.camps.at(team) = {.bfSpawn = spawn,
                                      .bfKho = PlaceOf(plan_.store, team),
                                      .bfDepot = PlaceOf(plan_.depot, team),
                                      .bfGenPost = PlaceOf(plan_.generalPost, team)};
    }

    const BattlefieldPlan& plan_;
    const float length_;
    BattlefieldGround ground_;
};

}  // namespace

BattlefieldGround GroundOf(const BattlefieldPlan& plan, const BattlefieldRules& rules) {
    BattlefieldGround ground = Builder(plan).Build();
    ground.map.bfSize = rules.teamSize;
    ground.map.bfMatchS = ToInt(rules.battleSeconds);
    return ground;
}

}  // namespace Orvessa::Keepwright::Server
