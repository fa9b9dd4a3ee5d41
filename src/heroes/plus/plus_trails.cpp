/*
 * Turns the motion of an enhanced weapon into ribbons, particles and dart trails, with shape, rate
 * and brightness taken from a PlusLook. PlusSlash keeps a list of samples: the caller ages them,
 * adds the newest and then builds, and the build redraws the whole strip from that list.
 * PlusSparks turns elapsed time into owed particles and emits one for each whole unit, carrying
 * the rest of the sparks and embers over to the next frame. Renderers and particle systems are
 * made on first use, and while a shader is missing the effect is skipped and tried again later.
 * PlusProjStart and PlusProjEnd stand apart from both: they hang a fading trail on a node of its
 * own for the length of a dart's flight.
 */
#include "heroes/plus/plus_trails.hpp"

#include "core/random.hpp"
#include "effects/shots/effect_sheet.hpp"
#include "engine/math/random_points.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/plus/plus_weapon.hpp"
#include "launch/free_on_destroy.hpp"
#include "services/quality/web_env.hpp"
#include "services/resources/res.hpp"
#include "stage/fight_end.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

// ---- PlusSlash

namespace {

// Passed to SmoothTrail, so that a fast swing with few samples still gives a rounded ribbon.
constexpr int kRowsASample = 3;

// Set again on each build, because the look can change while the ribbon lives on. The tier has to
// be 0 to 4: `at` throws beyond that.
void Dress(Material& material, const PlusLook& look) {
    material.SetFloat("_Boost", PW_BOOST.at(look.tier));
    material.SetFloat("_Core", look.Sparkles() ? 0.42f : 0.32f);
    material.SetFloat("_Streak", look.tier >= 2 ? 0.7f : 0.45f);
    material.SetFloat("_Fire", look.Burns() ? 0.85f : 0);
    material.SetFloat("_Speed", look.Burns() ? 5 : 3);
}

}  // namespace

// Old samples take the present life too, so a change of tier or from blade to palm shortens or
// lengthens the ribbon that is already in the air.
void PlusSlash::Age(float seconds, float life) {
    for (TrailSample& sample : samples_) {
        sample.life = life;
    }
    AgeTrail(samples_, seconds);
}

void PlusSlash::Add(const TrailSample& sample) {
    samples_.push_back(sample);
    ++PlusTrailFrames;
}

// Two samples are the least that span a surface, so the renderer waits for them. Once it exists,
// the strip is emptied even with fewer samples; otherwise the last ribbon would stay on screen
// after its samples had expired.
void PlusSlash::PlusTrailBuild(const PlusLook& look) {
    const bool isLongEnough = Count(samples_) >= 2;
    if (!ribbon_ && isLongEnough) {
        MakeRenderer();
    }
    if (!ribbon_) {
        return;
    }
    RibbonBuilder strip(ClearRibbon(*ribbon_), RibbonSides::One);
    if (!isLongEnough) {
        return;
    }
    Dress(*ribbon_->GetMaterial(), look);
    for (const TrailRow& row : SmoothTrail(samples_, kRowsASample)) {
        // Strength is raised by 1.3 before the clamp, so a swing from about 0.77 up is already
        // opaque when fresh. With strength 0.5 and freshness 0.5 the alpha is 0.65 * 0.5 = 0.325.
        const Color color = look.color.WithAlpha(Clamp01(1.3f * row.strength) * row.Freshness());
        // The second texture coordinate runs from 0 at the inner edge to 1 at the outer one, and
        // the first follows the ribbon's length.
        strip.Row({{row.inner, color, {row.along, 0}}, {row.tip, color, {row.along, 1}}});
    }
}

void PlusSlash::PlusTrailClear() {
    samples_.clear();
    if (ribbon_) {
        ClearRibbon(*ribbon_);
    }
}

// Leaves `ribbon_` empty when the shader does not load; the next build with enough samples tries
// again.
void PlusSlash::MakeRenderer() {
    if (const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxSlash")) {
        ribbon_ = MakeRibbon({.name = "~PLUS_SLASH", .layer = ZARN_World3D::FX_LAYER},
                             std::make_shared<Material>(shader, "PLUS_SLASH"));
        ZARN_FreeOnDestroy::Add(owner_, ribbon_->GetNode());
    }
}

// ---- PlusSparks

