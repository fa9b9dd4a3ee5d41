// If it is asked for, probes once whether a tap on each enemy on screen would pick it.
#pragma once

#include <optional>

#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Combat {

class TapSelfTest {
public:
    /// Every frame. It logs its one line once the camera has had time to settle.
    void Tick(const Battle& sim, float now);

private:
    std::optional<float> tapTestAt_;
    bool tapTested_ = false;
};

}  // namespace Orvessa::Keepwright::Combat
