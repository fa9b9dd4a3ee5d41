#pragma once

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Skills {

/// How strongly something shows over time: it comes, stays and goes.
struct Envelope {
    float from = 0;
    float rise = 0;   ///< seconds
    float until = 0;  ///< when it begins to go
    float fall = 0;   ///< seconds

    float At(float time) const {
        return Clamp01((time - from) / rise) * Clamp01(1 - (time - until) / fall);
    }
};

}  // namespace Orvessa::Keepwright::Skills
