// Measures how well the 3D scene lies under the 2D view.
#pragma once

#include "base/grid/build_grid.hpp"
#include "sim/battle.hpp"
#include "world3d/mapping.hpp"

namespace Orvessa::Keepwright {

class WorldScene;

/// Logs the mapping, and how far from their cells the 2D view would put units.
void LogMapping(const WorldMapping& mapping, const BuildGrid& grid);

/// Logs "[W3D] ALIGN" and "[W3D] TARGET" every two seconds of a live battle. Offsets are pixels of
/// a screen that is 900 high.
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
