// Where a flat ground shows dirt, shade and paving in place of grass.
#pragma once

#include <vector>

#include "base/grid/build_grid.hpp"
#include "data/constants.hpp"
#include "data/kinds.hpp"
#include "engine/math/rect.hpp"
#include "engine/render/assets/bitmap.hpp"
#include "home/buildings/visual_tier.hpp"

namespace Orvessa::Keepwright {

/// A building as the ground sees it.
struct Plot {
    Rect Area() const { return Rect::Between(cell, cell + size); }
    /// Its cells, and one more all round.
    Footprint WithMargin() const { return {cell.x - 1, cell.y - 1, size.y + 2, size.x + 2}; }

    Data::BuildingID kind = Data::BuildingID::wall;
    Int2 cell{0};
    Int2 size{1};
    bool gate = false;
};

/// The square of cells that a mask covers.
struct MaskArea {
    static constexpr int PX = 4;  ///< pixels to a cell

    int Side() const { return cells * PX; }

    int first = 0;
    int cells = 0;
};

struct MaskBrush {
    float strength = 1;
    float soft = 0;  ///< the width of its rim, in cells
};

/// Painted in cells. Only `Clear` ever lowers a pixel.
class MaskLayer {
public:
    explicit MaskLayer(MaskArea area) : area_(area), values_(area.Side() * area.Side()) {}

    void Stamp(const Rect& shape, MaskBrush brush);
    /// A square stamp around a point.
    void Dab(Vec2 centre, float width, MaskBrush brush);
    /// A band along the edge.
    void Ring(const Rect& shape, float strength);
    void Clear(const Rect& shape);

    /// In the middle of the cell.
    float At(Int2 cell) const;
    const std::vector<float>& Values() const { return values_; }

private:
    /// Gives each pixel in the bounds, and how far outside `shape` it lies on each axis.
    template <class Paint>
    void ForEachPixel(const Rect& shape, float margin, Paint paint);

    MaskArea area_;
    std::vector<float> values_;  ///< row by row, from the bottom
};

struct GroundMask {
    explicit GroundMask(MaskArea area) : area(area), dirt(area), shade(area), pave(area) {}

    /// Red is dirt, green shade and blue paving.
    Bitmap Pack() const;

    MaskArea area;
    MaskLayer dirt;
    MaskLayer shade;
    MaskLayer pave;
};

/// The cells that buildings cover or touch.
class TakenCells {
public:
    TakenCells(MaskArea area, const std::vector<Plot>& plots);

    /// False outside the area.
    bool Has(Int2 cell) const { return Covers(cell) && taken_[IndexOf(cell)]; }
    bool AnyWithin(Int2 cell, int reach) const;

private:
    bool Covers(Int2 cell) const;
    int IndexOf(Int2 cell) const;

    MaskArea area_;
    std::vector<char> taken_;
};

// ---- The yards, gate paths and the hall's plaza of the home town

inline constexpr MaskArea kHomeMaskArea{.first = -4, .cells = 53};

/// What the tier map says of the ground.
struct HomeGroundStyle {
    bool anchorFix = false;
    int hallLevel = 1;
    int hallSide = 1;  ///< of the hall's skin, in cells
    std::vector<GroundRect> patches{};
};

GroundMask PaintHomeMask(const std::vector<Plot>& plots, const HomeGroundStyle& style);

inline constexpr MaskArea kBattleMaskArea{.first = -8, .cells = 66};
inline constexpr int kBattleCells = Data::gridSize + 2 * Data::battleGridOffset;

/// The yards of a raided town, the paths between them, and the roads from its gates.
struct BattleMask {
    GroundMask ground{kBattleMaskArea};
    int pathPoints = 0;  ///< the buildings and gates that paths join
};

BattleMask PaintBattleMask(const std::vector<Plot>& plots);

}  // namespace Orvessa::Keepwright
