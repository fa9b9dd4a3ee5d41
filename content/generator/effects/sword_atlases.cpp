// The atlases of the two sects of flying swords; see `skill_atlases.cpp`. Nearly all cells are
// pale, since the effects tint them.
#include "content/generator/effects/bodies.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kWater = Hex(0xe4f8ff);
// Deeper than they look: they are added to green grass.
constexpr Colour kSunGold = Hex(0xff9020);
constexpr Colour kAzure = Hex(0x4c9cff);
constexpr Colour kDeepBlue = Hex(0x1040ff);
constexpr Colour kBreeze = Hex(0x20b8ff);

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

/// Almost even along its length, so that it can be stretched, with a point ahead.
float Beam(Point at) {
    const float width = 0.05f + 0.15f * Edge(1, 0.7f, at.x);
    return (1.1f * Bell(at.y, width) + 0.6f * Bell(at.y, 0.34f)) * Edge(-1, -0.3f, at.x) *
           Edge(1, 0.9f, at.x);
}

/// A burning disc, white-hot in its middle, whose flames lean to one side.
float Sun(Point at) {
    const float radius = glm::length(at);
    const float flame = 0.5f + 0.5f * std::cos(12 * (AngleOf(at) + 0.5f * radius));
    const float reach = 0.5f + 0.45f * flame;
    return 0.6f * Edge(0.46f, 0.4f, radius) + 1.4f * Bell(radius, 0.26f) +
           Bell(radius - 0.45f, 0.045f) +
           0.95f * Edge(reach, 0.5f * (reach + 0.45f), radius) * Edge(0.46f, 0.5f, radius);
}

/// A beam from the sky: even up to the top.
float SkyBeam(Point at) {
    return (0.55f * Bell(at.x, 0.2f) + 0.35f * Bell(at.x, 0.36f)) * Edge(-0.98f, -0.7f, at.y) *
           Edge(1, 0.3f, at.y);
}

/// A sword that comes down in such a beam.
CellPainter SwordOfLight() {
    const Shape blade = Area("M 50 95 L 42 80 L 43 34 L 57 34 L 58 80 Z");
    const Shape hilt = Area("M 28 27 Q 38 34 50 31 Q 62 34 72 27 Q 66 40 50 38 Q 34 40 28 27 Z") +
                       Line("M 50 10 V 32", 6) + Circle({50, 9}, 5);
    return Layered(
        {Lit(SkyBeam, kAzure),
         Ghost(blade + hilt, kWhite, {.body = 0.85f, .rim = 3, .halo = 0.6f, .light = kWhite})});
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
        const float out = std::abs(cut.Along(at)) / 0.95f;
        light += 1.2f * Bell(cut.Across(at), 0.02f + 0.065f * std::max(1 - out, 0.0f)) *
                 Edge(1, 0.6f, out);
    }
    return light + 0.4f * Bell(glm::length(at), 0.3f);
}

/// A flash where blades cross: two long cuts and a short one, and the sparks that they strike.
float Clash(Point at) {
    float light = 1.1f * Bell(glm::length(at), 0.2f) + 0.5f * Bell(glm::length(at), 0.4f);
    const struct {
        float degrees;
        float reach;
    } cuts[] = {{38, 0.96f}, {142, 0.96f}, {92, 0.6f}};
    for (const auto& [degrees, reach] : cuts) {
        const Cut cut(glm::radians(degrees));
        const float out = std::abs(cut.Along(at)) / reach;
        light +=
            1.3f * Bell(cut.Across(at), 0.11f * std::max(1 - out, 0.02f)) * Edge(1, 0.75f, out);
    }
    for (int spark = 0; spark < 14; ++spark) {
        const Cut path(2.4f * spark);
        light +=
            Bell(path.Across(at), 0.016f) * Bell(path.Along(at) - 0.35f - 0.035f * spark, 0.05f);
    }
    return light;
}

