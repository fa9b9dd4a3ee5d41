// Pictures as files: a PNG, and beside it the settings that the engine makes a sprite with.
#pragma once

#include <functional>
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

}  // namespace Orvessa::Keepwright::Content::Paint
