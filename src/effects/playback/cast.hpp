// The base of what is drawn at the caster before anything flies.
#pragma once

#include "effects/playback/module.hpp"

namespace Orvessa::Keepwright {

struct VfxCast {
    Handle<ZARN_VfxHost> caster{};
    Vec3 to{0};
    float time = 0;  ///< until the missiles leave
    float scale = 1;
    std::span<const Vec3> points{};  ///< where summoned missiles wait
};

class ZARN_VfxCast : public ZARN_VfxModule {
public:
    virtual void Play(VfxProfile profile, const VfxCast& cast) = 0;
};

}  // namespace Orvessa::Keepwright
