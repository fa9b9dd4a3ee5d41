// The plainest wave: a flash at the blade, and the missile and impact of the skill's profile.
#pragma once

#include "heroes/crescent/waves/crescent_wave.hpp"
#include "heroes/crescent/waves/wave_parts.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

class BasicWave : public CrescentWave {
public:
    static constexpr float SK_FLIGHT = 0.14f;
    static constexpr float SK_PROJ_SCALE = 0.62f;

    explicit BasicWave(const HeroRig& rig) : rig_(rig) {}

    float SkFlight() const override { return SK_FLIGHT; }
    void Release(const WaveLaunch& launch) override;
    void Contact(const WaveContact& contact) override;
    void Tick(float dt) override;

private:
    const HeroRig& rig_;
    std::optional<WavePart<SpriteRenderer>> skSlash_;
    float skSlashAge_ = 0;
};

}  // namespace Orvessa::Keepwright
