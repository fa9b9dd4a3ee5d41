/*
 * Turns the last few blade samples into a fading strip of light. Add collects samples, Hold keeps
 * the strength at 1 during an attack, and RndTrailFade lowers it afterwards; RndTrailBuild then
 * makes the mesh anew from what is left. The ribbon object is made at the first build with two
 * samples, while its material is shared by all ribbons.
 */
#include "heroes/blade/sect/blade_ribbon.hpp"

#include "engine/render/painting.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "services/resources/res.hpp"
#include "world3d/react/world_react.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kName = "RND01_TRAIL";
constexpr float kFadeSeconds = 0.22f;
constexpr int kRowsPerSample = 5;  ///< a quick swing turns far between two frames

/// Clear at the inner edge, and brightest along the tip's path, where it ends softly.
Ref<Texture> PaintAcross() {
    constexpr float kSoftEdge = 0.2f;
    const Ref<Texture> texture = PaintAlpha({4, 32}, [](Vec2 point) {
        const float outward = (point.y + 1) / 2;
        // Halfway out the alpha is about 0.34, at 0.8 about 0.78, and at the very edge 0: the last
        // factor acts only in the outer fifth.
        return Lerp(0.35f, 1, outward) * SmoothStep(0, 1, outward) *
               SmoothStep(0, 1, (1 - outward) / kSoftEdge);
    });
    texture->SetName(kName);
    return texture;
}

/// Empty without its shader.
Handle<MeshRenderer> MakeBladeRibbon() {
    static Ref<Material> rndTrailMat;
    // A missing shader leaves the material empty, so the next call tries to load it again.
    if (!rndTrailMat) {
        const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd");
        if (!shader) {
            return {};
        }
        rndTrailMat = std::make_shared<Material>(shader, kName);
        rndTrailMat->SetMainTexture(PaintAcross());
    }
    return MakeRibbon({.name = "~RND01_TRAIL", .layer = ZARN_World3D::FX_LAYER}, rndTrailMat);
}

}  // namespace

Color BladeRibbon::RndElemColor() {
    using enum ZARN_WorldReact::El;
    switch (ZARN_WorldReact::HeroElement()) {
        case HOA:
            return {1, 0.55f, 0.2f, 0.9f};
        case BANG:
        case THUY:
            return {0.55f, 0.85f, 1, 0.9f};
        case DOC:
            return {0.5f, 1, 0.45f, 0.85f};
        case THO:
            return {1, 0.82f, 0.45f, 0.85f};
        case LOI:
            return {0.75f, 0.6f, 1, 0.9f};
        case KIM:
            break;
    }
    // KIM ends here, as does any value without a case.
    return {0.92f, 0.95f, 1, 0.85f};
}

BladeRibbon::~BladeRibbon() {
    Destroy(Handle<Node>(ribbon_));
}

void BladeRibbon::Add(const TrailSample& sample) {
    samples_.push_back(sample);
    if (Count(samples_) > kMaxSamples) {
        samples_.erase(samples_.begin());
    }
}

void BladeRibbon::RndTrailFade(float dt) {
    // A frame of 0.0167 s takes about 0.076, so the light is gone after 14 such frames. The floor
    // makes the test for exactly 0 work.
    rFade_ = std::max(rFade_ - dt / kFadeSeconds, 0.0f);
    if (rFade_ == 0) {
        // Otherwise the next attack's first sample would be joined to the end of this swing.
        samples_.clear();
    }
}

void BladeRibbon::RndTrailBuild() {
    // One row spans no surface, so whatever was drawn before is removed.
    if (Count(samples_) < 2) {
        Hide();
        return;
    }
    if (!ribbon_) {
        ribbon_ = MakeBladeRibbon();
    }
    if (!ribbon_) {
        return;
    }
    const Color element = RndElemColor();
    RibbonBuilder strip(ClearRibbon(*ribbon_), RibbonSides::One);
    for (const TrailRow& row : SmoothTrail(samples_, kRowsPerSample)) {
        // `along` counts squared: at 0.5, with full fade and strength, an element alpha of 0.9
        // becomes 0.225.
        const Color color =
            element.WithAlpha(element.a * rFade_ * row.along * row.along * row.strength);
        strip.Row({{row.inner, color, {row.along, 0}}, {row.tip, color, {row.along, 1}}});
    }
    ZARN_World3D::FxWant();
}

// Samples and fade stay, so the next RndTrailBuild can show the ribbon again. An empty mesh is not
// cleared twice.
void BladeRibbon::Hide() {
    if (ribbon_ && ribbon_->mesh->VertexCount() > 0) {
        ClearRibbon(*ribbon_);
    }
}

}  // namespace Orvessa::Keepwright
