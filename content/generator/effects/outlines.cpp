/*
 * Puts outlines together from areas, strokes and lines: plus joins them and minus cuts. Strokes
 * that change their width come from Tapered, which also makes the fingers of the open hand; these
 * begin inside the palm's area, so the union shows no seam. Nothing is stored between calls, so
 * the same arguments give the same outline.
 */
#include "content/generator/effects/outlines.hpp"

#include <cmath>

#include "core/golden_angle.hpp"

namespace Orvessa::Keepwright::Content::Paint {

// Needs at least one point, and neighbours that differ, because their difference is normalised.
Shape Tapered(const Polyline& points, float from, float to) {
    Shape line;
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        // Shared out by the number of the point, not by length: four points from 8 to 2 get 8, 6,
        // 4 and 2.
        const auto width = [&](std::size_t point) {
            return from + (to - from) * point / (points.size() - 1);
        };
        const Point along = glm::normalize(points[i + 1] - points[i]);
        const Point aside(-along.y, along.x);
        line += Polygon(
            {points[i] + aside * (width(i) / 2), points[i + 1] + aside * (width(i + 1) / 2),
             points[i + 1] - aside * (width(i + 1) / 2), points[i] - aside * (width(i) / 2)});
        // The disc fills the notch on the outer side of a bend.
        line += Circle(points[i], width(i) / 2);
    }
    return line + Circle(points.back(), to / 2);
}

// Only the first unbroken line of the path counts, and the width of 1 is dropped.
Shape Tapered(std::string_view path, float from, float to) {
    return Tapered(Line(path, 1).pieces.front().lines.front(), from, to);
}

Shape OpenHand() {
    return Area(
               "M 33 56 Q 32 48 40 47 L 64 47 Q 71 49 70 58 Q 70 74 63 82 L 61 95 L 41 95 L 40 84 "
               "Q 33 74 33 56 Z") +
           Tapered("M 38 54 L 33 26", 8, 6) + Tapered("M 47.5 52 L 46 14", 8.4f, 6.4f) +
           Tapered("M 57 52 L 59 17", 8.2f, 6.2f) + Tapered("M 65.5 55 L 71 30", 7.4f, 5.4f) +
           Tapered("M 39 78 Q 26 70 18 52", 10, 6);
}

Shape PalmLines() {
    return Line("M 38 64 Q 50 70 66 60 M 37 70 Q 46 72 50 90 M 42 58 Q 52 62 60 54", 1.2f);
}

Shape DragonHead() {
    const Shape skull = Area(
        "M 26 58 Q 26 42 40 37 Q 50 31 60 33 Q 66 27 73 29 L 77 35 Q 90 35 97 43 Q 98 49 92 49 "
        "L 88 47 L 86 54 L 82 49 L 74 51 L 72 57 L 68 52 L 60 56 L 58 62 L 64 66 L 68 61 L 71 67 "
        "L 80 66 L 83 61 L 89 66 Q 86 75 71 76 Q 55 79 46 71 Q 34 70 26 58 Z");
    const Shape horns = Stroke("M 50 36 Q 36 25 13 27", 8) + Stroke("M 58 34 Q 48 15 25 9", 7) +
                        Stroke("M 36 30 Q 30 22 22 20", 4);
    const Shape mane = Stroke("M 38 44 Q 20 38 3 45", 8) + Stroke("M 34 54 Q 16 52 2 63", 9) +
                       Stroke("M 40 64 Q 22 66 8 81", 9) + Stroke("M 50 72 Q 38 80 26 94", 7);
    const Shape whiskers =
        Stroke("M 92 42 Q 99 30 88 18", 2.4f) + Stroke("M 80 73 Q 90 80 88 94", 2.4f);
    // Cut last, out of the finished union.
    return skull + horns + mane + whiskers - Area("M 60 39 L 71 42 L 63 45.5 Z") -
           Circle({91, 42.5f}, 1.3f);
}

// The root keeps the density even from the middle to the rim. With 15 things and a radius of 42
// the first lies 6.9 from the middle and the last 41.2.
Point Scattered(int number, int count, float radius, float inset) {
    return Polar(kMiddle, kGoldenDegrees * number, radius * std::sqrt((number + inset) / count));
}

}  // namespace Orvessa::Keepwright::Content::Paint
