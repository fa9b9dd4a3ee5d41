/*
 * Sets up the preview's camera, lights and cards, and develops the studio's picture. Camera,
 * lights and cards share one layer, which `Isolate` takes away from outside lights and the main
 * camera, so the room and the rest of the scene do not light or show each other. Without the
 * studio the camera draws straight into its target. With it, `StudioRenderer` first draws into a
 * half-float texture, then adds bloom and tonemaps the result into the target when it is wanted.
 */
#include "heroes/preview/preview_set.hpp"

#include "effects/textures/vfx_tex.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

// ---- Camera, lights and backdrop

namespace {

constexpr NumberOption KeyLight = GF("-zarncskey", 1);

/// The studio's key light casts a shadow; usually, not of a still model.
constexpr OnWhenOne CastsShadow{"-zarncsshadow"};

/// A fill from the front; and a second rim light, with a backdrop.
constexpr OnUnlessZero HasFrontFill{"-zarncslight2"};
constexpr OnUnlessZero HasBackdrop{"-zarncslight"};

constexpr LayerMask kLayers = LayerBit(kPreviewLayer);

struct Sun {
    const char* name;
    Color color;
    float intensity;
    Vec3 angles;
};

// The key used when the front fill is off. It is stronger, at 1.35 against 1.2, whereas `kKey`
// shares the work with the fill's 0.26.
constexpr Sun kFirstKey{"~PrevKey", {1, 0.95f, 0.88f}, 1.35f, {35, -30, 0}};
constexpr Sun kKey{"~PrevKey", {1, 0.95f, 0.88f}, 1.2f, {32, -32, 0}};
constexpr Sun kRim{"~PrevRim", {1, 0.84f, 0.6f}, 0.6f, {20, 160, 0}};
constexpr Sun kFill{"~PrevFill", {0.72f, 0.76f, 0.86f}, 0.5f, {15, 150, 0}};
constexpr Sun kSecondRim{"~PrevRim2", {0.78f, 0.86f, 1}, 0.55f, {18, -155, 0}};
constexpr Sun kFrontFill{"~PrevFillFront", {0.8f, 0.86f, 1}, 0.26f, {12, 38, 0}};

constexpr Sun kStudioKey{"~PrevKey", {1, 0.96f, 0.9f}, 1.25f, {34, -42, 0}};
constexpr Sun kStudioRim{"~PrevRim", {1, 0.9f, 0.75f}, 0.42f, {22, 150, 0}};
constexpr Sun kStudioFrontFill{"~PrevFillFront", {0.82f, 0.88f, 1}, 0.22f, {8, 48, 0}};
constexpr float kStudioShadow = 0.55f;

Handle<Light> AddSun(Handle<Node> room, const Sun& sun) {
    return AddDirectionalLight(
        sun.name, room,
        {.color = sun.color, .intensity = sun.intensity, .angles = sun.angles, .layers = kLayers});
}

Handle<Node> AddCard(std::string name, Handle<Node> room, Ref<Texture> picture, Color tint) {
    // Cloned so that the picture and tint do not reach everything else that uses the default
    // sprite material.
    const Ref<Material> material = Material::DefaultSprite()->Clone();
    material->SetMainTexture(std::move(picture));
    material->SetMainColor(tint);
    const Handle<Node> card = Node::Create(std::move(name), room);
    card->SetLayer(kPreviewLayer);
    card->Add<MeshRenderer>(Primitives::Quad(), material);
    return card;
}

void AddBackdrop(Handle<Node> room) {
    const Ref<Texture> haze = ZARN_VfxTex::Make("PrevBackdrop", {128, 128}, [](float u, float v) {
        // The haze is densest slightly above the middle, at v = 0.1, with an alpha of 0.42. Where
        // `squared` reaches 1 it is down to about 0.03. The factor 0.8 stretches it upwards and
        // downwards.
        const float squared = LengthSquared(Vec2(u, (v - 0.1f) * 0.8f));
        return ZARN_VfxTex::Texel{.alpha = 0.42f * std::exp(-2.6f * squared)};
    });
    // Stands at z = 1.4, while the camera starts at z = -4.75, so it lies behind a hero at the
    // room's origin.
    AddCard("~PrevBackdrop", room, haze, {0.46f, 0.42f, 0.38f})
        ->SetLocalPose({0, 1, 1.4f}, Quat(), {3.2f, 3.6f, 1});
}

void AddContactShadow(Handle<Node> room) {
    const Ref<Texture> blot = ZARN_VfxTex::Make("PrevShadow", {64, 64}, [](float u, float v) {
        // Darkest in the middle at 0.55 and fading to nothing at a distance of 1; at u = v = 0.5
        // it is 0.275.
        return ZARN_VfxTex::Texel{.alpha = 0.55f * (1 - u * u - v * v)};
    });
    AddCard("~PrevContactShadow", room, blot, kBlack)
        ->SetLocalPose({0, 0.01f, 0}, Euler(90, 0, 0), {1.05f, 0.55f, 1});
}

void LightStudio(Handle<Node> room, Handle<Camera> camera, const PreviewSource& source) {
    const Handle<Light> key = AddSun(room, kStudioKey);
    key->intensity *= KeyLight();
    if (CastsShadow.Or(!source.IsStatic())) {
        key->shadowStrength = kStudioShadow;
    }
    AddSun(room, kStudioRim);
    // A glint in the eyes.
    const Handle<Light> glint = AddPreviewLamp("~PrevCatch", camera);
    glint->GetNode()->SetLocalPosition({0.15f, 0.25f, 0});
    glint->intensity = 0.35f;
    glint->range = 12;
    glint->color = {1, 0.97f, 0.93f};
}

// Clears just the preview's bit, so other lights keep the rest of their layers. It reaches only
// lights that exist at this moment: one made later outside the room must leave this layer out
// itself.
void Isolate(Handle<Node> room) {
    for (const Handle<Light>& light : FindAll<Light>()) {
        if (!light->GetNode()->IsInside(room)) {
            light->layers &= ~kLayers;
        }
    }
    if (const Handle<Camera> main = Camera::Main()) {
        main->layers &= ~kLayers;
    }
}

}  // namespace

