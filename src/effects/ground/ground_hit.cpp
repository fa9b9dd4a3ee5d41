/*
 * Leaves a crater, pebbles and dust where a blow strikes the ground. The first `Hit` creates one
 * lasting node, and `OnCreated` gives it a particle system for each of the three; later blows only
 * emit into these. `Emit` also moves a deadline forward, and until then `Update` calls `FxWant`
 * every frame.
 */
#include "effects/ground/ground_hit.hpp"

#include "core/random_between.hpp"
#include "effects/ground/ground_shapes.hpp"
#include "engine/render/material.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/quality/web_env.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Blows that reach the ground throw up dust and stones.
constexpr OnUnlessZero ThrowsDust{"-zarngroundhit"};

// Must outlast the longest-lived particle: craters take 3.2 s, pebbles at most 1.8 and puffs 1.2.
constexpr float kAwakeSeconds = 3.5f;
// 8 radians a second, about 458 degrees.
constexpr float kTumble = 8 * kRadToDeg;

Vec3 AnyLevelDirection() {
    return Euler(0, RandomBetween(0, 360), 0) * kForward;
}

/// Half as many where memory is short.
int Budget(int count) {
    // Applied to capacities and bursts alike, so they stay in proportion: 160 rocks and 6 a blow
    // become 80 and 3.
    return ZARN_WebEnv::IOS() ? count / 2 : count;
}

Ref<Material> Blended(std::string name, Ref<Texture> texture) {
    const auto material = std::make_shared<Material>(
        ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxTexAlpha"), std::move(name));
    material->SetMainTexture(std::move(texture));
    return material;
}

Ref<Material> Rock() {
    const auto material = std::make_shared<Material>(Shader::Lit(), "GH_ROCK");
    material->SetMainTexture(ZARN_Res::Load<Texture>("ZARN_W3DKIT/P_ROCKS_01_0"));
    material->SetMainColor({0.62f, 0.56f, 0.5f});
    material->SetFloat("_Glossiness", 0.1f);
    return material;
}

// Sideways speed grows with the size, but upward speed with its root, because the height reached
// goes with the speed squared. Size 2 rises at 3.6 to 6.8 and size 0.5 at 1.8 to 3.4: twice the
// speed, and four times the height for four times the size.
ParticleBirth PebbleAt(Vec3 point, float size) {
    const Vec3 outward = AnyLevelDirection();
    return {
        .position = point + (outward * 0.15f + kUp * 0.0075f) * size,
        .velocity = outward * (2 * size * RandomBetween(1.2f, 2.6f)) +
                    kUp * (std::sqrt(2 * size) * RandomBetween(1.8f, 3.4f)),
        .life = RandomBetween(1.2f, 1.8f),
        .size = size * RandomBetween(0.12f, 0.24f),
        .color = Lerp(Color{0.75f, 0.7f, 0.62f}, Color{0.5f, 0.45f, 0.4f}, RandomBetween(0, 1))};
}

ParticleBirth PuffAt(Vec3 point, float size) {
    // The root spreads the puffs evenly over the disc; a plain random radius would crowd them in
    // the middle. The same vector drives the velocity, so the outer puffs also fly out fastest.
    const Vec3 inDisc = AnyLevelDirection() * std::sqrt(RandomBetween(0, 1));
    return {
        .position = point + (inDisc * 0.3f + kUp * 0.03f) * size,
        .velocity = (inDisc * 1.6f + kUp * RandomBetween(0.4f, 0.9f)) * size,
        .life = RandomBetween(0.8f, 1.2f),
        .size = size * RandomBetween(1.3f, 2),
        .color = Lerp(Color{0.62f, 0.52f, 0.4f}, Color{0.45f, 0.39f, 0.32f}, RandomBetween(0, 1))};
}

}  // namespace

