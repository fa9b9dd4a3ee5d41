/*
 * Paints a few white pictures by formula and shows them, tinted and scaled, as short-lived
 * sprites. The shapes go through one shared host, which holds the sprites and also runs the
 * coroutines for a cone's ripples and a streak's fading. Most shapes are handed over once with
 * their whole course: size, colour, life and fading. A streak differs, as its owner must move it
 * with Update and finish it with End.
 */
#include "skills/particles/skill_fx_kit.hpp"

#include "core/easing.hpp"
#include "core/random.hpp"
#include "effects/blocks/layer.hpp"
#include "effects/flat/fx.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "engine/math/directions.hpp"
#include "engine/scene/time.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

// Towards the viewer, for each shape.
constexpr Vec3 kBeforeRing{0, 0, -0.5f};
constexpr Vec3 kBeforeDust{0, 0, -0.4f};
constexpr Vec3 kBeforePuff{0, 0, -0.7f};
constexpr Vec3 kBeforeCone{0, 0, -1.2f};
constexpr Vec3 kBeforeEmblem{0, 0, -0.6f};
constexpr Vec3 kBeforeStreak{0, 0, -1.1f};

// The growth curve of the clouds, whose size keeps step with time.
float Evenly(float spent) {
    return Clamp01(spent);
}

float Cell() {
    return ZARN_FX::CellSize();
}

}  // namespace

// The formula is a plain function pointer, so a lambda given here cannot capture anything. What
// varies from one use to the next has to go into the tint or the size.
Ref<Sprite> KitSprites::Painted(std::string_view name, Int2 pixels, float (*alphaAt)(Vec2 at),
                                Vec2 pivot) {
    ZARN_VfxTex::Make(name, pixels, [alphaAt](float u, float v) {
        return ZARN_VfxTex::Texel{.alpha = alphaAt({u, v})};
    });
    return ZARN_VfxTex::SpriteP(name, pivot);
}

float KitSprites::Bell(float x, float width) {
    return std::exp(-x * x / (width * width));
}

Ref<Sprite> KitSprites::Ring() {
    return Painted("sfk_ring", {128, 128}, [](Vec2 at) {
        const float radius = Length(at);
        // A thin bright line at 0.86 of the half width, over a wider and fainter glow a little
        // further in. The line of a shown ring thus lies slightly inside the radius asked for.
        return Bell(radius - 0.86f, 0.07f) + 0.35f * Bell(radius - 0.8f, 0.18f);
    });
}

Ref<Sprite> KitSprites::Dot() {
    return Painted("sfk_dot", {64, 64}, [](Vec2 at) {
        const float radius = Length(at);
        // Falls to about 0.02 at a radius of 1, so the square edge of the picture does not show.
        return (1 - 0.3f * radius) * std::exp(-3.5f * radius * radius);
    });
}

Ref<Sprite> KitSprites::Wedge() {
    const auto alphaAt = [](Vec2 at) {
        const float along = (at.x + 1) / 2;
        // The wedge's half height grows from 0.36 at the left end to 1 at the right; at the middle
        // it is 0.68. From 1 on, `aside` gives no opacity.
        const float aside = std::abs(at.y) / (0.36f + 0.64f * along);
        return (1 - 0.45f * Easing::Smooth(along)) * Easing::Smooth(3 * along) *
               std::pow(Clamp01(1 - aside), 1.5f);
    };
    return Painted("sfk_wedge", {128, 64}, alphaAt, {0.05f, 0.5f});
}

Ref<Sprite> KitSprites::Sun() {
    return Painted("sfk_sun", {128, 128}, [](Vec2 at) {
        const float radius = Length(at);
        // The cosine peaks twelve times in a turn, every 30 degrees, and the high power narrows
        // the peaks to rays: 5 degrees off, about 0.18 is left. Below they are kept to radii
        // between 0.45 and 0.95.
        const float rays = std::pow(std::abs(std::cos(6 * std::atan2(at.y, at.x))), 12.0f);
        return Bell(radius - 0.42f, 0.05f) + 0.8f * std::exp(-12 * radius * radius) +
               0.9f * Clamp01(1 - 4 * std::abs(radius - 0.7f)) * rays;
    });
}

