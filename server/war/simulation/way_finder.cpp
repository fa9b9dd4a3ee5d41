/*
 * Answers errands with ways over a grid of cells, by an A* search that can be spread over many
 * calls. An errand waits in a queue until Begin takes it up. A straight or recently trodden way
 * answers it at once; otherwise Visit leaves one cell after another until Finish turns the chain
 * of parents into a few points. One search runs at a time and keeps its state in members, so it
 * can pause between two cells. Results gather in found_ until the caller takes them.
 */
#include "server/war/simulation/way_finder.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

constexpr int kDiagonal = 14;  ///< the length of a diagonal step, when a straight one is 10
// Ten to a step lets whole numbers hold a diagonal of 1.4 steps, close to the square root of 2.
constexpr int kStraight = 10;
constexpr int kEffortOfAWall = 300;    ///< as much as 30 metres on level ground
constexpr int kMostVisited = 120'000;  ///< cells, before a search takes the nearest that it knows
constexpr std::size_t kMostTrodden = 12;

}  // namespace

// The ground has to outlive the finder and keep its count of cells, since the lists are sized just
// once. reachedIn_ begins at 0 and the first search is number 1, so no cell counts as reached at
// the outset.
WayFinder::WayFinder(const Ground& ground)
    : ground_(ground),
      reachedIn_(ground.CellCount()),
      efforts_(ground.CellCount()),
      parents_(ground.CellCount()) {}

// Drops the walker's older errand and any way not yet taken, so that TakeFound cannot hand out an
// answer to the last question.
void WayFinder::Ask(const Errand& errand) {
    Forget(errand.walker);
    waiting_.push_back(errand);
}

void WayFinder::Forget(int walker) {
    std::erase_if(waiting_, [&](const Errand& errand) { return errand.walker == walker; });
    std::erase_if(found_, [&](const Found& found) { return found.walker == walker; });
    if (errand_ && errand_->walker == walker) {
        errand_.reset();
    }
}

void WayFinder::Search(int cells) {
    // A round is also spent when Begin answers an errand by itself and leaves nothing to visit.
    for (int left = cells; left > 0; --left) {
        if (!errand_ && !Begin()) {
            return;
        }
        if (errand_ && !Visit()) {
            errand_.reset();
        }
    }
}

/// False when nobody waits.
bool WayFinder::Begin() {
    if (waiting_.empty()) {
        return false;
    }
    errand_ = waiting_.front();
    waiting_.pop_front();
    if (std::optional<Way> way = Follow(*errand_)) {
        found_.push_back({errand_->walker, std::move(*way)});
        errand_.reset();
        return true;
    }
    // Reach compares with nearest_, so it needs a cell of this search first. If nothing better
    // turns up, the way ends at the start.
    start_ = nearest_ = ground_.NearestOpen(errand_->from, errand_->team);
    // With a range given, the target's own cell may be closed: Visit stops at an open cell within
    // that range.
    goal_ = errand_->near > 0 ? ground_.CellOf(errand_->to)
                              : ground_.NearestOpen(errand_->to, errand_->team);
    visited_ = 0;
    open_.clear();
    // A new number makes the marks of earlier searches stale at once, without clearing the lists.
    ++search_;
    Reach(start_, start_, 0);
    return true;
}

/// The straight way, or that of a comrade who has just gone nearly the same.
std::optional<Way> WayFinder::Follow(const Errand& errand) const {
    constexpr float kSameStart = 16.0f;
    constexpr float kSameEnd = 40.0f;
    const auto isClear = [&](MpPoint from, MpPoint to) {
        return ground_.IsClear(from, to, errand.team, Ground::kEven + 4);
    };
    if (errand.near == 0 && isClear(errand.from, errand.to)) {
        return Way{errand.to};
    }
    for (const Trodden& trodden : trodden_) {
        const Errand& other = trodden.errand;
        if (errand.near > 0 || other.near > 0 || other.team != errand.team ||
            trodden.way.size() < 2 || Distance(other.from, errand.from) > kSameStart ||
            Distance(other.to, errand.to) > kSameEnd) {
            continue;
        }
        // Only the ends are tried: from here to the first point, and from the last point but one
        // to this errand's own end. The middle is taken over as it was found.
        if (isClear(errand.from, trodden.way.front()) &&
            isClear(trodden.way[trodden.way.size() - 2], errand.to)) {
            Way way = trodden.way;
            way.back() = errand.to;
            return way;
        }
    }
    return std::nullopt;
}