void ZARN_GroundHit::Hit(Vec3 point, float size) {
    if (!ThrowsDust()) {
        return;
    }
    if (!I) {
        I = CreatePersistent<ZARN_GroundHit>("~ZARN_GroundHit");
    }
    // The lower bound gives a zero or negative size a small mark, and keeps the root in `PebbleAt`
    // off negative numbers.
    I->Emit(point, std::max(size, 0.1f));
}

void ZARN_GroundHit::OnCreated() {
    // A crater appears within 4% of its life, about 0.13 s, holds until 70%, about 2.2 s, and then
    // fades. `Emit` gives it only a place and a size, so life and colour are set here.
    crater_ = AddLayer("crater",
                       {.capacity = 64,
                        .start = {.life = 3.2f, .color = kWhite.WithAlpha(0.9f)},
                        .overLife = {.color = {.alpha = {{0, 0}, {0.04f, 1}, {0.7f, 1}, {1, 0}}}},
                        .look = {.form = ParticleForm::Flat}},
                       Blended("GH_crater", CraterTex()));
    // The speed limit brakes the first burst, so that the puffs hang while they swell and thin
    // out. The 64 pictures of the sheet play once in a life.
    dust_ =
        AddLayer("dust",
                 {.capacity = 96,
                  .motion = {.limit = SpeedLimit{.speed = 0.2f, .dampen = 0.12f}},
                  .overLife = {.color = {.alpha = {{0, 0}, {0.08f, 0.75f}, {0.5f, 0.4f}, {1, 0}}},
                               .size = {{0, 0.35f}, {0.35f, 0.85f}, {1, 1.15f}}},
                  .sheet = {.columns = 8, .rows = 8, .cycles = 1}},
                 Blended("GH_dust", ZARN_Res::Load<Texture>("ZARN_VFX/fb_smoke_8x8")));
    // Stones bounce weakly and lose speed on the floor, then shrink to nothing in the last fifth
    // of their life instead of popping out.
    rocks_ = AddLayer("rocks",
                      {.capacity = 160,
                       .start = {.tumble = {Vec2(0), Vec2(360)}},
                       .motion = {.gravity = 2.2f,
                                  .spin = {-kTumble, kTumble},
                                  .tumbleSpin = {Vec2(-kTumble), Vec2(kTumble)},
                                  .floor = ParticleFloor{.bounce = 0.25f, .dampen = 0.55f}},
                       .overLife = {.size = {{0.8f, 1}, {1, 0}}},
                       .look = {.form = ParticleForm::Mesh, .mesh = Pebble()}},
                      Rock());
    // Craters lie under the dust, whichever is nearer.
    crater_->sortingOrder = -1;
}

Handle<ParticleSystem> ZARN_GroundHit::AddLayer(const std::string& name, ParticleEffect effect,
                                                Ref<Material> material) const {
    effect.capacity = Budget(effect.capacity);
    // Replaces any rotation the caller gave: a random turn keeps repeated blows from looking
    // alike.
    effect.start.rotation = {0, 360};
    const Handle<Node> node = Node::Create("~GH_" + name, GetNode());
    node->SetLayer(ZARN_World3D::FX_LAYER);
    return node->Add<ParticleSystem>(std::move(effect), std::move(material));
}

void ZARN_GroundHit::Emit(Vec3 point, float size) {
    // Set anew, not added up: a second blow 1 s after the first moves the end to 4.5 s after the
    // first.
    aliveUntil_ = Time::Now() + kAwakeSeconds;
    // Raised a little, so that the flat crater does not flicker against the ground at the same
    // depth.
    crater_->Emit({.position = point + kUp * 0.012f, .size = size * RandomBetween(0.9f, 1.25f)});
    for (int i = 0; i < Budget(6); ++i) {
        rocks_->Emit(PebbleAt(point, size));
    }
    for (int i = 0; i < Budget(4); ++i) {
        dust_->Emit(PuffAt(point, size));
    }
    ZARN_World3D::FxWant();
}

void ZARN_GroundHit::Update() {
    if (Time::Now() < aliveUntil_) {
        ZARN_World3D::FxWant();
    }
}

}  // namespace Orvessa::Keepwright
