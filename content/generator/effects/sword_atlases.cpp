// The atlases of the two sects of flying swords; see `skill_atlases.cpp`. Nearly all cells are
// pale, since the effects tint them.
#include "content/generator/effects/bodies.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kWater = Hex(0xe4f8ff);
constexpr Colour kWarm = Hex(0xfff0cc);
constexpr Colour kSteel = Hex(0xdcecff);
constexpr Colour kSoot = Hex(0x1c1a20);

/// Rings that run outward over water.
float Ripple(Point at) {
    const float radius = glm::length(at);
    return Bell(radius - 0.82f, 0.045f) + 0.6f * Bell(radius - 0.58f, 0.035f) +
           0.35f * Bell(radius - 0.36f, 0.03f);
}

/// A ribbon that waves from the left to the right.
float Silk(Point at) {
    const float middle = 0.32f * std::sin(3.4f * at.x);
    const float width = 0.13f * Edge(-0.95f, -0.3f, at.x) * Edge(0.95f, 0.2f, at.x) + 0.01f;
    const float across = (at.y - middle) / width;
    // Brighter along its edges, as cloth that is seen against the light.
    return Edge(1.1f, 0.9f, std::abs(across)) * (0.45f + 0.55f * across * across) *
           Edge(-0.98f, -0.8f, at.x) * Edge(0.98f, 0.8f, at.x);
}

/// Drops that a foot throws up.
float Splash(Point at) {
    float drops = 0;
    for (int i = 0; i < 11; ++i) {
        const float angle = glm::radians(8.0f + 16.4f * i);
        const float reach = 0.5f + 0.35f * std::sin(5.0f * i);
        const Point drop = Point(std::cos(angle), std::sin(angle)) * reach - Point(0, 0.35f);
        drops += Bell(glm::length(at - drop), 0.035f + 0.012f * (i % 3));
    }
    const float crown = Bell(glm::length((at + Point(0, 0.42f)) * Point(0.9f, 2.6f)) - 0.55f, 0.1f);
    return drops + 0.8f * crown;
}

float Drops(Point at) {
    constexpr Point kDrops[] = {{-0.6f, 0.2f},  {-0.25f, 0.65f}, {0.1f, 0.05f}, {0.45f, 0.5f},
                                {0.65f, -0.2f}, {-0.4f, -0.45f}, {0.2f, -0.65f}};
    float light = 0;
    for (const Point drop : kDrops) {
        const Point from = at - drop;
        // Rounder below than above.
        light +=
            Bell(glm::length(from * Point(from.y > 0 ? 1.6f : 1, from.y > 0 ? 0.6f : 1)), 0.07f);
    }
    return light;
}

/// Even along its length, so that it can be stretched.
float Beam(Point at) {
    return (Bell(at.y, 0.1f) + 0.4f * Bell(at.y, 0.3f)) * Edge(-1, -0.8f, at.x) *
           Edge(1, 0.7f, at.x);
}

/// A burning ring with short rays.
float Sun(Point at) {
    const float radius = glm::length(at);
    return Bell(radius - 0.55f, 0.06f) +
           Rays(at, 16) * Edge(0.95f, 0.5f, radius) * Edge(0.5f, 0.6f, radius) +
           0.3f * Bell(radius, 0.3f);
}

/// A beam from the sky: even up to the top.
float SkyBeam(Point at) {
    return (Bell(at.x, 0.07f) + 0.4f * Bell(at.x, 0.2f)) * Edge(-0.98f, -0.7f, at.y) *
           Edge(1, 0.3f, at.y);
}

float Motes(Point at) {
    float light = 0;
    for (int i = 0; i < 12; ++i) {
        const float angle = 2.4f * i;
        const Point mote = Point(std::cos(angle), std::sin(angle)) * (0.22f * std::sqrt(1.0f * i));
        light += Bell(glm::length(at - mote), 0.03f + 0.015f * (i % 3));
    }
    return light;
}

/// A straight cut through the middle.
class Cut {
public:
    explicit Cut(float radians) : along_(std::cos(radians), std::sin(radians)) {}

