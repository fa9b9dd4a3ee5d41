// How faces look: a colour over one of the patterns that all models share.
#pragma once

#include <cstdint>
#include <string_view>

#include <glm/glm.hpp>

#include "content/generator/kit/mesh/bitmap.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// The bands of the pattern sheet, from the bottom up.
enum class Pattern { Plain, Tiles, Thatch, Planks, Bricks, Stones, Leaves, Weave };
inline constexpr int kPatternCount = 8;

/// From 0xRRGGBB.
constexpr glm::vec3 Rgb(std::uint32_t hex) {
    return glm::vec3(hex >> 16 & 0xff, hex >> 8 & 0xff, hex & 0xff) / 255.0f;
}

/// How a face looks: a vertex colour over a grey pattern.
struct Finish {
    glm::vec3 colour{1};
    Pattern pattern = Pattern::Plain;
    std::string_view material = "KIT";
    bool bright = false;  ///< lit as if it faced the sky: flames, flags
    float glow = 0;       ///< the lamplight, 0..1, that it shows the town when the day is dark

    constexpr Finish Shaded(float factor) const {
        Finish shaded = *this;
        shaded.colour = colour * factor;
        return shaded;
    }

    constexpr Finish With(Pattern other) const {
        Finish changed = *this;
        changed.pattern = other;
        return changed;
    }
};

/// The width and height of a surface that one band covers, in model units.
inline constexpr glm::vec2 kPatternSpan{1.28f, 0.64f};

/// The one grey texture of all models: a band for each pattern, repeating sideways.
const Bitmap& PatternSheet();

/// Where a point of a pattern lies on the sheet. `within.y` runs from 0 to 1.
glm::vec2 PatternUv(Pattern pattern, glm::vec2 within);

/// One pattern alone, in a colour, as a texture that repeats both ways.
Bitmap PatternTexture(const Finish& finish);

}  // namespace Orvessa::Keepwright::Content::Models
