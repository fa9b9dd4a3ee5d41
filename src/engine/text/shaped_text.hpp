// A text turned into glyphs. It is measured in ems, so one shaping serves every size and box.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/text/font_face.hpp"
#include "engine/text/rich_text.hpp"

namespace Orvessa {

class Font;

struct ShapedGlyph {
    GlyphId id = 0;
    Vec2 offset{};  ///< from the left end of its cluster
    InkBox ink;
};

/// Characters that are drawn together and never parted: a letter with its marks, or a ligature.
struct Cluster {
    enum class Kind : std::uint8_t { Ink, Hyphen, Space, LineFeed };

    std::uint32_t firstCharacter = 0;
    std::uint32_t firstGlyph = 0;
    std::uint32_t glyphCount = 0;
    std::uint32_t style = 0;
    const FontFace* face = nullptr;
    float advance = 0;
    std::int8_t level = 0;           ///< of bidirectional embedding; odd reads right to left
    std::int8_t paragraphLevel = 0;  ///< the same for its paragraph
    Kind kind = Kind::Ink;
    bool spaced = true;  ///< takes character spacing, which would tear joined letters apart

    bool RightToLeft() const { return level % 2 != 0; }
    bool IsBlank() const { return kind == Kind::Space || kind == Kind::LineFeed; }
};

struct ShapedText {
    std::vector<Cluster> clusters;  ///< in reading order
    std::vector<ShapedGlyph> glyphs;
    std::vector<TagStyle> styles;
    std::size_t characterCount = 0;    ///< without the tags
    std::vector<Ref<FontFace>> faces;  ///< keeps the clusters' faces alive
};

struct ShapeOptions {
    bool richText = true;
    bool bold = false;
};

/// Recent results are remembered, so a panel that is rebuilt shapes nothing again.
std::shared_ptr<const ShapedText> ShapeText(const Font& font, std::string_view text,
                                            ShapeOptions options);

}  // namespace Orvessa
