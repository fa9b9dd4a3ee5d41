#include "engine/ui/image.hpp"

#include <vector>

namespace Orvessa {
namespace {

/// The whole picture, before it is cut up.
struct ImageShape {
    Rect rect;
    Rect uv{0, 0, 1, 1};
    Color32 color;
};

/// Beyond this many along one axis, tiles grow.
constexpr int kMostTiles = 128;

/// A stretch of one axis: where it lies, and which part of the picture it shows, both as 0..1.
struct Strip {
    float from = 0.0f;
    float to = 1.0f;
    float pictureFrom = 0.0f;
    float pictureTo = 1.0f;
};

/// One axis of a sprite, in its pixels.
struct Slicing {
    float length = 0.0f;
    float leadingBorder = 0.0f;
    float trailingBorder = 0.0f;
};

void AddQuad(std::vector<Vertex>& quads, const ImageShape& shape, const Strip& x, const Strip& y) {
    if (x.to <= x.from || y.to <= y.from) {
        return;
    }
    const auto part = [](const Rect& whole, Vec2 from, Vec2 to) {
        return Rect::Between(whole.Min() + whole.Size() * from, whole.Min() + whole.Size() * to);
    };
    const auto quad = QuadOf(
        part(shape.rect, {x.from, y.from}, {x.to, y.to}),
        part(shape.uv, {x.pictureFrom, y.pictureFrom}, {x.pictureTo, y.pictureTo}), shape.color);
    quads.insert(quads.end(), quad.begin(), quad.end());
}

/// Repeats `middle` every `step`; the last tile is cut short.
void AddTiles(std::vector<Strip>& strips, const Strip& middle, float step) {
    step = std::max(step, (middle.to - middle.from) / kMostTiles);
    const int count = CeilToInt((middle.to - middle.from) / step);
    for (int i = 0; i < count; ++i) {
        const float from = middle.from + step * static_cast<float>(i);
        const float to = std::min(middle.from + step * static_cast<float>(i + 1), middle.to);
        strips.push_back(
            {.from = from,
             .to = to,
             .pictureFrom = middle.pictureFrom,
             .pictureTo = Lerp(middle.pictureFrom, middle.pictureTo, (to - from) / step)});
    }
}

/// `pixel` is the share of the rectangle's length that one pixel of the sprite takes.
void Slice(std::vector<Strip>& strips, const Slicing& sprite, float pixel, bool tiled) {
    const float borders = sprite.leadingBorder + sprite.trailingBorder;
    const float borderPixel = borders * pixel > 1.0f ? 1.0f / borders : pixel;
    const Strip middle{.from = sprite.leadingBorder * borderPixel,
                       .to = 1.0f - sprite.trailingBorder * borderPixel,
                       .pictureFrom = sprite.leadingBorder / sprite.length,
                       .pictureTo = 1.0f - sprite.trailingBorder / sprite.length};
    strips.assign({{.to = middle.from, .pictureTo = middle.pictureFrom},
                   {.from = middle.to, .pictureFrom = middle.pictureTo}});
    if (tiled && sprite.length > borders) {
        AddTiles(strips, middle, (sprite.length - borders) * pixel);
    } else {
        strips.push_back(middle);
    }
}

void AddStraightFill(std::vector<Vertex>& quads, const ImageShape& shape, FillOrigin origin,
                     float amount) {
    const bool forward = origin == FillOrigin::Left || origin == FillOrigin::Bottom;
    const Strip shown = forward ? Strip{.to = amount, .pictureTo = amount}
                                : Strip{.from = 1.0f - amount, .pictureFrom = 1.0f - amount};
    const bool sideways = origin == FillOrigin::Left || origin == FillOrigin::Right;
    AddQuad(quads, shape, sideways ? shown : Strip{}, sideways ? Strip{} : shown);
}

/// Where a ray from the centre leaves the unit square; `turns` run clockwise from the top.
Vec2 RimPoint(float turns) {
    const Vec2 direction{std::sin(turns * 2 * kPi), std::cos(turns * 2 * kPi)};
    return 0.5f + 0.5f * direction / std::max(std::abs(direction.x), std::abs(direction.y));
}

/// One quad for each quarter that is begun: the centre, the quarter's start, its corner, its end.
void AddRadialFill(std::vector<Vertex>& quads, const ImageShape& shape, const Fill& fill,
                   float amount) {
    constexpr float kQuarter = 0.25f;
    const float origin = static_cast<float>(fill.origin) * kQuarter;
    const auto rim = [&](float turns) {
        return RimPoint(origin + (fill.clockwise ? 1.0f : -1.0f) * std::min(turns, amount));
    };
    for (float start = 0.0f; start < amount; start += kQuarter) {
        for (const Vec2 point :
             {Vec2(0.5f), rim(start), rim(start + kQuarter / 2), rim(start + kQuarter)}) {
            quads.push_back({.position = {shape.rect.Min() + shape.rect.Size() * point, 0.0f},
                             .uv = shape.uv.Min() + shape.uv.Size() * point,
                             .color = shape.color});
        }
    }
}

/// The sprite's border at its own size, shrunk if it does not fit, around a middle that is
/// stretched or, if `tiled`, repeated from the bottom left.
void AddSlices(std::vector<Vertex>& quads, const ImageShape& shape, const Sprite& sprite,
               float unitsPerPixel, bool tiled) {
    static std::vector<Strip> columns;
    static std::vector<Strip> rows;
    const SpriteBorder& border = sprite.border;
    Slice(columns, {sprite.rect.width, border.left, border.right}, unitsPerPixel / shape.rect.width,
          tiled);
    Slice(rows, {sprite.rect.height, border.bottom, border.top}, unitsPerPixel / shape.rect.height,
          tiled);
    for (const Strip& row : rows) {
        for (const Strip& column : columns) {
            AddQuad(quads, shape, column, row);
        }
    }
}

/// The share `amount` of the picture.
void AddFilled(std::vector<Vertex>& quads, const ImageShape& shape, const Fill& fill,
               float amount) {
    if (amount >= 1.0f) {
        AddQuad(quads, shape, {}, {});
    } else if (amount > 0.0f && fill.method == FillMethod::Radial) {
        AddRadialFill(quads, shape, fill, amount);
    } else if (amount > 0.0f) {
        AddStraightFill(quads, shape, fill.origin, amount);
    }
}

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
