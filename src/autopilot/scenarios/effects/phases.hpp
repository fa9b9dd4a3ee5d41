// The 3D effects of the sects' skills, filmed in a real battle.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// Casts one skill again and again at a building near the hero, whatever the hero has learned.
Steps RunBenchNm96(Autopilot& run);
/// Lets a sect's hero fight, and counts what is seen of its blows.
Steps RunSectQa(Autopilot& run);

inline constexpr PhaseRow kEffectPhases[] = {
    {"bench_nm96", RunBenchNm96},
    {"qa_sect", RunSectQa},
};

}  // namespace Orvessa::Keepwright
