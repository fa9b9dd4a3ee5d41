/*
 * Turns shapes of light into textured quads, and paints the atlas that they are textured with. The
 * drawing methods work out four corners at a time and pass them to Q, which alone writes vertices.
 * Q reads `covers`, `curBias` and `emitCat`, so a caller sets those before it draws. Most shapes
 * are dropped early when their colour is too faint to see. Lance is built from Ribbon, and Spear
 * from closed rings of quads.
 */
#include "skills/spear/light_brush.hpp"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/random.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "engine/math/rotation.hpp"
#include "engine/render/record/vertex.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

/// Of a quarter's points, -1..1 on both axes.
float Streak(Vec2 point) {
    const float across = std::abs(point.y);
    const float along = (point.x + 1) / 2;
    // A wide soft band plus a narrow bright one. In the middle they add up to 1.3, and the limit
    // of 1 gives the streak a flat, fully bright core.
    const float edges = std::min(
        0.7f * std::exp(-9 * across * across) + 0.6f * std::exp(-90 * across * across), 1.0f);
    // The head of the streak, at full brightness. Behind it the light grows from nothing at the
    // tail, and from 0.93 on it fades to nothing at the front edge.
    if (along >= 0.7f && along <= 0.86f) {
        return edges;
    }
    return edges * std::pow(along, 1.1f) * (1 - SmoothStep(0, 1, (along - 0.93f) / 0.07f));
}

float Ring(Vec2 point) {
    constexpr float kRadius = 0.82f;
    const float radius = Length(point);
    const float away = radius - kRadius;
    // A thin line at the radius: 0.05 away from it about a tenth is left. Inside there is also a
    // faint haze, up to 0.12 in the middle.
    return std::exp(-900 * away * away) + (away < 0 ? 0.12f * (1 - radius) : 0);
}

float Glow(Vec2 point) {
    // Reaches zero at a distance of 1, so the corners of the quarter stay empty.
    const float left = Clamp01(1 - Length(point));
    return left * left * (0.45f * left + 0.55f);
}

struct Ray {
    float angle = 0;  ///< radians
    float length = 0;
    float width = 0.032f;
    float gain = 0.35f;
};

std::array<Ray, 16> MakeRays() {
    // The fixed seed gives the same star each time.
    Random random(38);
    std::array<Ray, 16> rays;
    for (int i = 0; i < Count(rays); ++i) {
        const bool isOdd = i % 2 == 1;
        const float length = 0.35f + 0.65f * random.Value();
        rays[i] = {.angle = static_cast<float>(i) * kPi / 8 + (isOdd ? 0.13f : 0),
                   .length = length,
                   .gain = isOdd ? 0.35f : 0.55f};
        // Rays 0, 4, 8 and 12 stand at 0, 90, 180 and 270 degrees and make a long, bright cross.
        // They use up a random value like the others, although their length is replaced.
        if (i % 4 == 0) {
            rays[i].length = 0.95f;
            rays[i].width = 0.05f;
            rays[i].gain = 1;
        }
    }
    return rays;
}

float RayAt(const Ray& ray, Vec2 point) {
    const float radius = Length(point);
    const float left = 1 - radius / ray.length;
    // Leaves before the division below, which would be by zero right at the ray's end.
    if (left <= 0) {
        return 0;
    }
    // The shorter way round, between -pi and pi. Without it a ray close to the seam of atan2 would
    // be cut off on one side.
    const float turn = std::remainder(ray.angle - std::atan2(point.y, point.x), 2 * kPi);
    // The width shrinks with what is left of the ray, so it tapers to a point.
    const float aside = radius * turn / (ray.width * left);
    return std::pow(left, 1.3f) * ray.gain * std::exp(-4 * aside * aside);
}

float Star(Vec2 point) {
    static const std::array<Ray, 16> rays = MakeRays();
    const float core = Clamp01(1 - 3.2f * Length(point));
    float brightest = 0;
    for (const Ray& ray : rays) {
        // Takes the brightest ray and not the sum, so that the rays do not pile up where they meet
        // near the middle.
        brightest = std::max(brightest, RayAt(ray, point));
    }
    return core * core + brightest;
}

constexpr float kUnseen = 0.004f;

bool IsSeen(Color color) {
    return color.a > kUnseen;
}

