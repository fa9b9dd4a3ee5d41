#include "home/ground/battle_mask.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {
namespace {

struct Track {
    float width = 0;
    MaskBrush brush;
};

constexpr Track kPath{.width = 0.55f, .brush = {.strength = 0.9f, .soft = 0.55f}};
constexpr Track kRoad{.width = 0.6f, .brush = {.strength = 0.85f, .soft = 0.55f}};
constexpr float kRoadLength = 30;

/// It wanders a quarter of a cell to each side.
void Line(MaskLayer& dirt, Vec2 from, Vec2 to, const Track& track) {
    const int dabs = std::max(ToInt(2 * MaskArea::PX * Distance(from, to)), 2);
    for (int dab = 0; dab <= dabs; ++dab) {
        const Vec2 at = Lerp(from, to, static_cast<float>(dab) / dabs);
        const Vec2 wander(std::sin(0.9f * at.y), std::cos(0.8f * at.x));
        dirt.Dab(at + 0.25f * wander, track.width, track.brush);
    }
}

/// The shortest tree through all the points, grown from the first.
void JoinByPaths(MaskLayer& dirt, const std::vector<Vec2>& points) {
    struct Waiting {
        Vec2 point;
        Vec2 nearest{0.0f};  ///< among those that have joined
        float distance = 1e9f;
    };
    std::vector<Waiting> waiting;
    for (int i = 1; i < Count(points); ++i) {
        waiting.push_back({.point = points[i]});
    }
    for (Vec2 joined = points.empty() ? Vec2(0) : points.front(); !waiting.empty();) {
        for (Waiting& each : waiting) {
            if (const float distance = Distance(joined, each.point); distance < each.distance) {
                each = {.point = each.point, .nearest = joined, .distance = distance};
            }
        }
        const auto next = std::ranges::min_element(waiting, {}, &Waiting::distance);
        Line(dirt, next->nearest, next->point, kPath);
        joined = next->point;
        waiting.erase(next);
    }
}

}  // namespace

BattleMask PaintBattleMask(const std::vector<Plot>& plots) {
    BattleMask mask;
    MaskLayer& dirt = mask.ground.dirt;
    std::vector<Vec2> points;
    std::vector<Vec2> gates;
    for (const Plot& plot : plots) {
        const Rect area = plot.Area();
        if (plot.kind == Data::BuildingID::wall) {
            dirt.Dab(area.Center(), 0.9f, {.strength = 0.48f, .soft = 0.45f});
        } else if (plot.size == Int2(1)) {
            dirt.Dab(area.Center(), 1.2f, {.strength = 0.8f, .soft = 0.45f});
        } else {
            dirt.Stamp(area.Expanded(0.35f), {.strength = 1, .soft = 0.9f});
            mask.ground.shade.Ring(area, 0.85f);
            points.push_back(area.Center());
        }
        if (plot.gate) {
            gates.push_back(area.Center());
        }
    }

    points.insert(points.end(), gates.begin(), gates.end());
    JoinByPaths(dirt, points);
    for (const Vec2 gate : gates) {
        const Vec2 outward = Normalized(gate - kBattleCells / 2.0f);
        Line(dirt, gate, gate + outward * kRoadLength, kRoad);
    }
    mask.pathPoints = Count(points);
    return mask;
}

}  // namespace Orvessa::Keepwright
