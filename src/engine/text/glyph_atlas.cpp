/*
 * Makes glyph pictures on demand and packs them into shared textures, with different glyphs in
 * each colour channel. Field and Hinted both go through Find, which answers from the map or makes
 * an image and passes it to Store. Store gets room from ShelfFor, which goes up the page, then on
 * to the next channel, and starts a new page after the last. Starting a page empties the map and
 * the shelves, so references and shelves from before do not survive it. MakeDistanceField uses
 * none of this state.
 */
#include "engine/text/glyph_atlas.hpp"

#include <algorithm>
#include <cmath>

#include "core/numbers.hpp"

namespace Orvessa {
namespace {

/// Where the outline passes a horizontal line: upwards is 1, downwards is -1.
struct Crossing {
    float x = 0;
    int direction = 0;
};

/// The crossings of one horizontal line, which tell the ink on it from the paper.
class ScanLine {
public:
    explicit ScanLine(std::span<const OutlineSegment> outline) : outline_(outline) {}

    void MoveTo(float y) {
        crossings_.clear();
        for (const auto& [from, to] : outline_) {
            // An end exactly at y counts as below it. A corner shared by two rising segments is
            // thus crossed once, not twice, and a horizontal segment never, which also keeps the
            // division below from being by zero.
            if ((from.y <= y) != (to.y <= y)) {
                const float x = from.x + (to.x - from.x) * (y - from.y) / (to.y - from.y);
                crossings_.push_back({.x = x, .direction = to.y > from.y ? 1 : -1});
            }
        }
    }

    // Answers for the line set by the last MoveTo. Directions to the left of x are summed: two
    // overlapping contours give 2, still ink, while a hole running the other way gives 1 - 1 = 0.
    bool IsInk(float x) const {
        int winding = 0;
        for (const Crossing& crossing : crossings_) {
            winding += crossing.x < x ? crossing.direction : 0;
        }
        return winding != 0;
    }

