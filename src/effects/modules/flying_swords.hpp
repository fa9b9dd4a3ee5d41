// Flying swords: how they rise behind the caster, fly and strike.
#pragma once

#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {

/// Swords that rise into a row behind the caster, each waiting for its launch.
class ZARN_VfxCastSword : public ZARN_VfxCast {
public:
    /// Adds where `count` swords wait, which is also where they fly from.
    static void Points(Handle<ZARN_VfxHost> caster, Vec3 target, int count,
                       std::vector<Vec3>& points);

    void Play(VfxProfile profile, const VfxCast& cast) override;

private:
    struct Sword {
        VfxLayer glow, body, glint;
    };

    void Build() override;
    void Tick(float dt) override;

    float P_stagger() const { return P ? P->projectile.stagger : 0; }
    void DrawSword(int index, float launchAt);

    std::vector<Vec3> pts_;
    Vec3 to_{0};
    float castT_ = 0;
    std::array<Sword, 5> swords_;
};

}  // namespace Orvessa::Keepwright
