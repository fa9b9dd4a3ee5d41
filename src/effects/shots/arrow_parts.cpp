/*
 * Builds the short-lived pieces around a 3D arrow from plain look structs. A ring is a quad that
 * its Fader widens and destroys, while dust and sparks share BurstOf and end with their particle
 * system. Trails have no such end: the caller keeps the handle and has to let them die out.
 * Materials are shared by all of these and made at the first use.
 */
#include "effects/shots/arrow_parts.hpp"

#include "effects/blocks/easing.hpp"
#include "effects/shots/effect_sheet.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/painting.hpp"
#include "engine/render/primitives.hpp"
#include "engine/scene/time.hpp"
#include "sprites/look.hpp"

namespace Orvessa::Keepwright::ArrowParts {
namespace {

// Depends on y alone, so the band is even along its length and fades towards both long edges.
float SoftBand(Vec2 point) {
    return VfxEasing::Smooth(1 - std::abs(point.y));
}

// The squared rim term narrows the bright line: halfway out of the rim, at radius 0.775, it adds
// 0.25 instead of 0.5.
float RimmedDisc(Vec2 point) {
    constexpr float kRim = 0.82f;
    const float radius = Length(point);
    const float onRim = Clamp01(1 - std::abs(radius - kRim) / 0.09f);
    return 0.18f * Clamp01(2 * (kRim - radius)) + onRim * onRim;
}

struct Materials {
    Ref<Texture> softTex = PaintAlpha({64, 16}, SoftBand);
    Ref<Texture> dotTex = PaintAlpha({32, 32}, SoftDot);
    Ref<Material> trailAdd = EffectMaterial("ARROW3D_TRAIL_ADD", softTex, /*additive=*/true);
    Ref<Material> trailAlpha = EffectMaterial("ARROW3D_TRAIL_ALPHA", softTex, /*additive=*/false);
    Ref<Material> ringM =
        EffectMaterial("ARROW3D_RING", PaintAlpha({64, 64}, RimmedDisc), /*additive=*/true);
    Ref<Material> dustM = EffectMaterial("ARROW3D_DUST", dotTex, /*additive=*/false);
    Ref<Material> sparkM = EffectMaterial("ARROW3D_SPARK", dotTex, /*additive=*/true);
};

// Built at the first call rather than at program start, when the engine may not be ready to make
// textures. Later calls return the same materials.
const Materials& Shared() {
    static const Materials materials;
    return materials;
}

// The position is relative to the parent when there is one, and in the world otherwise.
Handle<Node> AddNode(std::string name, Vec3 at, Handle<Node> parent = {}) {
    const Handle<Node> node = Node::Create(std::move(name), parent);
    node->SetLayer(ZARN_Look::CHAR_LAYER);
    node->SetLocalPosition(at);
    return node;
}

/// Widens a ring and fades it out.
class Fader : public Component {
public:
    Fader(Handle<Renderer> ring, const Ripple& look) : ring_(ring), look_(look) {}

private:
    void OnCreated() override { Show(0); }

    void Update() override {
        age_ += Time::Delta();
        Show(Clamp01(age_ / look_.life));
        // Checked after Show, so the last step drawn is fully faded and not cut short by a long
        // frame.
        if (age_ >= look_.life) {
            GetNode()->Destroy();
        }
    }

    // The alpha falls evenly: a ring that starts at 0.28 has 0.14 at half its life. The size
    // follows its own easing.
    void Show(float share) const {
        GetNode()->SetLocalScale(Lerp(look_.startScale, look_.endScale, VfxEasing::OutQuad(share)));
        ring_->color = look_.color.WithAlpha(look_.color.a * (1 - share));
    }

    Handle<Renderer> ring_;
    Ripple look_;
    float age_ = 0;
};

// Growth is the size factor at the end of life, so 2.4 makes dust swell and 0.3 makes sparks
// shrink. Alpha runs to 0 in the same time.
ParticleEffect BurstOf(const Dust& look, float growth) {
    return {
        .duration = 0.1f,
        .destroyWhenDone = true,
        .emission = {.bursts = {{.count = look.count}}},
        .shape = {.kind = ShapeKind::Sphere, .radius = 0.08f},
        .start = {.life = {0.7f * look.life, look.life},
                  .speed = {0.4f * look.speed, look.speed},
                  .size = {0.6f * look.size, look.size},
                  .color = look.color},
        .overLife = {.color = {.alpha = Curve::Linear(1, 0)}, .size = Curve::Linear(1, growth)}};
}

}  // namespace

// The ribbon has full width at the arrow and narrows to nothing at its oldest end, with half its
// alpha left at 40% of the way.
Handle<Node> Trail(Handle<Node> parent, const Streak& look) {
    const TrailLook ribbon{
        .time = look.time,
        .minVertexDistance = 0.05f,
        .width = look.width,
        .widthAlong = {{0, 1}, {0.25f, 0.85f}, {1, 0}},
        .color = {.colors = {{0, look.color}}, .alpha = {{0, 1}, {0.4f, 0.5f}, {1, 0}}},
        .capVertices = 2};
    return AddNode(look.name, look.at, parent)
        ->Add<TrailRenderer>(ribbon, look.additive ? Shared().trailAdd : Shared().trailAlpha);
}

void Ring(const Ripple& look) {
    const Handle<Node> node = AddNode("~ARROW3D_ring", look.at);
    node->SetRotation(LookRotation(look.normal));
    node->Add<Fader>(node->Add<MeshRenderer>(Primitives::Quad(), Shared().ringM), look);
}

void Puff(const Dust& look) {
    ParticleEffect effect = BurstOf(look, 2.4f);
    // Negative gravity lets the dust drift upwards.
    effect.motion.gravity = -0.05f;
    AddNode("~ARROW3D_dust", look.at)->Add<ParticleSystem>(effect, Shared().dustM)->Play();
}

void Sparks(Vec3 at, Vec3 direction, int count) {
    ParticleEffect effect = BurstOf(
        {.count = count, .size = 0.06f, .life = 0.22f, .speed = 4.5f, .color = {1, 0.8f, 0.45f}},
        0.3f);
    effect.shape.kind = ShapeKind::Cone;
    effect.shape.angle = 40;
    effect.motion.gravity = 1.2f;
    effect.look = {.form = ParticleForm::Stretched, .velocityScale = 0.05f, .lengthScale = 2};
    const Handle<Node> node = AddNode("~ARROW3D_spark", at);
    // The cone opens along the node's forward axis, so the direction must not be zero.
    node->SetRotation(LookRotation(direction));
    node->Add<ParticleSystem>(effect, Shared().sparkM)->Play();
}

}  // namespace Orvessa::Keepwright::ArrowParts