Ref<Sprite> KitSprites::Line() {
    const auto alphaAt = [](Vec2 at) {
        const float bright = Easing::Smooth((at.x + 1) / 2);
        return (1 - 0.15f * bright) * bright * std::exp(-6 * at.y * at.y);
    };
    // The pivot at the right end lets a streak be placed by its head, with the line trailing
    // behind.
    return Painted("sfk_line", {128, 8}, alphaAt, {1, 0.5f});
}

LooseSprites& ZARN_SkillFxKit::Host() {
    // Made at the first shape, and anew when the handle has become empty, as the host ends with
    // the fight.
    if (!host) {
        host = Stage::EndWithFight(Node::Create("~ZARN_SkillFxKit"))->Add<LooseSprites>();
    }
    return *host;
}

void ZARN_SkillFxKit::Ring(Vec3 at, const RingLook& look) {
    // The picture is one unit wide and the look gives radii, hence the doubling: a radius of 1.3
    // cells makes a ring 2.6 cells wide and, at the usual squash, 1.43 high.
    const Vec2 across = Vec2(1, look.squash) * (2 * Cell());
    Host().sprites.Show({.name = "~sfk",
                         .sprite = KitSprites::Ring(),
                         .at = at + kBeforeRing,
                         .order = 28400,
                         .glow = look.glows ? 1.0f : 0.0f,
                         .cat = FxCat::CRITICAL,
                         .size = across * look.from,
                         .endSize = across * look.to,
                         .color = look.color,
                         .life = look.seconds});
}

void ZARN_SkillFxKit::Dust(Vec3 at, const CloudLook& look) {
    Random& random = Random::Shared();
    for (int i = 0; i < look.count; ++i) {
        // The lives differ by up to a fifth, so the cloud does not vanish all at once. The upward
        // speed is divided by the life, so that each piece rises 0.35 cells in all.
        const float life = look.seconds * random.Range(0.8f, 1.2f);
        // Shares the circle out evenly, with some disorder: of five pieces each has 72 degrees and
        // strays by up to 43. With a count of zero the loop does not run, and nothing is divided.
        const float heading = 2 * kPi * (i + random.Range(0.0f, 0.6f)) / look.count;
        const Vec3 outward(std::cos(heading), 0.5f * std::sin(heading), 0);
        Host().sprites.Show({.name = "~sfk",
                             .sprite = KitSprites::Dot(),
                             .at = at + kBeforeDust,
                             .order = 28300,
                             .cat = FxCat::CRITICAL,
                             .size = Vec2(0.35f * Cell()),
                             .endSize = Vec2(0.9f * Cell()),
                             .growth = Evenly,
                             .color = look.color,
                             .life = life,
                             .fade = [](float spent) { return Clamp01(6 * spent) * (1 - spent); },
                             .velocity = kUp * (0.35f * Cell() / life),
                             .glide = outward * (look.spread * Cell())});
    }
}

void ZARN_SkillFxKit::Puff(Vec3 at, const CloudLook& look) {
    Random& random = Random::Shared();
    for (int i = 0; i < look.count; ++i) {
        // Scattered over an area half as high as it is wide, and not in a circle as dust is.
        const Vec3 aside(random.Range(-1.0f, 1.0f), random.Range(-0.5f, 0.5f), 0);
        const float life = look.seconds * random.Range(0.7f, 1.2f);
        const Vec2 size(Cell() * random.Range(0.5f, 0.9f));
        // Grows from 0.6 to 1.5 times its drawn size, and is brightest halfway through its life.
        Host().sprites.Show({.name = "~sfk",
                             .sprite = KitSprites::Dot(),
                             .at = at + aside * (look.spread * Cell()) + kBeforePuff,
                             .order = 28600,
                             .glow = 1,
                             .cat = FxCat::CRITICAL,
                             .size = size * 0.6f,
                             .endSize = size * 1.5f,
                             .growth = Evenly,
                             .color = look.color,
                             .life = life,
                             .fade = [](float spent) { return std::sin(kPi * spent); },
                             .velocity = kUp * (0.6f * Cell() / life)});
    }
}

void ZARN_SkillFxKit::Cone(Vec3 from, Vec3 to, const ConeLook& look) {
    // The depth of the way is dropped, so the cone stays in the plane of the view. It runs on the
    // host, so the caller goes on at once while ripples are still to come.
    Host().Run(ConeCo(from, {Vec2(to - from), 0}, look));
}

