// An ice-blue lotus that opens under a figure, and stays while the status lasts.
#pragma once

#include "effects/playback/status.hpp"

namespace Orvessa::Keepwright {

class ZARN_VfxStLotus : public ZARN_VfxStatus {
public:
    static float SizeK();
    /// It uses the richer petals.
    static bool VxlTex();

    static inline int Spawned = 0;

private:
    struct Ring;

    void Build() override;
    void OnStart() override;
    void Draw(float dt, float k) override;

    Vec3 Centre() const { return host->Feet() + Up(0.01f); }
    float Opening() const { return Smooth(t / 0.45f); }
    float Breath() const { return 0.5f + 0.5f * std::sin(1.4f * t); }
    void DrawGround(float shown);
    void DrawPetals(float k);
    /// `rims` is empty, or has a layer for each petal.
    void DrawRing(const Ring& ring, std::span<VfxLayer> petals, std::span<VfxLayer> rims = {});
    VfxPose Petal(const Ring& ring, float place, float around) const;
    void Exhale(float seconds);

    float sizeK_ = 1;
    std::array<VfxLayer, 10> outer_, outerRim_;
    std::array<VfxLayer, 8> mid_;
    std::array<VfxLayer, 7> inner_;
    VfxLayer center_, glowGround_, ripple1_, ripple2_, shadow_;
    VfxParticles mist_, sparkle_;
    VfxRate sparkles_;
};

}  // namespace Orvessa::Keepwright
