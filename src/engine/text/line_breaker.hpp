// Cuts a shaped text into lines at one font size, and measures them.
#pragma once

#include <vector>

#include "engine/text/shaped_text.hpp"
#include "engine/text/text_format.hpp"

namespace Orvessa {

struct TextLine {
    std::size_t first = 0;  ///< its clusters, without the blanks at which it was broken
    std::size_t end = 0;
    float width = 0;
    float size = 0;   ///< of its largest text
    float depth = 0;  ///< from the top of the text down to its baseline
};

struct TextLines {
    std::vector<TextLine> lines;
    Vec2 extent{};
    bool splitsWord = false;  ///< a word was wider than the box
};

class LineBreaker {
public:
    LineBreaker(const Font& font, const ShapedText& text, const TextFormat& format, float size);

    /// Lines end at line feeds and, when the format wraps, before they grow past `width`.
    TextLines Break(float width) const;
    /// Drops clusters from the end of the line until it is at most `width` wide.
    void Shorten(TextLine& line, float width) const;

    float SizeOf(const Cluster& cluster) const;
    float AdvanceOf(const Cluster& cluster) const;
    /// From the top of the text down to the bottom of the line.
    float BottomOf(const TextLine& line) const;

private:
    std::size_t FindBreak(std::size_t first, float width, bool& splitsWord) const;
    bool MayBreakBefore(std::size_t index) const;
    void Measure(TextLine& line) const;
    void AddLine(TextLines& result, std::size_t first, std::size_t end) const;

    const Font& font_;
    const ShapedText& text_;
    const TextFormat& format_;
    float size_;
};

/// Lengths that differ by less than this count as equal, so a text fits its own preferred size.
inline constexpr float kFitTolerance = 0.01f;

}  // namespace Orvessa
