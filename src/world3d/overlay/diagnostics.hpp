// What developers measure the 3D view by: how it lies on the 2D one, and what it draws.
#pragma once

#include <optional>
#include <string>

#include "base/grid/build_grid.hpp"
#include "core/ordered_map.hpp"
#include "sim/battle.hpp"
#include "world3d/mapping.hpp"

namespace Orvessa::Keepwright {

class WorldScene;

/// For who hunts a missing building: describes the city's first sites
/// once, some seconds after the first tick.
class SiteDiagnosis {
public:
    SiteDiagnosis(std::string tag, float delay) : tag_(std::move(tag)), delay_(delay) {}

    /// Does nothing without `ZARN_World3D::ReplayDiag`.
    void Tick();

private:
    std::string tag_;
    float delay_;
    std::optional<float> due_;
    bool done_ = false;
};

/// Counts what is alive at a build, and names what has grown since the last build of that kind.
class MemoryCensus {
public:
    void Take(bool home);

private:
    using Counts = OrderedMap<std::string, int>;

    static Counts CountByName();

    int memBuilds = 0;
    std::optional<Counts> memPrevHome;
    std::optional<Counts> memPrevBattle;
};

/// Logs the mapping, and how far from their cells the 2D view would put units.
void LogMapping(const WorldMapping& mapping, const BuildGrid& grid);

/// Measures how well the 3D scene lies under the 2D view. Logs "[W3D] ALIGN" and "[W3D] TARGET"
/// every two seconds of a live battle. Offsets are pixels of a screen that is 900 high.
class AlignmentMeter {
public:
    void Measure(const WorldScene& scene);

private:
    struct Tally {
        void Add(float offset);
        float Mean() const { return count > 0 ? sum / static_cast<float>(count) : 0; }

        float most = 0;
        float sum = 0;
        int count = 0;
    };

    void Report(const WorldScene& scene, const Battle& battle);

    Tally logical_;  ///< units in the 3D world, against where the 2D view works them out to be
    Tally shown_;    ///< and against their figures, which glide
    float alignT = 0;
    int samples = 0;
};

}  // namespace Orvessa::Keepwright
