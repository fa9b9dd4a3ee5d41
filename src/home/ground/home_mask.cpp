/*
 * Turns the home's plots into a ground mask. PaintHomeMask sorts each plot into a category by its
 * kind and paints a yard, a wall foot or the hall's ground, then adds a path if the plot is a
 * gate. The style's patches follow at the end, since they may clear what the plots have painted.
 * Among the plots themselves the order does not matter, because stamps and rings keep the larger
 * value.
 */
#include "home/ground/home_mask.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {
namespace {

enum class Cat { None, TownHall, Resource, Defense, Wood, Wall };

struct Yard {
    float margin = 0;  ///< beyond the footprint
    MaskBrush dirt;
    float shade = 0;
};

// The dirt braces hold strength, then soft. This yard is solid for 0.2 cells past the footprint
// and has faded out at 0.75.
constexpr Yard kResourceYard{.margin = 0.2f, .dirt = {0.95f, 0.55f}, .shade = 0.65f};
constexpr Yard kDefenseYard{.margin = -0.1f, .dirt = {0.85f, 0.35f}, .shade = 0.75f};
constexpr Yard kWoodYard{.margin = -0.05f, .dirt = {0.85f, 0.45f}, .shade = 0.8f};
constexpr MaskBrush kWallFoot{.strength = 0.42f, .soft = 0.35f};
constexpr MaskBrush kPaving{.strength = 1, .soft = 0.12f};

// The first match wins. A new defense has to be added to `kDefenses`, or it falls through to the
// last line.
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
    constexpr float kLength = 5.6f;
    constexpr float kWidth = 0.75f;
    constexpr int kDabs = ToInt(8 * kLength);
    // A wall one cell away along x means that the wall runs along x, so the path takes y. With no
    // such neighbour the path runs along x.
    const bool wallAlongX = std::ranges::any_of(plots, [&](const Plot& other) {
        return CatOf(other.kind) == Cat::Wall && glm::abs(other.cell - gate.cell) == Int2(1, 0);
    });
    const Vec2 across = wallAlongX ? Vec2(0, kLength) : Vec2(kLength, 0);
    for (int dab = 0; dab <= kDabs; ++dab) {
        // Goes from -0.5 to 0.5, so the dabs are centred on the gate and the strength is highest
        // in its middle.
        const float fromMiddle = static_cast<float>(dab) / kDabs - 0.5f;
        dirt.Dab(gate.Area().Center() + across * fromMiddle, kWidth,
                 {.strength = 0.85f * (1 - 1.4f * std::abs(fromMiddle)), .soft = 0.5f});
    }
}

void PaintHallGround(GroundMask& mask, const Rect& area, const HomeGroundStyle& style) {
    constexpr float kApproachLength = 6.6f;
    if (!style.anchorFix) {
        mask.pave.Stamp(area.Expanded(1.6f), kPaving);
        return;
    }
    // Centres the skin on the footprint: a side of 6 on a hall 4 wide at x 20 starts at 20 - (6 -
    // 4) / 2 = 19 and ends at 25.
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
        // The approach leaves the skin toward lower x and is 1.2 cells wider than it at both
        // sides.
        const Rect approach{skin.x - kApproachLength, skin.y - 1.2f, kApproachLength,
                            skin.height + 2.4f};
        mask.pave.Stamp(approach, {.strength = 1, .soft = 0.15f});
    }
}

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
        // Any other value of `m` paints paving.
        mask.pave.Stamp(area, brush);
    }
}

}  // namespace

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
        // Tested apart from the category, so a gate gets its path on top of what its kind painted.
        if (plot.gate) {
            PaintGatePath(mask.dirt, plot, plots);
        }
    }
    for (const GroundRect& patch : style.patches) {
        PaintPatch(mask, patch);
    }
    return mask;
}

}  // namespace Orvessa::Keepwright
