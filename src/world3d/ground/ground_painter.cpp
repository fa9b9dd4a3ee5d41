/*
 * Computes the layer weights of the ground, one row of texels at a time. GroundMap::Paint hands
 * the chosen rows to worker threads, and a RowPainter clears its row, raises weights round each
 * feature of the layout and finally wears the roads. ChangedRows tells which rows two layouts may
 * disagree on, so that a caller can repaint only those. That works because a texel depends on
 * nothing but its position and the layout, and because the marked margin is at least as wide as
 * the reach of the features.
 */
#include "world3d/ground/ground_painter.hpp"

#include <algorithm>

#include "engine/math/rect.hpp"
#include "engine/math/vectors.hpp"
#include "world3d/ground/par_for.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Rises smoothly from 0 at one edge to 1 at the other.
float SS(float from, float to, float value) {
    return SmoothStep(0, 1, (value - from) / (to - from));
}

/// 1 well within `width` and 0 well beyond it, with an edge that is `soft` wide.
float Band(float distance, float width, float soft) {
    // The half-way value lies exactly at `width`. With a width of 0.9 and a softness of 1.2, the
    // band is full up to 0.3 and gone from 1.5.
    return 1 - SmoothStep(0, 1, (distance - width) / soft + 0.5f);
}

/// From a point to the rectangle; 0 inside it.
float RectDist(Vec2 point, const Rect& area) {
    return Distance(point, glm::clamp(point, area.Min(), area.Max()));
}

/// Smooth noise of about 0 to 1, with `scale` bumps to a unit.
float N(float x, float z, float scale) {
    return PerlinNoise(x * scale + 13.7f, z * scale + 71.3f);
}

// How far a feature can colour the ground, in cells.
constexpr float kReach = 2;
constexpr float kWallReach = 0.65f;
// MarkRows applies this margin to each feature, so it must not be smaller than the reach used in
// painting, or changed rows would keep old paint.
constexpr float kWidestReach = 3;

/// The width and the softness of a band round a feature, in cells.
struct Edge {
    float width;
    float soft;

    float At(float distance, float widened = 0) const {
        return Band(distance, width + widened, soft);
    }
};
// A band ends at its width plus half its softness plus the wobble, and that must stay within the
// reach given to Visit, or its edge is cut off. For a road it is 0.9 + 0.6 + 0.3 = 1.8, under the
// reach of 2.
constexpr Edge kYard{0.7f, 1.4f};
constexpr Edge kShade{0.25f, 0.9f};
constexpr Edge kFooting{0.25f, 0.6f};
constexpr Edge kRoad{0.9f, 1.2f};
constexpr Edge kRut{0.12f, 0.25f};
constexpr Edge kGatePaving{1.1f, 0.8f};
constexpr Edge kHallPaving{1.7f, 0.9f};
constexpr float kRutOffset = 0.45f;

// The most that each gives of its layer.
constexpr float kYardWeight = 0.9f;
constexpr float kFootingWeight = 0.8f;
constexpr float kHallWeight = 0.85f;
constexpr float kMudWeight = 0.7f;

// Gives the middle of a texel, hence the half. Texel 0 lies at -14 + 0.5 * 88 / 512, about -13.91.
float CellAt(int texel) {
    return GroundMap::C0 +
           (static_cast<float>(texel) + 0.5f) * GroundMap::kCells / GroundMap::kSide;
}

Rect BoxOf(const Rect& area) {
    return area;
}

Rect BoxOf(Vec2 point) {
    return Rect::Between(point, point);
}

Rect BoxOf(const RoadSegment& road) {
    return BoxOf(road.start).Union(BoxOf(road.end));
}

/// Paints one row: each feature raises the texels within its reach.
class RowPainter {
public:
    RowPainter(std::span<GroundTexel> texels, int row) : texels_(texels), y_(CellAt(row)) {}

    void Paint(const GroundLayout& layout) {
        // Weights are only ever raised by the features, so without this reset a removed building
        // would leave its mark in a repainted row.
        std::ranges::fill(texels_, GroundTexel{});
        for (const Rect& foot : layout.foot) {
            PaintYard(foot);
        }
        for (const Rect& wall : layout.walls) {
            Visit(wall, kWallReach, [&](GroundTexel& texel, Vec2 at, int) {
                Raise(texel.bare, kFootingWeight * kFooting.At(RectDist(at, wall)));
            });
        }
        for (const RoadSegment& road : layout.roads) {
            PaintRoad(road);
        }
        // Paving has to be in place before the roads are worn, since WearRoads reads the final
        // stone and road weights.
        PaintPaving(layout);
        WearRoads();
    }

private:
    // Taking the larger value means that overlapping features do not add up, and that their order
    // in the layout does not matter.
    static void Raise(float& weight, float to) { weight = std::max(weight, to); }

    template <class Touch>
    void Visit(const Rect& box, float reach, Touch touch) {
        const Rect area = box.Expanded(reach);
        if (y_ < area.y || y_ > area.Top()) {
            return;
        }
        for (int column = 0; column < GroundMap::kSide; ++column) {
            const float x = CellAt(column);
            if (x >= area.x && x <= area.Right()) {
                touch(texels_[column], Vec2(x, y_), column);
            }
        }
    }

    /// Moves edges by up to 0.3 cells. Noise is dear, so it is worked out only where it counts.
    float Wobble(int column) {
        // Kept for each column of this row and shared by its features. It depends on position
        // alone, so a partial repaint gets the same edges as a full one.
        std::optional<float>& wobble = wobbles_[column];
        if (!wobble) {
            wobble = (N(CellAt(column), y_, 0.35f) - 0.5f) * 0.6f;
        }
        return *wobble;
    }

