// Turns a glyph's outline into a picture of distances, which stays sharp when it is scaled.
#pragma once

#include <span>

#include "engine/text/font_face.hpp"

namespace Orvessa {

/// Each pixel holds its distance from the outline: 0 is `spread` pixels outside or more, 127.5 is
/// on it, 255 is `spread` pixels inside. The image reaches `spread` pixels beyond the ink.
GlyphImage MakeDistanceField(std::span<const OutlineSegment> outline, int spread);

}  // namespace Orvessa
