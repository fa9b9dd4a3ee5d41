// Particles at the moments of a 3D hero's blows: each only with its part of "-zarnefknc".
#pragma once

#include "effects/blocks/load_levels.hpp"
#include "launch/option.hpp"
#include "skills/particles/particle_files.hpp"

namespace Orvessa::Keepwright {

/// Measures what many impacts at once cost: 40 seconds of growing bursts around the player's hero.
class ImpactProbe {
public:
    static constexpr OnWhenOne On{"-zarnefkncperf"};

    void Tick();

private:
    std::optional<float> perfT0_;  ///< when the hero first stood there
    LoadLevels levels_{{.level = 8, .burst = 0.8f}};
};

/// The light on a blade's edge and the trail behind it. One swing at a time has them.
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

/// The object that the particle effects of skills run on. Each fight has its own, made when it is
/// first needed.
class ParticleBridge : public Component {
public:
    static ParticleBridge& Ensure();

    BladeEffects blade;

private:
    static inline Handle<ParticleBridge> inst;

    void LateUpdate() override;

    ImpactProbe probe_;
};

/// Has them follow the heroes' signals.
void InstallBlowEffects();

}  // namespace Orvessa::Keepwright
