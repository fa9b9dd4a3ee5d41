// Pictures that the effects of a war are drawn with, painted when they are first needed.
#pragma once

#include "engine/render/assets/texture.hpp"

namespace Orvessa::Keepwright::WarTextures {

/// A square picture; `colourAt` gets each pixel's place, from -1 to 1 across.
template <class ColourAt>
Ref<Texture> Paint(int side, const ColourAt& colourAt) {
    Bitmap pixels(side, side);
    const float half = static_cast<float>(side) / 2;
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            const Vec2 pixel(x, y);
            pixels.At(x, y) = Color32::From(colourAt(pixel, (pixel - half + 0.5f) / half));
        }
    }
    return std::make_shared<Texture>(std::move(pixels));
}

/// A soft dot. The higher `power`, the smaller its core.
Ref<Texture> Radial(int side, float power, Color color = kWhite);
/// A ragged splinter.
Ref<Texture> ChunkTex();
/// A lumpy puff.
Ref<Texture> SmokeTex();
/// The pit of a blast, its rim, and earth thrown about it.
Ref<Texture> CraterTex();
/// A ring on water.
Ref<Texture> RippleTex();
/// A star of branching cracks, another at each call.
Ref<Texture> CrackTex();

}  // namespace Orvessa::Keepwright::WarTextures
