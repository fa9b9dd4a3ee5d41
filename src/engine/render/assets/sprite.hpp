// A rectangle of a texture, with what is needed to place and stretch it.
#pragma once

#include "engine/math/rect.hpp"
#include "engine/render/assets/texture.hpp"

namespace Orvessa {

/// The edges of a nine-slice sprite that keep their size, in pixels.
struct SpriteBorder {
    float left = 0;
    float bottom = 0;
    float right = 0;
    float top = 0;
};

struct SpriteOptions {
    std::optional<Rect> rect{};  ///< in pixels; the whole texture when absent
    Vec2 pivot{0.5f, 0.5f};      ///< 0..1 from the bottom left of `rect`
    float pixelsPerUnit = 100;
    SpriteBorder border{};
};

/// Loaded from a picture; `<name>.sprite.json` beside it may give pivot, border and scale.
class Sprite : public Asset {
public:
    static constexpr std::array kExtensions = Texture::kExtensions;
    static Ref<Sprite> FromFile(const ResourceFile& file);

    explicit Sprite(Ref<Texture> texture, const SpriteOptions& options = {});

    /// Width and height in world units.
    Vec2 Size() const;
    /// Where it lies around its pivot, in world units.
    Rect LocalRect() const;
    /// Its rectangle in texture coordinates.
    Rect UvRect() const;

    const Ref<Texture> texture;  ///< never empty
    const Rect rect;
    const Vec2 pivot;
    const float pixelsPerUnit;
    const SpriteBorder border;
};

}  // namespace Orvessa
