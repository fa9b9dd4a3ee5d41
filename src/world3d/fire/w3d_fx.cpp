/*
 * Makes short-lived particle effects from fixed recipes. Each public call fills in a
 * `ParticleEffect` and hands it to `Make`, which adds what they share: layer, parent, capacity,
 * material and the time of removal. Fire also calls for its own smoke. When the option is off,
 * `Make` gives null before it has painted or created anything.
 */
#include "world3d/fire/w3d_fx.hpp"

#include "engine/render/assets/painting.hpp"
#include "engine/render/record/effect_page.hpp"
#include "launch/option.hpp"
#include "stage/fight_end.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/building_burn.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Puffs, sparks and splinters of the 3D world.
constexpr OnWhenOne HasBursts{"-zarnw3dfx", true};

constexpr int kMostParticles = 60;
/// Longer than any particle lives.
constexpr float kLingerSeconds = 6;

enum class Blend { Alpha, Additive };

Ref<Material> SoftDisc(Blend blend) {
    const auto grainy = [](Vec2 point) {
        // Noise of 0.5 leaves the dot as it is; less thins it and more thickens it, so a puff
        // looks uneven.
        const float grain = PerlinNoise(4.8f * (point.x + 1), 4.8f * (point.y + 1));
        return SoftDot(point) * (0.7f + 0.6f * grain);
    };
    // A clone, because the default material is shared and must not get this texture or blend.
    const Ref<Material> material = Material::DefaultSprite()->Clone();
    material->SetMainTexture(PaintAlpha(Int2(64), grainy));
    if (blend == Blend::Additive) {
        // Adds light to what lies behind, so overlapping flames grow brighter instead of covering
        // each other.
        material->SetBlend(BlendFactor::SrcAlpha, BlendFactor::One);
    }
    EffectPage::Shared().Admit(*material);
    return material;
}

Handle<Node> Make(std::string name, Vec3 position, Blend blend, ParticleEffect effect) {
    if (!HasBursts()) {
        return {};
    }
    static const Ref<Material> _soft = SoftDisc(Blend::Alpha);
    static const Ref<Material> _fire = SoftDisc(Blend::Additive);

    const Handle<Node> node = Stage::EndWithFight(Node::Create(std::move(name)));
    node->SetLayer(ZARN_W3DCity::Layer);
    node->SetPosition(position);
    if (const Handle<Node> root = ZARN_W3DCity::Root()) {  // the arena of a room has no city
        // Placed in the world before it gets its parent, and kept there, so positions stay in
        // metres whatever the scale of the city.
        node->SetParent(root, Keep::WorldPose);
    }
    // Smoke that emits for 10 seconds is removed after 16, when its last puffs, which live up to
    // 4, have faded.
    node->DestroyAfter(effect.duration + kLingerSeconds);

    // Overrides any capacity in the recipe.
    effect.capacity = kMostParticles;
    const auto system = node->Add<ParticleSystem>(effect, blend == Blend::Alpha ? _soft : _fire);
    system->sortingBias = blend == Blend::Alpha ? 0 : -2;
    system->Play();
    // Not lowered when an effect ends.
    ++ZARN_W3DFx::Live;
    return node;
}

}  // namespace

