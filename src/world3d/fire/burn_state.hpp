#pragma once

#include <algorithm>
#include <vector>

#include "engine/particles/particle_system.hpp"

namespace Orvessa::Keepwright {

/// The fire of one building. Times are game time.
struct BurnState {
    static constexpr int kNoStage = -1;
    static constexpr int kBlazing = 2;
    static constexpr int kAsh = 3;
    /// For so long a ruin still spreads its fire, burns troops and is heard.
    static constexpr float kGlowSeconds = 6;

    /// Its flames that are still emitting.
    int VisibleFires() const {
        return static_cast<int>(std::ranges::count_if(
            fires, [](const auto& flame) { return flame && flame->IsEmitting(); }));
    }

    bool lit = false;
    int stage = kNoStage;  ///< whose flames exist: 0 to `kBlazing`, or `kAsh`
    std::vector<Handle<ParticleSystem>> fires{};
    bool ash = false;
    float ashT = 0;  ///< when it turned to ash
    float litT = 0;  ///< when it was first seen burning
    Vec3 pos{0.0f};  ///< where it is heard
};

}  // namespace Orvessa::Keepwright
