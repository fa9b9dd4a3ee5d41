#include "content/generator/effects/formulas.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

/// A ball in which fire boils up. Its last frame leads back to its first.
Colour Fireball(Point at, float age) {
    constexpr int kLoop = 4;
    const float radius = glm::length(at);
    const float boil =
        Noise({2.3f * at.x, 2.3f * at.y - kLoop * age}, {.octaves = 3, .period = kLoop, .seed = 3});
    const float heat = 1.1f - 1.3f * radius + 0.6f * boil * Edge(0, 0.45f, radius);
    return Fire(0.32f + 0.65f * heat).WithAlpha(Edge(0, 0.45f, heat));
}

Colour Explosion(Point at, float age) {
    const float grown = 0.36f + 0.5f * (1 - std::pow(1 - age, 4.0f));
    const Point inBall = (at - Point(0, 0.12f * age)) / grown;
    const float billows = 0.5f - std::abs(Noise(1.7f * inBall - Point(0, age), {.seed = 11}));
    const float depth = 0.85f - glm::length(inBall) + 0.5f * billows;
    const float heat = 0.95f * depth + 0.55f * billows + 0.38f - 1.35f * age;
    const Colour soot = Mix(Hex(0x2a1a14), Hex(0x5e4a40), 0.5f + billows);
    const Colour fire = Fire(heat);
    return Mix(soot, fire, fire.a).WithAlpha(Edge(0, 0.3f, depth) * Edge(1, 0.45f, age));
}

/// Three tongues that lick upward from one foot. Its last frame leads back to its first.
Colour Flame(Point at, float age) {
    constexpr int kLoop = 4;
    struct Tongue {
        float foot;
        float top;
        float width;
        int leaps;  ///< while the film runs
    };
    constexpr Tongue kTongues[] = {
        {-0.28f, 0.74f, 0.25f, 3}, {0.02f, 1.12f, 0.32f, 2}, {0.3f, 0.84f, 0.23f, 4}};
    const float height = (at.y + 1) / 2;
    float heat = 0;
    for (const Tongue& tongue : kTongues) {
        const float leap = std::sin(2 * glm::pi<float>() * tongue.leaps * age + 9 * tongue.foot);
        const float sway = Noise({7 * tongue.foot, 1.7f * height - kLoop * age},
                                 {.octaves = 1, .period = kLoop, .seed = 5});
        const float off = at.x - tongue.foot * (1 - 0.35f * height) + 0.5f * height * sway;
        // A round belly below, drawn out into a tip above.
        const float rise =
            (height - 0.35f * std::abs(tongue.foot)) / (tongue.top * (1 + 0.13f * leap)) - 0.22f;
        const Point fromBelly(off / (tongue.width * (1 - 0.45f * std::max(rise, 0.0f))),
                              rise / (rise < 0 ? 0.24f : 0.78f));
        const float here = std::max(1 - glm::length(fromBelly), 0.0f);
        heat = std::max(heat, here) + 0.5f * std::min(heat, here);
    }
    const float fray = Noise({3.5f * at.x, 2.4f * height - 2 * kLoop * age},
                             {.octaves = 4, .period = kLoop, .seed = 29});
    heat = 1.1f * heat + (0.2f + 0.75f * height) * fray * std::min(4 * heat, 1.0f);
    heat *= Edge(1, 0.75f, height);
    // Soft and bright to its edges: dark ones would outline each flame in a blaze of many.
    return Fire(0.31f + 0.62f * heat)
        .WithAlpha(0.92f * Edge(0, 0.62f, heat) * Edge(0, 0.2f, height));
}

Colour Smoke(Point at, float age) {
    return Puff(at, age, 2, 8);
}

Colour DriftingCloud(Point at, float age) {
    return Puff(at, age, 1.3f, 19);
}

/// A colour of fire turned green, with dark edges that stand out from grass.
Colour Greened(Colour fire) {
    static const Ramp kGreenFire{Hex(0x0a6a2e), Hex(0x0e8436), Hex(0x1eac42),
                                 Hex(0x54dc5c), Hex(0xb0f88c), Hex(0xf6ffe0)};
    constexpr float kDarkest = 0.21f;
    constexpr float kBrightest = 0.92f;
    const float light = (fire.r + fire.g + fire.b) / 3;
    return Sample(kGreenFire, (light - kDarkest) / (kBrightest - kDarkest)).WithAlpha(fire.a);
}

