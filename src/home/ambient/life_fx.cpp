/*
 * Emits short bursts of dust and water drops for people at work. Both methods work alike: they
 * stop if ambient life is off, make their particle system through Make on first use, then emit
 * particles by hand with random spread. The systems live in static handles and serve all later
 * calls, and lengths and speeds scale with the worker's height.
 */
#include "home/ambient/life_fx.hpp"

#include "core/random_between.hpp"
#include "engine/particles/particle_system.hpp"
#include "home/weather/life_materials.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFullTurn = 360;

/// It emits by hand only.
Handle<ParticleSystem> Make(std::string name, const std::string& picture, ParticleEffect effect) {
    // Replaces any colour curve that the caller set, but leaves its size curve alone. Particles
    // fade in over the first 15% of their life, 0.15 s of one second, then fade out.
    effect.overLife.color = {.alpha = {{0, 0}, {0.15f, 1}, {1, 0}}};
    const Handle<Node> node = Node::Create(std::move(name));
    // The callers keep the system in a static handle, so it has to outlive the scene in which it
    // was first needed.
    node->KeepAcrossScenes();
    node->SetLayer(ZARN_World3D::LAYER);
    return node->Add<ParticleSystem>(
        effect, LifeMaterials::Picture("LIFE_FX_" + picture,
                                       ZARN_Res::Load<Texture>("ZARN_LIFE/" + picture)));
}

}  // namespace

void ZARN_LifeFx::Dust(Vec3 point, float h, bool field) {
    constexpr Color kField{0.86f, 0.8f, 0.62f, 0.5f};
    constexpr Color kYard{0.62f, 0.55f, 0.46f, 0.55f};
    // With puffs living at most 1.4 s, the capacity of 200 holds 66 overlapping calls.
    constexpr int kPuffs = 3;
    static Handle<ParticleSystem> dust;
    if (!AmbientLifeOn()) {
        return;
    }
    if (!dust) {
        dust = Make("~LIFE_dust", "LIFE_SMOKE_SHEET",
                    {.capacity = 200,
                     .overLife = {.size = Curve::Linear(0.5f, 1.5f)},
                     .sheet = {.columns = 4, .rows = 4, .cycles = 1}});
    }
    for (int i = 0; i < kPuffs; ++i) {
        const Vec3 offset{RandomBetween(-0.12f, 0.12f), 0.02f, RandomBetween(-0.12f, 0.12f)};
        const Vec3 velocity{RandomBetween(-0.15f, 0.15f), RandomBetween(0.12f, 0.25f),
                            RandomBetween(-0.15f, 0.15f)};
        // A worker 1.8 m tall gets puffs up to about 0.22 m from the point along x and z. The kind
        // of ground changes nothing but the colour.
        dust->Emit({.position = point + offset * h,
                    .velocity = velocity * h,
                    .life = RandomBetween(0.9f, 1.4f),
                    .size = RandomBetween(0.18f, 0.28f) * h,
                    .color = field ? kField : kYard,
                    .rotation = RandomBetween(0, kFullTurn)});
    }
}

// A count of zero or less emits nothing.
void ZARN_LifeFx::Drops(Vec3 head, float h, int n) {
    constexpr Color kWater{0.86f, 0.94f, 1, 0.9f};
    static Handle<ParticleSystem> drops;
    if (!AmbientLifeOn()) {
        return;
    }
    if (!drops) {
        drops = Make("~LIFE_drops", "LIFE_DROP", {.capacity = 120, .motion = {.gravity = 0.6f}});
    }
    for (int i = 0; i < n; ++i) {
        const float angle = RandomBetween(0, kFullTurn) * kDegToRad;
        const Vec3 away(std::cos(angle), 0, std::sin(angle));
        // Drawn separately for x, y and z, so drops leave at uneven speeds and not in a perfect
        // ring.
        const Vec3 speed{RandomBetween(0.35f, 0.7f), RandomBetween(0.25f, 0.55f),
                         RandomBetween(0.35f, 0.7f)};
        // Drops start slightly out from the head and above it, then fly outwards and up until
        // gravity bends them down.
        drops->Emit({.position = head + (away * 0.06f + kUp * 0.03f) * h,
                     .velocity = (away + kUp) * speed * h,
                     .life = RandomBetween(0.6f, 0.9f),
                     .size = RandomBetween(0.028f, 0.04f) * h,
                     .color = kWater});
    }
}

}  // namespace Orvessa::Keepwright
