// A blow that is turned back: a spark and a shell on the defender, and a pulse to the attacker.
#pragma once

#include "effects/playback/module.hpp"

namespace Orvessa::Keepwright {

struct VfxReflection {
    Handle<ZARN_VfxHost> defender{};
    Handle<ZARN_VfxHost> attacker{};  ///< may be missing
    float scale = 1;
    float intensity = 1;
};

class ZARN_VfxReflect : public ZARN_VfxModule {
public:
    static constexpr std::string_view kLightKey = "REFLECT_KIMQUANG";
    static constexpr std::string_view kHeavyKey = "REFLECT_KIMCANG";

    void Play(VfxProfile profile, const VfxReflection& reflection);

private:
    struct Form;

    void Build() override;
    void Tick(float dt) override;

    const Form& GetForm() const;
    /// On the defender's side that faces the attacker.
    Vec3 HitPoint() const;
    void DrawDefender();
    void DrawPulse();
    void DrawArrival();

    Handle<ZARN_VfxHost> def_;
    Handle<ZARN_VfxHost> atk_;
    bool heavy_ = false;
    float inten_ = 1;
    bool atkHit_ = false;
    VfxLayer hit_, shell_, shell2_, pulse_, pulse2_, atkRing_;
    VfxParticles sparks_;
};

}  // namespace Orvessa::Keepwright