bool WayFinder::Visit() {
    // Either nothing is left to reach or the search has grown too long. The walker then goes to
    // the best cell so far.
    if (open_.empty() || ++visited_ > kMostVisited) {
        Finish(nearest_);
        return false;
    }
    std::ranges::pop_heap(open_, std::greater(), &Open::total);
    const Open next = open_.back();
    open_.pop_back();
    const int cell = next.cell;
    // Reach leaves the older entry in the heap when it finds a cheaper path to a cell, and that
    // entry has the larger total.
    if (next.total > efforts_[cell] + EffortLeft(cell)) {
        return true;  // it has been reached more easily since
    }
    if (cell == goal_ || (errand_->near > 0 && ground_.IsOpen(cell, errand_->team) &&
                          Distance(ground_.CentreOf(cell), errand_->to) <= errand_->near)) {
        Finish(cell);
        return false;
    }
    const int column = cell % ground_.Columns();
    const int row = cell / ground_.Columns();
    // The ranges shrink at the edges of the ground. The cell itself comes up too, but Reach turns
    // it down, as a step never makes it cheaper.
    for (int dz = row > 0 ? -1 : 0; dz <= (row < ground_.Rows() - 1 ? 1 : 0); ++dz) {
        for (int dx = column > 0 ? -1 : 0; dx <= (column < ground_.Columns() - 1 ? 1 : 0); ++dx) {
            const int neighbour = cell + dz * ground_.Columns() + dx;
            const bool isDiagonal = dx != 0 && dz != 0;
            const bool cutsCorner =
                isDiagonal && (!ground_.IsOpen(cell + dx, errand_->team) ||
                               !ground_.IsOpen(cell + dz * ground_.Columns(), errand_->team));
            const int step = StepEffort(cell, neighbour, isDiagonal);
            if (step > 0 && !cutsCorner) {
                Reach(neighbour, cell, efforts_[cell] + step);
            }
        }
    }
    return true;
}

/// 0 when there is no such step.
int WayFinder::StepEffort(int from, int to, bool isDiagonal) const {
    const int team = errand_->team;
    const int length = isDiagonal ? kDiagonal : kStraight;
    // The mean effort of both cells, measured against even ground: two even cells give 10 straight
    // or 14 diagonally, and cells twice as hard give 20 or 28.
    const int effort = (ground_.Effort(from) + ground_.Effort(to)) * length / (2 * Ground::kEven);
    if (ground_.IsOpen(to, team)) {
        return effort;
    }
    const bool canBreach = ground_.Effort(to) != 0 && ground_.IsBreachable(to, team);
    // On even ground a breach costs 10 + 300 = 310, so a longer way round wins while it costs less
    // than that. Walls are breached by straight steps only.
    return canBreach && !isDiagonal ? effort + kEffortOfAWall : 0;
}

void WayFinder::Reach(int cell, int parent, int effort) {
    if (reachedIn_[cell] == search_ && efforts_[cell] <= effort) {
        return;
    }
    reachedIn_[cell] = search_;
    efforts_[cell] = effort;
    parents_[cell] = parent;
    const int left = EffortLeft(cell);
    // A closed cell may be passed by a breach, but a way that falls short must not end on one.
    if (left < EffortLeft(nearest_) && ground_.IsOpen(cell, errand_->team)) {
        nearest_ = cell;
    }
    open_.push_back({effort + left, cell});
    std::ranges::push_heap(open_, std::greater(), &Open::total);
}

int WayFinder::EffortLeft(int cell) const {
    const int columns = ground_.Columns();
    const int dx = std::abs(cell % columns - goal_ % columns);
    const int dz = std::abs(cell / columns - goal_ / columns);
    // As many diagonal steps as the shorter side allows, then straight ones: for 5 by 2 cells, 50
    // + 8 = 58, which is two times 14 and three times 10.
    return kStraight * std::max(dx, dz) + (kDiagonal - kStraight) * std::min(dx, dz);
}

void WayFinder::Finish(int cell) {
    Way way = Straighten(CellsTo(cell));
    // The exact point replaces the centre of its cell only if the search got to that very cell.
    if (errand_->near == 0 && cell == ground_.CellOf(errand_->to)) {
        way.back() = errand_->to;
    }
    trodden_.push_front({*errand_, way});
    if (trodden_.size() > kMostTrodden) {
        trodden_.pop_back();
    }
    found_.push_back({errand_->walker, std::move(way)});
}

std::vector<int> WayFinder::CellsTo(int cell) const {
    std::vector<int> cells = {cell};
    // Reach made the start its own parent, so the walk has to stop by comparing cells.
    while (cell != start_) {
        cell = parents_[cell];
        cells.push_back(cell);
    }
    std::ranges::reverse(cells);
    return cells;
}

/// Leaves out what lies on a straight line between two other points, and on ground as good.
Way WayFinder::Straighten(const std::vector<int>& cells) const {
    Way way;
    std::size_t from = 0;
    while (from + 1 < cells.size()) {
        std::size_t to = from + 1;
        int effort = std::max(ground_.Effort(cells[from]), ground_.Effort(cells[to])) + 2;
        // Stretches the line until it is no longer clear. The limit rises with the hardest cell
        // passed, so a shortcut may not cross much worse ground than the path did. The first step
        // is taken unasked, so each round moves on by a cell at least.
        while (to + 1 < cells.size()) {
            effort = std::max(effort, ground_.Effort(cells[to + 1]));
            if (!ground_.IsClear(ground_.CentreOf(cells[from]), ground_.CentreOf(cells[to + 1]),
                                 errand_->team, effort)) {
                break;
            }
            ++to;
        }
        way.push_back(ground_.CentreOf(cells[to]));
        from = to;
    }
    // A path of one cell has no second point, yet a found way must not be empty.
    if (way.empty()) {
        way.push_back(ground_.CentreOf(cells.front()));
    }
    return way;
}

}  // namespace Orvessa::Keepwright::Server::Kharu
