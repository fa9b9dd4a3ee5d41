/*
 * Lays a town out from the middle to the edge: the hall, the walls around it, a street, the other
 * buildings by rank, and at last the obstacles. The steps work together through `ground_`, where
 * Put marks what is taken and IsFree reads it, so whatever is placed earlier gets the better site.
 * All chance comes from one seeded sequence, which makes the order of the draws part of the
 * result: a draw added or moved changes the town of every seed whose plan reaches it.
 */
#include "server/battle/town_planner.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "core/numbers.hpp"
#include "core/random.hpp"
#include "data/building_limits.hpp"
#include "data/constants.hpp"
#include "server/town/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum Data::BuildingID;

constexpr int kMargin = 3;    ///< cells of the grid's edge that stay clear for the attacker
constexpr int kKeepSide = 9;  ///< of the rampart around the hall alone
constexpr int kWidestSide = 27;
constexpr int kObstacles = 10;

/// What a town most wants behind its walls comes first.
constexpr Data::BuildingID kFromTheCentreOut[] = {
    mortor,   cannon, goldstorage, elixirstorage, archertower, clancastle, voduong,  laboratory,
    tangkinh, donthu, barracks,    cho,           goldmine,    elixirmine, armycamp, buildershut};

// Put keeps the greater of the old and the new mark, so the order of these values matters: a yard
// laid over a wall leaves it Built. Only walls are marked Built; any other building is Yard along
// with the yard around it. IsFree accepts nothing but Free.
enum class Ground { Free, Yard, Street, Built };

// Good for one Plan, since the marks on the ground and the place in the random sequence carry over
// from step to step.
class Planner {
public:
    Planner(Town& town, const TownSketch& sketch, std::uint64_t seed)
        : town_(town), sketch_(sketch), random_(seed) {}

    void Plan() {
        const std::vector<Rampart> ramparts =
            sketch_.rampart ? std::vector{*sketch_.rampart} : DrawRamparts();
        const Rampart& inner = ramparts.front();
        // The middle cell, or the upper of the two middle ones when the side is even: 10 to 18
        // gives 14, and 10 to 19 gives 15.
        centre_ = {(inner.from.x + inner.to.x + 1) / 2, (inner.from.y + inner.to.y + 1) / 2};
        const int hallSide = SideAt(townhall, sketch_.hallLevel);
        Put(townhall, sketch_.hallLevel, {centre_.x - hallSide / 2, centre_.y - hallSide / 2});

        for (const Rampart& rampart : ramparts) {
            Raise(rampart);
        }
        // Has to come before the first PlaceAll, or buildings could take the cells that lead to
        // the gates.
        PaveStreet(hallSide);
        for (const Data::BuildingID kind : kFromTheCentreOut) {
            PlaceAll(kind);
        }
        ScatterObstacles();
    }

private:
    Data::BuildingCount LimitsOf(Data::BuildingID kind) const {
        return Data::LimitsByTable(sketch_.hallLevel, kind).value_or(Data::BuildingCount());
    }

    int SideAt(Data::BuildingID kind, int level) const {
        return WholeAt(KindOf(town_.realm, kind).side, level);
    }

    /// A young town is up to two levels behind, or more where the levels are many.
    int LevelFor(Data::BuildingID kind) {
        const int top = LimitsOf(kind).maxLevel;
        // With a top level of 9 and a maturity of 0.5 this is 0.5 * (2 + 3) = 2.5, so the level
        // falls between 6.1 and 6.9 and becomes 6 or 7. At full maturity the chance part is too
        // small to round away from the top.
        const double behind = (1.0 - sketch_.maturity) * (2.0 + top / 3.0);
        return Clamp(RoundToInt(top - behind + random_.Range(-0.4f, 0.4f)), 1, top);
    }

