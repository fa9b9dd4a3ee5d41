#pragma once

#include "content/generator/kit/mesh/bitmap.hpp"
#include "content/generator/kit/mesh/finish.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// The width and height of a surface that one band covers, in model units.
inline constexpr glm::vec2 kPatternSpan{1.28f, 0.64f};

/// The one grey texture of all models: a band for each pattern, repeating sideways.
const Bitmap& PatternSheet();

/// Where a point of a pattern lies on the sheet. `within.y` runs from 0 to 1.
glm::vec2 PatternUv(Pattern pattern, glm::vec2 within);

/// One pattern alone, in a colour, as a texture that repeats both ways.
Bitmap PatternTexture(const Finish& finish);

}  // namespace Orvessa::Keepwright::Content::Models
