#pragma once

#include <vector>

#include <glm/glm.hpp>

#include "core/bytes.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// A picture in memory: colours 0..1 with straight alpha, row 0 at the bottom.
class Bitmap {
public:
    explicit Bitmap(glm::ivec2 size)
        : size_(size), pixels_(static_cast<std::size_t>(size.x) * size.y, glm::vec4(0)) {}

    glm::ivec2 Size() const { return size_; }
    glm::vec4& At(int x, int y) { return pixels_[y * size_.x + x]; }
    const glm::vec4& At(int x, int y) const { return pixels_[y * size_.x + x]; }

    /// Blends the four nearest pixels; the picture repeats.
    glm::vec4 Sample(glm::vec2 uv) const;
    Bytes ToPng() const;

private:
    glm::ivec2 size_;
    std::vector<glm::vec4> pixels_;
};

}  // namespace Orvessa::Keepwright::Content::Models