    // Moves the scan line, so a row being read must be set again afterwards.
    bool IsInk(Vec2 point) {
        MoveTo(point.y);
        return IsInk(point.x);
    }

private:
    std::span<const OutlineSegment> outline_;
    std::vector<Crossing> crossings_;
};

/// Contours overlap in letters such as Đ and ơ. A segment with ink on both sides is no edge.
bool IsBuried(const OutlineSegment& segment, ScanLine& scan) {
    constexpr float kProbe = 0.05f;  // pixels
    // Needs a segment of some length; the caller leaves out those whose ends are equal.
    const Vec2 along = glm::normalize(segment.to - segment.from);
    const Vec2 side = Vec2(-along.y, along.x) * kProbe;
    const Vec2 middle = (segment.from + segment.to) * 0.5f;
    return scan.IsInk(middle + side) && scan.IsInk(middle - side);
}

// Needs at least one segment. Reading only the `to` ends is enough, since in closed contours each
// point is the end of some segment.
GlyphImage EmptyImageAround(std::span<const OutlineSegment> outline, int spread) {
    Vec2 low = outline.front().from;
    Vec2 high = low;
    for (const OutlineSegment& segment : outline) {
        low = glm::min(low, segment.to);
        high = glm::max(high, segment.to);
    }
    // Rounded outwards to whole pixels before the margin is added: a low edge at -0.4 with a
    // spread of 9 gives -1 - 9 = -10.
    const glm::ivec2 corner = glm::ivec2(glm::floor(low)) - spread;
    const glm::ivec2 size = glm::ivec2(glm::ceil(high)) + spread - corner;
    return {.width = size.x, .height = size.y, .left = corner.x, .bottom = corner.y, .pixels = {}};
}

/// Lowers the squared distances of the pixels within `spread` of the segment.
void Stamp(const OutlineSegment& segment, const GlyphImage& image, int spread, float* squared) {
    // Positions are taken relative to the first pixel's centre, so that pixel centres fall on
    // whole numbers and x and y serve as both index and position.
    const Vec2 firstCentre = Vec2(image.left, image.bottom) + 0.5f;
    const Vec2 from = segment.from - firstCentre;
    const Vec2 along = segment.to - segment.from;
    const float inverseLength = 1 / glm::dot(along, along);
    const glm::ivec2 low = glm::max(glm::ivec2(glm::min(from, from + along)) - spread, 0);
    const glm::ivec2 high = glm::min(glm::ivec2(glm::max(from, from + along)) + spread + 1,
                                     glm::ivec2(image.width, image.height));
    for (int y = low.y; y < high.y; ++y) {
        float* row = squared + std::ptrdiff_t{y} * image.width;
        const float dy = static_cast<float>(y) - from.y;
        for (int x = low.x; x < high.x; ++x) {
            const float dx = static_cast<float>(x) - from.x;
            const float projected = (dx * along.x + dy * along.y) * inverseLength;
            // The nearest point of the endless line, held to the segment: beyond an end, the
            // distance is to that end.
            const float t = std::min(std::max(projected, 0.0f), 1.0f);
            const float awayX = dx - along.x * t;
            const float awayY = dy - along.y * t;
            row[x] = std::min(row[x], awayX * awayX + awayY * awayY);
        }
    }
}

constexpr std::array kChannels{&Color32::r, &Color32::g, &Color32::b, &Color32::a};
constexpr int kBorder = 2;  // clear pixels around a glyph, for filtering to reach into
constexpr int kShelfStep = 4;
// The size step that marks a distance field. Hinted asks for at least 1, so the two kinds never
// share a key.
constexpr int kFieldSize = 0;

}  // namespace

GlyphImage MakeDistanceField(std::span<const OutlineSegment> outline, int spread) {
    if (outline.empty()) {
        return {};
    }
    GlyphImage image = EmptyImageAround(outline, spread);
    const auto reach = static_cast<float>(spread);
    // Starting at the full reach caps the distance, so pixels that no segment comes near end up as
    // 0 or 255.
    std::vector<float> squared(static_cast<std::size_t>(image.width) * image.height, reach * reach);
    ScanLine scan(outline);
    for (const OutlineSegment& segment : outline) {
        if (segment.from != segment.to && !IsBuried(segment, scan)) {
            Stamp(segment, image, spread, squared.data());
        }
    }

    constexpr float kOnEdge = 127.5f;
    image.pixels.resize(squared.size());
    std::size_t index = 0;
    for (int y = 0; y < image.height; ++y) {
        scan.MoveTo(static_cast<float>(image.bottom + y) + 0.5f);
        for (int x = 0; x < image.width; ++x, ++index) {
            // With a spread of 9, a pixel 4.5 away has a distance of 0.5: 127.5 * 0.5 rounds to 64
            // outside, and 127.5 * 1.5 to 191 inside.
            const float distance = std::sqrt(squared[index]) / reach;
            const bool ink = scan.IsInk(static_cast<float>(image.left + x) + 0.5f);
            const float value = kOnEdge * (ink ? 1 + distance : 1 - distance);
            image.pixels[index] = static_cast<std::uint8_t>(std::lround(value));
        }
    }
    return image;
}

GlyphAtlas& GlyphAtlas::Shared() {
    static GlyphAtlas atlas;
    return atlas;
}

const AtlasGlyph& GlyphAtlas::Field(const FontFace& face, GlyphId glyph) {
    return Find(face, glyph, kFieldSize);
}

const AtlasGlyph& GlyphAtlas::Hinted(const FontFace& face, GlyphId glyph, float pixelsPerEm) {
    // Sizes are rounded to quarter pixels so that close ones share a picture: 13.1 / 0.25 = 52.4
    // becomes 52, drawn at 13 pixels.
    const int steps = RoundToInt(pixelsPerEm / kHintedSizeStep);
    return Find(face, glyph, std::max(steps, 1));
}

const AtlasGlyph& GlyphAtlas::Find(const FontFace& face, GlyphId glyph, int sizeSteps) {
    // The face takes the upper 32 bits, the size step the next 16 and the glyph the lowest 16.
    // Steps and glyph ids must stay below 65536, or keys would run into each other.
    const std::uint64_t key = static_cast<std::uint64_t>(face.Id()) << 32 |
                              static_cast<std::uint64_t>(sizeSteps) << 16 | glyph;
    if (const auto found = glyphs_.find(key); found != glyphs_.end()) {
        return found->second;
    }
    // Stored before the map is touched, since Store may start a page and clear the map. Glyphs
    // without a picture are remembered too, as entries without a page.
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

    // The patch begins as what the page already holds there, so writing one channel leaves the
    // glyphs in the other three as they were.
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
    // Rounding up lets glyphs of similar height share a shelf: 21 and 23 both become 24. Only a
    // shelf of exactly that height is reused, so little room is lost above a glyph.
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
        // When the top of the page is reached, packing starts again at y = 0 in the next channel,
        // over the same area.
        next.channel = fitsAbove ? last.channel : last.channel + 1;
        next.y = fitsAbove ? last.y + last.height : 0;
    }
    if (!page_ || next.channel == std::ssize(kChannels)) {
        StartPage();
        next.channel = 0;
    }
    return shelves_.emplace_back(next);
}

// The old page lives on through the Refs in copied AtlasGlyphs. The entries must go with the
// shelves, or later texts would go on using the full page.
void GlyphAtlas::StartPage() {
    page_ = std::make_shared<Texture>(Bitmap(kPageSide, kPageSide, {0, 0, 0, 0}));
    shelves_.clear();
    glyphs_.clear();
}

}  // namespace Orvessa
