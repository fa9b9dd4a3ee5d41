/*
 * Turns descriptions and textures into sprites. Both described kinds of set go through `Cut`,
 * which differs only in the rectangle it is handed, so a timing set has the same frame order,
 * pivots and directions as a painted one. Descriptions count y from the top and sprites from the
 * bottom, so the flip happens here.
 */
#include "sprites/frame_set.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {
namespace {

// At least 1 each way, because `FramePivot` divides by this size.
Vec2 SizeOf(const FrameJ& frame) {
    return {std::max(frame.w, 1), std::max(frame.h, 1)};
}

template <class RectOfFrame>
Ref<FrameSet> Cut(const SetJ& description, const Ref<Texture>& texture, RectOfFrame rectOf) {
    const auto pixelsPerUnit =
        static_cast<float>(description.ppu > 0 ? description.ppu : FrameSet::kPixelsPerUnit);
    const auto set = std::make_shared<FrameSet>();
    set->dirs = std::max(description.dirs, 1);
    set->fpd = std::max(description.fpd, 1);
    set->additive = description.blend == "additive";
    // A set of 50 pixels per unit gets 2, one of 100 gets 1.
    set->pxScale = FrameSet::kPixelsPerUnit / pixelsPerUnit;
    for (const FrameJ& frame : description.frames) {
        const SpriteOptions options{
            .rect = rectOf(frame),
            .pivot = FramePivot(frame, {description.anchorX, description.anchorY}),
            .pixelsPerUnit = pixelsPerUnit};
        set->frames.push_back(std::make_shared<Sprite>(texture, options));
    }
    return set;
}

}  // namespace

// Example: anchor (50, 90) with a 20 by 100 frame at (40, 10) is (0.5, 0.8) from the top left,
// hence the pivot (0.5, 0.2). It may lie outside 0 to 1 when the feet are not within the frame.
Vec2 FramePivot(const FrameJ& frame, Int2 anchor) {
    const Vec2 fromTopLeft = (Vec2(anchor) - Vec2(frame.ox, frame.oy)) / SizeOf(frame);
    return {fromTopLeft.x, 1.0f - fromTopLeft.y};
}

Ref<FrameSet> CutFrameSet(const SetJ& description, const Ref<Texture>& sheet) {
    return Cut(description, sheet, [&](const FrameJ& frame) {
        // The bottom edge, measured from below: in a sheet 512 high, a frame with y 10 and h 30
        // starts at 472.
        const Vec2 corner(frame.x, static_cast<double>(sheet->Height()) - frame.h - frame.y);
        return Rect::Between(corner, corner + SizeOf(frame));
    });
}

Ref<FrameSet> CutTimingSet(const SetJ& description, const Ref<Texture>& blank) {
    const Vec2 largest(blank->Width(), blank->Height());
    return Cut(description, blank, [&](const FrameJ& frame) {
        // Larger frames are clipped to the blank texture, while their pivots still come from the
        // described size.
        return Rect::Between(Vec2(0.0f), glm::min(SizeOf(frame), largest));
    });
}

std::vector<Ref<Sprite>> SheetFrames(const Ref<Texture>& sheet, Int2 cells, Vec2 pivot) {
    // Integer division: a sheet 100 wide in 3 columns gives cells of 33 and leaves the last pixel
    // unused. Neither count may be 0.
    const Vec2 cell = Int2(sheet->Width(), sheet->Height()) / cells;
    std::vector<Ref<Sprite>> frames;
    // Starts at 1 because `row * cell.y` is the distance from the sheet's top to the row's lower
    // edge.
    for (int row = 1; row <= cells.y; ++row) {
        for (int column = 0; column < cells.x; ++column) {
            const Vec2 corner(column * cell.x, sheet->Height() - row * cell.y);
            frames.push_back(std::make_shared<Sprite>(
                sheet, SpriteOptions{.rect = Rect::Between(corner, corner + cell),
                                     .pivot = pivot,
                                     .pixelsPerUnit = cell.x}));
        }
    }
    return frames;
}

}  // namespace Orvessa::Keepwright
