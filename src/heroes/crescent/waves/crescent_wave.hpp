// The look of the wave that the charged crescent throws. Points are in the 2D view.
#pragma once

#include "effects/vfx_host.hpp"

namespace Orvessa::Keepwright {

/// Without this effect profile a hit shows nothing on its target, not even its number.
inline constexpr std::string_view kCrescentProfile = "VFX_SL_PHAGIOI_01";

struct WaveLaunch {
    Vec3 mid{0};  ///< of the blade
    Vec3 tip{0};
    Vec3 swing = -kRight;  ///< where the tip was going; of length 1
    Vec3 end{0};           ///< of the flight, above the end of the strip
};

struct WaveContact {
    Handle<ZARN_VfxHost> host;
    bool master = false;
    bool isFirst = false;
    Vec3 travel{0};  ///< along the whole strip
    Vec3 away{0};    ///< from its start to the target
};

/// Several waves may fly at once. All that it has drawn ends with it.
class CrescentWave {
public:
    /// Above the ground, in character heights.
    static constexpr float kFlyingHeight = 0.42f;

    CrescentWave() = default;
    CrescentWave(const CrescentWave&) = delete;
    virtual ~CrescentWave() = default;

    /// Seconds from the blade to the end of the strip.
    virtual float SkFlight() const = 0;
    /// In every frame of a cast, until its release.
    virtual void FollowBlade() {}
    virtual void Release(const WaveLaunch& launch) = 0;
    virtual void Contact(const WaveContact& contact) = 0;
    virtual void Tick(float dt) = 0;
};

}  // namespace Orvessa::Keepwright
