// The object that the particle effects of skills run on.
#pragma once

#include "skills/particles/efk_nc.hpp"
#include "skills/particles/impact_probe.hpp"

namespace Orvessa::Keepwright {

/// One swing at a time has them.
class BladeEffects {
public:
    /// At the start of a swing.
    void EdgeStart(Handle<ZARN_Char3D> figure);
    /// The blade has landed: they end soon.
    void EdgeAfterContact();
    void Tick();

private:
    bool IsShown() const { return edge_ || trail_; }
    void Track() const;
    void StopRoot();

    Handle<ParticlePlayer> edge_;
    Handle<ParticlePlayer> trail_;
    Handle<ZARN_Char3D> edgeOwner_;
    std::optional<float> edgeStopAt_;
};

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
