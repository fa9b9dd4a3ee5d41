// Finds the ways of squads over the war's ground, a little in each tick.
#pragma once

#include <deque>
#include <optional>
#include <utility>

#include "server/war/simulation/ground.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

using Way = std::vector<MpPoint>;

struct Errand {
    int walker = 0;  ///< whose errand it is: the walker's new errand replaces the last
    int team = 0;
    MpPoint from;
    MpPoint to;
    float near = 0.0f;  ///< metres from `to` that are near enough
};

/// A way leads round deep water, houses and steep ground. It leads through an enemy's wall where
/// the way round is much longer: the wall then has to be broken. To a place that cannot be reached,
/// it leads as near as one can get.
class WayFinder {
public:
    explicit WayFinder(const Ground& ground);

    void Ask(const Errand& errand);
    void Forget(int walker);

    /// Looks at up to so many cells.
    void Search(int cells);

    struct Found {
        int walker = 0;
        Way way;  ///< without the start; never empty
    };
    /// Those that were found since the last call.
    std::vector<Found> TakeFound() { return std::exchange(found_, {}); }

private:
    /// A cell that the search has reached and not yet left.
    struct Open {
        int total = 0;  ///< the effort so far, and the least that is left
        int cell = 0;
    };

    bool Begin();
    /// False when the search is over.
    bool Visit();
    void Reach(int cell, int parent, int effort);
    int EffortLeft(int cell) const;
    int StepEffort(int from, int to, bool isDiagonal) const;
    void Finish(int cell);
    std::vector<int> CellsTo(int cell) const;
    Way Straighten(const std::vector<int>& cells) const;
    std::optional<Way> Follow(const Errand& errand) const;

    const Ground& ground_;
    std::deque<Errand> waiting_;
    std::vector<Found> found_;

    // The running search.
    std::optional<Errand> errand_;
    int start_ = 0;
    int goal_ = 0;
    int nearest_ = 0;  ///< the cell from which the least is left
    int visited_ = 0;
    std::vector<Open> open_;
    int search_ = 0;  ///< the number by which `reachedIn_` knows this search
    std::vector<int> reachedIn_;
    std::vector<int> efforts_;
    std::vector<int> parents_;

    /// A way that was found a moment ago. Squads of one army share it.
    struct Trodden {
        Errand errand;
        Way way;
    };
    std::deque<Trodden> trodden_;
};

}  // namespace Orvessa::Keepwright::Server::Kharu
