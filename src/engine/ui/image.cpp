#include "engine/ui/image.hpp"

#include "engine/ui/image_shapes.hpp"

namespace Orvessa {
namespace {

constexpr float kReferencePixelsPerUnit = 100.0f;
constexpr float kLeastMultiplier = 0.01f;

/// The largest rectangle of the picture's proportions inside `rect`, towards the pivot.
Rect FitInside(const Rect& rect, Vec2 picture, Vec2 pivot) {
    const Vec2 size = picture * std::min(rect.width / picture.x, rect.height / picture.y);
    const Vec2 min = rect.Min() + (rect.Size() - size) * pivot;
    return Rect::Between(min, min + size);
}

}  // namespace

void Image::Paint(Painter& painter) {
    const Sprite* const shown = stateSprite ? stateSprite.get() : sprite.get();
    ImageShape shape{.rect = GetRect()->LocalRect(), .color = Color32::From(color)};
    if (shape.rect.IsEmpty() || shape.color.a == 0) {
        return;
    }
    if (shown != nullptr) {
        shape.uv = shown->UvRect();
    }

    static std::vector<Vertex> quads;
    quads.clear();
    const bool inPieces = type == ImageType::Sliced || type == ImageType::Tiled;
    if (shown != nullptr && inPieces) {
        const float multiplier = std::max(pixelsPerUnitMultiplier, kLeastMultiplier);
        const float unitsPerPixel = kReferencePixelsPerUnit / (shown->pixelsPerUnit * multiplier);
        AddSlices(quads, shape, *shown, unitsPerPixel, type == ImageType::Tiled);
    } else {
        if (shown != nullptr && keepAspect) {
            shape.rect = FitInside(shape.rect, shown->rect.Size(), GetRect()->Pivot());
        }
        AddFilled(quads, shape, fill, type == ImageType::Filled ? fillAmount : 1.0f);
    }
    painter.AddQuads({.material = material, .texture = shown ? shown->texture : nullptr}, quads);
}

}  // namespace Orvessa