    /// As wide as the walls go round, and with a keep inside when there are enough for both.
    std::vector<Rampart> DrawRamparts() {
        // A square ring of side n takes 4 * (n - 1) walls, as its corners count once: 32 for the
        // keep and 64 for a ring of side 17 around it. A keep is therefore drawn from 96 walls
        // upwards.
        constexpr int kKeepWalls = 4 * (kKeepSide - 1);
        constexpr int kWallsAroundAKeep = 4 * (kKeepSide + 8 - 1);
        const auto centred = [](int width, int depth) {
            const Cell from{(Data::gridSize - width) / 2, (Data::gridSize - depth) / 2};
            return Rampart{from, {from.x + width - 1, from.y + depth - 1}};
        };

        std::vector<Rampart> ramparts;
        int walls = LimitsOf(wall).count;
        if (walls >= kKeepWalls + kWallsAroundAKeep) {
            ramparts.push_back(centred(kKeepSide, kKeepSide));
            walls -= kKeepWalls;
        }
        // The ring's formula turned round. With 100 walls the keep takes 32 and the other 68 give
        // 68 / 4 + 1 = 18; 50 walls without a keep give 13, which uses 48 of them.
        const int side = std::min(walls / 4 + 1, kWidestSide);
        // What one side gains the other loses, so the number of walls stays the same: 20 by 20 and
        // 22 by 18 both take 76. A ring of side 11 or less stays square.
        const int stretch = side > kKeepSide + 2 ? random_.Range(-2, 3) : 0;
        ramparts.push_back(centred(side + stretch, side - stretch));
        // The keep, if there is one, is at the front, where Plan looks for the rampart that holds
        // the hall.
        return ramparts;
    }

    // The street is two cells wide, the centre's line and the one before it: for a centre at y =
    // 20 it takes the rows 19 and 20.
    bool IsOnStreet(Cell cell) const {
        const int across = streetRunsAlongX_ ? cell.y - centre_.y : cell.x - centre_.x;
        return across == 0 || across == -1;
    }

    void Raise(const Rampart& rampart) {
        // Drawn once for each rampart, so that all its walls are of one level.
        const int level = LevelFor(wall);
        for (int y = rampart.from.y; y <= rampart.to.y; ++y) {
            for (int x = rampart.from.x; x <= rampart.to.x; ++x) {
                if (x == rampart.from.x || x == rampart.to.x || y == rampart.from.y ||
                    y == rampart.to.y) {
                    // Only the walls on the side of the lower coordinates become gates. With the
                    // centre at (20, 20) and the street along x, the wall at (12, 19) has the sum
                    // 31, below 40, and is a gate; the one at (28, 19) has 47 and is not.
                    Put(wall, level, {x, y}).gate = IsOnStreet({x, y}) && y + x < CentreSum();
                }
            }
        }
    }

    int CentreSum() const { return centre_.x + centre_.y; }

    /// From the hall out through the gates, which face the viewer.
    void PaveStreet(int hallSide) {
        for (int y = 0; y < Data::gridSize; ++y) {
            for (int x = 0; x < Data::gridSize; ++x) {
                // Starts at the edge of the hall: with the centre at (20, 20) and a hall of side
                // 4, the row y = 20 is paved for x below 18. The cells of the gates stay Built.
                if (IsOnStreet({x, y}) && x + y < CentreSum() - hallSide / 2 &&
                    ground_[y][x] != Ground::Built) {
                    ground_[y][x] = Ground::Street;
                }
            }
        }
    }

    void PlaceAll(Data::BuildingID kind) {
        const bool isDefence = !KindOf(town_.realm, kind).weapon.damage.empty();
        const int allowed = kind == buildershut ? 2 : LimitsOf(kind).count;
        // The root lets the defences lag behind the rest: at a maturity of 0.25, two of eight
        // allowed defences stand, but four of eight other buildings.
        const double share = isDefence ? sketch_.maturity : std::sqrt(sketch_.maturity);
        // At least one stands of each kind that the hall allows, and none where it allows none.
        const int count = std::min(allowed, std::max(1, RoundToInt(allowed * share)));
        // Those of one kind stand at even angles around the hall.
        const double first = random_.Range(0.0f, 2.0f) * std::numbers::pi;
        for (int index = 0; index < count; ++index) {
            const int level = LevelFor(kind);
            const double angle = first + 2.0 * std::numbers::pi * index / count;
            // When no site is left, the building is left out and the town has fewer than `count`.
            if (const std::optional<Cell> site = BestSite(SideAt(kind, level), angle)) {
                Put(kind, level, *site);
            }
        }
    }

