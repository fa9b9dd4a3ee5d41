// Where each glyph of a text stands in its box.
#pragma once

#include <limits>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/text/shaped_text.hpp"
#include "engine/text/text_format.hpp"

namespace Orvessa {

struct PlacedGlyph {
    const FontFace* face = nullptr;
    GlyphId id = 0;
    std::uint32_t style = 0;  ///< index into the styles of `TextLayout::shaped`
    Vec2 pen{};               ///< on the baseline
    float rise = 0;           ///< of a mark above the baseline
    float size = 0;
};

/// The stretch of a line that some characters take.
struct PlacedCluster {
    std::size_t firstCharacter = 0;
    std::size_t endCharacter = 0;
    float leading = 0;  ///< x where reading it begins: its right end in Persian
    float trailing = 0;
};

/// Positions are measured from the box's bottom-left corner, y up.
struct TextLayout {
    std::vector<PlacedGlyph> glyphs;
    std::vector<PlacedCluster> clusters;  ///< line by line, left to right
    InkBox ink;
    float fontSize = 0;  ///< after auto-sizing
    float slant = 0;     ///< x for each unit of height, in italics
    int lineCount = 0;
    float top = 0;  ///< of the first line, or of where it would be
    float bottom = 0;
    float emptyCaretX = 0;
    bool overflows = false;  ///< the whole text does not fit, whether it was cut or not
    std::shared_ptr<const ShapedText> shaped;
    std::shared_ptr<const ShapedText> ellipsis;

    /// For a text of one line: the x of a caret before the character with this index.
    float CaretX(std::size_t character) const;
    /// For a text of one line: the caret position nearest to `x`.
    std::size_t CaretAt(float x) const;
};

inline constexpr float kUnboundedWidth = std::numeric_limits<float>::infinity();

TextLayout LayOutText(const Font& font, std::string_view text, const TextFormat& format, Vec2 box);

/// The box, margins included, that shows the whole text when it may be at most `width` wide.
/// A text that sizes itself is measured at its largest size.
Vec2 MeasureText(const Font& font, std::string_view text, const TextFormat& format,
                 float width = kUnboundedWidth);

}  // namespace Orvessa
