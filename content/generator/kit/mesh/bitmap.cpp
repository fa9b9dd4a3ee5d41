/*
 * Reads a picture between its pixels, as a texture that repeats both ways, and writes it out as an
 * eight-bit RGBA PNG.
 */
#include "content/generator/kit/mesh/bitmap.hpp"

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Models {

glm::vec4 Bitmap::Sample(glm::vec2 uv) const {
    // A whole picture further on, so that the corner is never negative.
    const glm::vec2 at = (glm::fract(uv) + 1.0f) * glm::vec2(size_) - 0.5f;
    // With a width of 4, u = 0 gives 3.5: low is 3, high wraps to 0 and t is 0.5, an even blend
    // across the seam.
    const glm::ivec2 low = glm::ivec2(at) % size_;
    const glm::ivec2 high = (low + 1) % size_;
    const glm::vec2 t = glm::fract(at);
    return glm::mix(glm::mix(At(low.x, low.y), At(high.x, low.y), t.x),
                    glm::mix(At(low.x, high.y), At(high.x, high.y), t.x), t.y);
}

Bytes Bitmap::ToPng() const {
    constexpr int kChannels = 4;
    Bytes rows;
    rows.reserve(pixels_.size() * kChannels);
    // PNG starts with the top row, which is the last one here.
    for (int y = size_.y - 1; y >= 0; --y) {
        for (int x = 0; x < size_.x; ++x) {
            const glm::vec4 levels = glm::clamp(At(x, y), 0.0f, 1.0f) * 255.0f + 0.5f;
            for (int channel = 0; channel < kChannels; ++channel) {
                rows.push_back(static_cast<std::uint8_t>(levels[channel]));
            }
        }
    }
    return PngOf(size_.x, size_.y, rows);
}

}  // namespace Orvessa::Keepwright::Content::Models
