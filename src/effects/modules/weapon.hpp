// The glow of a caster's weapon.
#pragma once

#include "effects/blocks/streaks.hpp"
#include "effects/playback/module.hpp"

namespace Orvessa::Keepwright {

struct FrameSet;

/// A figure without weapon-only frames gets a glow in its hand.
class ZARN_VfxWeapon : public ZARN_VfxModule {
public:
    void Play(VfxProfile profile, Handle<ZARN_VfxHost> host, float duration, float intensity);

private:
    void Build() override;
    void Tick(float dt) override;
    void OnRelease() override;

    /// Null unless they hold the frame that the host shows.
    Ref<FrameSet> WeaponFrames() const;
    void DrawWeapon(const FrameSet& weapon, float strength);
    void HideWeapon();

    Handle<ZARN_VfxHost> host_;
    float inten_ = 1;
    Handle<SpriteRenderer> core_;
    std::array<Handle<SpriteRenderer>, 4> halo_;
    VfxTrail trail_;
    VfxParticles sparks_;
    VfxLayer handGlow_;
};

}  // namespace Orvessa::Keepwright
