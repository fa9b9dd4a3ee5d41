#include "engine/ui/picture_page.hpp"

#include <algorithm>

#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

constexpr int kSide = 1024;
constexpr int kMostPixels = 160 * 128;
constexpr float kSecondsBetweenRenewals = 10;

bool IsSmallAndPlain(const Texture& picture) {
    return picture.IsFromFile() && picture.sampling == Sampling{} &&
           picture.Width() * picture.Height() <= kMostPixels;
}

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

PicturePage& PicturePage::Shared() {
    static PicturePage page;
    return page;
}

void PicturePage::Renew() {
    if (isFull_ && std::abs(Time::Unscaled() - renewedAt_) > kSecondsBetweenRenewals) {
        *this = {};
        renewedAt_ = Time::Unscaled();
    }
}

void PicturePage::Redirect(ScreenBrush& brush, std::span<Vertex> vertices) {
    if (brush.material && brush.material != Material::DefaultUi()) {
        return;
    }
    const Texture& picture = brush.texture ? *brush.texture : *Texture::White();
    if (brush.texture &&
        !(IsSmallAndPlain(picture) && std::ranges::all_of(vertices, StaysInside))) {
        return;
    }
    if (const std::optional<Rect> place = PlaceOf(picture)) {
        for (Vertex& vertex : vertices) {
            vertex.uv = brush.texture ? place->Min() + place->Size() * vertex.uv : place->Center();
        }
        brush.material = nullptr;
        brush.texture = page_;
    }
}

std::optional<Rect> PicturePage::PlaceOf(const Texture& picture) {
    const auto [known, isNew] = places_.try_emplace(picture.Id());
    if (isNew) {
        known->second = Add(picture.Pixels());
    }
    return known->second;
}

std::optional<Rect> PicturePage::Add(const Bitmap& picture) {
    const Int2 size(picture.Width(), picture.Height());
    const Int2 taken = size + 2;
    if (picture.IsEmpty() || taken.x > kSide || taken.y > kSide) {
        return std::nullopt;
    }
    if (free_.x + taken.x > kSide) {
        free_ = {0, free_.y + std::exchange(shelfHeight_, 0)};
    }
    if (free_.y + taken.y > kSide) {
        isFull_ = true;
        return std::nullopt;
    }
    if (!page_) {
        page_ = std::make_shared<Texture>(kSide, kSide);
        page_->SetName("PicturePage");
    }
    page_->Paste(Rimmed(picture), free_.x, free_.y);
    const Vec2 corner(free_ + 1);
    free_.x += taken.x;
    shelfHeight_ = std::max(shelfHeight_, taken.y);
    return Rect::Between(corner / float{kSide}, (corner + Vec2(size)) / float{kSide});
}

}  // namespace Orvessa