    /// Close to the hall, and by preference in the direction of `angle`.
    std::optional<Cell> BestSite(int side, double angle) const {
        constexpr double kPullOfTheDirection = 0.3;
        std::optional<Cell> best;
        double lowest = 0.0;
        for (int y = kMargin; y + side <= Data::gridSize - kMargin; ++y) {
            for (int x = kMargin; x + side <= Data::gridSize - kMargin; ++x) {
                const double dx = x + side / 2.0 - centre_.x;
                const double dy = y + side / 2.0 - centre_.y;
                // Ten cells out in the wanted direction cost 10 - 3 = 7, and ten cells the
                // opposite way 13. Nearness still counts for more than direction, so a crowded
                // side sends a building round the hall rather than far out.
                const double cost =
                    std::hypot(dx, dy) -
                    kPullOfTheDirection * (dx * std::cos(angle) + dy * std::sin(angle));
                // The cost is compared first, which spares the look at the ground for sites that
                // could not win. Of equal sites the first one found stays.
                if ((!best || cost < lowest) && IsFree({x, y}, side)) {
                    best = Cell{x, y};
                    lowest = cost;
                }
            }
        }
        return best;
    }

    void ScatterObstacles() {
        constexpr int kOutskirts = 16;
        const int side = SideAt(obstacle, 1);
        const int looks = KindOf(town_.realm, obstacle).levels;
        // The limit of 100 tries ends the search in a town with little room, which then keeps
        // fewer obstacles.
        for (int tries = 0; tries < 10 * kObstacles && town_.Count(obstacle) < kObstacles;
             ++tries) {
            const int end = Data::gridSize - side;
            const Cell cell{random_.Range(1, end), random_.Range(1, end)};
            const int out = std::max(std::abs(cell.x - centre_.x), std::abs(cell.y - centre_.y));
            if (out > kOutskirts && IsFree(cell, side)) {
                // Put gives every building a place in the war layout; obstacles have none there,
                // so it is taken away again.
                Put(obstacle, random_.Range(1, looks + 1), cell).war.reset();
            }
        }
    }

    // Does not check the edges of the grid, so the caller has to keep the whole square inside.
    bool IsFree(Cell cell, int side) const {
        for (int y = cell.y; y < cell.y + side; ++y) {
            for (int x = cell.x; x < cell.x + side; ++x) {
                if (ground_[y][x] != Ground::Free) {
                    return false;
                }
            }
        }
        return true;
    }

    /// All but a wall keep a yard of one cell, where only a wall may stand.
    TownBuilding& Put(Data::BuildingID kind, int level, Cell cell) {
        // The yard is marked without a look at the edges, so anything but a wall needs a cell to
        // spare on each side. Sites are tested without their yards, which lets neighbours share
        // one: a building of side 3 at x = 10 marks 9 to 13, and the next may begin at 14.
        const int side = SideAt(kind, level);
        const int yard = kind == wall ? 0 : 1;
        for (int y = cell.y - yard; y < cell.y + side + yard; ++y) {
            for (int x = cell.x - yard; x < cell.x + side + yard; ++x) {
                ground_[y][x] =
                    std::max(ground_[y][x], kind == wall ? Ground::Built : Ground::Yard);
            }
        }
        TownBuilding& building = town_.Add(kind, level, cell);
        building.war = cell;
        return building;
    }

    Town& town_;
    const TownSketch& sketch_;
    Random random_;
    // Members are initialised in the order of their declaration, so this has to stay below
    // `random_`. It is the first draw from the seed.
    const bool streetRunsAlongX_ = random_.Chance(0.5f);
    Cell centre_;
    std::array<std::array<Ground, Data::gridSize>, Data::gridSize> ground_{};
};

}  // namespace

void PlanTown(Town& town, const TownSketch& sketch, std::uint64_t seed) {
    // Has to be empty before planning, as ScatterObstacles counts the obstacles that the town
    // already holds.
    town.buildings.clear();
    Planner(town, sketch, seed).Plan();
}

}  // namespace Orvessa::Keepwright::Server
