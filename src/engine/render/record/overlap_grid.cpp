/*
 * Projects boxes onto a 96 by 54 grid over the camera's picture and remembers the last draw in
 * each cell. Draws must be reported in rising order, because covering overwrites a cell or the
 * floor without comparing.
 */
#include "engine/render/record/overlap_grid.hpp"

#include <algorithm>

namespace Orvessa {

void OverlapGrid::Begin(const CameraView& view) {
    toClip_ = view.projection * view.relativeView;
    origin_ = view.origin;
    floor_ = 0;
    cells_ = {};
}

OverlapGrid::Patch OverlapGrid::PatchOf(const Bounds& bounds) const {
    const Vec2 lastCell(kColumns - 1, kRows - 1);
    const Vec4 center = toClip_ * Vec4(bounds.center - origin_, 1);
    // Clip coordinates are linear in position, so the absolute columns times the extents bound
    // every corner's distance from the center.
    const Vec4 reach = glm::abs(toClip_[0]) * bounds.extents.x +
                       glm::abs(toClip_[1]) * bounds.extents.y +
                       glm::abs(toClip_[2]) * bounds.extents.z;
    const Vec4 least = center - reach;
    const Vec4 most = center + reach;
    const bool isInFront = least.w > kNoLength;
    // A box that reaches the camera plane or behind cannot be divided by w, so it counts as
    // covering the whole grid.
    if (!isInFront || !std::isfinite(most.x + most.y + most.w)) {
        return {.high = lastCell};
    }
    const auto cellOf = [&](Vec2 point) {
        return Int2(glm::clamp((point + 1.0f) / 2.0f * Vec2(kColumns, kRows), Vec2(0), lastCell));
    };
    // Which w gives the outermost edge depends on the sign: for w from 1 to 2, a least of -2 is
    // outermost at 1, a least of 2 at 2.
    return {.low = cellOf(glm::min(Vec2(least) / least.w, Vec2(least) / most.w)),
            .high = cellOf(glm::max(Vec2(most) / least.w, Vec2(most) / most.w))};
}

int OverlapGrid::Topmost(const Patch& patch) const {
    int topmost = floor_;
    for (int y = patch.low.y; y <= patch.high.y; ++y) {
        for (int x = patch.low.x; x <= patch.high.x; ++x) {
            topmost = std::max(topmost, cells_[y][x]);
        }
    }
    return topmost;
}

void OverlapGrid::Cover(const Patch& patch, int draw) {
    for (int y = patch.low.y; y <= patch.high.y; ++y) {
        std::fill(cells_[y].begin() + patch.low.x, cells_[y].begin() + patch.high.x + 1, draw);
    }
}

}  // namespace Orvessa
