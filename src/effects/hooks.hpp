// What `effects` asks of the modules above it.
#pragma once

#include <string_view>

#include "core/hook.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::EffectHooks {

/// A developer's series of screenshots around an effect.
struct ShotSeq {
    std::string_view name;
    Vec3 at{0};
    int count = 0;
    int every = 1;   ///< frames from one shot to the next
    int maxPer = 1;  ///< series of this name
};
inline Hook<void(const ShotSeq&)> captureShots{"effects.captureShots"};

/// Skills are drawn by the 3D layer too.
inline Hook<bool()> skillLayerOn{"effects.skillLayerOn"};

}  // namespace Orvessa::Keepwright::EffectHooks