    void PaintYard(const Rect& foot) {
        Visit(foot, kReach, [&](GroundTexel& texel, Vec2 at, int column) {
            const float distance = RectDist(at, foot);
            // Inside the footprint the earth is fully bare and no noise is needed; outside, the
            // weight starts from 0.9 at most.
            Raise(texel.bare, distance > 0 ? kYardWeight * kYard.At(distance, Wobble(column)) : 1);
            if (IsLargerThanACell(foot)) {
                Raise(texel.shade, kShade.At(distance));
            }
        });
    }

    void PaintRoad(const RoadSegment& road) {
        Visit(BoxOf(road), kReach, [&](GroundTexel& texel, Vec2 at, int column) {
            const float distance = SegDist(at, road.start, road.end);
            // The box round a slanting road holds many texels far from it, and this test spares
            // them the noise.
            if (distance < kReach) {
                Raise(texel.road, kRoad.At(distance, Wobble(column)));
                // The distance has no side, so one offset draws two ruts, 0.45 cells to either
                // side of the middle.
                Raise(texel.ruts, kRut.At(std::abs(distance - kRutOffset)));
            }
        });
    }

    void PaintPaving(const GroundLayout& layout) {
        for (const Vec2 gate : layout.gates) {
            Visit(BoxOf(gate), kReach, [&](GroundTexel& texel, Vec2 at, int) {
                Raise(texel.stone, kGatePaving.At(Distance(at, gate)));
            });
        }
        // A layout without a town hall keeps the default rectangle, which has no width.
        if (layout.hallRect.width <= 0) {
            return;
        }
        Visit(layout.hallRect, kWidestReach, [&](GroundTexel& texel, Vec2 at, int column) {
            const float distance = RectDist(at, layout.hallRect);
            Raise(texel.stone, kHallWeight * kHallPaving.At(distance, 0.6f * Wobble(column)));
        });
    }

    /// Ruts and mud come and go in patches, and only where a road is not paved.
    void WearRoads() {
        for (int column = 0; column < GroundMap::kSide; ++column) {
            GroundTexel& texel = texels_[column];
            // With stone at 0.25 and road at 0.8, 0.6 of the road is open, and mud can reach 0.6 *
            // 0.7 = 0.42.
            const float open = (1 - texel.stone) * texel.road;
            if (open <= 0) {
                texel.ruts = 0;
                continue;
            }
            const float x = CellAt(column);
            texel.ruts *= open * SS(0.35f, 0.6f, N(x, y_, 0.15f));
            texel.mud = open * kMudWeight * SS(0.58f, 0.72f, N(1.3f * x, y_, 0.2f));
        }
    }

    std::span<GroundTexel> texels_;
    float y_;
    std::array<std::optional<float>, GroundMap::kSide> wobbles_{};
};

void MarkRows(GroundMap::Rows& rows, const Rect& area) {
    const auto rowAt = [](float y) {
        return (y - GroundMap::C0) / GroundMap::kCells * GroundMap::kSide;
    };
    // An area from y = 10 to 12 marks rows 121 to 170, with the margin and one spare row at each
    // end. For an area wholly off the map, `first` ends up above `last` and nothing is marked.
    const int first = std::max(0, FloorToInt(rowAt(area.y - kWidestReach)) - 1);
    const int last =
        std::min(GroundMap::kSide - 1, CeilToInt(rowAt(area.Top() + kWidestReach)) + 1);
    for (int row = first; row <= last; ++row) {
        rows.set(row);
    }
}

/// Marks round each feature that only one of the lists has.
template <class Feature>
void MarkUnshared(GroundMap::Rows& rows, const std::vector<Feature>& before,
                  const std::vector<Feature>& after, float margin = 0) {
    // Both directions count: a feature that has gone must be wiped, and a new one painted.
    for (const auto& [own, other] : {std::pair(&before, &after), std::pair(&after, &before)}) {
        for (const Feature& feature : *own) {
            if (std::ranges::find(*other, feature) == other->end()) {
                MarkRows(rows, BoxOf(feature).Expanded(margin));
            }
        }
    }
}

}  // namespace

GroundMap::Rows GroundMap::ChangedRows(const GroundLayout& before, const GroundLayout& after) {
    Rows rows;
    MarkUnshared(rows, before.foot, after.foot);
    MarkUnshared(rows, before.walls, after.walls);
    MarkUnshared(rows, before.gates, after.gates, kReach);
    MarkUnshared(rows, before.roads, after.roads);
    if (before.hallRect != after.hallRect) {
        MarkRows(rows, before.hallRect.Union(after.hallRect));
    }
    return rows;
}

void GroundMap::Paint(const GroundLayout& layout, const Rows& rows) {
    // Each row writes only its own stretch of texels, so the threads need no lock. The layout must
    // not change meanwhile.
    ParFor(0, kSide, [&](int row) {
        if (rows[row]) {
            RowPainter(std::span(texels_).subspan(row * kSide, kSide), row).Paint(layout);
        }
    });
}

// Covers the rows that were left alone too, which is how a row missed by ChangedRows would show
// up.
float GroundMap::LargestDifference(const GroundMap& other) const {
    using T = GroundTexel;
    float largest = 0;
    for (std::size_t i = 0; i < texels_.size(); ++i) {
        for (const auto layer : {&T::bare, &T::road, &T::ruts, &T::mud, &T::stone, &T::shade}) {
            largest = std::max(largest, std::abs(texels_[i].*layer - other.texels_[i].*layer));
        }
    }
    return largest;
}

}  // namespace Orvessa::Keepwright
