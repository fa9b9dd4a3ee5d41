/*
 * Builds the outlines of hills and plants and returns them as shapes, leaving colour and light to
 * the caller. Height runs toward smaller y. The crags of a range come from noise seeded by its own
 * first peak, so equal input gives equal hills. Leaves are scattered by the caller's generator
 * instead, which moves on with each draw, so the order of calls changes what later plants look
 * like.
 */
#include "content/generator/interface/scenery/nature.hpp"

#include <algorithm>
#include <cmath>

#include <glm/common.hpp>

#include "content/generator/kit/paint/brush.hpp"

namespace Orvessa::Keepwright::Content::Paint::Scenery {
namespace {

/// Round on top, nearly sheer at the sides, and spreading again at the foot.
float HeightOf(const Peak& peak, float x) {
    // `halfWidth` must not be zero. The height is full at the centre; one `halfWidth` away it is
    // 0.6 * 0.43 + 0.4 * 0.67, about 0.52 of it.
    const float away = std::abs(x - peak.x) / peak.halfWidth;
    const float tower = std::exp(-std::pow(away, 2.8f) * 0.85f);
    const float skirt = 1 / (1 + away * away * 0.5f);
    return peak.height * (0.6f * tower + 0.4f * skirt);
}

}  // namespace

Shape KarstRange(const std::vector<Peak>& peaks, Box extent) {
    // Needs at least one peak. Ranges that start at a different x get different crags.
    const int seed = static_cast<int>(peaks.front().x);
    Polyline skyline{{extent.left, extent.bottom}};
    for (float x = extent.left; x <= extent.right; x += 2) {
        float height = 0;
        for (const Peak& peak : peaks) {
            height = std::max(height, HeightOf(peak, x));
        }
        const Point at{x, extent.bottom - height};
        const Point crags{Noise(at / 55.0f, {.seed = seed}), Noise(at / 45.0f, {.seed = seed + 1})};
        const float treetops = std::abs(Noise(at / 7.0f, {.octaves = 1}));
        // Crags shrink with the height, so the foot keeps to the bottom edge. The cap of 22 takes
        // over above a height of about 183.
        skyline.push_back(at + crags * std::min(height * 0.12f, 22.0f) - Point{0, treetops * 4});
    }
    skyline.push_back({extent.right, extent.bottom});
    return Polygon(std::move(skyline));
}

Shape Foliage(Point centre, Point radii, float clumpRadius, Random& random) {
    Shape leaves;
    // Radii of 130 and 110 with clumps of 14 give 189 clumps.
    const int count = static_cast<int>(2.6f * radii.x * radii.y / (clumpRadius * clumpRadius));
    for (int i = 0; i < count; ++i) {
        const float degrees = random.Range(0.0f, 360.0f);
        // The square root spreads the clumps evenly over the area; without it they would crowd the
        // centre.
        const Point at = centre + Polar({0, 0}, degrees, std::sqrt(random.Value())) * radii;
        leaves += Ellipse(at, Point{1.15f, 0.75f} * clumpRadius * random.Range(0.6f, 1.2f));
    }
    return leaves;
}

Shape BambooCane(const Polyline& curve, float width) {
    Shape cane;
    for (std::size_t i = 0; i + 1 < curve.size(); ++i) {
        const float thickness = width * (1 - 0.8f * i / curve.size());
        const Point along = curve[i + 1] - curve[i];
        // Neighbouring points must differ, or the division by their distance fails.
        const Point across = Point{-along.y, along.x} / std::hypot(along.x, along.y) * thickness;
        cane += Line({curve[i], curve[i + 1]}, thickness);
        cane += Line({curve[i] - across * 0.52f, curve[i] + across * 0.52f}, thickness * 0.24f);
    }
    return cane;
}

Shape BambooSpray(Point from, float degrees, float length, Random& random) {
    const Point reach = Polar(from, degrees, length);
    const Polyline twig = Curve(from, glm::mix(from, reach, 0.6f), reach + Point{0, length * 0.3f});
    const float hanging = degrees > 0 ? 135 : -135;
    Shape spray = Line(twig, length * 0.012f);
    for (std::size_t i = 6; i < twig.size(); i += 4) {
        for (const float fan : {-42.0f, 0.0f, 40.0f}) {
            const float direction = hanging + fan + random.Range(-16.0f, 16.0f);
            const float size = length * random.Range(0.3f, 0.52f);
            const Point tip = Polar(twig[i], direction, size) + Point{0, size * 0.16f};
            spray += Stroke(Curve(twig[i], Polar(twig[i], direction, size / 2), tip), size * 0.15f);
        }
    }
    return spray;
}

Shape Palm(Point foot, float height, float lean) {
    const Point crown = foot + Point{lean, -height};
    const float frond = height * 0.24f;
    Shape palm = Line(Curve(foot, foot - Point{0, height / 2}, crown), height * 0.02f);
    for (const float degrees : {-112.0f, -78.0f, -46.0f, -14.0f, 20.0f, 50.0f, 82.0f, 115.0f}) {
        const Point tip = Polar(crown, degrees, frond) + Point{0, frond * 0.25f};
        // The middle of a frond points at 0.7 of its angle and the tip sinks by a quarter, so it
        // arches over.
        palm +=
            Stroke(Curve(crown, Polar(crown, degrees * 0.7f, frond * 0.75f), tip), frond * 0.17f);
    }
    return palm;
}

}  // namespace Orvessa::Keepwright::Content::Paint::Scenery
