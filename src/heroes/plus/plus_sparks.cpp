/*
 * Emits the sparks, embers and palm lights of an enhanced weapon through two particle systems,
 * each made when first needed. Blade particles and palm bursts share the star system, while the
 * steady hand glow has the soft one. Steady emission is counted as a debt that grows with time,
 * which keeps rates independent of the frame rate. Sizes and speeds follow the blade's length or
 * the hero's scale, and iOS gets fewer particles.
 */
#include "heroes/plus/plus_sparks.hpp"

#include "core/random_between.hpp"
#include "engine/math/random_points.hpp"
#include "engine/render/painting.hpp"
#include "launch/free_on_destroy.hpp"
#include "services/quality/web_env.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// Keeps the palm effects from shrinking to nothing when the scale is tiny or zero.
constexpr float kLeastScale = 0.2f;

// Only green varies: 0.45 is orange, and higher values lean to yellow.
Color Ember(float yellowest) {
    return {1, RandomBetween(0.45f, yellowest), 0.15f};
}

/// A round core with a thin cross.
float Star(Vec2 point) {
    // A ray is gone once `across` reaches 1/14, about 0.07, and it weakens towards its ends.
    const auto ray = [](float across, float along) {
        return std::pow(Clamp01(1 - 14 * std::abs(across)), 2.0f) * (1 - std::abs(along));
    };
    const float core = std::pow(Clamp01(1 - Length(point)), 3.0f);
    return Clamp01(core + 0.8f * (ray(point.x, point.y) + ray(point.y, point.x)));
}

Ref<Texture> Painted(std::string name, int side, const AlphaFormula& alpha) {
    const Ref<Texture> texture = PaintAlpha(Int2(side), alpha);
    texture->SetName(std::move(name));
    return texture;
}

// Painted once and shared by all instances, as is the star.
const Ref<Texture>& SoftTex() {
    static const Ref<Texture> texture = Painted("PLUS_SOFT", 32, SoftDot);
    return texture;
}

const Ref<Texture>& StarTex() {
    static const Ref<Texture> texture = Painted("PLUS_STAR", 64, Star);
    return texture;
}

}  // namespace

void PlusSparks::PlusParticles(const PlusLook& look, Vec3 inner, Vec3 tip, float swing,
                               float seconds) {
    // The floor leaves sparks a size and a speed even if both ends of the blade coincide.
    const float length = std::max(Distance(inner, tip), 0.05f);
    const float share = seconds * (ZARN_WebEnv::IOS() ? 0.5f : 1);

    // A burning weapon in full swing owes 10 * 5 = 50 stars a second, or one in a frame of 0.02 s;
    // a plain one at rest owes 7 a second. The loop pays whole stars and leaves the fraction for
    // the next frame.
    sparksDue_ += (look.Burns() ? 10 : 7) * (1 + 4 * swing) * share;
    for (; sparksDue_ >= 1; --sparksDue_) {
        // Reaching to 1.05 puts some stars just past the tip.
        EmitStar({.position = Lerp(inner, tip, RandomBetween(0.1f, 1.05f)) +
                              length * 0.06f * RandomInSphere(),
                  .velocity = length * ((0.3f + 2.2f * swing) * RandomInSphere() + 0.25f * kUp),
                  .life = RandomBetween(0.25f, 0.55f),
                  .size = length * RandomBetween(0.07f, 0.14f),
                  .color = Lerp(kWhite, look.color, RandomBetween(0.2f, 0.7f))});
    }

    // Embers need both fire and movement: none at rest, 40 a second in full swing, half that on
    // iOS.
    embersDue_ += look.Burns() ? 40 * swing * share : 0;
    for (; embersDue_ >= 1; --embersDue_) {
        EmitStar({.position = Lerp(inner, tip, RandomBetween(0.5f, 1)),
                  .velocity = length * (RandomInSphere() + 0.6f * kUp) * RandomBetween(1.5f, 3.5f),
                  .life = RandomBetween(0.35f, 0.7f),
                  .size = length * RandomBetween(0.04f, 0.08f),
                  .color = Ember(0.75f)});
    }
}

void PlusSparks::HandGlow(const PlusLook& look, std::span<const Vec3> hands, float scale,
                          float seconds) {
    glowDue_ += seconds * (ZARN_WebEnv::IOS() ? 8 : 12);
    if (glowDue_ < 1) {
        return;
    }
    // Drops any surplus instead of carrying it over, so a long frame gives one puff a hand and no
    // backlog. With a life of 0.2 s, about two puffs overlap.
    glowDue_ = 0;
    if (!glow_) {
        glow_ = PlusPS("~PLUS_SOFT", SoftTex());
    }
    if (!glow_) {
        return;
    }
    for (const Vec3 hand : hands) {
        glow_->Emit({.position = hand,
                     .life = 0.2f,
                     .size = (0.45f + 0.08f * look.tier) * std::max(scale, kLeastScale) * 0.32f,
                     .color = look.Burns() ? PlusLook::kFlame.WithAlpha(0.5f)
                                           : look.color.WithAlpha(0.45f)});
    }
}

void PlusSparks::PalmBurst(const PlusLook& look, Vec3 at, float scale) {
    // At scale 1 the unit is 0.35, so the flash of tier 2 measures 0.9 * 0.35 = 0.315.
    const float unit = std::max(scale, kLeastScale) * 0.35f;
    EmitStar({.position = at,
              .life = 0.22f,
              .size = (0.7f + 0.1f * look.tier) * unit,
              .color = Lerp(kWhite, look.color, 0.45f)});
    const int sparks = (ZARN_WebEnv::IOS() ? 4 : 7) + look.tier;
    for (int i = 0; i < sparks; ++i) {
        EmitStar({.position = at,
                  .velocity = Normalized(RandomInSphere()) * unit * RandomBetween(4, 7),
                  .life = RandomBetween(0.25f, 0.45f),
                  .size = unit * RandomBetween(0.12f, 0.22f),
                  .color = look.Burns() ? Ember(0.8f)
                                        : Lerp(kWhite, look.color, RandomBetween(0.3f, 0.8f))});
    }
}

void PlusSparks::Clear() {
    if (stars_) {
        // The hand glow is left to run out, which takes its puffs 0.2 s at most.
        stars_->Clear();
    }
}

void PlusSparks::EmitStar(const ParticleBirth& birth) {
    // Also retried at each emission while the shader is missing; the star is then dropped.
    if (!stars_) {
        stars_ = PlusPS("~PLUS_SPARK", StarTex());
    }
    if (stars_) {
        stars_->Emit(birth);
    }
}

Handle<ParticleSystem> PlusSparks::PlusPS(const std::string& name, Ref<Texture> texture) const {
    const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd");
    if (!shader) {
        return {};
    }
    const auto material = std::make_shared<Material>(shader, name);
    material->SetMainTexture(std::move(texture));
    material->SetFloat("_Boost", 1.4f);

    const Handle<Node> node = Node::Create(name);
    node->SetLayer(ZARN_World3D::FX_LAYER);
    ZARN_FreeOnDestroy::Add(owner_, node);
    // Alpha peaks at 15% of a life and size at 30%, so a particle flashes up, swells and then
    // shrinks away.
    return node->Add<ParticleSystem>(
        ParticleEffect{.capacity = ZARN_WebEnv::IOS() ? 48 : 96,
                       .overLife = {.color = {.alpha = {{0, 0}, {0.15f, 1}, {0.6f, 0.7f}, {1, 0}}},
                                    .size = {{0, 0.3f}, {0.3f, 1}, {1, 0}}}},
        material);
}

}  // namespace Orvessa::Keepwright
