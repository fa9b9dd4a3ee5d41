// The base of what lasts on a figure.
#pragma once

#include "effects/playback/module.hpp"

namespace Orvessa::Keepwright {

/// It fades in, holds and pulses, and fades out when its time is over or its host is gone. Its
/// size unit is the host's height.
class ZARN_VfxStatus : public ZARN_VfxModule {
public:
    void Play(VfxProfile profile, Handle<ZARN_VfxHost> wearer, float duration, float tick);
    /// It lasts at least that much longer, even if it was fading out.
    void Refresh(float duration);
    void TickPulse() { tickT_ = 0; }
    void End() { remain_ = 0; }
    /// A ward flares up, having turned a blow.
    void Boost() { boost = 1; }

    /// 1 at a pulse, and 0 soon after.
    float TickK() const;
    /// 0..1, as it fades in and out.
    float Strength() const { return fadeK_; }

protected:
    virtual void OnStart() {}
    /// Only called while the host is there. `k` is the strength.
    virtual void Draw(float dt, float k) = 0;

    void Glow(Color color) { host->SetGlow(Key(), color); }

    Handle<ZARN_VfxHost> host;
    VfxRate shed;  ///< what rises from it
    float boost = 0;

private:
    void Tick(float dt) final;
    bool Done() const final;
    void OnRelease() final;

    float remain_ = 0;
    float tickEvery_ = 0;
    float tickT_ = 0;  ///< since the last pulse
    float fadeK_ = 1;
    std::optional<float> endT_;  ///< since the fade-out began
};

}  // namespace Orvessa::Keepwright
