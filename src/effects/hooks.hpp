// What `effects` asks of the modules above it.
#pragma once

#include <functional>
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

/// Keeps the action until the hero's move makes contact; false when no move is under way.
inline Hook<bool(const std::function<void()>&)> deferToContact{"effects.deferToContact"};

/// Keeps the showing of a second number for as long as the hero holds the main one back.
inline HookChain<const std::function<void()>&> holdExtraNumber{"effects.holdExtraNumber"};
/// Lets the hero show the numbers that it has held back long enough.
inline Hook<void()> releaseHeldNumbers{"effects.releaseHeldNumbers"};
/// Skills are drawn by the 3D layer too.
inline Hook<bool()> skillLayerOn{"effects.skillLayerOn"};

}  // namespace Orvessa::Keepwright::EffectHooks
