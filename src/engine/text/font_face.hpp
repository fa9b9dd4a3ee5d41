// One font file: which characters it has, how they are shaped, and the outlines of its glyphs.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa {

struct ResourceFile;

using GlyphId = std::uint32_t;

/// A glyph as the shaper placed it. Lengths are in ems.
struct FaceGlyph {
    GlyphId id = 0;
    std::uint32_t character = 0;  ///< index of the first character that the glyph stands for
    float advance = 0;
    Vec2 offset{};
};

/// The box around a glyph's ink, in ems from the pen. Both corners are equal for a space.
struct InkBox {
    Vec2 min{};
    Vec2 max{};

    bool Empty() const { return max.x <= min.x || max.y <= min.y; }
};

/// A straight piece of a glyph's outline.
struct OutlineSegment {
    Vec2 from{};
    Vec2 to{};
};

/// One byte a pixel, bottom row first.
struct GlyphImage {
    int width = 0;
    int height = 0;
    int left = 0;  ///< pixels from the pen to the image's left edge
    int bottom = 0;
    std::vector<std::uint8_t> pixels;
};

/// A TrueType or OpenType file, opened. Main thread only.
class FontFace : public Asset {
public:
    static constexpr std::array kExtensions{".ttf", ".otf"};
    static Ref<FontFace> FromFile(const ResourceFile& file);

    /// Throws when the bytes are not a scalable font.
    explicit FontFace(std::string bytes);
    ~FontFace() override;

    std::string FamilyName() const;
    bool Has(char32_t character) const;

    /// Shapes `count` characters from `first`; the rest of `text` is their context. The glyphs
    /// come from left to right.
    std::vector<FaceGlyph> Shape(std::u32string_view text, std::size_t first, std::size_t count,
                                 bool rightToLeft) const;

    InkBox Ink(GlyphId glyph) const;
    /// The closed contours of a glyph, in pixels, with curves cut into short segments.
    std::vector<OutlineSegment> Outline(GlyphId glyph, float pixelsPerEm) const;
    /// The coverage of a glyph whose horizontal strokes were moved onto pixel rows. Each screen
    /// pixel is `oversampling` image pixels wide.
    GlyphImage Hinted(GlyphId glyph, float pixelsPerEm, int oversampling) const;

private:
    struct Native;

    std::unique_ptr<Native> native_;
};

}  // namespace Orvessa
