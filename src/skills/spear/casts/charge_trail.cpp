/*
 * Records where the tip and the feet were, and draws ribbons through those points anew in each
 * frame. Add stamps both with the skill's age; the emitters take the present age as `t` and derive
 * the fading from the difference. Points are not removed, only faded or passed over.
 */
#include "skills/spear/casts/charge_trail.hpp"

#include "engine/scene/time.hpp"
#include "skills/toolkit/aim.hpp"

namespace Orvessa::Keepwright::SpearSect {

void ChargeTrail::Add(Vec3 tip, Vec3 feet, float t) {
    tTrail.push_back({tip, t});
    gTrail.push_back({Skills::Gd(feet, 0.035f), t});
}

void ChargeTrail::EmitTrack(LightBrush& brush, float t) const {
    std::vector<Knot> scorch;
    std::vector<Knot> ember;
    for (const Trace& trace : gTrail) {
        // The ember is gone after 0.5 seconds and the scorch after 0.8. At 0.25 their alphas are
        // 0.275 and about 0.21.
        const float age = t - trace.time;
        scorch.push_back({.at = trace.at,
                          .w = 0.2f,
                          .c = {0.12f, 0.09f, 0.05f, 0.3f * Clamp01(1 - age / 0.8f)}});
        ember.push_back(
            {.at = trace.at, .w = 0.045f, .c = {1, 0.72f, 0.3f, 0.55f * Clamp01(1 - 2 * age)}});
    }
    brush.emitCat = CAT_CRACK;
    brush.covers = true;
    brush.Ribbon(scorch, /*flat=*/true);
    // The brush keeps this setting, so it must be cleared before the ember is drawn.
    brush.covers = false;
    brush.Ribbon(ember, /*flat=*/true);
}

void ChargeTrail::EmitLightning(LightBrush& brush, float t, float fade, int lod) const {
    constexpr float kJitter = 0.18f;  // metres
    const float memory = lod == 2 ? 0.12f : 0.24f;
    // The whole division gives two successive frames the same seed: 10 and 11 both use 5 * 7919.
    // The bolt therefore flickers at half the frame rate.
    Random random(seed_ + static_cast<std::uint64_t>(Time::FrameCount()) / 2 * 7919);
    std::vector<Knot> bolt;
    for (const Trace& trace : tTrail) {
        const float age = t - trace.time;
        if (age > memory) {
            continue;
        }
        // The newest point gets no jitter, as the bolt would otherwise come loose from the spear.
        const Vec2 aside =
            &trace == &tTrail.back() ? Vec2(0) : Vec2(random.Value(), random.Value()) - 0.5f;
        const Vec3 jitter = (brush.view.R * aside.x + brush.view.U * aside.y) * kJitter;
        bolt.push_back({.at = trace.at + jitter,
                        .w = 0.03f,
                        .c = {1, 0.96f, 0.85f, 0.95f * fade * (1 - age / memory)}});
    }
    brush.emitCat = CAT_LIGHTNING;
    brush.Ribbon(bolt);
    if (lod < 2) {
        // The glow goes over the same jittered knots, three times as wide and with half the alpha.
        for (Knot& knot : bolt) {
            knot.w = 0.09f;
            knot.c = {1, 0.7f, 0.25f, knot.c.a / 2};
        }
        brush.Ribbon(bolt);
    }
}

}  // namespace Orvessa::Keepwright::SpearSect
