#include "heroes/preview/preview_set.hpp"

#include "effects/textures/vfx_tex.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/primitives.hpp"
#include "engine/scene/registry.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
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
        const float squared = LengthSquared(Vec2(u, (v - 0.1f) * 0.8f));
        return ZARN_VfxTex::Texel{.alpha = 0.42f * std::exp(-2.6f * squared)};
    });
    AddCard("~PrevBackdrop", room, haze, {0.46f, 0.42f, 0.38f})
        ->SetLocalPose({0, 1, 1.4f}, Quat(), {3.2f, 3.6f, 1});
}

void AddContactShadow(Handle<Node> room) {
    const Ref<Texture> blot = ZARN_VfxTex::Make("PrevShadow", {64, 64}, [](float u, float v) {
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
    camera->SetEnabled(!source.Studio);
    return camera;
}

void LightPreviewRoom(Handle<Node> room, Handle<Camera> camera, const PreviewSource& source) {
    if (source.Studio) {
        LightStudio(room, camera, source);
    } else {
        for (const Sun& sun : {HasFrontFill() ? kKey : kFirstKey, kRim, kFill}) {
            AddSun(room, sun);
        }
        if (HasBackdrop()) {
            AddSun(room, kSecondRim);
            AddBackdrop(room);
        }
    }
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

}  // namespace Orvessa::Keepwright
