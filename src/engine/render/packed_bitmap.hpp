// A picture as its file holds it, at a small share of the memory of its pixels.
#pragma once

#include <string>

#include "engine/render/bitmap.hpp"

namespace Orvessa {

class PackedBitmap {
public:
    /// Takes a PNG or JPEG file's bytes. Throws when they are damaged.
    explicit PackedBitmap(std::string bytes);

    int Width() const { return area_.width; }
    int Height() const { return area_.height; }

    /// Decodes it anew. A file that is whole and yet holds no picture is logged, and clear.
    Bitmap Unpack() const;

private:
    std::string bytes_;
    PixelRect area_;
};

}  // namespace Orvessa
