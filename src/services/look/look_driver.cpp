/*
 * Keeps one looping particle system of faint motes fitted to the view of the main camera. The
 * system is built once on creation, without size, area or speed; each late update then derives
 * these from the camera, so zooming or changing cameras carries the motes along.
 */
#include "services/look/look_driver.hpp"

#include "engine/render/painting.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "services/look/quality_jump.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kOverAllSprites = 32000;
// The area reaches 5% of the view past each edge, so motes also appear outside and drift in.
constexpr float kBeyondView = 1.1f;

// In heights of the view.
constexpr Between<float> kMoteSize{0.006f, 0.016f};
constexpr Between<Vec3> kMoteDrift{{0.004f, -0.01f, 0}, {0.02f, 0.006f, 0}};
constexpr float kMoteSwirl = 0.012f;

// Full in the centre, 0.125 halfway out, and 0 from distance 1 on, where the clamp stops the cube
// from going negative.
float Mote(Vec2 point) {
    return std::pow(Clamp01(1 - Length(point)), 3.0f);
}

}  // namespace

void ZARN_QJDriver::MakeMotes() {
    // A clone, so the shared default material keeps its own texture.
    const Ref<Material> material = Material::DefaultSprite()->Clone();
    material->SetMainTexture(PaintAlpha(Int2(32), Mote));
    // At 14 a second and at most 9 seconds of life, about 126 motes exist at once, below the
    // capacity.
    const ParticleEffect effect{
        .loops = true,
        .capacity = 160,
        .emission = {.perSecond = 14},
        .shape = {.kind = ShapeKind::Box},
        .start = {.life = {5, 9},
                  .color = {Color{1, 0.93f, 0.72f, 0.55f}, Color{1, 0.98f, 0.9f, 0.3f}}},
        .motion = {.noise = {.frequency = 0.25f, .scroll = 0.2f}},
        .overLife = {.color = {.alpha = {{0, 0}, {0.25f, 1}, {0.7f, 1}, {1, 0}}}},
    };
    motes = Node::Create("~ZARN_QJ_Motes", GetNode())->Add<ParticleSystem>(effect, material);
    motes->sortingOrder = kOverAllSprites;
}

void ZARN_QJDriver::LateUpdate() {
    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return;
    }
    // Asked on every update because the main camera may be another one by now.
    camera->GetNode()->GetOrAdd<ZARN_QualityJump>();
    FitMotesTo(*camera);
    motes->Play();
}

void ZARN_QJDriver::FitMotesTo(const Camera& camera) {
    // The orthographic size is half the height: 5 gives a view of 10 and motes of 0.06 to 0.16.
    const float height = 2 * camera.orthographicSize;
    motes->GetNode()->SetPosition(Vec3(Vec2(camera.GetNode()->Position()), 0));
    ParticleEffect& effect = motes->effect;
    effect.shape.size = Vec3(Vec2(camera.Aspect(), 1) * height * kBeyondView, 1);
    effect.start.size = {kMoteSize.low * height, kMoteSize.high * height};
    effect.motion.velocity = {kMoteDrift.low * height, kMoteDrift.high * height};
    effect.motion.noise.strength = kMoteSwirl * height;
    // Without a hero or its sprite, the motes stay on the layer they had.
    if (const auto sprite =
            Stage::HeroNode() ? Stage::HeroNode()->GetInTree<SpriteRenderer>() : nullptr) {
        motes->sortingLayer = sprite->sortingLayer;
    }
}

}  // namespace Orvessa::Keepwright
