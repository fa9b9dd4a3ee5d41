#include "home/ground/ground_mask.hpp"

namespace Orvessa::Keepwright {
namespace {

std::uint8_t ToByte(float value) {
    return value > 0 ? static_cast<std::uint8_t>(std::min(value, 1.0f) * 255) : 0;
}

}  // namespace

template <class Paint>
void MaskLayer::ForEachPixel(const Rect& shape, float margin, Paint paint) {
    const int side = area_.Side();
    const auto pixelOf = [&](float cell) {
        return ToInt(Clamp((cell - area_.first) * MaskArea::PX, -1.0f, static_cast<float>(side)));
    };
    const auto outside = [&](int pixel, float low, float high) {
        const float cell = static_cast<float>(pixel) / MaskArea::PX + area_.first;
        return std::max(low - cell, cell - high);
    };
    const int left = std::max(pixelOf(shape.x - margin), 0);
    const int right = std::min(pixelOf(shape.Right() + margin), side - 1);
    const int top = std::min(pixelOf(shape.Top() + margin), side - 1);
    for (int j = std::max(pixelOf(shape.y - margin), 0); j <= top; ++j) {
        const float outsideY = outside(j, shape.y, shape.Top());
        for (int i = left; i <= right; ++i) {
            paint(values_[j * side + i], outside(i, shape.x, shape.Right()), outsideY);
        }
    }
}

void MaskLayer::Stamp(const Rect& shape, MaskBrush brush) {
    const float rim = std::max(brush.soft, 0.01f);
    ForEachPixel(shape, brush.soft, [&](float& value, float outsideX, float outsideY) {
        const float distance = std::hypot(std::max(outsideX, 0.0f), std::max(outsideY, 0.0f));
        value = std::max(value, brush.strength * Clamp01(1 - distance / rim));
    });
}

void MaskLayer::Dab(Vec2 centre, float width, MaskBrush brush) {
    Stamp(Rect{centre.x, centre.y, 0, 0}.Expanded(width / 2), brush);
}

void MaskLayer::Ring(const Rect& shape, float strength) {
    constexpr float kInset = 0.05f;
    constexpr float kHalfWidth = 0.55f;
    ForEachPixel(shape, 1, [&](float& value, float outsideX, float outsideY) {
        const float distance = std::abs(std::max(outsideX, outsideY) + kInset);
        value = std::max(value, strength * Clamp01(1 - distance / kHalfWidth));
    });
}

void MaskLayer::Clear(const Rect& shape) {
    ForEachPixel(shape, 0, [](float& value, float, float) { value = 0; });
}

float MaskLayer::At(Int2 cell) const {
    const auto middle = [this](int along) {
        return Clamp((along - area_.first) * MaskArea::PX + MaskArea::PX / 2, 0, area_.Side() - 1);
    };
    return values_[middle(cell.y) * area_.Side() + middle(cell.x)];
}

Bitmap GroundMask::Pack() const {
    Bitmap picture(area.Side(), area.Side());
    const float* red = dirt.Values().data();
    const float* green = shade.Values().data();
    const float* blue = pave.Values().data();
    for (Color32& pixel : picture.Pixels()) {
        pixel = {ToByte(*red++), ToByte(*green++), ToByte(*blue++), 255};
    }
    return picture;
}

TakenCells::TakenCells(MaskArea area, const std::vector<Plot>& plots)
    : area_(area), taken_(area.cells * area.cells) {
    for (const Plot& plot : plots) {
        const Footprint block = plot.WithMargin();
        for (int x = block.x; x < block.x + block.columns; ++x) {
            for (int y = block.y; y < block.y + block.rows; ++y) {
                if (Covers({x, y})) {
                    taken_[IndexOf({x, y})] = true;
                }
            }
        }
    }
}

bool TakenCells::AnyWithin(Int2 cell, int reach) const {
    for (int x = cell.x - reach; x <= cell.x + reach; ++x) {
        for (int y = cell.y - reach; y <= cell.y + reach; ++y) {
            if (Has({x, y})) {
                return true;
            }
        }
    }
    return false;
}

bool TakenCells::Covers(Int2 cell) const {
    return Footprint{area_.first, area_.first, area_.cells, area_.cells}.Contains(cell);
}

int TakenCells::IndexOf(Int2 cell) const {
    return (cell.y - area_.first) * area_.cells + cell.x - area_.first;
}

}  // namespace Orvessa::Keepwright
