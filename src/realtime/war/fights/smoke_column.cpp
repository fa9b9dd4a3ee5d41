/*
 * Builds the looping particle systems for smoke columns and flames, along with the one material
 * that the smoke shares. Both builders hang a new node under the one they are given and return the
 * system on it. A smoke column comes back at rest, so the caller must place it and call `Play`,
 * whereas flames are already playing.
 */
#include "realtime/war/fights/smoke_column.hpp"

#include "effects/shots/effect_sheet.hpp"
#include "realtime/war/effects/fire_materials.hpp"
#include "realtime/war/effects/kv_fire_fx.hpp"
#include "realtime/war/effects/painted_textures.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {

const Ref<Material>& KvDustMaterial() {
    // Made on the first call and kept, so later calls give the same material.
    static const Ref<Material> dust =
        EffectMaterial("KV_DUST", WarTextures::SmokeTex(), /*additive=*/false);
    return dust;
}

// Puff size and speed are given in metres and multiplied by `unit`. For a `size` of 5, puffs start
// at 3.5 to 5 metres before the growth over their life is applied.
Handle<ParticleSystem> KvSmokeColumn(Handle<Node> root, float unit, const SmokeColumn& column) {
    const Handle<Node> node = Node::Create(column.name, root);
    node->SetLayer(ZARN_W3DCity::Layer);
    return node->Add<ParticleSystem>(
        ParticleEffect{
            .duration = 5,
            .loops = true,
            .capacity = column.most,
            .emission = {.perSecond = column.rate},
            .shape = {.kind = ShapeKind::Sphere, .radius = 2},
            .start = {.life = {5, 7},
                      .size = {0.7f * column.size * unit, column.size * unit},
                      .color = column.color,
                      .rotation = {0, 360}},
            // It leans with the wind.
            .motion = {.velocity = {Vec3(0.4f, 2.2f, 0.1f) * unit, Vec3(0.9f, 3.2f, 0.4f) * unit}},
            .overLife = {.color = {.alpha = {{0, 0}, {0.12f, 1}, {0.5f, 0.6f}, {1, 0}}},
                         .size = Curve::Linear(0.6f, 2.6f)}},
        KvDustMaterial());
}

Handle<ParticleSystem> KvFlames(const std::string& name, Handle<Node> parent, Between<float> width,
                                float radius) {
    constexpr int kSheet = FireMaterials::kSheetSide;
    // Checked before the node is made, so that a missing picture leaves no empty node behind.
    // Callers must test the handle.
    if (!ZARN_KvFireFx::BurnMat()) {
        return {};
    }
    const Handle<Node> node = Node::Create(name, parent);
    node->SetLayer(ZARN_W3DCity::Layer);
    const auto flames = node->Add<ParticleSystem>(
        ParticleEffect{.duration = 5,
                       .loops = true,
                       .capacity = 24,
                       .emission = {.perSecond = 8},
                       .shape = {.kind = ShapeKind::Sphere, .radius = radius},
                       .start = {.life = {0.8f, 1.3f}, .size = width},
                       .sheet = {.columns = kSheet, .rows = kSheet, .cycles = 1}},
        ZARN_KvFireFx::BurnMat());
    flames->Play();
    return flames;
}

}  // namespace Orvessa::Keepwright
