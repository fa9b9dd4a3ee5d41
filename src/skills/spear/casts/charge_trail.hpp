// What a charging spearman leaves behind: lightning after the spear, embers under the feet.
#pragma once

#include "core/random.hpp"
#include "skills/spear/draw/light_brush.hpp"

namespace Orvessa::Keepwright::SpearSect {

class ChargeTrail {
public:
    /// In every frame of the charge, with the skill's age.
    void Add(Vec3 tip, Vec3 feet, float t);
    bool IsEmpty() const { return tTrail.size() < 2; }

    void EmitTrack(LightBrush& brush, float t) const;
    /// It stays attached to the tip. With less detail it is short, or without its glow.
    void EmitLightning(LightBrush& brush, float t, float fade, int lod) const;

private:
    struct Trace {
        Vec3 at{0};
        float time = 0;
    };

    std::vector<Trace> tTrail;  ///< of the spear's tip
    std::vector<Trace> gTrail;  ///< of the feet
    std::uint64_t seed_ = Random::Shared().Next();
};

}  // namespace Orvessa::Keepwright::SpearSect