Handle<Node> ZARN_W3DFx::Fire(Vec3 position, float width, float life) {
    const Gradient cooling{
        .colors = {{0, {1, 0.85f, 0.4f}}, {0.6f, {0.9f, 0.3f, 0.08f}}, {1, {0.3f, 0.1f, 0.05f}}},
        .alpha = {{0, 0}, {0.15f, 0.9f}, {1, 0}}};
    // Begins higher and lasts 4 seconds longer than the flames. It is a separate effect, so
    // destroying the returned node early leaves it smoking.
    Smoke(position + kUp * 0.6f, life + 4);
    // The rate follows the width within limits: 0.3 still gets 10.8 a second, and anything from
    // 2.5 up gets 45. The box that they rise from keeps the true width, so very wide fires look
    // thinner.
    return Make("~W3D_fire", position + kUp * 0.15f, Blend::Additive,
                {.duration = life,
                 .emission = {.perSecond = 18 * Clamp(width, 0.6f, 2.5f)},
                 .shape = {.kind = ShapeKind::Box, .size = {0.8f * width, 0.1f, 0.8f * width}},
                 .start = {.life = {0.5f, 0.9f},
                           .speed = {0.4f, 0.9f},
                           .size = {0.25f, 0.55f},
                           .color = {{1, 0.55f, 0.15f, 0.9f}, {1, 0.82f, 0.35f, 0.8f}}},
                 .motion = {.gravity = -0.15f},
                 .overLife = {.color = cooling, .size = Curve::Eased({{0, 1}, {1, 0.3f}})}});
}

// Puffs drift at 0.6 to 1.1 times the wind, which draws the column out. It is the same wind that
// bends the building flames, so both lean alike.
void ZARN_W3DFx::Smoke(Vec3 position, float life) {
    const Vec3 wind = ZARN_BuildingBurn::Wind();
    Make("~W3D_smoke", position, Blend::Alpha,
         {.duration = life,
          .emission = {.perSecond = 4},
          .shape = {.kind = ShapeKind::Sphere, .radius = 0.2f},
          .start = {.life = {2.5f, 4},
                    .speed = {0.25f, 0.5f},
                    .size = {0.5f, 0.9f},
                    .color = {{0.22f, 0.21f, 0.2f, 0.45f}, {0.35f, 0.33f, 0.31f, 0.35f}}},
          .motion = {.gravity = -0.04f, .velocity = {0.6f * wind, 1.1f * wind}},
          .overLife = {.color = {.alpha = {{0, 0}, {0.2f, 1}, {1, 0}}},
                       .size = Curve::Linear(0.6f, 2.2f)}});
}

// Two bursts, 18 at once and 10 more after 0.4 seconds. The duration must reach past the second
// one, or it would not come.
void ZARN_W3DFx::Steam(Vec3 position, float width) {
    Make("~W3D_steam", position, Blend::Alpha,
         {.duration = 1.2f,
          .emission = {.bursts = {{.time = 0, .count = 18}, {.time = 0.4f, .count = 10}}},
          .shape = {.kind = ShapeKind::Sphere, .radius = 0.35f * width},
          .start = {.life = {1.6f, 2.6f},
                    .speed = {0.6f, 1.2f},
                    .size = {0.5f * width, 0.9f * width},
                    .color = {{0.95f, 0.96f, 0.98f, 0.7f}, {0.85f, 0.88f, 0.92f, 0.55f}}},
          .motion = {.gravity = -0.08f},
          .overLife = {.color = {.alpha = {{0, 0}, {0.15f, 1}, {1, 0}}},
                       .size = Curve::Linear(0.7f, 2)}});
}

// A single burst that starts at full strength, without fading in, so that it shows at the moment
// of impact.
void ZARN_W3DFx::Dust(Vec3 position, float width) {
    Make("~W3D_dust", position + kUp * 0.1f, Blend::Alpha,
         {.duration = 0.4f,
          .emission = {.bursts = {{.time = 0, .count = 26}}},
          .shape = {.kind = ShapeKind::Circle, .radius = 0.5f * width, .rotation = kShapeUpward},
          .start = {.life = {1.2f, 2},
                    .speed = {0.6f, 1.4f},
                    .size = {0.4f, 0.8f},
                    .color = {{0.55f, 0.48f, 0.38f, 0.55f}, {0.45f, 0.4f, 0.33f, 0.45f}}},
          .motion = {.gravity = 0.05f},
          .overLife = {.color = {.alpha = Curve::Linear(1, 0)}}});
}

}  // namespace Orvessa::Keepwright
