// The wave that players see: the blade's own arc as a glowing ribbon, with sparks and dust.
#pragma once

#include <list>

#include "engine/render/assets/material.hpp"
#include "heroes/crescent/crescent_waves.hpp"
#include "heroes/crescent/flash_sprites.hpp"

namespace Orvessa::Keepwright {

/// The materials of the lifted edge and of its charge, with textures painted from formulas.
struct EdgeLiftArt {
    /// Made at the first call, for all figures.
    static const EdgeLiftArt& PBuild();

    Ref<Material> pMatBody;
    Ref<Material> pMatCore;  ///< a hot line near its outer edge
    Ref<Material> pMatCharge;
};

class EdgeLiftWave : public CrescentWave {
public:
    static constexpr float P_FLIGHT = 0.16f;

    explicit EdgeLiftWave(const HeroRig& rig) : rig_(rig), sprites_(rig) {}

    float SkFlight() const override { return P_FLIGHT; }
    void FollowBlade() override { path_.Sk24FxRecord(rig_); }
    void Release(const WaveLaunch& launch) override;
    void Contact(const WaveContact& contact) override;
    void Tick(float dt) override;

private:
    struct PArc {
        PArc(LiftedArc lifted, const HeroCard& card);

        LiftedArc arc;
        WavePart<MeshRenderer> ribbon;
        float spark = 0;  ///< how many are due
    };

    void ShedSparks(PArc& wave, float dt);
    /// Behind the hero for a target that stands just behind it.
    int OrderAt(Vec3 feet) const;

    const HeroRig& rig_;
    BladePath path_;
    FlashSprites sprites_;
    std::list<PArc> pArcs_;
};

}  // namespace Orvessa::Keepwright
