// Men who wade, and stones that fall into the water.
#include "engine/math/random_points.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/time.hpp"
#include "realtime/war/effects/fire_materials.hpp"
#include "realtime/war/effects/kv_fire_fx.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Shared by all who wade, however many there are.
Handle<ParticleSystem> wadeDrop;
// Rings need an emitter of their own, as they lie flat and use another material than the drops.
Handle<ParticleSystem> wadeRing;

/// A ring that spreads on the water, fast at first, and fades.
class KvRipple final : public Component {
public:
    // Expects the full width the ripple is to reach. The node must already have a renderer, since
    // the first Show runs on creation.
    explicit KvRipple(float maxWidth) : maxWidth_(maxWidth) {}

private:
    void OnCreated() override { Show(); }

    void Update() override {
        constexpr float kSeconds = 1.6f;
        share_ += Time::Delta() / kSeconds;
        Show();
        if (share_ >= 1) {
            GetNode()->Destroy();
        }
    }

    // The width goes from 15% to 100% of the full one. Halfway through, `left` is 0.5 and the ring
    // already has 0.15 + 0.85 * 0.75, about 79%, while its alpha has only dropped to a half.
    void Show() {
        // The last frame can carry the share past 1. Without the clamp the alpha would turn
        // negative and the ring would shrink again.
        const float left = Clamp01(1 - share_);
        const float width = maxWidth_ * (0.15f + 0.85f * (1 - left * left));
        GetNode()->SetLocalScale({width, width, 1});
        GetNode()->Get<Renderer>()->color = kWhite.WithAlpha(left);
    }

    float maxWidth_;  ///< as a local scale
    float share_ = 0;
};

// Scaling the spot's unit makes the spray's radius, speeds and drops larger together. The number
// of drops grows too, but from a base of 16: a scale of 0.5 gives 31 and a scale of 1 gives 46.
void Spray(const WarSpot& spot, float scale) {
    const WarSpot water = spot.Scaled(scale);
    AddWarEmitter(water.parent, water.at, FireMaterials::Get().softAlpha,
                  {.duration = 1.4f,
                   .capacity = 60,
                   .emission = {.bursts = {{0, RoundToInt(30 * scale + 16)}}},
                   .shape = {.kind = ShapeKind::Cone,
                             .radius = 0.4f * water.unit,
                             .angle = 18,
                             .rotation = kShapeUpward},
                   .start = {.life = {0.6f, 1.2f},
                             .speed = water.Lengths(4, 9),
                             .size = water.Lengths(0.35f, 0.8f),
                             .color = {{0.85f, 0.93f, 1, 0.85f}, {1, 1, 1, 0.95f}}},
                   .motion = {.gravity = 1.4f}},
                  3);
}

// The burst waits 0.05 s, so the steam comes just after the spray. It takes the plain spot, so its
// size does not follow the scale of the splash. The last puff is gone by 2.65 s, before the node
// is removed at 4 s.
void Steam(const WarSpot& spot) {
    AddWarEmitter(spot.parent, spot.Raised(0.5f), FireMaterials::Get().softAlpha,
                  {.duration = 2.5f,
                   .capacity = 20,
                   .emission = {.bursts = {{0.05f, 9}}},
                   .shape = Ball(0.8f * spot.unit),
                   .start = {.life = {1.6f, 2.6f},
                             .speed = spot.Lengths(0.6f, 1.4f),
                             .size = spot.Lengths(1.6f, 2.6f),
                             .color = {{0.92f, 0.94f, 0.96f, 0.55f}, {1, 1, 1, 0.45f}}},
                   .motion = {.gravity = -0.15f},
                   .overLife = {.color = FadeOut(0.9f), .size = Curve::Linear(0.6f, 1.8f)}},
                  4);
}

}  // namespace

// May be called again and again: once the drops' emitter is there, further calls do nothing. As
// long as the materials are not ready or the parent is missing, nothing is made, and a later call
// can still succeed.
void ZARN_KvFireFx::WadeInit(Handle<Node> parent, float unit) {
    const FireMaterials& materials = FireMaterials::Get();
    if (wadeDrop || !materials.Ready() || !parent) {
        return;
    }
    const bool small = Platform().IsMobile();
    // No bursts and no rate are given, so this emitter shows only what Wade hands it. Its capacity
    // bounds the drops of all who wade together, and mobile devices get half.
    wadeDrop = AddWarEmitter(parent, parent->Position(), materials.softAlpha,
                             {.capacity = small ? 70 : 140, .motion = {.gravity = 1.2f * unit}},
                             std::nullopt);
    // Over its life a ring grows from 0.3 to the full size given in Wade, and fades from 0.75.
    wadeRing = AddWarEmitter(parent, parent->Position(), materials.ringM,
                             {.capacity = small ? 20 : 40,
                              .overLife = {.color = FadeOut(0.75f), .size = Curve::Linear(0.3f, 1)},
                              .look = {.form = ParticleForm::Flat}},
                             std::nullopt);
}

// Does nothing until WadeInit has made both emitters. `at` is in the world, and `size` scales the
// drops and the ring on top of the unit.
void ZARN_KvFireFx::Wade(Vec3 at, float unit, float size, int drops) {
    if (!wadeDrop || !wadeRing) {
        return;
    }
    Random& random = Random::Shared();
    const float scale = size * unit;
    for (int i = 0; i < drops; ++i) {
        // The same random direction sets where a drop starts and where it flies, so drops always
        // spread away from the wader.
        const Vec2 out = RandomInDisc();
        const float upward = random.Range(1.8f, 3.4f);
        const float width = random.Range(0.14f, 0.3f);
        wadeDrop->Emit({.position = at + Vec3(0.35f * out.x, 0.035f, 0.35f * out.y) * scale,
                        .velocity = Vec3(1.3f * out.x, upward, 1.3f * out.y) * scale,
                        .life = random.Range(0.3f, 0.55f),
                        .size = width * scale,
                        .color = Color{0.9f, 0.96f, 1, 0.9f}});
    }
    // One ring for each call, even with no drops. Its height depends on the unit alone, so it
    // stays close to the water however large the wader is.
    wadeRing->Emit({.position = at + kUp * (0.03f * unit),
                    .velocity = Vec3(0),
                    .life = 0.7f,
                    .size = 1.9f * scale,
                    .color = Color{0.95f, 0.98f, 1}});
}

void ZARN_KvFireFx::Splash(const WarSpot& spot, float scale, bool steam) {
    constexpr float kRippleMetres = 7.0f;
    // Without its materials the whole splash is left out, ripple and steam included.
    if (!FireMaterials::Get().Ready()) {
        return;
    }
    Spray(spot, scale);
    // For a scale of 0.5 and a unit of 1, the ring will reach a width of 3.5.
    const auto ripple =
        AddGroundMark(spot.parent, spot.Raised(0.05f), kRippleMetres * scale * spot.unit,
                      /*turn=*/0, FireMaterials::Get().ringM);
    // The local scale is read before KvRipple exists, because that component shrinks the node to
    // 15% as soon as it is created. It also removes the node, which AddGroundMark leaves to its
    // caller.
    ripple->GetNode()->Add<KvRipple>(ripple->GetNode()->LocalScale().x);
    if (steam) {
        Steam(spot);
    }
}

}  // namespace Orvessa::Keepwright