    float Along(Point at) const { return glm::dot(at, along_); }
    float Across(Point at) const { return at.x * along_.y - at.y * along_.x; }

private:
    Point along_;
};

/// Glints of blades that cross.
float Blades(Point at) {
    float light = 0;
    for (const float degrees : {20.0f, 80.0f, 140.0f}) {
        const Cut cut(glm::radians(degrees));
        light += Bell(cut.Across(at), 0.03f) * Edge(0.85f, 0.2f, std::abs(cut.Along(at)));
    }
    return light;
}

/// A flash where blades cross: two long cuts and a short one, and the sparks that they strike.
float Clash(Point at) {
    float light = 0.9f * Bell(glm::length(at), 0.13f) + 0.35f * Bell(glm::length(at), 0.34f);
    const struct {
        float degrees;
        float reach;
    } cuts[] = {{38, 0.96f}, {142, 0.96f}, {92, 0.6f}};
    for (const auto& [degrees, reach] : cuts) {
        const Cut cut(glm::radians(degrees));
        const float out = std::abs(cut.Along(at)) / reach;
        light +=
            1.3f * Bell(cut.Across(at), 0.055f * std::max(1 - out, 0.02f)) * Edge(1, 0.75f, out);
    }
    for (int spark = 0; spark < 14; ++spark) {
        const Cut path(2.4f * spark);
        light +=
            Bell(path.Across(at), 0.016f) * Bell(path.Along(at) - 0.35f - 0.035f * spark, 0.05f);
    }
    return light;
}

/// Two drops that chase each other, one of light and one nearly dark, within a wall of shields.
float TwoForces(Point at) {
    constexpr float kInner = 0.62f;
    const float radius = glm::length(at);
    const Point inside = at / kInner;
    const auto disc = [inside](float height, float size) {
        return Edge(size + 0.02f, size - 0.02f, glm::length(inside - Point(0, height)));
    };
    float light = Edge(-0.02f, 0.02f, inside.x);
    light = glm::mix(light, 1.0f, disc(0.5f, 0.5f));
    light = glm::mix(light, 0.0f, disc(-0.5f, 0.5f));
    light = glm::mix(light, 0.0f, disc(0.5f, 0.14f));
    light = glm::mix(light, 1.0f, disc(-0.5f, 0.14f));

    constexpr int kShields = 8;
    const float aside =
        std::abs(std::sin(0.5f * kShields * AngleOf(at)));  // 0 in a shield's middle
    const float top = 0.95f - 0.1f * aside * aside;
    const float shield =
        Edge(0.68f, 0.7f, radius) * Edge(top, top - 0.02f, radius) * Edge(0.97f, 0.9f, aside);
    const float rim =
        Edge(0.1f, 0.03f, std::min({top - radius, radius - 0.68f, 0.35f * (1 - aside)}));
    return (0.08f + 0.7f * light) * Edge(1, 0.96f, radius / kInner) +
           shield * (0.45f + 0.55f * rim);
}

/// A gust that curls up on itself, with the streaks that it draws behind.
float Gust(Point at) {
    float light = 0;
    for (int streak = 0; streak < 3; ++streak) {
        const float size = 0.78f - 0.24f * streak;
        const float turn = AngleOf(at) / (2 * glm::pi<float>()) + 0.5f + 0.21f * streak;
        const float tail = turn - std::floor(turn);  // 1 at its head
        const float off = glm::length(at) - size * (0.72f + 0.28f * tail);
        light +=
            1.4f * std::pow(tail, 1.2f) * Edge(1, 0.94f, tail) * Bell(off, 0.025f + 0.05f * tail);
    }
    return light;
}

/// Rings that run outward, torn into streaks by the wind.
float WindRings(Point at) {
    const float radius = glm::length(at);
    const auto streaks = [&at](int count, float shift) {
        const float turn = count * AngleOf(at) / (2 * glm::pi<float>()) + shift;
        const float tail = turn - std::floor(turn);
        return 0.35f + 1.2f * tail * tail * Edge(1, 0.9f, tail);
    };
    return streaks(5, 0) * Bell(radius - 0.84f, 0.05f) +
           0.7f * streaks(4, 0.4f) * Bell(radius - 0.62f, 0.035f) +
           0.4f * streaks(3, 0.7f) * Bell(radius - 0.42f, 0.03f);
}

