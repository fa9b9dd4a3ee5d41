#include "engine/text/glyph_atlas.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "engine/text/distance_field.hpp"

namespace Orvessa {
namespace {

constexpr std::array kChannels{&Color32::r, &Color32::g, &Color32::b, &Color32::a};
constexpr int kBorder = 2;  // clear pixels around a glyph, for filtering to reach into
constexpr int kShelfStep = 4;
constexpr int kFieldSize = 0;

}  // namespace

GlyphAtlas& GlyphAtlas::Shared() {
    static GlyphAtlas atlas;
    return atlas;
}

const AtlasGlyph& GlyphAtlas::Field(const FontFace& face, GlyphId glyph) {
    return Find(face, glyph, kFieldSize);
}

const AtlasGlyph& GlyphAtlas::Hinted(const FontFace& face, GlyphId glyph, float pixelsPerEm) {
    const int steps = RoundToInt(pixelsPerEm / kHintedSizeStep);
    return Find(face, glyph, std::max(steps, 1));
}

const AtlasGlyph& GlyphAtlas::Find(const FontFace& face, GlyphId glyph, int sizeSteps) {
    const std::uint64_t key = static_cast<std::uint64_t>(face.Id()) << 32 |
                              static_cast<std::uint64_t>(sizeSteps) << 16 | glyph;
    if (const auto found = glyphs_.find(key); found != glyphs_.end()) {
        return found->second;
    }
    AtlasGlyph stored = Store(
        sizeSteps == kFieldSize
            ? MakeDistanceField(face.Outline(glyph, kFieldPixelsPerEm), kFieldSpread)
            : face.Hinted(glyph, static_cast<float>(sizeSteps) * kHintedSizeStep, kOversampling));
    return glyphs_[key] = std::move(stored);
}

AtlasGlyph GlyphAtlas::Store(const GlyphImage& image) {
    const int width = image.width + 2 * kBorder;
    const int height = image.height + 2 * kBorder;
    if (image.pixels.empty() || width > kPageSide || height > kPageSide) {
        return {};
    }
    Shelf& shelf = ShelfFor(width, height);
    const PixelRect area{.x = shelf.used + kBorder,
                         .y = shelf.y + kBorder,
                         .width = image.width,
                         .height = image.height};
    shelf.used += width;

    Bitmap patch = page_->Pixels().Cropped(area);
    const std::span<Color32> pixels = patch.Pixels();
    for (std::size_t i = 0; i < pixels.size(); ++i) {
        pixels[i].*kChannels[shelf.channel] = image.pixels[i];
    }
    page_->Paste(patch, area.x, area.y);
    return {.page = page_,
            .channel = shelf.channel,
            .area = area,
            .corner = Vec2(image.left, image.bottom)};
}

GlyphAtlas::Shelf& GlyphAtlas::ShelfFor(int width, int height) {
    height = (height + kShelfStep - 1) / kShelfStep * kShelfStep;
    for (Shelf& shelf : shelves_) {
        if (shelf.height == height && shelf.used + width <= kPageSide) {
            return shelf;
        }
    }
    Shelf next{.height = height};
    if (!shelves_.empty()) {
        const Shelf& last = shelves_.back();
        const bool fitsAbove = last.y + last.height + height <= kPageSide;
        next.channel = fitsAbove ? last.channel : last.channel + 1;
        next.y = fitsAbove ? last.y + last.height : 0;
    }
    if (!page_ || next.channel == std::ssize(kChannels)) {
        StartPage();
        next.channel = 0;
    }
    return shelves_.emplace_back(next);
}

void GlyphAtlas::StartPage() {
    page_ = std::make_shared<Texture>(Bitmap(kPageSide, kPageSide, {0, 0, 0, 0}));
    shelves_.clear();
    glyphs_.clear();
}

}  // namespace Orvessa
