/*
 * Moves small pictures from files, and quads without a texture, onto one shared texture so that
 * their brushes become alike. Redirect rewrites the vertices and the brush together, and leaves
 * the brush as it was when the picture does not qualify or finds no place.
 */
#include "engine/ui/picture_page.hpp"

#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

constexpr int kMostPixels = 160 * 128;
constexpr float kSecondsBetweenRenewals = 10;

bool IsSmallAndPlain(const Texture& picture) {
    return picture.IsFromFile() && TexturePage::Suits(picture) &&
           picture.Width() * picture.Height() <= kMostPixels;
}

}  // namespace

PicturePage& PicturePage::Shared() {
    static PicturePage page;
    return page;
}

void PicturePage::Renew() {
    if (page_.IsFull() && std::abs(Time::Unscaled() - renewedAt_) > kSecondsBetweenRenewals) {
        *this = {};
        // Set after the reset, which would otherwise wipe it along with the page and the known
        // places.
        renewedAt_ = Time::Unscaled();
    }
}

void PicturePage::Redirect(ScreenBrush& brush, std::span<Vertex> vertices) {
    if ((brush.material && brush.material != Material::DefaultUi()) ||
        (brush.texture && !IsSmallAndPlain(*brush.texture))) {
        return;
    }
    const std::optional<Rect> place = PlaceOf(brush.texture ? *brush.texture : *Texture::White());
    if (!place) {
        return;
    }
    if (!brush.texture) {
        TexturePage::MoveToCenter(*place, vertices);
    } else if (!TexturePage::MoveTo(*place, vertices)) {
        return;
    }
    brush.material = nullptr;
    brush.texture = page_.GetTexture();
}

std::optional<Rect> PicturePage::PlaceOf(const Texture& picture) {
    const auto [known, isNew] = places_.try_emplace(picture.Id());
    if (isNew) {
        // An empty result is remembered too, so a picture that found no place is not tried again
        // before the page is renewed.
        known->second = page_.Add(picture.Pixels());
    }
    return known->second;
}

}  // namespace Orvessa
