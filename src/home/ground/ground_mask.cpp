/*
 * Paints where a home or a raided town shows dirt, shade or paving, in float layers with four
 * pixels to a cell. Plots are turned into stamps, dabs and rings, and these strokes all pass
 * through ForEachPixel, which clips them to the mask. They keep the larger of the old and new
 * value, so their order matters only once a Clear comes between them. Pack merges the three layers
 * into one bitmap. TakenCells is apart from the painting and tells which cells lie on or beside a
 * plot.
 */
#include "home/ground/ground_mask.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {

// ---- MaskLayer

namespace {

// Zero, negatives and NaN give 0, and the cap at 1 keeps the cast within a byte. The fraction is
// cut off: 0.5 becomes 127.
std::uint8_t ToByte(float value) {
    return value > 0 ? static_cast<std::uint8_t>(std::min(value, 1.0f) * 255) : 0;
}

}  // namespace

// The distances handed to `paint` are signed and negative inside the shape. Stamp cuts them to
// zero, while Ring needs the sign to find the edge from within.
template <class Paint>
void MaskLayer::ForEachPixel(const Rect& shape, float margin, Paint paint) {
    const int side = area_.Side();
    const auto pixelOf = [&](float cell) {
        // The clamp leaves one step beyond the mask at either end, so a shape wholly outside gives
        // an empty range instead of touching the border pixels: far to the right, `left` is `side`
        // and `right` is side - 1.
        return ToInt(Clamp((cell - area_.first) * MaskArea::PX, -1.0f, static_cast<float>(side)));
    };
    const auto outside = [&](int pixel, float low, float high) {
        // With `first` at -4, pixel 18 lies at 18 / 4 - 4 = 0.5. For a shape from 0 to 3 that
        // gives max(-0.5, -2.5) = -0.5, half a cell inside.
        const float cell = static_cast<float>(pixel) / MaskArea::PX + area_.first;
        return std::max(low - cell, cell - high);
    };
    const int left = std::max(pixelOf(shape.x - margin), 0);
    const int right = std::min(pixelOf(shape.Right() + margin), side - 1);
    const int top = std::min(pixelOf(shape.Top() + margin), side - 1);
    for (int j = std::max(pixelOf(shape.y - margin), 0); j <= top; ++j) {
        const float outsideY = outside(j, shape.y, shape.Top());
        for (int i = left; i <= right; ++i) {
            paint(values_[j * side + i], outside(i, shape.x, shape.Right()), outsideY);
        }
    }
}

// Full strength inside, then a straight fall across the rim: with strength 0.95 and soft 0.55, a
// pixel 0.25 outside gets 0.95 * (1 - 0.25 / 0.55), about 0.52.
void MaskLayer::Stamp(const Rect& shape, MaskBrush brush) {
    // A soft of 0 would divide by zero below.
    const float rim = std::max(brush.soft, 0.01f);
    ForEachPixel(shape, brush.soft, [&](float& value, float outsideX, float outsideY) {
        const float distance = std::hypot(std::max(outsideX, 0.0f), std::max(outsideY, 0.0f));
        value = std::max(value, brush.strength * Clamp01(1 - distance / rim));
    });
}

void MaskLayer::Dab(Vec2 centre, float width, MaskBrush brush) {
    Stamp(Rect{centre.x, centre.y, 0, 0}.Expanded(width / 2), brush);
}

void MaskLayer::Ring(const Rect& shape, float strength) {
    // The band peaks 0.05 inside the edge and fades over 0.55 to either side, so it ends 0.5
    // outside the shape, well within the margin of 1.
    constexpr float kInset = 0.05f;
    constexpr float kHalfWidth = 0.55f;
    ForEachPixel(shape, 1, [&](float& value, float outsideX, float outsideY) {
        // Inside the shape, the larger distance is the one to the nearest edge. Outside, it keeps
        // the band's corners square.
        const float distance = std::abs(std::max(outsideX, outsideY) + kInset);
        value = std::max(value, strength * Clamp01(1 - distance / kHalfWidth));
    });
}

void MaskLayer::Clear(const Rect& shape) {
    ForEachPixel(shape, 0, [](float& value, float, float) { value = 0; });
}

float MaskLayer::At(Int2 cell) const {
    const auto middle = [this](int along) {
        // Half of PX leads to the third of the cell's four pixels. A cell beyond the mask reads
        // the nearest border pixel.
        return Clamp((along - area_.first) * MaskArea::PX + MaskArea::PX / 2, 0, area_.Side() - 1);
    };
    return values_[middle(cell.y) * area_.Side() + middle(cell.x)];
}

// ---- GroundMask

Bitmap GroundMask::Pack() const {
    Bitmap picture(area.Side(), area.Side());
    const float* red = dirt.Values().data();
    const float* green = shade.Values().data();
    const float* blue = pave.Values().data();
    // The pointers move in step with the pixels, which relies on the bitmap running in the same
    // order as the layers.
    for (Color32& pixel : picture.Pixels()) {
        pixel = {ToByte(*red++), ToByte(*green++), ToByte(*blue++), 255};
    }
    return picture;
}

