// Widgets that show a picture.
#pragma once

#include "engine/render/assets/sprite.hpp"
#include "engine/ui/graphic.hpp"

namespace Orvessa {

enum class ImageType {
    Simple,
    Sliced,  ///< the sprite's border keeps its size and the rest stretches
    Tiled,   ///< the border keeps its size and the rest repeats
    Filled,  ///< only `fillAmount` of it shows
};

enum class FillMethod { Straight, Radial };
enum class FillOrigin { Top, Right, Bottom, Left };

struct Fill {
    FillMethod method = FillMethod::Straight;
    FillOrigin origin = FillOrigin::Left;  ///< the edge that it grows from
    bool clockwise = true;                 ///< for a radial fill
};

/// A sprite in a rectangle. Without one it is a rectangle of its colour. A sprite of 100 pixels per
/// unit shows one pixel of border or tile for each unit of the canvas.
class Image : public Graphic {
public:
    Image() = default;
    explicit Image(Color plainColor) { color = plainColor; }
    explicit Image(Ref<Sprite> picture, ImageType imageType = ImageType::Simple)
        : sprite(std::move(picture)), type(imageType) {}

    /// Makes it a filled image: `SetFill({.method = FillMethod::Radial, .origin = ...})`.
    void SetFill(const Fill& how) {
        type = ImageType::Filled;
        fill = how;
    }

    void Paint(Painter& painter) override;
    std::unique_ptr<Component> Copy() const override { return std::make_unique<Image>(*this); }

    Ref<Sprite> sprite;
    ImageType type = ImageType::Simple;
    bool keepAspect = false;  ///< for simple and filled images
    Fill fill;
    float fillAmount = 1.0f;               ///< shown as held to 0..1
    float pixelsPerUnitMultiplier = 1.0f;  ///< above 1, borders and tiles are smaller
    /// Shown in place of `sprite`. A `Selectable` shows its state through it.
    Ref<Sprite> stateSprite;
};

/// A texture in a rectangle: portraits, and what a camera rendered. Without one it is a rectangle
/// of its colour.
class RawImage : public Graphic {
public:
    explicit RawImage(Ref<Texture> picture = {}) : texture(std::move(picture)) {}

    void Paint(Painter& painter) override {
        painter.AddRect({.material = material, .texture = texture}, GetRect()->LocalRect(), color,
                        uv);
    }

    std::unique_ptr<Component> Copy() const override { return std::make_unique<RawImage>(*this); }

    Ref<Texture> texture;
    Rect uv{0, 0, 1, 1};
};

}  // namespace Orvessa
