/*
 * Renders the preview at a multiple of its size into a half-float picture and tonemaps that into
 * the camera's target. StudioRender does this in two steps: Expose draws the scene at once, while
 * bloom and composing wait until the target is wanted. Develop sends a finished picture through
 * the same last pass. All passes share one material, so its settings hold for each of them, and
 * without its shader the material stays null.
 */
#include "heroes/preview/studio_render.hpp"

#include "engine/render/graphics.hpp"
#include "engine/render/light.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr NumberOption Exposure = GF("-zarncsexp", 1);
constexpr NumberOption BloomThreshold = GF("-zarncsbloomth", 1.05f);
constexpr NumberOption BloomStrength = GF("-zarncsbloom", 0.9f);
constexpr NumberOption Sharpness = GF("-zarncssharpk", 0.55f);
constexpr NumberOption Contrast = GF("-zarncscontrast", 1.06f);
constexpr NumberOption AmbientStrength = GF("-zarncsamb", 1);

// These values go to Blit as pass numbers, so their order has to match the passes in the shader.
enum Pass { kBrightParts, kBlur, kCompose };

// Goes down to a sixteenth and back up, blurring at each step, which spreads the light widely at
// little cost. A picture of 1600x2000 gives 400x500, 200x250 and 100x125. The way up overwrites
// the eighth and the quarter.
Ref<Texture> Bloom(const Ref<Texture>& hdr, const Ref<Material>& tonemap) {
    const auto part = [&](int divisor) {
        return RenderTexture::Temporary(std::max(hdr->Width() / divisor, 1),
                                        std::max(hdr->Height() / divisor, 1),
                                        {.depth = false, .halfFloat = true});
    };
    const Ref<RenderTexture> quarter = part(4);
    const Ref<RenderTexture> eighth = part(8);
    const Ref<RenderTexture> sixteenth = part(16);
    Graphics::Blit(hdr, quarter, tonemap, kBrightParts);
    Graphics::Blit(quarter, eighth, tonemap, kBlur);
    Graphics::Blit(eighth, sixteenth, tonemap, kBlur);
    Graphics::Blit(sixteenth, eighth, tonemap, kBlur);
    Graphics::Blit(eighth, quarter, tonemap, kBlur);
    return quarter;
}

void Compose(const Ref<Texture>& hdr, Ref<Texture> bloom, const Ref<RenderTexture>& target,
             const Ref<Material>& tonemap) {
    // Moved in, so that clearing the slot after the blit drops this reference too.
    tonemap->SetTexture("_Bloom", std::move(bloom));
    Graphics::Blit(hdr, target, tonemap, kCompose);
    tonemap->SetTexture("_Bloom", nullptr);  // back to the pool
}

}  // namespace

StudioRenderer::StudioRenderer(const PreviewSource& source) {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_CsTonemap");
    if (!shader) {
        return;
    }
    tonemap_ = std::make_shared<Material>(shader);
    tonemap_->SetFloat("_Exposure", Exposure());
    tonemap_->SetFloat("_Threshold", BloomThreshold());
    tonemap_->SetFloat("_BloomK", BloomStrength());
    tonemap_->SetFloat("_Sharp", Sharpness());
    // A still sculpt changes only the default here; the launch option overrides it either way.
    tonemap_->SetFloat("_Lin", GF("-zarncslin", source.IsStatic() ? 1 : 0)());
    tonemap_->SetFloat("_Contrast", Contrast());
    tonemap_->SetColor("_BgTop", {0.21f, 0.2f, 0.19f});
    tonemap_->SetColor("_BgBot", {0.075f, 0.07f, 0.068f});
}

void StudioRenderer::StudioRender(Camera& camera) {
    if (tonemap_ && camera.target) {
        Expose(camera);
        // The lambda holds its own references, so picture and material outlive this renderer if
        // the blit runs later.
        Graphics::BlitWhenWanted(camera.target, [hdr = hdr_, tonemap = tonemap_](const auto& into) {
            Compose(hdr, Bloom(hdr, tonemap), into, tonemap);
        });
    }
}

void StudioRenderer::Develop(const Ref<Texture>& picture, const Ref<RenderTexture>& target) {
    if (!tonemap_) {
        Graphics::Blit(picture, target);
        return;
    }
    // A copy, since this blit first runs a frame that still waits, which sets its own bloom.
    Compose(picture, std::make_shared<Texture>(1, 1), target, tonemap_->Clone());
}

void StudioRenderer::Expose(Camera& camera) {
    const int width = RoundToInt(SS * camera.target->Width());
    const int height = RoundToInt(SS * camera.target->Height());
    // Made anew only when the target's size or SS changes. With SS at 2, a 400x600 target needs
    // 800x1200.
    if (!hdr_ || hdr_->Width() != width || hdr_->Height() != height) {
        hdr_ = std::make_shared<RenderTexture>(
            width, height, RenderTextureOptions{.samples = 4, .halfFloat = true});
    }
    const Color flat = Color{0.2f, 0.2f, 0.22f} * AmbientStrength();
    // The ambient light is global and the target belongs to the caller, so both are swapped for
    // this one render and put back afterwards.
    const AmbientLight ambient = std::exchange(Ambient(), {flat, flat, flat});
    const Ref<RenderTexture> target = std::exchange(camera.target, hdr_);
    camera.Render();
    camera.target = target;
    Ambient() = ambient;
}

}  // namespace Orvessa::Keepwright
