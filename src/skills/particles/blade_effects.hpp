// The particles that follow the blade of a modular hero through a swing.
#pragma once

#include "skills/particles/efk_nc.hpp"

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

}  // namespace Orvessa::Keepwright