/// To the side of a direction, level.
Vec3 LevelSideOf(Vec3 direction) {
    // An upright direction has no level side, as the cross product is then zero.
    return Normalized(Cross(kUp, direction));
}

}  // namespace

Ref<Texture> BuildAtlas() {
    return ZARN_VfxTex::Make("TVVFX_ATLAS", {512, 512}, [](float u, float v) {
        // Maps each quarter onto -1..1 of its own: `u` of -0.5 and of 0.5 are both the middle of a
        // quarter, and -0.25 becomes 0.5. Below zero in `v` lie the streak and the ring, above it
        // the glow and the star, from left to right.
        const Vec2 point(2 * u + (u < 0 ? 1.0f : -1.0f), 2 * v + (v < 0 ? 1.0f : -1.0f));
        const bool isLeft = u < 0;
        const float alpha =
            v < 0 ? (isLeft ? Streak(point) : Ring(point)) : (isLeft ? Glow(point) : Star(point));
        return ZARN_VfxTex::Texel{.alpha = alpha};
    });
}

// Corners must come in the order of `uvs`: two along the lower edge of the region, then back along
// the upper one. `start` colours the first and last corner and `end` the two between, so a fade
// runs along the region's horizontal axis.
void LightBrush::Q(const Corners& corners, const Rect& part, Color start, Color end) {
    const Vec2 uvs[] = {part.Min(), {part.Right(), part.y}, part.Max(), {part.x, part.Top()}};
    const Color colors[] = {start, end, end, start};
    Vertices& cur = covers ? alp_ : add_;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        cur.push_back({.position = curBias ? view.Bias(corners[i]) : corners[i],
                       .uv = uvs[i],
                       .color = Color32::From(colors[i])});
    }
    // Counts corners, so a quad adds four.
    counts.catFrame[emitCat] += Count(corners);
}

void LightBrush::Bill(Vec3 at, float size, float degrees, const Rect& region, Color color) {
    if (IsSeen(color) && size > 0) {
        Q(view.Bill(at, size, degrees), RU(region), color);
    }
}

void LightBrush::Strk(Vec3 from, Vec3 to, float w, Color color) {
    if (IsSeen(color)) {
        Q(view.Stretch(from, to, w), RU(STRK, 0.02f, 0.98f), color);
    }
}

// Joins the knots with one quad for each pair of neighbours. Fewer than two knots draw nothing.
void LightBrush::Ribbon(std::span<const Knot> knots, bool flat) {
    const int last = Count(knots) - 1;
    std::pair<Vec3, Vec3> before;
    for (int i = 0; last > 0 && i <= last; ++i) {
        // The direction at a knot runs from the one before to the one after, so two neighbouring
        // quads share an edge and bends show no gap. The first and last knot use their only
        // neighbour.
        const Vec3 along = knots[std::min(i + 1, last)].at - knots[std::max(i - 1, 0)].at;
        const Vec3 half = (flat ? LevelSideOf(along) : view.SideOf(along)) * knots[i].w;
        const std::pair now(knots[i].at - half, knots[i].at + half);
        // Skipped only if both ends are unseen, so a ribbon can fade in from nothing. `before`
        // moves on even then, because the next quad starts from it.
        if (i > 0 && (IsSeen(knots[i - 1].c) || IsSeen(knots[i].c))) {
            Q({before.first, now.first, now.second, before.second}, kBand, knots[i - 1].c,
              knots[i].c);
        }
        before = now;
    }
}

void LightBrush::Ring3(const RingShape& ring, Color color) {
    constexpr float kDash = 0.8f;  // of a segment
    if (!IsSeen(color) || ring.r <= 0) {
        return;
    }
    const Vec3 normal = Normalized(ring.normal);
    // The helper axis must not be parallel to the normal, or the cross product would vanish; hence
    // the other axis for a normal that is close to upright.
    const Vec3 e1 = Normalized(Cross(normal, std::abs(normal.y) < 0.9f ? kUp : kRight));
    const Vec3 e2 = Cross(normal, e1);
    const auto at = [&](float segment, float radius) {
        const float angle = 2 * kPi * segment / static_cast<float>(ring.seg) + ring.phase;
        return ring.at + (e1 * std::cos(angle) + e2 * std::sin(angle)) * radius;
    };
    // Dashes take every second segment: 28 segments give 14 dashes, each 0.8 of a segment long
    // with a gap of 1.2.
    for (int i = 0; i < ring.seg; i += ring.dashed ? 2 : 1) {
        const auto from = static_cast<float>(i);
        const float to = from + (ring.dashed ? kDash : 1);
        Q({at(from, ring.r - ring.w), at(to, ring.r - ring.w), at(to, ring.r + ring.w),
           at(from, ring.r + ring.w)},
          kBand, color);
    }
}

