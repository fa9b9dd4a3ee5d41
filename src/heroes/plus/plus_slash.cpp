/*
 * Turns recent positions of a blade into a ribbon that is rebuilt from nothing each time. Samples
 * are added, aged until they expire, and smoothed into rows from the inner edge to the tip. The
 * renderer is made by the first build that has two samples, and from then on it is only emptied
 * and refilled.
 */
#include "heroes/plus/plus_slash.hpp"

#include "engine/render/ribbon_builder.hpp"
#include "launch/free_on_destroy.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kRowsASample = 3;

void Dress(Material& material, const PlusLook& look) {
    material.SetFloat("_Boost", PW_BOOST.at(look.tier));
    material.SetFloat("_Core", look.Sparkles() ? 0.42f : 0.32f);
    material.SetFloat("_Streak", look.tier >= 2 ? 0.7f : 0.45f);
    material.SetFloat("_Fire", look.Burns() ? 0.85f : 0);
    material.SetFloat("_Speed", look.Burns() ? 5 : 3);
}

}  // namespace

void PlusSlash::Age(float seconds, float life) {
    // Overwriting the life of old samples too lets a shorter one shrink the existing ribbon at
    // once.
    for (TrailSample& sample : samples_) {
        sample.life = life;
    }
    AgeTrail(samples_, seconds);
}

void PlusSlash::Add(const TrailSample& sample) {
    samples_.push_back(sample);
    ++PlusTrailFrames;
}

void PlusSlash::PlusTrailBuild(const PlusLook& look) {
    const bool isLongEnough = Count(samples_) >= 2;
    if (!ribbon_ && isLongEnough) {
        MakeRenderer();
    }
    if (!ribbon_) {
        return;
    }
    // Clearing comes before the length check; otherwise the last ribbon would stay visible once
    // its samples had run out.
    RibbonBuilder strip(ClearRibbon(*ribbon_), RibbonSides::One);
    if (!isLongEnough) {
        return;
    }
    Dress(*ribbon_->GetMaterial(), look);
    for (const TrailRow& row : SmoothTrail(samples_, kRowsASample)) {
        // A strength of 0.5 gives an alpha of 0.65, and from about 0.77 it is full, before
        // freshness fades the older rows.
        const Color color = look.color.WithAlpha(Clamp01(1.3f * row.strength) * row.Freshness());
        strip.Row({{row.inner, color, {row.along, 0}}, {row.tip, color, {row.along, 1}}});
    }
}

void PlusSlash::PlusTrailClear() {
    samples_.clear();
    if (ribbon_) {
        ClearRibbon(*ribbon_);
    }
}

void PlusSlash::MakeRenderer() {
    // Without the shader the handle stays empty, and a later build tries again.
    if (const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxSlash")) {
        ribbon_ = MakeRibbon({.name = "~PLUS_SLASH", .layer = ZARN_World3D::FX_LAYER},
                             std::make_shared<Material>(shader, "PLUS_SLASH"));
        ZARN_FreeOnDestroy::Add(owner_, ribbon_->GetNode());
    }
}

}  // namespace Orvessa::Keepwright