namespace {

// Keeps glows and bursts visible where the 3D world draws a metre very small.
constexpr float kLeastScale = 0.2f;

// Only green varies, so the colour runs from a deep orange to the yellow that the caller allows.
Color Ember(float yellowest) {
    return {1, RandomBetween(0.45f, yellowest), 0.15f};
}

/// A round core with a thin cross.
float Star(Vec2 point) {
    // Each ray is gone at 1/14 of the half width to its side, and fades evenly along its length.
    // At (0, 0.5) the core gives 0.125 and one ray 0.5, together 0.125 + 0.8 * 0.5 = 0.525.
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

// Painted once, on the first call, and then shared by the particle systems of all figures.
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
    // The floor keeps sizes and speeds above zero when both ends fall together, since everything
    // below is measured in blade lengths.
    const float length = std::max(Distance(inner, tip), 0.05f);
    const float share = seconds * (ZARN_WebEnv::IOS() ? 0.5f : 1);

    // The fraction carries over, so the rate does not depend on the frame rate. At tier 3, in a
    // full swing and with 0.02 s a frame, 7 * 5 * 0.02 = 0.7 is owed: the first frame emits
    // nothing, the second reaches 1.4, emits one star and keeps 0.4. A still blade owes a fifth as
    // much.
    sparksDue_ += (look.Burns() ? 10 : 7) * (1 + 4 * swing) * share;
    for (; sparksDue_ >= 1; --sparksDue_) {
        EmitStar({.position = Lerp(inner, tip, RandomBetween(0.1f, 1.05f)) +
                              length * 0.06f * RandomInSphere(),
                  .velocity = length * ((0.3f + 2.2f * swing) * RandomInSphere() + 0.25f * kUp),
                  .life = RandomBetween(0.25f, 0.55f),
                  .size = length * RandomBetween(0.07f, 0.14f),
                  .color = Lerp(kWhite, look.color, RandomBetween(0.2f, 0.7f))});
    }

    // Embers need both tier 4 and a swing; a blade at rest owes none. They start on the outer half
    // and fly faster than the sparks.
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
    // Set to zero instead of lowered by one, so a long frame gives one glow for each hand and not
    // a burst of overdue ones.
    glowDue_ = 0;
    if (!glow_) {
        glow_ = PlusPS("~PLUS_SOFT", SoftTex());
    }
    if (!glow_) {
        return;
    }
    // A glow lives 0.2 s and the next is due after about 0.08 s, or 0.125 s on iOS, so they
    // overlap into a steady light.
    for (const Vec3 hand : hands) {
        glow_->Emit({.position = hand,
                     .life = 0.2f,
                     .size = (0.45f + 0.08f * look.tier) * std::max(scale, kLeastScale) * 0.32f,
                     .color = look.Burns() ? PlusLook::kFlame.WithAlpha(0.5f)
                                           : look.color.WithAlpha(0.45f)});
    }
}

// One still flash with a ring of sparks around it. At tier 4 there are 7 + 4 = 11 sparks, or 8 on
// iOS. Normalizing their direction makes them leave the centre instead of lingering in it.
void PlusSparks::PalmBurst(const PlusLook& look, Vec3 at, float scale) {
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
        stars_->Clear();
    }
}

// Sparks, embers and palm bursts share this one system and so its capacity. Without the shader the
// birth is dropped.
void PlusSparks::EmitStar(const ParticleBirth& birth) {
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
    // A particle fades in over the first 15% of its life and swells to full size by 30%, then
    // shrinks to nothing, so that none pops in or out.
    return node->Add<ParticleSystem>(
        ParticleEffect{.capacity = ZARN_WebEnv::IOS() ? 48 : 96,
                       .overLife = {.color = {.alpha = {{0, 0}, {0.15f, 1}, {0.6f, 0.7f}, {1, 0}}},
                                    .size = {{0, 0.3f}, {0.3f, 1}, {1, 0}}}},
        material);
}

// ---- The trail of a dart

namespace {

/// A soft body around a short bright core, with its head at the left.
float Comet(Vec2 point) {
    // Expects both coordinates in -1..1, since a negative base under a fractional power gives no
    // number. `head` falls from 1 at the left to 0 at the right; in the centre it is 0.5, which
    // gives a body of about 0.33 and a core of 0.125.
    const float across = std::abs(point.y);
    const float head = (1 - point.x) / 2;
    const float body = std::pow(1 - across, 1.5f) * std::pow(head, 1.6f);
    const float core = std::pow(Clamp01(1 - 2.2f * across), 2.0f) * std::pow(head, 3.0f);
    return Clamp01(body + core);
}

/// Null while its shader is missing.
const Ref<Material>& TrailMaterial() {
    // One material serves the trails of all darts. It stays null after a failed load, so a later
    // call tries again.
    static Ref<Material> material;
    if (!material) {
        if (const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd")) {
            material = std::make_shared<Material>(shader, "PLUS_PROJ");
            material->SetMainTexture(PaintAlpha({64, 16}, Comet));
            material->MainTexture()->SetName("PLUS_PROJ");
            material->SetFloat("_Boost", 1.6f);
        }
    }
    return material;
}

}  // namespace

Handle<TrailRenderer> PlusProjStart(Handle<ZARN_Char3D> figure, Vec3 from) {
    // Asks for the wanted look and not the one last ticked, so a dart is right even before the
    // figure's next tick.
    const PlusLook look = figure ? figure->Layers().plus->WantedLook() : PlusLook{};
    if (look.tier == 0 || !TrailMaterial()) {
        return {};
    }
    const HeroRig& rig = figure->Rig();
    const Color color = look.Burns() ? PlusLook::kFlame : look.color.WithAlpha(1);
    const Handle<Node> node = Stage::EndWithFight(Node::Create("~PLUS_PROJ"));
    node->SetPosition(from);
    // Time and width grow with the tier: tier 2 gives 0.1 + 0.05 * 2 = 0.2 s and 0.16 times
    // `rig.M`. The width tapers to nothing at the tail.
    const auto trail =
        node->Add<TrailRenderer>(TrailLook{.time = 0.1f + 0.05f * look.tier,
                                           .minVertexDistance = 0.04f * rig.M,
                                           .width = (0.1f + 0.03f * look.tier) * rig.M,
                                           .widthAlong = Curve::Linear(1, 0),
                                           .color = Gradient::Linear(color, color.WithAlpha(0)),
                                           .capVertices = 2},
                                 TrailMaterial());
    trail->sortingLayer = rig.card.QuadLayer();
    // Draws the trail just in front of the hero's own card, on the same layer.
    trail->sortingOrder = rig.card.QuadOrder() + 2;
    return trail;
}

void PlusProjEnd(Handle<TrailRenderer> trail) {
    if (trail) {
        // The wait outlasts the newest point of the trail by 0.05 s, so at tier 4 it is 0.35 s.
        LetDieOut(trail, trail->look.time + 0.05f);
    }
}

}  // namespace Orvessa::Keepwright