/// Swords that point outward, among rings.
Shape SwordSeal() {
    const Shape sword = Area("M 50 4 L 52 9 L 51.4 22 L 48.6 22 L 48 9 Z") +
                        Line("M 46 22.5 H 54", 1.4f) + Line("M 50 23 V 27", 1.4f);
    return Ring(kMiddle, 46, 1.4f) + Ring(kMiddle, 21, 1) + Ring(kMiddle, 33, 0.7f) +
           sword.Around(kMiddle, 8) + Star(kMiddle, 8, 20, 9).Stroked(1) + Circle(kMiddle, 3) +
           Circle({50, 9}, 1.2f).Turned(22.5f, kMiddle).Around(kMiddle, 8);
}

Shape FingerSeal() {
    const Shape petal = Area("M 50 50 Q 42 38 50 24 Q 58 38 50 50 Z").Stroked(1.2f);
    return Ring(kMiddle, 46, 1.4f) + Ring(kMiddle, 41, 0.8f) +
           Area("M 47.6 9 L 50 1 L 52.4 9 Z").Around(kMiddle, 16) + Ring(kMiddle, 28, 1) +
           petal.Around(kMiddle, 8) + Line("M 50 12 V 19 M 48 15.5 H 52", 1).Around(kMiddle, 12);
}

/// A splinter of hardened qi.
CellPainter Shard() {
    const Shape lit = Area("M 50 4 L 34 34 L 40 62 L 54 96 L 50 40 Z");
    const Shape shaded = Area("M 50 4 L 50 40 L 54 96 L 60 50 L 66 34 Z");
    return Layered({Ghost(lit + shaded, kWhite, {.body = 0, .halo = 1}),
                    Carved({{lit, kWhite, 2, 1}, {shaded, Hex(0xb8c8dc), 2, 1}})});
}

/// Two rings of petals around a heart, bright at their edges.
CellPainter LotusFromAbove() {
    const Shape petal = Area("M 50 48 Q 36 30 50 4 Q 64 30 50 48 Z");
    return Layered(
        {Ghost(petal.Around(kMiddle, 8), kWater, {.body = 0.35f, .rim = 3, .halo = 0.4f}),
         Ghost(petal.Scaled(0.66f, kMiddle).Turned(22.5f, kMiddle).Around(kMiddle, 8), kWater,
               {.body = 0.4f, .rim = 2.4f, .halo = 0.2f}),
         Inscribed(Circle(kMiddle, 4) + Circle({50, 42}, 1.2f).Around(kMiddle, 8), kWater)});
}

}  // namespace

SpriteRecipes SwordAtlases() {
    return {
        // Đoàn Thị
        Atlas("DT_ATLAS", {Lit(Ripple, kWater), Lit(Silk, kWater), Lit(Splash, kWater),
                           LotusFromAbove(), Lit(Drops, kWater), Lit(Glow, kWhite),
                           Lit(Beam, kWarm), Lit(Sun, kWarm), Inscribed(FingerSeal(), kWarm)}),
        Atlas("DTK_ATLAS", {Lit(Thrust, kWhite), Shard(), Inscribed(SwordSeal(), kWhite),
                            Lit(Burst, kWhite), Lit(WindRings, kWhite), Lit(Gust, kWhite),
                            Lit(Motes, kWhite), Lit(Arc, kWhite), Lit(Column{}, kWhite)}),

        // Võ Đang
        Atlas("VD_ATLAS", {Lit(TwoForces, kSteel), Lit(SkyBeam, kWhite), Lit(Burst, kSteel),
                           Lit(Blades, kWhite), Lit(Clash, kWhite), Stain(Cracks, kSoot),
                           Cloud(kWhite), Lit(Trigrams, kWhite), Lit(Glow, kWhite)}),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
