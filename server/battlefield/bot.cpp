/*
 * Turns the state of the battlefield into one tick of key presses for a hero that the server
 * plays, and finds its way across the grid. The order is renewed before the items are chosen,
 * since their use depends on its place; flight from an announced slam comes next, then the fight,
 * and walking last. Flight, or a press beyond a plain attack, ends the tick early. Walking asks
 * BfWays for a point to go to in a straight line, read from step counts that spread out from the
 * goal. Those charts are shared and hold while the blocked cells stay the same, so Forget has to
 * follow a change.
 */
#include "server/battlefield/bot.hpp"

#include <algorithm>
#include <limits>

#include "data/battlefield_shop.hpp"
#include "server/battlefield/ledger.hpp"
#include "server/battlefield/soldiers.hpp"
#include "server/rooms/bot.hpp"
#include "sim/rooms/mp_core.hpp"
#include "sim/rooms/self_help.hpp"

namespace Orvessa::Keepwright::Server {
using namespace ZarnMpCore;
namespace {

// Marks a cell that the search has not reached, so real step counts have to stay below it.
constexpr std::uint16_t kFar = std::numeric_limits<std::uint16_t>::max();
constexpr std::size_t kMostCharts = 48;
constexpr int kNeighbourhood = 6;  ///< cells a side, whose goals share a chart

/// Calls `visit` for the cells around one that can be walked to from it.
template <class Visit>
void ForNeighbours(const ZarnMpGrid& grid, int cell, int team, Visit visit) {
    const int x = cell / grid.N;
    const int z = cell % grid.N;
    for (int nx = std::max(x - 1, 0); nx <= std::min(x + 1, grid.N - 1); ++nx) {
        for (int nz = std::max(z - 1, 0); nz <= std::min(z + 1, grid.N - 1); ++nz) {
            const int neighbour = nx * grid.N + nz;
            // From (4, 4) to (5, 5) both (5, 4) and (4, 5) must be free, or the way would lead
            // through the corner of a wall.
            const bool cutsCorner =
                nx != x && nz != z &&
                (grid.Cb(nx * grid.N + z, team) || grid.Cb(x * grid.N + nz, team));
            if (neighbour != cell && !cutsCorner && !grid.Cb(neighbour, team)) {
                visit(neighbour);
            }
        }
    }
}

/// The goal's cell, or the free ones around the building that stands there.
std::vector<int> CellsAt(const ZarnMpGrid& grid, int goal, int team) {
    constexpr int kWidest = 6;
    std::vector<int> cells;
    // The square grows until it holds a free cell. Its inner part was found blocked in the pass
    // before, so what is added lies on the rim. With nothing free within six cells the list stays
    // empty.
    for (int ring = 0; ring <= kWidest && cells.empty(); ++ring) {
        for (int dx = -ring; dx <= ring; ++dx) {
            for (int dz = -ring; dz <= ring; ++dz) {
                const int x = goal / grid.N + dx;
                const int z = goal % grid.N + dz;
                const bool isInside = x >= 0 && z >= 0 && x < grid.N && z < grid.N;
                if (isInside && !grid.Cb(x * grid.N + z, team)) {
                    cells.push_back(x * grid.N + z);
                }
            }
        }
    }
    return cells;
}

// Counts breadth first from the goal outwards, so the first count that a cell gets is its
// smallest. A diagonal step costs as much as a straight one. Without a free cell at the goal the
// whole chart stays at kFar.
std::vector<std::uint16_t> StepsTo(const ZarnMpGrid& grid, int goal, int team) {
    std::vector<std::uint16_t> steps(static_cast<std::size_t>(grid.N) * grid.N, kFar);
    std::vector<int> queue = CellsAt(grid, goal, team);
    for (const int cell : queue) {
        steps[cell] = 0;
    }
    // By index, because the visit appends to the queue while it is read, which could invalidate
    // iterators.
    for (std::size_t next = 0; next < queue.size(); ++next) {
        const int cell = queue[next];
        ForNeighbours(grid, cell, team, [&](int neighbour) {
            if (steps[neighbour] == kFar) {
                steps[neighbour] = static_cast<std::uint16_t>(steps[cell] + 1);
                queue.push_back(neighbour);
            }
        });
    }
    return steps;
}

constexpr int kOrderTicks = 3;  ///< whom it is to follow walks on meanwhile
constexpr int kWaypointTicks = 8;
constexpr int kShoppingTicks = 15;
constexpr float kSight = 7.0f;
constexpr float kBesideFoe = 1.4f;  ///< from its edge: within reach of a blow

/// Buys what the hero needs for one sortie.
void GoShopping(const BfView& view, RoomHero& hero) {
    constexpr int kPotions = 2;
    BfRecord& record = view.ledger.Of(hero.ent);
    // Buys one piece at a time, so a hero without potions needs two rounds to hold two. The order
    // of the calls below is the priority when supplies are short.
    const auto buy = [&](int item, int held, int wanted, const BfShop::Goods& goods) {
        if (held < wanted && record.supplies >= goods.price) {
            Buy(view.ground, hero, record, item);
        }
    };
    buy(BfCodes::POTION, hero.mover.pot, kPotions, BfShop::kPotion);
    buy(BfCodes::SCROLL, hero.mover.scr, 1, BfShop::kScroll);
    buy(BfCodes::MANA, record.mana, 1, BfShop::kMana);
}

/// Nobody behind a wall.
const RoomTarget* FoeOf(const Battleground& ground, const Field& field, const RoomHero& hero) {
    const auto mayFight = [&](const RoomTarget& foe) {
        // The list of foes dates from the start of the tick, so Find asks whether this one still
        // stands. Structures are spared the test for a clear line, as their own cells can block
        // it.
        return Battleground::IsOpen(foe) && ground.Find(field, foe.code) &&
               (BfCodes::IsStructure(foe.code) ||
                field.Grid()->Clear(hero.Place(), foe.place, hero.Team()));
    };
    return NearestFoe(ground.FoesOf(hero.Team()), hero.Place(), kSight, mayFight);
}

/// A tower shoots at soldiers first, and at heroes where there are none.
bool IsCoveredByTower(const Battleground& ground, int team, MpPoint place) {
    return std::ranges::any_of(ground.buildings, [&](const BfBuilding& building) {
        const auto [kind, owner] = std::pair(building.plan.kind, building.plan.team);
        const bool isTower = kind == BfCodes::BB_OUTER || kind == BfCodes::BB_INNER;
        const float reach = ground.rules.structures.Of(kind).strength.reach;
        // The tower counts while no living soldier of the hero's team is within its reach. One
        // such soldier draws the fire, and the place is then not covered by that tower.
        return isTower && owner != team && building.Stands() &&
               Distance(place, building.plan.place) < reach &&
               std::ranges::none_of(
                   ground.soldiers,
                   [&](const BfSoldier& soldier) {
                       return soldier.team == team && soldier.Lives() &&
                              Distance(soldier.place, building.plan.place) < reach;
                   });
    });
}

/// Mates who walk together do not walk in one another.
MpPoint Aside(const RoomHero& hero, MpPoint way) {
    constexpr int kAbreast = 5;
    constexpr float kGap = 1.0f;
    const MpPoint direction = Direction(way);
    // Heroes 0 to 9 get the places -2 to 2 in pairs: for 7, 7 / 2 is 3, and 3 - 2 puts it one
    // metre to the side. The offset is at right angles to the way.
    const int place = hero.ent / 2 % kAbreast - kAbreast / 2;
    return MpPoint{direction.z, -direction.x} * (kGap * static_cast<float>(place));
}

/// Only heroes are spared for the sake of the people among them. Soldiers and walls meet all that a
/// bot can do, or no hall would fall.
BotPractice PracticeAgainst(const RoomTarget* foe, const Field& field, const RoomHero& hero) {
    const bool isHero = foe != nullptr && foe->code < BfCodes::CODE_NPC;
    return isHero ? PracticeOf(field, hero) : BotPractice();
}

}  // namespace

MpPoint BfWays::Next(const ZarnMpGrid& grid, MpPoint from, MpPoint to, int team) {
    constexpr int kFarthest = 16;  ///< cells ahead
    const std::optional<int> start = grid.CellIndex(from);
    if (!start || !grid.CellIndex(to) || grid.Clear(from, to, team)) {
        return to;
    }
    // The reference is good until the next call of ChartTo, which may drop this chart.
    const std::vector<std::uint16_t>& steps = ChartTo(grid, to, team).steps;
    int cell = *start;
    std::optional<MpPoint> farthest;
    for (int i = 0; i < kFarthest && steps[cell] > 0; ++i) {
        // Of equally short ways, the straightest.
        const auto cost = [&](int one) {
            // Compared as a pair: fewer steps win, and distance decides between equals. Where the
            // count has not reached, the cells are equal at kFar and distance alone leads on.
            return std::pair(steps[one], Distance(grid.CentreOf(one), to));
        };
        int best = cell;
        ForNeighbours(grid, cell, team, [&](int neighbour) {
            best = cost(neighbour) < cost(best) ? neighbour : best;
        });
        // The first step is taken without a test of sight, so that a hero close to a corner still
        // gets somewhere to go. Later steps must be in clear line from where it stands.
        if (best == cell || (farthest && !grid.Clear(from, grid.CentreOf(best), team))) {
            break;
        }
        cell = best;
        farthest = grid.CentreOf(cell);
    }
    // Empty when no step was made, for instance when the hero already stands on a cell with count
    // 0.
    return farthest.value_or(to);
}

const BfWays::Chart& BfWays::ChartTo(const ZarnMpGrid& grid, MpPoint goal, int team) {
    const int cell = grid.CellIndex(goal).value_or(0);
    const int x = cell / grid.N / kNeighbourhood;
    const int z = cell % grid.N / kNeighbourhood;
    // Cell (13, 8) falls into neighbourhood (2, 1). The chart leads to the goal that was asked for
    // first there, and other goals nearby make do with it until they come into clear sight.
    Chart& chart = charts_[{team, x * grid.N + z}];
    if (chart.steps.empty()) {
        chart.steps = StepsTo(grid, cell, team);
    }
    // Stamped before the clearing below, so this chart is the newest and cannot be the one erased.
    // Erasing from a map leaves references to its other entries valid.
    chart.lastUse = ++uses_;
    if (charts_.size() > kMostCharts) {
        charts_.erase(std::ranges::min_element(
            charts_, {}, [](const auto& entry) { return entry.second.lastUse; }));
    }
    return chart;
}

Input BfBot::Think(const BfView& view, Field& field, BfWays& ways, RoomHero& hero) {
    if (hero.IsDown()) {
        return {};
    }
    // Starts at 0, so the first call fetches an order before anything reads it.
    if (--orderTicks_ <= 0) {
        orderTicks_ = kOrderTicks;
        order_ = OrderFor(view, field, hero);
    }
    const std::uint8_t items = ItemsFor(view, field, hero);
    if (const std::optional<MpPoint> away = AwayFromSlam(view, hero)) {
        return PushStick(*away, items | Button::kDash);
    }

    const RoomTarget* foe = FoeOf(view.ground, field, hero);
    // Measured from the foe's edge, so that a wide building counts as near when the hero stands at
    // its wall. Without a foe, the huge value puts it out of reach.
    const float foeDistance =
        foe != nullptr ? Distance(hero.Place(), foe->place) - foe->radius : 1e9f;
    const std::uint8_t buttons =
        PressForFoe(field.random, hero, foeDistance, PracticeAgainst(foe, field, hero)) | items;
    // A press other than attack or items takes the whole stick towards the foe, and the order's
    // place waits for this tick.
    if ((buttons & ~(items | Button::kAttack)) != 0) {
        return PushStick(Direction(foe->place - hero.Place()), buttons);
    }
    // The hero leaves its order for a foe if the order allows it and no tower covers the foe's
    // place.
    const bool turns =
        foe != nullptr && order_.mayTurn && !IsCoveredByTower(view.ground, hero.Team(), foe->place);
    const MpPoint target = turns ? foe->place : order_.place;
    const float near = turns ? foe->radius + kBesideFoe : order_.near;
    const float push = PushTo(hero, target, near);
    // WayTo is skipped while the hero stands, so its countdowns rest as well.
    const MpPoint way = push > 0.0f ? WayTo(field, ways, hero, target) : MpPoint();
    const bool strikes = (buttons & Button::kAttack) != 0;
    const MpPoint aside = push == 0.0f && !strikes ? AsideOfMate(field, hero, target) : MpPoint();
    return PushStick(way * push + aside, buttons);
}

/// Buys, and gives the buttons of what it uses. In a player's absence it spends nothing of his.
std::uint8_t BfBot::ItemsFor(const BfView& view, const Field& field, RoomHero& hero) const {
    constexpr float kFarAway = 30.0f;
    constexpr int kManaWorthIt = 3;
    if (hero.who.IsPerson()) {
        return 0;
    }
    const Battleground& ground = view.ground;
    // Adding the hero's number spreads the shopping over the ticks: hero 3 has its turn when the
    // tick modulo 15 is 12.
    if ((ground.tick + hero.ent) % kShoppingTicks == 0 && IsAtShop(ground, hero)) {
        GoShopping(view, hero);
    }
    const bool isFar = Distance(hero.Place(), order_.place) > kFarAway;
    if (CoolingSkills(hero.mover) >= kManaWorthIt && FoeOf(ground, field, hero) != nullptr) {
        DrinkMana(view.ground, hero, view.ledger.Of(hero.ent));
    }
    return static_cast<std::uint8_t>((IsHurt(hero) ? Button::kPotion : 0) |
                                     (isFar ? Button::kScroll : 0));
}

/// Out of the circle that the enemy's general has announced.
std::optional<MpPoint> BfBot::AwayFromSlam(const BfView& view, const RoomHero& hero) const {
    constexpr float kSafe = 0.5f;
    const std::optional<BfSlam>& slam = view.generals.SlamOf(1 - hero.Team());
    if (!slam ||
        Distance(hero.Place(), slam->place) > view.ground.rules.general.slamRadius + kSafe) {
        return std::nullopt;
    }
    const MpPoint way = Direction(hero.Place() - slam->place);
    // In the very centre there is no direction away, so a fixed one is taken rather than standing
    // still.
    return way == MpPoint() ? MpPoint{0.0f, 1.0f} : way;
}

MpPoint BfBot::WayTo(Field& field, BfWays& ways, const RoomHero& hero, MpPoint target) {
    constexpr float kSameTarget = 3.0f;
    // A detour under way goes first, and the waypoint's countdown rests meanwhile.
    if (const std::optional<MpPoint> away = detour_.Way(field.random, hero.Place())) {
        return *away;
    }
    const bool isThere = Distance(hero.Place(), waypoint_) < 0.3f;
    // The target is compared with the one at the last search, not with last tick's, so slow drift
    // adds up until it passes three metres and forces a new search.
    if (--waypointTicks_ <= 0 || isThere || Distance(target, target_) > kSameTarget) {
        waypointTicks_ = kWaypointTicks;
        target_ = target;
        waypoint_ = ways.Next(*field.Grid(), hero.Place(), target, hero.Team());
        const MpPoint aside = waypoint_ + Aside(hero, waypoint_ - hero.Place());
        // The place beside the waypoint is used if it can be reached in a straight line; otherwise
        // mates share the waypoint itself.
        if (field.Grid()->Clear(hero.Place(), aside, hero.Team())) {
            waypoint_ = aside;
        }
    }
    return PastMate(field, hero, Direction(waypoint_ - hero.Place()));
}

}  // namespace Orvessa::Keepwright::Server
