/*
 * Builds one bitmap from many small patches, in a fixed order: drop bad patches, give each stack a
 * cell, then blend the patches into the cells. Packing must come before painting, because it
 * decides the bitmap's height and where each cell lies. Each stack keeps a cell at its own index
 * even when nothing is left to paint, so the sprites and tips line up with the frames the caller
 * asked for.
 */
#include "sprites/frames/layer_atlas.hpp"

#include <algorithm>
#include <optional>

#include "core/log.hpp"
#include "sprites/frames/layered_hero.hpp"

namespace Orvessa::Keepwright {
namespace {

// Keeps cells apart and off the border, so that texture filtering at a frame's edge does not pick
// up its neighbour.
constexpr int kGap = 1;
constexpr int kWidestFrame = LayerAtlas::kWidth - 2 * kGap;
constexpr FrameJ kEmptyBox{.w = 1, .h = 1};
constexpr Int2 kFeet{LayeredHero::VY_ANCHOR_X, LayeredHero::VY_ANCHOR_Y};
constexpr Vec2 kChest{160, 150};
constexpr int kSolidAlpha = 128;
// Looks at every second pixel both ways, a quarter of the work, for a tip that may be a pixel off.
constexpr int kTipScanStep = 2;

/// Descriptions count rows from the top, and bitmaps from the bottom.
template <class Picture>
decltype(auto) FromTop(Picture& picture, int x, int y) {
    // In a bitmap 100 high, row 0 of a description is row 99 here.
    return picture.At(x, picture.Height() - 1 - y);
}

bool LiesOutsideSheet(const LayerPatch& patch) {
    const FrameJ& frame = patch.frame;
    // The sign checks come first, and the size is compared with what is left after the corner.
    // Adding corner and size instead could overflow on a broken description.
    const bool isInside = frame.x >= 0 && frame.y >= 0 && frame.w >= 0 && frame.h >= 0 &&
                          frame.w <= patch.sheet->Width() - frame.x &&
                          frame.h <= patch.sheet->Height() - frame.y;
    if (!isInside) {
        Log::Warning("[ZARN] khung lop nam ngoai tam anh: {},{} {}x{}", frame.x, frame.y, frame.w,
                     frame.h);
    }
    return !isInside;
}

/// The box around a stack on the canvas; nothing when it is larger than `room`.
std::optional<FrameJ> BoxOf(const LayerStack& stack, Int2 room) {
    if (stack.empty()) {
        return kEmptyBox;
    }
    // Doubles hold the sums of any two ints exactly, so extreme offsets cannot overflow before the
    // size is checked. The inverted start values make the first patch set both corners.
    glm::dvec2 min(std::numeric_limits<double>::max());
    glm::dvec2 max = -min;
    for (const LayerPatch& patch : stack) {
        const glm::dvec2 corner(patch.frame.ox, patch.frame.oy);
        min = glm::min(min, corner);
        max = glm::max(max, corner + glm::dvec2(patch.frame.w, patch.frame.h));
    }
    const glm::dvec2 size = max - min;
    if (size.x > room.x || size.y > room.y) {
        Log::Warning("[ZARN] khung ghep qua lon: {}x{}", size.x, size.y);
        return std::nullopt;
    }
    return FrameJ{.w = ToInt(size.x), .h = ToInt(size.y), .ox = ToInt(min.x), .oy = ToInt(min.y)};
}

// Colours are not premultiplied, so each is weighted by its share and divided by the resulting
// alpha. Half-transparent white over opaque black gives a mid grey that is opaque. The early
// returns keep plain cases exact and ensure that the divisor is above 0.
Color32 Over(Color32 source, Color32 below) {
    if (source.a == 0) {
        return below;
    }
    if (source.a == 255 || below.a == 0) {
        return source;
    }
    const float sourceShare = source.a / 255.0f;
    const float belowShare = below.a / 255.0f * (1.0f - sourceShare);
    const float alpha = sourceShare + belowShare;
    const auto mix = [&](std::uint8_t Color32::* channel) {
        return static_cast<std::uint8_t>(
            (sourceShare * (source.*channel) + belowShare * (below.*channel)) / alpha);
    };
    return {mix(&Color32::r), mix(&Color32::g), mix(&Color32::b),
            static_cast<std::uint8_t>(alpha * 255.0f)};
}

}  // namespace

LayerAtlas::LayerAtlas(std::vector<LayerStack> stacks) {
    for (LayerStack& stack : stacks) {
        // Done before packing, so a bad patch cannot enlarge its frame's box.
        std::erase_if(stack, LiesOutsideSheet);
    }
    pixels_ = Bitmap(kWidth, Pack(stacks));
    for (int i = 0; i < Count(stacks); ++i) {
        for (const LayerPatch& patch : stacks[i]) {
            Paint(patch, cells_[i]);
        }
    }
}

// Fills rows from left to right, each as high as its tallest cell. With cells 1000 wide, the first
// two start at x 1 and 1002; the third would pass 2048 and opens a new row.
int LayerAtlas::Pack(std::vector<LayerStack>& stacks) {
    Int2 cursor(kGap);
    int rowHeight = 0;
    for (LayerStack& stack : stacks) {
        // Assumes the worst, that the cell opens a new row: with the cursor at y 1 and a row 300
        // high, that row starts at 302 and needs a gap below, so 303 is taken off the limit.
        const int heightLeft = Bitmap::kMaxSide - (cursor.y + rowHeight + 2 * kGap);
        const std::optional<FrameJ> box = BoxOf(stack, {kWidestFrame, heightLeft});
        if (!box) {
            // The frame now has just a 1 by 1 cell; patches left in the stack would be painted
            // over its neighbours.
            stack.clear();
        }
        FrameJ cell = box.value_or(kEmptyBox);
        if (cursor.x + cell.w + kGap > kWidth) {
            cursor = {kGap, cursor.y + rowHeight + kGap};
            rowHeight = 0;
        }
        cell.x = cursor.x;
        cell.y = cursor.y;
        cells_.push_back(cell);
        cursor.x += cell.w + kGap;
        rowHeight = std::max(rowHeight, cell.h);
    }
    return cursor.y + rowHeight + kGap;
}

void LayerAtlas::Paint(const LayerPatch& patch, const FrameJ& cell) {
    const FrameJ& frame = patch.frame;
    // The cell keeps the canvas offset of its box, so a patch at canvas x 55 in a box from x 40 is
    // painted 15 pixels into the cell.
    const Int2 corner(cell.x + (frame.ox - cell.ox), cell.y + (frame.oy - cell.oy));
    for (int row = 0; row < frame.h; ++row) {
        for (int column = 0; column < frame.w; ++column) {
            Color32& below = FromTop(pixels_, corner.x + column, corner.y + row);
            below = Over(FromTop(*patch.sheet, frame.x + column, frame.y + row), below);
        }
    }
}

std::vector<Ref<Sprite>> LayerAtlas::Sprites() const {
    SetJ layout;
    layout.anchorX = kFeet.x;
    layout.anchorY = kFeet.y;
    layout.frames = cells_;
    // Directions and frame counts stay unset because nothing but the flat list of frames is taken.
    return CutFrameSet(layout, std::make_shared<Texture>(pixels_))->frames;
}

std::vector<Vec2> LayerAtlas::Tips() const {
    std::vector<Vec2> tips;
    for (const FrameJ& cell : cells_) {
        tips.push_back(TipOf(cell));
    }
    return tips;
}

Vec2 LayerAtlas::TipOf(const FrameJ& cell) const {
    // Stays here if no solid pixel is found, so the result is (0, 0).
    Vec2 tip(kFeet);
    float farthest = -1;
    for (int row = 0; row < cell.h; row += kTipScanStep) {
        for (int column = 0; column < cell.w; column += kTipScanStep) {
            const Vec2 onCanvas = Vec2(cell.ox, cell.oy) + Vec2(column, row);
            const float reach = LengthSquared(onCanvas - kChest);
            if (reach > farthest &&
                FromTop(pixels_, cell.x + column, cell.y + row).a >= kSolidAlpha) {
                farthest = reach;
                tip = onCanvas;
            }
        }
    }
    // Flips y, so a tip 50 pixels above the feet gives +0.5.
    return Vec2(tip.x - kFeet.x, kFeet.y - tip.y) / static_cast<float>(FrameSet::kPixelsPerUnit);
}

}  // namespace Orvessa::Keepwright
