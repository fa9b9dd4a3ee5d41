#pragma once

#include "core/bytes.hpp"

namespace Orvessa::Keepwright::Content {

/// A PNG file of pixels given as red, green, blue and straight alpha bytes, top row first.
Bytes PngOf(int width, int height, ByteView pixels);

}  // namespace Orvessa::Keepwright::Content