// ---- TakenCells

TakenCells::TakenCells(MaskArea area, const std::vector<Plot>& plots)
    : area_(area), taken_(area.cells * area.cells) {
    for (const Plot& plot : plots) {
        const Footprint block = plot.WithMargin();
        for (int x = block.x; x < block.x + block.columns; ++x) {
            for (int y = block.y; y < block.y + block.rows; ++y) {
                if (Covers({x, y})) {
                    taken_[IndexOf({x, y})] = true;
                }
            }
        }
    }
}

// Searches a square of 2 * reach + 1 cells a side, so diagonals count: a reach of 1 tests nine
// cells.
bool TakenCells::AnyWithin(Int2 cell, int reach) const {
    for (int x = cell.x - reach; x <= cell.x + reach; ++x) {
        for (int y = cell.y - reach; y <= cell.y + reach; ++y) {
            if (Has({x, y})) {
                return true;
            }
        }
    }
    return false;
}

bool TakenCells::Covers(Int2 cell) const {
    return Footprint{area_.first, area_.first, area_.cells, area_.cells}.Contains(cell);
}

// Needs a cell that Covers accepts. With `first` at -4 and 53 cells, cell (0, 0) is at 4 * 53 + 4
// = 216.
int TakenCells::IndexOf(Int2 cell) const {
    return (cell.y - area_.first) * area_.cells + cell.x - area_.first;
}

// ---- The home

namespace {

enum class Cat { None, TownHall, Resource, Defense, Wood, Wall };

struct Yard {
    float margin = 0;  ///< beyond the footprint
    MaskBrush dirt;
    float shade = 0;
};

constexpr Yard kResourceYard{.margin = 0.2f, .dirt = {0.95f, 0.55f}, .shade = 0.65f};
constexpr Yard kDefenseYard{.margin = -0.1f, .dirt = {0.85f, 0.35f}, .shade = 0.75f};
constexpr Yard kWoodYard{.margin = -0.05f, .dirt = {0.85f, 0.45f}, .shade = 0.8f};
constexpr MaskBrush kWallFoot{.strength = 0.42f, .soft = 0.35f};
constexpr MaskBrush kPaving{.strength = 1, .soft = 0.12f};

// The range tests depend on the order of values in BuildingID: a kind inserted between two ends
// joins that category. A kind that no test names becomes Wood.
Cat CatOf(Data::BuildingID kind) {
    using enum Data::BuildingID;
    if (kind == townhall) {
        return Cat::TownHall;
    }
    if (kind == wall) {
        return Cat::Wall;
    }
    if (kind >= goldmine && kind <= darkelixirstorage) {
        return Cat::Resource;
    }
    constexpr Data::BuildingID kDefenses[] = {cannon,       archertower, mortor,    airdefense,
                                              wizardtower,  hiddentesla, bombtower, xbow,
                                              infernotower, airsweeper};
    if (std::ranges::count(kDefenses, kind) > 0) {
        return Cat::Defense;
    }
    return kind >= decoration && kind <= skeletontrap ? Cat::None : Cat::Wood;
}

void PaintYard(GroundMask& mask, const Rect& area, const Yard& yard) {
    mask.dirt.Stamp(area.Expanded(yard.margin), yard.dirt);
    mask.shade.Ring(area, yard.shade);
}

/// It crosses the wall, and fades toward its ends.
void PaintGatePath(MaskLayer& dirt, const Plot& gate, const std::vector<Plot>& plots) {
    // Overlapping dabs reach 2.8 cells to each side of the gate's centre, and the outermost have a
    // strength of 0.85 * (1 - 1.4 * 0.5) = 0.255.
    constexpr float kLength = 5.6f;
    constexpr float kWidth = 0.75f;
    constexpr int kDabs = ToInt(8 * kLength);
    const bool wallAlongX = std::ranges::any_of(plots, [&](const Plot& other) {
        return CatOf(other.kind) == Cat::Wall && glm::abs(other.cell - gate.cell) == Int2(1, 0);
    });
    const Vec2 across = wallAlongX ? Vec2(0, kLength) : Vec2(kLength, 0);
    for (int dab = 0; dab <= kDabs; ++dab) {
        const float fromMiddle = static_cast<float>(dab) / kDabs - 0.5f;
        dirt.Dab(gate.Area().Center() + across * fromMiddle, kWidth,
                 {.strength = 0.85f * (1 - 1.4f * std::abs(fromMiddle)), .soft = 0.5f});
    }
}

// Without `anchorFix` the level plays no part. With it, patches replace the paving from level 3
// on, but not the dirt of levels 1 and 2.
void PaintHallGround(GroundMask& mask, const Rect& area, const HomeGroundStyle& style) {
    constexpr float kApproachLength = 6.6f;
    if (!style.anchorFix) {
        mask.pave.Stamp(area.Expanded(1.6f), kPaving);
        return;
    }
    const Vec2 corner = area.Min() - (style.hallSide - area.width) / 2;
    const Rect skin = Rect::Between(corner, corner + Vec2(style.hallSide));
    if (style.hallLevel <= 2) {
        mask.dirt.Stamp(skin.Expanded(0.5f), {.strength = 0.95f, .soft = 0.5f});
    } else if (!style.patches.empty()) {
        // They describe the hall's ground.
    } else if (style.hallLevel <= 6) {
        mask.pave.Stamp(skin.Expanded(style.hallLevel <= 4 ? 0.4f : 0.7f), kPaving);
    } else {
        mask.pave.Stamp(skin.Expanded(0.6f), kPaving);
        const Rect approach{skin.x - kApproachLength, skin.y - 1.2f, kApproachLength,
                            skin.height + 2.4f};
        mask.pave.Stamp(approach, {.strength = 1, .soft = 0.15f});
    }
}

// Stamps cannot lower a pixel, so a patch meant to weaken dirt or paving has to come after a
// "clear" one. Shade survives the clearing.
void PaintPatch(GroundMask& mask, const GroundRect& patch) {
    const Rect area{patch.x, patch.y, patch.w, patch.h};
    const MaskBrush brush{.strength = patch.v, .soft = patch.soft};
    if (patch.m == "clear") {
        mask.pave.Clear(area);
        mask.dirt.Clear(area);
    } else if (patch.m == "dirt") {
        mask.dirt.Stamp(area, brush);
    } else if (patch.m == "shade") {
        mask.shade.Stamp(area, brush);
    } else {
        mask.pave.Stamp(area, brush);
    }
}

}  // namespace

