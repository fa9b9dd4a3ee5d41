/*
 * Turns a pixel rectangle of a texture into world units, by dividing by the pixels per unit, and
 * into texture coordinates, by dividing by the texture's size.
 */
#include "engine/render/assets/sprite.hpp"

#include "engine/assets/resource_source.hpp"
#include "engine/render/assets/picture_sidecar.hpp"

namespace Orvessa {
namespace {

Vec2 PixelSize(const Texture& texture) {
    return {texture.Width(), texture.Height()};
}

Rect Whole(const Texture& texture) {
    const Vec2 size = PixelSize(texture);
    return {0, 0, size.x, size.y};
}

}  // namespace

Ref<Sprite> Sprite::FromFile(const ResourceFile& file) {
    Ref<Texture> texture = file.source.Load<Texture>(file.path);
    if (!texture) {
        return nullptr;
    }
    return std::make_shared<Sprite>(std::move(texture), PictureSidecar::Of(file).sprite);
}

// `texture` is declared before `rect` in the class and so is set first; the default rectangle can
// measure it even when white replaces a null picture.
Sprite::Sprite(Ref<Texture> picture, const SpriteOptions& options)
    : texture(picture ? std::move(picture) : Ref<Texture>(Texture::White())),
      rect(options.rect.value_or(Whole(*texture))),
      pivot(options.pivot),
      pixelsPerUnit(options.pixelsPerUnit),
      border(options.border) {
    // Written as a negation so that NaN is refused too.
    if (!(pixelsPerUnit > 0)) {
        throw std::invalid_argument("a sprite needs more than 0 pixels per unit");
    }
    SetName(texture->Name());
}

Vec2 Sprite::Size() const {
    return Vec2(rect.width, rect.height) / pixelsPerUnit;
}

// A sprite of 200 by 100 pixels, at 100 per unit and with a central pivot, starts at (-1, -0.5)
// and is 2 by 1.
Rect Sprite::LocalRect() const {
    const Vec2 size = Size();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Rect Sprite::UvRect() const {
    const Vec2 size = PixelSize(*texture);
    return {rect.x / size.x, rect.y / size.y, rect.width / size.x, rect.height / size.y};
}

}  // namespace Orvessa