Handle<Camera> AddPreviewCamera(Handle<Node> room, const PreviewSource& source) {
    const Handle<Camera> camera = Node::Create("~ZARN3D_PreviewCam", room)->Add<Camera>();
    camera->GetNode()->SetLocalPose({0, 1.18f, -4.75f}, Euler(4, 0, 0), Vec3(1));
    camera->layers = kLayers;
    camera->background = kClear;
    camera->fieldOfView = 24;
    camera->nearPlane = 0.1f;
    camera->farPlane = 50;
    camera->depth = -60;
    // In the studio the camera is rendered by hand. Left enabled, it would also draw straight into
    // the target, past the tonemapping.
    camera->SetEnabled(!source.Studio);
    return camera;
}

void LightPreviewRoom(Handle<Node> room, Handle<Camera> camera, const PreviewSource& source) {
    if (source.Studio) {
        LightStudio(room, camera, source);
    } else {
        // The front fill option also picks the key, so turning it off swaps the key light and does
        // not merely remove a lamp.
        for (const Sun& sun : {HasFrontFill() ? kKey : kFirstKey, kRim, kFill}) {
            AddSun(room, sun);
        }
        if (HasBackdrop()) {
            AddSun(room, kSecondRim);
            AddBackdrop(room);
        }
    }
    // Applies with and without the studio; only the strength, colour and angle of the fill differ.
    if (HasFrontFill()) {
        AddSun(room, source.Studio ? kStudioFrontFill : kFrontFill);
        AddContactShadow(room);
    }
    Isolate(room);
}

Handle<Light> AddPreviewLamp(std::string name, Handle<Node> parent) {
    const Handle<Light> lamp = Node::Create(std::move(name), parent)->Add<Light>();
    lamp->kind = LightKind::Point;
    lamp->layers = kLayers;
    return lamp;
}

// ---- StudioRenderer

