/*
 * Packs pictures into one texture from left to right in shelves, and moves vertices' texture
 * coordinates from a whole picture to its place on the page. Add returns that place, which MoveTo
 * or MoveToCenter then applies. Each copy carries a rim one pixel wide, so that filtering at its
 * edge does not blend in a neighbour.
 */
#include "engine/render/record/texture_page.hpp"

#include <algorithm>
#include <utility>

namespace Orvessa {
namespace {

bool StaysInside(const Vertex& vertex) {
    return vertex.uv == glm::clamp(vertex.uv, 0.0f, 1.0f);
}

/// With its edge repeated once all round, as a clamped texture is read.
Bitmap Rimmed(const Bitmap& picture) {
    Bitmap rimmed(picture.Width() + 2, picture.Height() + 2);
    for (int y = 0; y < rimmed.Height(); ++y) {
        for (int x = 0; x < rimmed.Width(); ++x) {
            rimmed.At(x, y) = picture.At(Clamp(x - 1, 0, picture.Width() - 1),
                                         Clamp(y - 1, 0, picture.Height() - 1));
        }
    }
    return rimmed;
}

}  // namespace

bool TexturePage::MoveTo(const Rect& place, std::span<Vertex> vertices) {
    // All are checked before one is changed, which keeps a refusal free of side effects.
    if (!std::ranges::all_of(vertices, StaysInside)) {
        return false;
    }
    for (Vertex& vertex : vertices) {
        vertex.uv = place.Min() + place.Size() * vertex.uv;
    }
    return true;
}

void TexturePage::MoveToCenter(const Rect& place, std::span<Vertex> vertices) {
    for (Vertex& vertex : vertices) {
        vertex.uv = place.Center();
    }
}

TexturePage::TexturePage(std::string name, int side) : name_(std::move(name)), side_(side) {}

std::optional<Rect> TexturePage::Add(const Bitmap& picture) {
    const Int2 size(picture.Width(), picture.Height());
    const Int2 taken = size + 2;
    // A picture too large for even an empty page does not mark this one as full.
    if (picture.IsEmpty() || taken.x > side_ || taken.y > side_) {
        return std::nullopt;
    }
    if (free_.x + taken.x > side_) {
        // The exchange yields the finished shelf's height and zeroes it for the next.
        free_ = {0, free_.y + std::exchange(shelfHeight_, 0)};
    }
    if (free_.y + taken.y > side_) {
        isFull_ = true;
        return std::nullopt;
    }
    if (!texture_) {
        texture_ = std::make_shared<Texture>(side_, side_);
        texture_->SetName(name_);
    }
    texture_->Paste(Rimmed(picture), free_.x, free_.y);
    // Skips the rim: on a page of side 256, a first picture 30 wide spans 1/256 to 31/256, and the
    // next starts at 32.
    const Vec2 corner(free_ + 1);
    free_.x += taken.x;
    shelfHeight_ = std::max(shelfHeight_, taken.y);
    const auto side = static_cast<float>(side_);
    return Rect::Between(corner / side, (corner + Vec2(size)) / side);
}

}  // namespace Orvessa
