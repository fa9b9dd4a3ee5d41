// The tags of rich text: <color=#RRGGBB> (or #RGB, #RRGGBBAA), <b>, <size=N> and <size=N%>.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.hpp"

namespace Orvessa {

/// What the open tags make of a stretch of text.
struct TagStyle {
    std::optional<Color> color;
    bool bold = false;
    float sizeFactor = 1;  ///< of the label's size; 0 under <size=N>
    float fixedSize = 0;

    float SizeIn(float labelSize) const { return labelSize * sizeFactor + fixedSize; }
};

/// A text without its tags, and the style of each of its characters.
struct StyledText {
    std::u32string characters;
    std::vector<TagStyle> styles{TagStyle{}};
    std::vector<std::uint32_t> styleOf;  ///< for each character, an index into `styles`
};

/// Tags nest, and one left open lasts to the end. Anything else in angle brackets is plain text.
StyledText ParseRichText(std::string_view text);
StyledText ParsePlainText(std::string_view text);

/// Makes somebody else's text (a name, a chat line) show as it was written, alone or inside a
/// rich string: it opens and closes no tag, and does not turn the direction of its neighbours.
/// It adds invisible characters, so use the result for display only.
std::string Literal(std::string_view text);

/// Makes a sentence of the server open and close no tag of rich text. Unlike a `Literal`, it is
/// still translated, but for the names that the server put in it verbatim.
std::string Untagged(std::string_view sentence);

}  // namespace Orvessa