// The look is a copy, as the ripples read it long after the caller's own is gone.
Steps ZARN_SkillFxKit::ConeCo(Vec3 from, Vec3 way, ConeLook look) {
    constexpr float kRippleShare = 0.8f;  // of its life
    Host().sprites.Show({.name = "~sfk",
                         .sprite = KitSprites::Wedge(),
                         .at = from + kBeforeCone,
                         .order = 29200,
                         .glow = 1,
                         .cat = FxCat::CRITICAL,
                         .size = Vec2(1.2f, 0.6f * look.width) * Cell(),
                         .endSize = Vec2(2.4f, 1.6f * look.width) * Cell(),
                         .color = look.color,
                         .life = look.seconds,
                         .fade = [](float spent) { return Clamp01(1.6f * (1 - spent)); },
                         .degrees = DegreesOf(way),
                         .glide = way * 0.85f});
    for (int i = 0; i < look.ripples; ++i) {
        // Three ripples of a cone that lasts 0.42 seconds start at shares 0, 0.27 and 0.53 of its
        // life, 0.112 seconds apart. The wait below matches that step, so position and time keep
        // together. Without ripples neither division is reached.
        const float share = kRippleShare * i / look.ripples;
        Ring(from + way * (0.9f * Easing::OutQuad(share)),
             {.color = look.color.WithAlpha(0.7f * look.color.a),
              .from = 0.15f,
              .to = 0.55f * look.width,
              .seconds = 0.6f * look.seconds,
              .squash = 0.9f});
        co_await Seconds(kRippleShare * look.seconds / look.ripples);
    }
}

void ZARN_SkillFxKit::Emblem(Vec3 at, const EmblemLook& look) {
    constexpr float kTurn = 40;  // degrees
    const Vec2 across = Vec2(1, look.squash) * (look.size * Cell());
    // Grows by the square root of the time, so half the growth is done after a quarter of its
    // life. The spin is divided by the life and comes to 40 degrees in all, so `seconds` must not
    // be zero.
    Host().sprites.Show(
        {.name = "~sfk",
         .sprite = KitSprites::Sun(),
         .at = at + kBeforeEmblem,
         .order = 28500,
         .glow = 1,
         .cat = FxCat::CRITICAL,
         .size = across * 0.5f,
         .endSize = across * 1.15f,
         .growth = [](float spent) { return std::sqrt(spent); },
         .color = look.color,
         .life = look.seconds,
         .fade = [](float spent) { return (1 - spent * spent) * Clamp01(5 * spent); },
         .spin = kTurn / look.seconds});
}

// The line is a node of its own, and this object just holds a handle to it. Copies therefore move
// the same line, and letting one go does not remove it.
ZARN_SkillFxKit::Streak::Streak(Color color, float size)
    : line_(Stage::EndWithFight(Node::Create("~sfk"))->Add<SpriteRenderer>(KitSprites::Line())) {
    line_->SetMaterial(ZARN_VfxMat::Sprite(VfxBlend::Add));
    line_->color = color;
    line_->sortingOrder = 29300;
    line_->GetNode()->SetLocalScale(Vec3(1.4f, 0.6f, 1) * (size * Cell()));
}

void ZARN_SkillFxKit::Streak::Update(Vec3 head, Vec2 direction) const {
    // The line may already have ended with the fight while something still flies.
    if (line_) {
        line_->GetNode()->SetPosition(head + kBeforeStreak);
        line_->GetNode()->SetRotation(Euler(0, 0, DegreesOf(direction)));
    }
}

void ZARN_SkillFxKit::Streak::End() const {
    // Runs on the host, so the fading goes on after the streak object is gone.
    Host().Run(FadeKill(line_, 0.12f));
}

Steps ZARN_SkillFxKit::FadeKill(Handle<SpriteRenderer> line, float seconds) {
    const float began = Time::Now();
    // Kept from the start, because the loop sets the opacity anew from it: 0.85 is down to 0.425
    // after half the time.
    const float alpha = line ? line->color.a : 0;
    // Checked again after every frame, since the line can go during the wait; the same holds for
    // the check before it is destroyed.
    while (line && Time::Now() - began < seconds) {
        line->color.a = alpha * (1 - (Time::Now() - began) / seconds);
        co_await NextFrame();
    }
    if (line) {
        line->GetNode()->Destroy();
    }
}

}  // namespace Orvessa::Keepwright