Colour GreenFlame(Point at, float age) {
    return Greened(Flame(at, age));
}

Colour GreenFireball(Point at, float age) {
    return Greened(Fireball(at, age));
}

constexpr Colour kIce = Hex(0x8cd0ff);

/// A crest of water that rises a little below the middle, leans to the right and sinks.
Colour IceWave(Point at, float age) {
    constexpr float kFoot = -0.22f;
    const float height = 0.85f * std::sin(glm::pi<float>() * age);
    const float lean = at.x - 0.25f * age - 0.3f * (at.y - kFoot);
    const float crest =
        kFoot + height * Bell(lean, 0.4f) + 0.05f * Noise({6 * at.x - 4 * age, age}, {.seed = 17});
    const float depth = crest - at.y;
    const float streaks = Noise({9 * lean, 1.5f * at.y - 3 * age}, {.seed = 23});
    const Colour water = Mix(Hex(0x2c78b4), kIce, 0.5f + 0.7f * streaks);
    return Mix(kWhite, water, Edge(0, 0.12f, depth))
        .WithAlpha(Edge(0, 0.05f, depth) * Edge(kFoot - 0.08f, kFoot + 0.12f, at.y) * 0.85f);
}

/// A cold crescent, open to the left, that is drawn from its lower end to its upper one.
Colour IceSlash(Point at, float age) {
    constexpr float kReach = 1.35f;  // radians to each side
    const Point from = at + Point(0.3f, 0);
    const float angle = std::atan2(from.y, from.x);
    const float drawn = -kReach + 2.6f * kReach * Edge(0, 0.4f, age);
    const float taper = std::sqrt(std::max(1 - std::abs(angle) / kReach, 0.0f));
    const float off = glm::length(from) - 0.95f;
    const float light = taper * Bell(off, off > 0 ? 0.035f : 0.035f + 0.13f * taper) *
                        Edge(drawn, drawn - 0.6f, angle) * Edge(1, 0.45f, age);
    return Mix(kIce, kWhite, light * light).WithAlpha(light);
}

Colour IceBurst(Point at, float age) {
    const float around = AngleOf(at);
    const float spikes = std::pow(0.5f + 0.5f * std::cos(9 * around + std::sin(3 * around)), 3.0f);
    const float reach = (0.3f + 0.65f * std::sqrt(age)) * (0.4f + 0.6f * spikes);
    const float light = Edge(reach, 0.3f * reach, glm::length(at)) * Edge(1, 0.3f, age);
    return Mix(kIce, kWhite, light * light).WithAlpha(light);
}

}  // namespace

SpriteRecipes Flipbooks() {
    // By columns and rows, and the pixels of a frame.
    return {
        BookFile("ZARN_FIRESIM/FIRE_BLAST_6x6", {{6, 6}, {128, 128}, Explosion}),
        BookFile("ZARN_FIRESIM/FIRE_BURN_6x6", {{6, 6}, {128, 128}, Flame}),
        BookFile("ZARN_VFX/fb_explosion_5x5", {{5, 5}, {128, 128}, Explosion}),
        BookFile("ZARN_VFX/fb_flame_16x4", {{16, 4}, {128, 128}, Flame}),
        BookFile("ZARN_VFX/fb_fireball_8x8", {{8, 8}, {64, 64}, Fireball}),
        BookFile("ZARN_VFX/fb_smoke_8x8", {{8, 8}, {64, 64}, Wisps}),
        BookFile("ZARN_LIFE/LIFE_SMOKE_SHEET", {{4, 4}, {64, 64}, Smoke}),
        BookFile("ZARN_BENCH/TY_WAVE_FB", {{8, 4}, {64, 64}, IceWave}),
        BookFile("ZARN_BENCH/TY_SLASH_FB", {{4, 4}, {128, 128}, IceSlash}),
        BookFile("ZARN_BENCH/TY_BURST_FB", {{4, 4}, {128, 128}, IceBurst}),
        BookFile("ZARN_BENCH/MG_GFLAME_FB", {{16, 4}, {96, 96}, GreenFlame}),
        BookFile("ZARN_BENCH/MG_GBALL_FB", {{8, 8}, {64, 64}, GreenFireball}),
        BookFile("ZARN_VFX/fb_cloud_8x8", {{8, 8}, {64, 64}, DriftingCloud}),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
