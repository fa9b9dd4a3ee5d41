// The quads of sliced, tiled and filled images.
#pragma once

#include <vector>

#include "engine/ui/image.hpp"

namespace Orvessa {

/// The whole picture, before it is cut up.
struct ImageShape {
    Rect rect;
    Rect uv{0, 0, 1, 1};
    Color32 color;
};

/// The sprite's border at its own size, shrunk if it does not fit, around a middle that is
/// stretched or, if `tiled`, repeated from the bottom left.
void AddSlices(std::vector<Vertex>& quads, const ImageShape& shape, const Sprite& sprite,
               float unitsPerPixel, bool tiled);

/// The share `amount` of the picture.
void AddFilled(std::vector<Vertex>& quads, const ImageShape& shape, const Fill& fill, float amount);

}  // namespace Orvessa
