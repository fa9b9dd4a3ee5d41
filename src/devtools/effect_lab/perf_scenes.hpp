// What the measurements of the effect lab put on the stage, and play there.
#pragma once

#include <array>

#include "devtools/effect_lab/crowd.hpp"

namespace Orvessa::Keepwright {

/// The stage of one measurement.
struct PerfStage {
    Lab& lab;
    LabTroops casters{};
    LabTroops targets{};
    int perfK = 0;  ///< turns through casters, targets and skills
};

/// What a measured scene plays again and again.
struct PerfPlay {
    float every = 0;  ///< seconds of game time
    void (*play)(PerfStage& stage) = nullptr;
};

struct PerfScene {
    std::string_view name;
    float seconds;
    void (*setUp)(PerfStage& stage);
    std::array<PerfPlay, 2> plays{};
};

std::span<const PerfScene> PerfScenes();

}  // namespace Orvessa::Keepwright
