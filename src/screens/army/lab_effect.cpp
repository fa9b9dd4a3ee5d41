/*
 * Lets embers and smoke rise from the roof of the academy while research runs. `Update` compares
 * what is wanted with what is burning, and clears or relights when they differ. `Light` hangs one
 * emitter per entry of `kPlumes` under a single node, so `Clear` can take them down together. That
 * node and the building it belongs to are the shared state, and there is one effect at a time.
 */
#include "screens/army/lab_effect.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/assets/painting.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright::LabEffect {
namespace {

/// The academy smokes while research runs.
constexpr OnUnlessZero Smokes{"-zarnlabfx"};

Handle<Node> labFx;
Handle<Node> labFxOn;  ///< the building

struct Plume {
    const char* name;
    Color color;
    float perSecond;
    float life;  ///< the longest
    Between<float> size;
    float rise;    ///< the fastest
    float spread;  ///< of its source, as a share of the roof's
    bool glows = false;
    float noise;
    Color lastTint = kWhite;
    float lateAlpha;
    Curve growth{};
};

// At most 7 * 2.4, about 17, embers and 5 * 4 = 20 puffs of smoke are alive at once, well below
// the capacity of 200 in `EffectOf`.
const Plume kPlumes[] = {
    {.name = "ember",
     .color = {1, 0.55f, 0.18f, 0.85f},
     .perSecond = 7,
     .life = 2.4f,
     .size = {0.1f, 0.2f},
     .rise = 1,
     .spread = 1.3f,
     .glows = true,
     .noise = 0.25f,
     .lastTint = {1, 0.5f, 0.2f, 1},
     .lateAlpha = 0.8f},
    {.name = "smoke",
     .color = {0.86f, 0.84f, 0.8f, 0.5f},
     .perSecond = 5,
     .life = 4,
     .size = {1.3f, 2.2f},
     .rise = 0.6f,
     .spread = 0.6f,
     .noise = 0.12f,
     .lateAlpha = 0.6f,
     .growth = Curve::Linear(0.5f, 1.6f)},
};

Ref<Material> MaterialOf(const Plume& plume) {
    // Painted on the first call and then shared by the plumes.
    static const Ref<Texture> dotT = PaintAlpha(Int2(32), SoftDot);
    const Ref<Shader> additive =
        plume.glows ? ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd") : nullptr;
    // Without the additive shader, a glowing plume falls back to the sprite material too. That one
    // is copied, so that setting the texture does not change the default for others.
    const auto material = additive ? std::make_shared<Material>(additive)
                                   : std::make_shared<Material>(*Material::DefaultSprite());
    material->SetMainTexture(dotT);
    return material;
}

ParticleEffect EffectOf(const Plume& plume, float roofSpread) {
    // Spreads the particles out: embers live 1.68 to 2.4 seconds and rise at 0.7 to 1, smoke lives
    // 2.8 to 4 seconds and rises at 0.42 to 0.6.
    constexpr float kLeastShare = 0.7f;  // of the longest life and the fastest rise
    const float side = roofSpread * plume.spread;
    return {.duration = plume.life,
            .loops = true,
            .prewarm = true,
            .capacity = 200,
            .emission = {.perSecond = plume.perSecond},
            .shape = {.kind = ShapeKind::Box, .size = {side, 0.1f, side}},
            .start = {.life = {kLeastShare * plume.life, plume.life},
                      .size = plume.size,
                      .color = plume.color},
            .motion = {.velocity = {Vec3(-0.05f, kLeastShare * plume.rise, -0.05f),
                                    Vec3(0.08f, plume.rise, 0.05f)},
                       .noise = {.strength = plume.noise, .frequency = 0.6f}},
            .overLife = {.color = {.colors = {{0, kWhite}, {1, plume.lastTint}},
                                   .alpha = {{0, 0}, {0.15f, 1}, {0.6f, plume.lateAlpha}, {1, 0}}},
                         .size = plume.growth}};
}

void Light(Handle<Node> building) {
    constexpr float kBelowRidge = 0.12f;  // of the building's height
    const Bounds bounds = ShownBounds(building).value_or(Bounds{.center = building->Position()});
    const Vec3 size = bounds.Size();
    // Follows the shorter side of the building, and never falls below 0.3. A footprint of 4 by 6
    // gives 1.4, from which embers get a source 1.82 wide and smoke one of 0.84.
    const float spread = std::max(0.35f * std::min(size.x, size.z), 0.3f);
    labFxOn = building;
    labFx = Node::Create("~ZARN_LabFx");
    // A building 5 high with its centre at 2.5 gets its plumes at 2.5 + 5 * 0.38 = 4.4, a little
    // under the top.
    labFx->SetPosition(bounds.center + kUp * size.y * (0.5f - kBelowRidge));
    for (const Plume& plume : kPlumes) {
        const Handle<Node> emitter = Node::Create(plume.name, labFx);
        emitter->SetLayer(building->Layer());
        emitter->Add<ParticleSystem>(EffectOf(plume, spread), MaterialOf(plume))->Play();
    }
    Log::Info("[TROOPLAB] Binh Phap Vien dang nang cap quan -> hieu ung mai");
}

Handle<Node> FinishedAcademy() {
    for (const Site& site : ZARN_W3DCity::Sites()) {
        // Passes over a site without a node and one still marked as `building`; the first that is
        // left counts.
        if (site.type == "ACADEMY" && site.go && !site.building) {
            return site.go;
        }
    }
    return {};
}

}  // namespace

void Update(bool researching) {
    const bool wanted = researching && Smokes();
    const Handle<Node> building = wanted ? FinishedAcademy() : nullptr;
    // Leaves a running effect alone, so that repeated calls do not start it afresh.
    if (building && labFx && labFxOn == building) {
        return;
    }
    Clear();
    if (building) {
        Light(building);
    }
}

void Clear() {
    Destroy(labFx);
    labFx = nullptr;
    labFxOn = nullptr;
}

}  // namespace Orvessa::Keepwright::LabEffect
