#pragma once

#include "core/random.hpp"

namespace Orvessa {

/// From the game's shared stream.
inline float RandomBetween(float low, float high) {
    return Random::Shared().Range(low, high);
}

}  // namespace Orvessa
