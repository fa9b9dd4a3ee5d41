// One texture that holds copies of small pictures, so that what shows them can share a draw.
#pragma once

#include <span>

#include "engine/math/rect.hpp"
#include "engine/render/assets/texture.hpp"
#include "engine/render/record/vertex.hpp"

namespace Orvessa {

/// Fills shelf by shelf, and never moves or forgets a picture.
class TexturePage {
public:
    /// Whether a copy on a page would look the same: it is clamped, and has no mipmaps.
    static bool Suits(const Texture& picture) { return picture.sampling == Sampling{}; }
    /// Points the vertices at a picture's place. False, and nothing changed, when they read beyond
    /// the picture's edge.
    static bool MoveTo(const Rect& place, std::span<Vertex> vertices);
    /// Points the vertices at a picture of one colour, which may be read anywhere.
    static void MoveToCenter(const Rect& place, std::span<Vertex> vertices);

    TexturePage(std::string name, int side);

    /// The place of the copy, in texture coordinates; nothing when there is no room for it.
    std::optional<Rect> Add(const Bitmap& picture);
    /// It has turned away a picture that an empty page would have taken.
    bool IsFull() const { return isFull_; }
    /// Null until a picture has been added.
    const Ref<Texture>& GetTexture() const { return texture_; }

private:
    std::string name_;
    int side_ = 0;
    Ref<Texture> texture_;
    Int2 free_{0};  ///< the next place on the shelf that is being filled
    int shelfHeight_ = 0;
    bool isFull_ = false;
};

}  // namespace Orvessa