void LightBrush::GQuad(Vec3 at, float size, float degrees, const Rect& region, Color color) {
    if (IsSeen(color)) {
        Q(Skills::QuadView::Ground(at, size, degrees), RU(region), color);
    }
}

void LightBrush::GSeg(Vec3 from, Vec3 to, float w, Color color) {
    if (IsSeen(color)) {
        // The ends are not mitred, so segments that meet at an angle overlap on one side and part
        // on the other.
        const Vec3 half = LevelSideOf(to - from) * w;
        Q({from - half, to - half, to + half, from + half}, kBand, color);
    }
}

void LightBrush::Lance(Vec3 tail, Vec3 d, float L, float w, float alpha) {
    struct Joint {
        float place;
        float width;
        float light;
    };
    // Place along the length, share of the width, and share of the light. The blade starts thin
    // and dim, is widest at 0.8 and closes to a point: at a length of 1.8 m the widest place is
    // 1.44 m from the tail.
    constexpr Joint kJoints[] = {{0, 0.18f, 0.15f}, {0.45f, 0.6f, 1}, {0.8f, 1, 1}, {1, 0, 1}};
    const auto draw = [&](float width, Color color) {
        std::vector<Knot> knots;
        for (const Joint& joint : kJoints) {
            knots.push_back({.at = tail + d * (L * joint.place),
                             .w = width * w * joint.width,
                             .c = color.WithAlpha(color.a * alpha * joint.light)});
        }
        Ribbon(knots);
    };
    // A wide amber pass, then a narrow and nearly white one that forms the core.
    draw(1.7f, {1, 0.72f, 0.28f, 0.55f});
    draw(0.55f, {1, 0.97f, 0.86f, 1});
}

void LightBrush::Spear(const SpearShape& spear, Color color) {
    /// A ring of corners across it, at a distance from its tail.
    struct Section {
        float z = 0;
        Vec2 radii{0};
    };
    // A region without any size, so every corner reads the same texel in the middle of the glow,
    // and the spear has an even brightness.
    constexpr Rect kLight{GLOW.Center().x, GLOW.Center().y, 0, 0};
    if (!IsSeen(color)) {
        return;
    }
    // Turns the z axis onto the spear's direction, so the sections below are simply placed by
    // their distance from the tail.
    const Quat turn = LookRotation(spear.d);
    const auto loft = [&](int sides, const Section& from, const Section& to) {
        const auto at = [&](const Section& section, int side) {
            const float angle = 2 * kPi * static_cast<float>(side) / static_cast<float>(sides);
            // Two radii make an ellipse, which lets the blade be flat. `k` scales the thickness
            // only; the length stays `L`.
            const Vec2 across = Vec2(std::cos(angle), std::sin(angle)) * section.radii * spear.k;
            return spear.tail + turn * Vec3(across, section.z);
        };
        for (int side = 0; side < sides; ++side) {
            // The last side ends at a full turn, where the first began, and so closes the ring.
            Q({at(from, side), at(from, side + 1), at(to, side + 1), at(to, side)}, kLight, color);
        }
    };
    // The blade stops growing at a length of 2.25 m. At 2.4 m it is 0.36 long, the neck lies at
    // 2.04 and the shoulder at about 2.16.
    const float blade = std::min(0.16f * spear.L, 0.36f);
    const float neck = spear.L - blade;
    const Section shoulder{neck + 0.32f * blade, {0.085f, 0.022f}};
    // A round shaft, a short collar that overlaps its end by 0.04, and a four-sided blade that
    // widens to the shoulder and then narrows to radius 0, where its quads become triangles.
    loft(6, {0, Vec2(0.028f)}, {neck, Vec2(0.028f)});
    loft(8, {neck - 0.04f, Vec2(0.055f)}, {neck + 0.01f, Vec2(0.055f)});
    loft(4, {neck, {0.035f, 0.022f}}, shoulder);
    loft(4, shoulder, {spear.L, Vec2(0)});
}

}  // namespace Orvessa::Keepwright::SpearSect
