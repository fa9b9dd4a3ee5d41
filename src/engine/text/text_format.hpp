// The settings of a text: those that decide where its glyphs go, and those that only paint them.
#pragma once

#include <cstdint>
#include <optional>

#include "engine/math/color.hpp"

namespace Orvessa {

enum class HorizontalAlign : std::uint8_t { Left, Center, Right };
enum class VerticalAlign : std::uint8_t { Top, Middle, Bottom };

/// Where a text sits in its box, row by row.
enum class TextAlign : std::uint8_t {
    TopLeft,
    Top,
    TopRight,
    Left,
    Center,
    Right,
    BottomLeft,
    Bottom,
    BottomRight
};

constexpr HorizontalAlign HorizontalOf(TextAlign align) {
    return static_cast<HorizontalAlign>(static_cast<int>(align) % 3);
}

constexpr VerticalAlign VerticalOf(TextAlign align) {
    return static_cast<VerticalAlign>(static_cast<int>(align) / 3);
}

constexpr TextAlign AlignAt(HorizontalAlign horizontal, VerticalAlign vertical) {
    return static_cast<TextAlign>(static_cast<int>(vertical) * 3 + static_cast<int>(horizontal));
}

/// What becomes of text that does not fit. The first line is always shown.
enum class TextOverflow : std::uint8_t { Overflow, Ellipsis, Truncate };

struct TextMargins {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;

    bool operator==(const TextMargins&) const = default;
};

struct TextFormat {
    float size = 36;  ///< of one em
    TextAlign align = TextAlign::TopLeft;
    bool bold = false;
    bool italic = false;
    bool richText = true;
    bool wrap = true;
    TextOverflow overflow = TextOverflow::Overflow;
    /// Takes the largest size from `minSize` to `maxSize` that fits, in place of `size`.
    bool autoSize = false;
    float minSize = 18;
    float maxSize = 72;
    float characterSpacing = 0;  ///< in hundredths of an em
    float lineSpacing = 0;       ///< in hundredths of an em
    TextMargins margins{};

    bool operator==(const TextFormat&) const = default;
};

/// Runs down each line of text, and is multiplied with its colour.
struct TextGradient {
    Color top{1, 1, 1, 1};
    Color bottom{1, 1, 1, 1};

    bool operator==(const TextGradient&) const = default;
};

struct TextOutline {
    float width = 0;  ///< 0 is none, 0.2 is usual; 0.5 is an eighth of an em and the widest
    Color color{0, 0, 0, 1};

    bool operator==(const TextOutline&) const = default;
};

struct TextPaint {
    Color color{1, 1, 1, 1};  ///< its alpha also fades the outline and <color> tags
    std::optional<TextGradient> gradient{};
    TextOutline outline{};
};

}  // namespace Orvessa
