/*
 * Builds the distance picture in two passes over one buffer. First each real edge lowers the
 * squared distances of the pixels near it; then a scan line per row decides which side is ink, and
 * the two are joined into one byte a pixel. Segments buried in overlapping contours are left out
 * of the first pass, as they would draw edges inside the ink. `ScanLine` is shared by both passes
 * and holds one line at a time, so it must be moved before it is asked about an x.
 */
#include "engine/text/distance_field.hpp"

#include <algorithm>
#include <cmath>

namespace Orvessa {
namespace {

/// Where the outline passes a horizontal line: upwards is 1, downwards is -1.
struct Crossing {
    float x = 0;
    int direction = 0;
};

/// The crossings of one horizontal line, which tell the ink on it from the paper.
class ScanLine {
public:
    explicit ScanLine(std::span<const OutlineSegment> outline) : outline_(outline) {}

    void MoveTo(float y) {
        crossings_.clear();
        for (const auto& [from, to] : outline_) {
            // One end counts as on the line and the other as above it, so a corner is not counted
            // twice. For a path rising through y = 0, 2, 5 and a line at 2, only the second
            // segment crosses. Level segments never do, which keeps the division below from
            // dividing by zero.
            if ((from.y <= y) != (to.y <= y)) {
                const float x = from.x + (to.x - from.x) * (y - from.y) / (to.y - from.y);
                crossings_.push_back({.x = x, .direction = to.y > from.y ? 1 : -1});
            }
        }
    }

    bool IsInk(float x) const {
        int winding = 0;
        for (const Crossing& crossing : crossings_) {
            // Two overlapping contours of the same direction add up to 2, still ink. A hole
            // running the other way brings the sum back to 0.
            winding += crossing.x < x ? crossing.direction : 0;
        }
        return winding != 0;
    }

    bool IsInk(Vec2 point) {
        MoveTo(point.y);
        return IsInk(point.x);
    }

private:
    std::span<const OutlineSegment> outline_;
    std::vector<Crossing> crossings_;
};

/// Contours overlap in letters such as Đ and ơ. A segment with ink on both sides is no edge.
bool IsBuried(const OutlineSegment& segment, ScanLine& scan) {
    constexpr float kProbe = 0.05f;  // pixels
    // The segment must have a length, or this would divide by zero.
    const Vec2 along = glm::normalize(segment.to - segment.from);
    const Vec2 side = Vec2(-along.y, along.x) * kProbe;
    const Vec2 middle = (segment.from + segment.to) * 0.5f;
    // Only the middle is probed, so a segment is kept or dropped as a whole.
    return scan.IsInk(middle + side) && scan.IsInk(middle - side);
}

GlyphImage EmptyImageAround(std::span<const OutlineSegment> outline, int spread) {
    Vec2 low = outline.front().from;
    Vec2 high = low;
    for (const OutlineSegment& segment : outline) {
        // Looking at the ends alone is enough as long as contours are closed, with each segment
        // starting where another ended.
        low = glm::min(low, segment.to);
        high = glm::max(high, segment.to);
    }
    // With ink from x = 1.3 to 6.2 and a spread of 4, the corner is 1 - 4 = -3, the right side 7 +
    // 4 = 11 and the width 14.
    const glm::ivec2 corner = glm::ivec2(glm::floor(low)) - spread;
    const glm::ivec2 size = glm::ivec2(glm::ceil(high)) + spread - corner;
    return {.width = size.x, .height = size.y, .left = corner.x, .bottom = corner.y, .pixels = {}};
}

/// Lowers the squared distances of the pixels within `spread` of the segment.
void Stamp(const OutlineSegment& segment, const GlyphImage& image, int spread, float* squared) {
    // Measured from the centre of the first pixel, so that whole x and y below are pixel centres.
    const Vec2 firstCentre = Vec2(image.left, image.bottom) + 0.5f;
    const Vec2 from = segment.from - firstCentre;
    const Vec2 along = segment.to - segment.from;
    const float inverseLength = 1 / glm::dot(along, along);
    const glm::ivec2 low = glm::max(glm::ivec2(glm::min(from, from + along)) - spread, 0);
    // The upper bound is exclusive, hence the 1. An edge reaching 5.7 with a spread of 4 gives 10:
    // pixel 9 is 3.3 away, and pixel 10, at 4.3, is out of reach.
    const glm::ivec2 high = glm::min(glm::ivec2(glm::max(from, from + along)) + spread + 1,
                                     glm::ivec2(image.width, image.height));
    for (int y = low.y; y < high.y; ++y) {
        float* row = squared + std::ptrdiff_t{y} * image.width;
        const float dy = static_cast<float>(y) - from.y;
        for (int x = low.x; x < high.x; ++x) {
            const float dx = static_cast<float>(x) - from.x;
            const float projected = (dx * along.x + dy * along.y) * inverseLength;
            // Beyond either end the nearest point is that end. For a segment of 4 along x and a
            // pixel at dx = 6, 1.5 becomes 1 and the distance is 2.
            const float t = std::min(std::max(projected, 0.0f), 1.0f);
            const float awayX = dx - along.x * t;
            const float awayY = dy - along.y * t;
            row[x] = std::min(row[x], awayX * awayX + awayY * awayY);
        }
    }
}

}  // namespace

GlyphImage MakeDistanceField(std::span<const OutlineSegment> outline, int spread) {
    if (outline.empty()) {
        return {};
    }
    GlyphImage image = EmptyImageAround(outline, spread);
    const auto reach = static_cast<float>(spread);
    // Starting at the full reach also caps the result: `distance` stays within 0 to 1 and the
    // value within a byte. The spread must be above 0, as it is divided by later.
    std::vector<float> squared(static_cast<std::size_t>(image.width) * image.height, reach * reach);
    ScanLine scan(outline);
    for (const OutlineSegment& segment : outline) {
        // The length is tested first, since both `IsBuried` and `Stamp` divide by it.
        if (segment.from != segment.to && !IsBuried(segment, scan)) {
            Stamp(segment, image, spread, squared.data());
        }
    }

    constexpr float kOnEdge = 127.5f;
    image.pixels.resize(squared.size());
    std::size_t index = 0;
    for (int y = 0; y < image.height; ++y) {
        scan.MoveTo(static_cast<float>(image.bottom + y) + 0.5f);
        for (int x = 0; x < image.width; ++x, ++index) {
            const float distance = std::sqrt(squared[index]) / reach;
            const bool ink = scan.IsInk(static_cast<float>(image.left + x) + 0.5f);
            // With a spread of 4, a pixel 2 inside gives 191.25, stored as 191, and one 2 outside
            // gives 63.75, stored as 64. Exactly on the edge, 127.5 rounds up to 128.
            const float value = kOnEdge * (ink ? 1 + distance : 1 - distance);
            image.pixels[index] = static_cast<std::uint8_t>(std::lround(value));
        }
    }
    return image;
}

}  // namespace Orvessa
