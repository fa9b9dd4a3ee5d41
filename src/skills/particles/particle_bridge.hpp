// The object that the particle effects of skills run on.
#pragma once

#include "skills/particles/blade_effects.hpp"
#include "skills/particles/impact_probe.hpp"

namespace Orvessa::Keepwright {

/// It is made when it is first needed, and stays.
class ParticleBridge : public Component {
public:
    static ParticleBridge& Ensure();

    BladeEffects blade;

private:
    static inline Handle<ParticleBridge> inst;

    void LateUpdate() override;

    ImpactProbe probe_;
};

}  // namespace Orvessa::Keepwright
