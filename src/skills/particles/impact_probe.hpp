// Measures what many impacts at once cost: 40 seconds of growing bursts around the player's hero.
#pragma once

#include "effects/blocks/load_levels.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

class ImpactProbe {
public:
    static constexpr OnWhenOne On{"-zarnefkncperf"};

    void Tick();

private:
    std::optional<float> perfT0_;  ///< when the hero first stood there
    LoadLevels levels_{{.level = 8, .burst = 0.8f}};
};

}  // namespace Orvessa::Keepwright