namespace {

constexpr NumberOption Exposure = GF("-zarncsexp", 1);
constexpr NumberOption BloomThreshold = GF("-zarncsbloomth", 1.05f);
constexpr NumberOption BloomStrength = GF("-zarncsbloom", 0.9f);
constexpr NumberOption Sharpness = GF("-zarncssharpk", 0.55f);
constexpr NumberOption Contrast = GF("-zarncscontrast", 1.06f);
constexpr NumberOption AmbientStrength = GF("-zarncsamb", 1);

// These numbers are handed to `Blit` as pass indices, so their order has to match the passes of
// the tonemap shader.
enum Pass { kBrightParts, kBlur, kCompose };

// Keeps the bright parts at a quarter of the size, then blurs them down to a sixteenth and back
// up, which spreads the glow wide at little cost. A picture 1600 wide goes through 400, 200 and
// 100. At least one pixel is kept, so tiny pictures still work.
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
    // On the way up the eighth and the quarter are overwritten, which is fine because their
    // contents have already been passed down.
    Graphics::Blit(sixteenth, eighth, tonemap, kBlur);
    Graphics::Blit(eighth, quarter, tonemap, kBlur);
    return quarter;
}

void Compose(const Ref<Texture>& hdr, Ref<Texture> bloom, const Ref<RenderTexture>& target,
             const Ref<Material>& tonemap) {
    tonemap->SetTexture("_Bloom", std::move(bloom));
    Graphics::Blit(hdr, target, tonemap, kCompose);
    tonemap->SetTexture("_Bloom", nullptr);  // back to the pool
}

}  // namespace

StudioRenderer::StudioRenderer(const PreviewSource& source) {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_CsTonemap");
    // Without the shader `tonemap_` stays null: `StudioRender` then draws nothing, and `Develop`
    // copies the picture unchanged.
    if (!shader) {
        return;
    }
    tonemap_ = std::make_shared<Material>(shader);
    tonemap_->SetFloat("_Exposure", Exposure());
    tonemap_->SetFloat("_Threshold", BloomThreshold());
    tonemap_->SetFloat("_BloomK", BloomStrength());
    tonemap_->SetFloat("_Sharp", Sharpness());
    // The second value depends on the source, so this option is made here and not as a constant
    // above.
    tonemap_->SetFloat("_Lin", GF("-zarncslin", source.IsStatic() ? 1 : 0)());
    tonemap_->SetFloat("_Contrast", Contrast());
    tonemap_->SetColor("_BgTop", {0.21f, 0.2f, 0.19f});
    tonemap_->SetColor("_BgBot", {0.075f, 0.07f, 0.068f});
}

void StudioRenderer::StudioRender(Camera& camera) {
    if (tonemap_ && camera.target) {
        // Draws the scene at once but leaves the bloom and tonemapping for later. The lambda holds
        // its own references to the texture and material, so they outlive a change of `hdr_` or
        // the end of this renderer.
        Expose(camera);
        Graphics::BlitWhenWanted(camera.target, [hdr = hdr_, tonemap = tonemap_](const auto& into) {
            Compose(hdr, Bloom(hdr, tonemap), into, tonemap);
        });
    }
}

// Gives a finished picture the same last pass as a live frame, with a one-pixel texture in place
// of the bloom, which is not computed here.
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
    // The texture is kept between frames and made anew only when the wanted size changes.
    if (!hdr_ || hdr_->Width() != width || hdr_->Height() != height) {
        hdr_ = std::make_shared<RenderTexture>(
            width, height, RenderTextureOptions{.samples = 4, .halfFloat = true});
    }
    const Color flat = Color{0.2f, 0.2f, 0.22f} * AmbientStrength();
    // Ambient light is shared with the rest of the scene, so it is swapped for this one render and
    // put back below. Otherwise everything drawn later would take on the preview's flat light.
    const AmbientLight ambient = std::exchange(Ambient(), {flat, flat, flat});
    // The target must be back before this returns: `StudioRender` passes it on to the final blit,
    // and `PreviewRoom::Texture` hands it out as the picture.
    const Ref<RenderTexture> target = std::exchange(camera.target, hdr_);
    camera.Render();
    camera.target = target;
    Ambient() = ambient;
}

}  // namespace Orvessa::Keepwright
