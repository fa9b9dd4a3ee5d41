#include "engine/render/record/ribbon.hpp"

namespace Orvessa {
namespace {

/// The farthest that the point of a sharp bend sticks out, in half widths.
constexpr float kMitreLimit = 2;

/// A ladder of rungs, each joined to the one before by two triangles.
class Strip {
public:
    void Clear() {
        vertices_.clear();
        indices_.clear();
    }

    /// The offsets of its two ends are in half widths.
    void AddRung(const RibbonPoint& point, Vec3 left, Vec3 right) {
        const auto first = static_cast<std::uint32_t>(vertices_.size());
        const Color32 color = Color32::From(point.color);
        vertices_.push_back({point.position + left * (point.width / 2), {point.u, 1}, color});
        vertices_.push_back({point.position + right * (point.width / 2), {point.u, 0}, color});
        if (first > 0) {
            indices_.insert(indices_.end(),
                            {first - 1, first - 2, first, first - 1, first, first + 1});
        }
    }

    void Submit(DrawQueue& queue) const { queue.AddTriangles({}, vertices_, indices_); }

private:
    std::vector<Vertex> vertices_;
    std::vector<std::uint32_t> indices_;
};

/// Rungs that widen from the tip of the start, or narrow to the tip of the end.
void AddCap(Strip& strip, const RibbonPoint& point, Vec3 left, Vec3 outward, int rungs, bool end) {
    for (int i = 0; i < rungs; ++i) {
        const float share = static_cast<float>(end ? i + 1 : rungs - i) / static_cast<float>(rungs);
        const Vec3 centre = outward * std::sin(share * kPi / 2);
        const Vec3 side = left * std::cos(share * kPi / 2);
        strip.AddRung(point, centre + side, centre - side);
    }
}

/// `before` and `after` point to the left of the two segments that meet.
void AddBend(Strip& strip, const RibbonPoint& point, Vec3 before, Vec3 after, Vec3 normal,
             int cornerVertices) {
    const Vec3 between = Normalized(before + after);
    const Vec3 mitre = between / std::max(Dot(between, after), 1 / kMitreLimit);
    if (cornerVertices <= 0 || before == after) {
        strip.AddRung(point, mitre, -mitre);
        return;
    }
    const bool leftIsOutside = Dot(Cross(before, after), normal) > 0;
    for (int i = 0; i <= cornerVertices + 1; ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(cornerVertices + 1);
        const Vec3 arc = Normalized(Lerp(before, after, share));
        strip.AddRung(point, leftIsOutside ? arc : mitre, leftIsOutside ? -mitre : -arc);
    }
}

}  // namespace

void AddRibbon(DrawQueue& queue, std::span<const RibbonPoint> points, const RibbonShape& shape) {
    const int last = Count(points) - 1;
    if (last < 1) {
        return;
    }
    static Strip strip;
    strip.Clear();
    const int capRungs = shape.closed ? 0 : shape.capVertices;
    for (int i = 0; i <= last; ++i) {
        const RibbonPoint& point = points[i];
        const Vec3 normal = shape.normal.value_or(queue.View().TowardsViewer(point.position));
        const auto leftOf = [&](int segment) {
            const Vec3 along = points[segment + 1].position - points[segment].position;
            return Normalized(Cross(Normalized(along), normal));
        };
        Vec3 before = leftOf(i > 0 ? i - 1 : shape.closed ? last - 1 : 0);
        Vec3 after = leftOf(i < last ? i : shape.closed ? 0 : last - 1);
        // A segment of no length has no sides of its own.
        before = before == Vec3(0) ? after : before;
        after = after == Vec3(0) ? before : after;

        if (i == 0) {
            AddCap(strip, point, after, Cross(after, normal), capRungs, false);
        }
        const bool isEnd = i == 0 || i == last;
        AddBend(strip, point, before, after, normal, isEnd ? 0 : shape.cornerVertices);
        if (i == last) {
            AddCap(strip, point, before, Cross(normal, before), capRungs, true);
        }
    }
    strip.Submit(queue);
}

}  // namespace Orvessa
