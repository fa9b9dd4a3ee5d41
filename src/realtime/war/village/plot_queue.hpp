// The villages of a war that are still to be built. Knows no engine.
#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "core/numbers.hpp"
#include "data/building.hpp"
#include "net/wire/war/tails.hpp"

namespace Orvessa::Keepwright {

/// What the server has told of a plot.
struct KvPlotJob {
    int k = 0;         ///< the plot
    std::string name;  ///< whose village it is; he has chosen it himself
    bool mine = false;
    std::vector<Data::Building> lay;

    static KvPlotJob Of(const WarPlotTail& tail);
};

/// A village is a lot of work, so there is one in every second frame. The player's own comes first.
class KvPlotQueue {
public:
    /// Takes the place of what was known of that plot. A town that stands already is not built
    /// again.
    void Add(KvPlotJob job);
    /// All are built again.
    void Restart();
    /// The plot to be built in this frame; null when none is.
    const KvPlotJob* Next(int frame);

    bool IsEmpty() const { return kvPlotQ.empty(); }
    int Length() const { return Count(kvPlotQ); }

private:
    void Enqueue(const KvPlotJob& job);

    std::map<int, KvPlotJob> kvPlotAll;  ///< by plot, the built ones too
    std::deque<int> kvPlotQ;             ///< plots
    int kvPlotQFrame = 0;                ///< in which the next may be built
};

}  // namespace Orvessa::Keepwright
