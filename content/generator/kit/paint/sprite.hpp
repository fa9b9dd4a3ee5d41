// The files of pictures: single sprites, frame sets, and sheets to look at them on.
#pragma once

#include <filesystem>
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "content/generator/kit/output.hpp"
#include "content/generator/kit/paint/canvas.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// The pixels at each edge that keep their size when a nine-slice sprite is stretched.
struct Border {
    int sides = 0;  ///< left and right
    int ends = 0;   ///< top and bottom

    bool operator==(const Border&) const = default;
};

inline constexpr int kUsualPixelsPerUnit = 100;

/// One row of a table of pictures.
struct SpriteRecipe {
    std::string path;  ///< resource path, without extension
    std::function<Canvas()> paint;
    Border border;
    bool tiles = false;
    int pixelsPerUnit = kUsualPixelsPerUnit;
};

using SpriteRecipes = std::vector<SpriteRecipe>;

/// Paints and writes them all, on several cores.
void WriteSprites(Output& output, const SpriteRecipes& recipes);

Bytes EncodePng(const Canvas& picture);
/// Throws when the bytes are no picture.
Canvas DecodePng(ByteView file);

// ---- Frame sets of the 2D view: a sheet, and the description that the game cuts it by

/// One frame of a set to paint.
struct FrameMoment {
    int pixels = 0;  ///< the sides of the frame
    float turn = 0;  ///< degrees, clockwise, from flying to the right
    float age = 0;   ///< 0 at the first frame, and short of 1 at the last
};

/// The frames are square.
struct FrameSetRecipe {
    std::string path;  ///< of both files, without extension
    std::function<Canvas(const FrameMoment&)> paint;
    int side = 64;  ///< pixels
    int frames = 6;
    int directions = 1;
    int pixelsPerUnit = kUsualPixelsPerUnit;
    int lift = 0;  ///< how far their middle is above the place of the effect, in pixels
};

/// Gives the description, which the timing-only set of the same key shares.
std::string WriteFrameSet(Output& output, const FrameSetRecipe& recipe);

// Many pictures side by side with their names, for judging a set at a glance.

/// A sheet of the given PNG files; large ones are shrunk. Throws when one cannot be read.
Canvas ContactSheet(std::span<const std::filesystem::path> files);

}  // namespace Orvessa::Keepwright::Content::Paint