/// Two drops that chase each other, one of light and one of deep blue, within a wall of shields.
Colour TwoForces(Point at) {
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
    const float top = 0.98f - 0.1f * aside * aside;
    const float shield =
        Edge(0.66f, 0.68f, radius) * Edge(top, top - 0.02f, radius) * Edge(0.98f, 0.93f, aside);
    // Broad, for most show it faintly.
    const float rim =
        Edge(0.14f, 0.08f, std::min({top - radius, radius - 0.66f, 0.45f * (1 - aside)}));
    const float disk = Edge(1, 0.96f, radius / kInner);
    return Mix(kDeepBlue, kWhite, disk * light + shield * rim).WithAlpha(disk + shield);
}

/// A cloud that the wind has rolled up, as painters of old drew them.
CellPainter RolledCloud() {
    const Shape roll = (Line("M 50 52 Q 56 44 62 50 Q 68 62 54 68 Q 36 70 32 52 Q 32 30 54 28 "
                             "Q 80 28 82 52 Q 82 74 60 84",
                             12) +
                        Stroke("M 66 82 Q 40 96 6 84", 13) + Stroke("M 40 74 Q 22 78 3 66", 10))
                           .Scaled(0.85f, {56, 46});
    return Layered({Ghost(roll + roll.Stroked(8), kWhite, {.body = 1, .halo = 0.9f}),
                    Carved({{roll, kBreeze, 4, 0.2f}})});
}

/// Wisps of a cloud that the wind drags along, to the right.
CellPainter DraggedCloud() {
    const Shape wisps = Stroke("M 2 58 Q 44 66 97 48", 20) + Stroke("M 16 38 Q 54 46 92 36", 13) +
                        Stroke("M 30 78 Q 60 76 88 64", 10);
    return Ghost(wisps, kWater, {.body = 0.75f, .rim = 5, .halo = 0.6f});
}

/// Wind that climbs round and round an upright axis.
float Updraught(Point at) {
    const float height = (at.y + 1) / 2;
    const float wall = 0.42f + 0.4f * height * height;
    const float across = glm::clamp(at.x / wall, -1.0f, 1.0f);
    // The nearer half of each turn, seen from above
    const float turns = height + 0.1f * std::sqrt(1 - across * across) + 0.03f * across;
    const float bands = 0.5f + 0.5f * std::sin(26 * turns);
    return Edge(1, 0.75f, std::abs(across)) * (0.12f + 0.95f * bands * bands * bands) *
           Edge(0, 0.15f, height) * Edge(1, 0.8f, height);
}

/// Rings that run outward, torn into streaks by the wind.
float WindRings(Point at) {
    const float radius = glm::length(at);
    const auto ring = [&](int count, float shift, float size, float width) {
        const float turn = count * AngleOf(at) / (2 * glm::pi<float>()) + shift;
        const float tail = turn - std::floor(turn);
        return (0.35f + 1.1f * tail * Edge(1, 0.8f, tail)) *
               Bell(radius - size, width * (0.6f + 1.6f * tail * Edge(1, 0.8f, tail)));
    };
    return 1.2f * ring(4, 0, 0.82f, 0.06f) + ring(3, 0.4f, 0.57f, 0.05f) +
           0.8f * ring(2, 0.7f, 0.34f, 0.04f);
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
        Atlas("DT_ATLAS",
              {Lit(Ripple, kWater), Lit(Silk, kWater), Lit(Splash, kWater), LotusFromAbove(),
               Lit(Drops, kWater), Lit(Glow, kWhite), Lit(Beam, kSunGold), Lit(Sun, kSunGold),
               Inscribed(FingerSeal(), kSunGold)}),
        Atlas("DTK_ATLAS", {DraggedCloud(), Shard(), Inscribed(SwordSeal(), kWhite),
                            Lit(Burst, kWhite), Lit(WindRings, kBreeze), RolledCloud(),
                            Lit(Motes, kWhite), Lit(Arc, kWhite), Lit(Updraught, kWater)}),

        // Võ Đang
        Atlas("VD_ATLAS", {FromColours(TwoForces), SwordOfLight(), Lit(Burst, kAzure),
                           Lit(Blades, kAzure), Lit(Clash, kAzure), FromColours(CrackedGround),
                           Cloud(kWhite), Lit(Trigrams, kWhite), Lit(Glow, kWhite)}),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