// The patches come after all plots, so a "clear" one also cuts into yards and gate paths.
GroundMask PaintHomeMask(const std::vector<Plot>& plots, const HomeGroundStyle& style) {
    GroundMask mask(kHomeMaskArea);
    for (const Plot& plot : plots) {
        const Rect area = plot.Area();
        switch (CatOf(plot.kind)) {
            case Cat::Resource:
                PaintYard(mask, area, kResourceYard);
                break;
            case Cat::Defense:
                PaintYard(mask, area, kDefenseYard);
                break;
            case Cat::Wood:
                PaintYard(mask, area, kWoodYard);
                break;
            case Cat::Wall:
                mask.dirt.Dab(Vec2(plot.cell) + 0.5f, 0.8f, kWallFoot);
                break;
            case Cat::TownHall:
                PaintHallGround(mask, area, style);
                mask.shade.Ring(area, 1);
                break;
            case Cat::None:
                break;
        }
        if (plot.gate) {
            PaintGatePath(mask.dirt, plot, plots);
        }
    }
    for (const GroundRect& patch : style.patches) {
        PaintPatch(mask, patch);
    }
    return mask;
}

// ---- A raided town

namespace {

struct Track {
    float width = 0;
    MaskBrush brush;
};

constexpr Track kPath{.width = 0.55f, .brush = {.strength = 0.9f, .soft = 0.55f}};
constexpr Track kRoad{.width = 0.6f, .brush = {.strength = 0.85f, .soft = 0.55f}};

/// It wanders a quarter of a cell to each side.
void Line(MaskLayer& dirt, Vec2 from, Vec2 to, const Track& track) {
    // Eight steps to a cell: a line of 3 cells takes 24 steps and 25 dabs. The minimum of 2 avoids
    // dividing by zero when both ends coincide.
    const int dabs = std::max(ToInt(2 * MaskArea::PX * Distance(from, to)), 2);
    for (int dab = 0; dab <= dabs; ++dab) {
        const Vec2 at = Lerp(from, to, static_cast<float>(dab) / dabs);
        // The shift depends on the position alone, so lines that share an end are moved alike
        // there and still meet.
        const Vec2 wander(std::sin(0.9f * at.y), std::cos(0.8f * at.x));
        dirt.Dab(at + 0.25f * wander, track.width, track.brush);
    }
}

/// The shortest tree through all the points, grown from the first.
void JoinByPaths(MaskLayer& dirt, const std::vector<Vec2>& points) {
    // Prim's algorithm: the waiting point closest to the tree joins next. With points at x 0, 10
    // and 4, the first line runs from 0 to 4. That cuts the distance of the last point from 10 to
    // 6, so its line starts at 4.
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
        // Copied before the erase, which invalidates `next`.
        joined = next->point;
        waiting.erase(next);
    }
}

}  // namespace

// Walls and plots of one cell get a spot of dirt. Larger ones also get shade and a place among the
// path points, whatever their kind.
BattleMask PaintBattleMask(const std::vector<Plot>& plots) {
    constexpr float kRoadLength = 30;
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
        // Roads lead away from the middle of the battle grid, and what passes the mask's border is
        // clipped in ForEachPixel.
        const Vec2 outward = Normalized(gate - kBattleCells / 2.0f);
        Line(dirt, gate, gate + outward * kRoadLength, kRoad);
    }
    mask.pathPoints = Count(points);
    return mask;
}

}  // namespace Orvessa::Keepwright
