/*
 * Sets a text into a box: breaks it into lines, settles its size and gives each glyph a position.
 * `LayOutText` hands everything to a `Typesetter`, which shapes the text, finds the size by trial
 * runs of a `LineBreaker`, then breaks once more at that size and places line after line. Lines
 * that do not fit are dropped before the rest is aligned, because the height of what remains
 * decides where the top lies. Depths inside the lines count downwards, while the finished layout
 * counts upwards from the bottom of the box. `MeasureText` stops after the breaking, so it follows
 * the same rules for line ends.
 */
#include "engine/text/text_layout.hpp"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/text/font.hpp"

namespace Orvessa {
namespace {

// The x that a point gains for each unit above the baseline: 20 units up move it 4.2 to the right.
constexpr float kItalicSlant = 0.21f;  // 12 degrees
constexpr float kAutoSizeStep = 0.25f;
// A character spacing of 5 at size 40 is 5 * 0.01 * 40 = 2 units.
constexpr float kEmsPerSpacingUnit = 0.01f;
/// Lengths that differ by less than this count as equal, so a text fits its own preferred size.
constexpr float kFitTolerance = 0.01f;

// A half-open range of clusters in reading order. `first` is a valid index even when the range is
// empty, and later steps read the cluster there.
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

/// Cuts a shaped text into lines at one font size, and measures them.
class LineBreaker {
public:
    // Keeps references to the font, the text and the format, so all three must outlive it. The
    // size is passed apart from the format because auto-sizing tries several sizes on one format.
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
    // The result is always greater than `first`, which is what lets the loop in `Break` come to an
    // end.
    std::size_t FindBreak(std::size_t first, float width, bool& splitsWord) const;
    bool MayBreakBefore(std::size_t index) const;
    void Measure(TextLine& line) const;
    void AddLine(TextLines& result, std::size_t first, std::size_t end) const;

    const Font& font_;
    const ShapedText& text_;
    const TextFormat& format_;
    float size_;
};

LineBreaker::LineBreaker(const Font& font, const ShapedText& text, const TextFormat& format,
                         float size)
    : font_(font), text_(text), format_(format), size_(size) {}

TextLines LineBreaker::Break(float width) const {
    const std::vector<Cluster>& clusters = text_.clusters;
    TextLines result;
    // A line feed belongs to the line that it ends, so a text ending in one gets no empty line
    // after it, and an empty text gets no lines at all.
    for (std::size_t first = 0; first < clusters.size();) {
        const std::size_t next = FindBreak(first, width, result.splitsWord);
        AddLine(result, first, next);
        first = next;
    }
    return result;
}

// Works from the end in reading order, which in right-to-left text is not the right end. Blanks at
// the end go even when the line is narrow enough, so that an ellipsis follows a word directly. A
// width below zero empties the line.
void LineBreaker::Shorten(TextLine& line, float width) const {
    while (line.end > line.first &&
           (line.width > width + kFitTolerance || text_.clusters[line.end - 1].IsBlank())) {
        line.width -= AdvanceOf(text_.clusters[--line.end]);
    }
}

float LineBreaker::SizeOf(const Cluster& cluster) const {
    return text_.styles[cluster.style].SizeIn(size_);
}

// Advance and spacing are both in ems until the last step: an advance of 0.5 with a character
// spacing of 10 at size 20 gives (0.5 + 0.1) * 20 = 12.
float LineBreaker::AdvanceOf(const Cluster& cluster) const {
    const float spacing = cluster.spaced ? format_.characterSpacing * kEmsPerSpacingUnit : 0;
    return (cluster.advance + spacing) * SizeOf(cluster);
}

// The descent is a positive length here, counted downwards like the depth.
float LineBreaker::BottomOf(const TextLine& line) const {
    return line.depth + font_.Metrics().descent * line.size;
}

/// Returns where the next line starts.
std::size_t LineBreaker::FindBreak(std::size_t first, float width, bool& splitsWord) const {
    // While this equals `first`, no place to break has been found on this line.
    std::size_t lastChance = first;
    float used = 0;
    for (std::size_t i = first; i < text_.clusters.size(); ++i) {
        const Cluster& cluster = text_.clusters[i];
        if (cluster.kind == Cluster::Kind::LineFeed) {
            return i + 1;
        }
        // Blanks count towards the width but never cause a break themselves: they may hang past
        // the edge, and `AddLine` trims them.
        used += AdvanceOf(cluster);
        // Skipping the first cluster gives every line at least one, even in a box of no width;
        // otherwise `Break` would never advance.
        if (!format_.wrap || i == first || cluster.IsBlank()) {
            continue;
        }
        lastChance = MayBreakBefore(i) ? i : lastChance;
        // With a width of 10 and clusters 3 wide, "ab cd" reaches 12 at the "c" and breaks before
        // it. A cluster without an advance starts no line, so it stays with what it follows.
        if (used > width + kFitTolerance && cluster.advance > 0) {
            // Without a chance to break, the word is cut before the cluster that went too far:
            // "abcd" at the same width becomes "abc" and "d". Auto-sizing refuses sizes at which
            // this happens.
            splitsWord = splitsWord || lastChance == first;
            return lastChance == first ? i : lastChance;
        }
    }
    return text_.clusters.size();
}

/// After a space, or after a hyphen inside a word: a minus sign stays with its number.
bool LineBreaker::MayBreakBefore(std::size_t index) const {
    // The index must be at least 1, which holds because `FindBreak` skips the first cluster of a
    // line. A hyphen that opens the text has nothing before it and allows no break.
    const Cluster::Kind before = text_.clusters[index - 1].kind;
    return before == Cluster::Kind::Space ||
           (before == Cluster::Kind::Hyphen && index > 1 && !text_.clusters[index - 2].IsBlank());
}

void LineBreaker::Measure(TextLine& line) const {
    // Adds to the width that is already there, so a line may be measured only once.
    for (std::size_t i = line.first; i < line.end; ++i) {
        line.width += AdvanceOf(text_.clusters[i]);
        line.size = std::max(line.size, SizeOf(text_.clusters[i]));
    }
    // A line of nothing but blanks still needs a height. It takes the size of its first blank,
    // which exists because `AddLine` is never given an empty range.
    if (line.first == line.end) {
        line.size = SizeOf(text_.clusters[line.first]);
    }
}

void LineBreaker::AddLine(TextLines& result, std::size_t first, std::size_t end) const {
    // Spaces at the very end of a text that does not wrap stay: a caret stands behind them.
    const bool keepsSpaces = !format_.wrap && text_.clusters[end - 1].kind == Cluster::Kind::Space;
    // Trimmed before measuring, so that hanging blanks neither shift a centred or right-aligned
    // line nor widen the text.
    while (!keepsSpaces && end > first && text_.clusters[end - 1].IsBlank()) {
        --end;
    }
    TextLine line{.first = first, .end = end};
    Measure(line);
    // The gap follows the base size and not the size of the tagged text in the line; the first
    // line has none.
    const float gap = result.lines.empty() ? 0 : format_.lineSpacing * kEmsPerSpacingUnit * size_;
    // With an ascent of 0.8, a descent of 0.2, size 30 and a gap of 6, the first baseline lies at
    // 24 and the bottom at 30; the second baseline lies at 30 + 6 + 24 = 60.
    line.depth = result.extent.y + gap + font_.Metrics().ascent * line.size;
    result.extent = {std::max(result.extent.x, line.width), BottomOf(line)};
    result.lines.push_back(line);
}

Vec2 MarginSize(const TextMargins& margins) {
    return {margins.left + margins.right, margins.top + margins.bottom};
}

bool Fits(const TextLines& lines, Vec2 room) {
    return lines.extent.x <= room.x + kFitTolerance && lines.extent.y <= room.y + kFitTolerance;
}

// Searches by halves between the two limits. `low` is returned without having been tried if
// nothing larger fits, so a text can still overflow at its smallest size.
float ChooseSize(const Font& font, const ShapedText& text, const TextFormat& format, Vec2 room) {
    if (!format.autoSize) {
        return format.size;
    }
    const auto fits = [&](float size) {
        // Each trial breaks the lines anew, since a smaller size puts more words on a line. The
        // shaped text is reused, as its measures are in ems.
        const TextLines lines = LineBreaker(font, text, format, size).Break(room.x);
        return Fits(lines, room) && !lines.splitsWord;
    };
    // Keeps the range in order when the smallest size is set above the largest; the largest then
    // wins.
    float low = std::min(format.minSize, format.maxSize);
    float high = format.maxSize;
    if (fits(high)) {
        return high;
    }
    // Whole steps, so that labels of nearly one size share their glyphs.
    while (true) {
        // From 18 to 72 the first try is 45. Between 45 and 45.25 the middle 45.125 is rounded
        // down to 45, which is no longer above `low`, and the search ends.
        const float middle = std::floor((low + high) / 2 / kAutoSizeStep) * kAutoSizeStep;
        if (!(middle > low && middle < high)) {
            return low;
        }
        (fits(middle) ? low : high) = middle;
    }
}

/// The clusters of a line from left to right: each deeper embedding is reversed once more.
std::vector<std::size_t> VisualOrder(const ShapedText& text, const TextLine& line) {
    std::vector<std::size_t> order(line.end - line.first);
    std::iota(order.begin(), order.end(), line.first);
    std::int8_t deepest = 0;
    for (const std::size_t index : order) {
        deepest = std::max(deepest, text.clusters[index].level);
    }
    // With levels 1 1 2 2 1, level 2 turns 0 1 2 3 4 into 0 1 3 2 4, and level 1 turns that into 4
    // 2 3 1 0: a number inside right-to-left text still reads from left to right. Level 0 is never
    // reversed.
    for (std::int8_t level = deepest; level > 0; --level) {
        const auto inside = [&](std::size_t index) { return text.clusters[index].level >= level; };
        for (auto start = order.begin(); start != order.end();) {
            start = std::find_if(start, order.end(), inside);
            const auto stop = std::find_if_not(start, order.end(), inside);
            std::reverse(start, stop);
            start = stop;
        }
    }
    return order;
}

// Serves for one layout: `Set` moves the result out. The font and the format are only referred to
// and must live until then.
class Typesetter {
public:
    Typesetter(const Font& font, std::string_view text, const TextFormat& format, Vec2 box)
        : font_(font),
          format_(format),
          room_(box - MarginSize(format.margins)),
          text_(ShapeText(font, text, {.richText = format.richText, .bold = format.bold})),
          size_(ChooseSize(font, *text_, format, room_)),
          breaker_(font, *text_, format, size_) {}

    TextLayout Set() && {
        TextLines broken = breaker_.Break(room_.x);
        layout_.shaped = text_;
        layout_.fontSize = size_;
        layout_.slant = format_.italic ? kItalicSlant : 0;
        // Asked before any line is dropped, so that it speaks of the whole text.
        layout_.overflows = !broken.lines.empty() && !Fits(broken, room_);
        layout_.glyphs.reserve(text_->glyphs.size());
        layout_.clusters.reserve(text_->clusters.size());

        // Must come before the alignment, which measures down to the last line that is left.
        const bool dropped = DropLinesBelowBox(broken.lines);
        AlignVertically(broken.lines);
        for (TextLine& line : broken.lines) {
            // Only the last line left can stand for the dropped ones and carry their ellipsis.
            SetLine(line, dropped && &line == &broken.lines.back());
        }
        layout_.lineCount = static_cast<int>(broken.lines.size());
        layout_.emptyCaretX = LeftOf(0);
        return std::move(layout_);
    }

private:
    bool DropLinesBelowBox(std::vector<TextLine>& lines) const {
        const std::size_t before = lines.size();
        // With line bottoms at 30, 60 and 90 in a room of 70, the third line goes. The first one
        // stays however low the box is.
        while (format_.overflow != TextOverflow::Overflow && lines.size() > 1 &&
               breaker_.BottomOf(lines.back()) > room_.y + kFitTolerance) {
            lines.pop_back();
        }
        return lines.size() < before;
    }

    void AlignVertically(const std::vector<TextLine>& lines) {
        const FontMetrics& metrics = font_.Metrics();
        // An empty text is given the height of one line, so that a caret has a place to stand.
        const float height = lines.empty() ? (metrics.ascent + metrics.descent) * size_
                                           : breaker_.BottomOf(lines.back());
        const float shareAbove = static_cast<float>(VerticalOf(format_.align)) / 2;
        // A room of 100 above a bottom margin of 10, with a text 40 high in the middle, puts the
        // top at 110 - 60 * 0.5 = 80. A text that is too high sticks out at the bottom, on both
        // sides or at the top, by its alignment.
        layout_.top = format_.margins.bottom + room_.y - (room_.y - height) * shareAbove;
        layout_.bottom = layout_.top - height;
    }

    float LeftOf(float width) const {
        const float shareLeft = static_cast<float>(HorizontalOf(format_.align)) / 2;
        return format_.margins.left + (room_.x - width) * shareLeft;
    }

    void SetLine(TextLine& line, bool moreFollows) {
        const bool cut = format_.overflow != TextOverflow::Overflow &&
                         (moreFollows || line.width > room_.x + kFitTolerance);
        const std::optional<Cluster> dots = cut ? Cut(line) : std::nullopt;
        const float dotsWidth = dots ? breaker_.AdvanceOf(*dots) : 0;
        // The ellipsis counts as part of the line, so both are aligned together.
        pen_ = {LeftOf(line.width + dotsWidth), layout_.top - line.depth};

        // A right-to-left paragraph ends on the left, so its ellipsis is placed before the
        // clusters and not after them.
        const bool rightToLeft = text_->clusters[line.first].paragraphLevel != 0;
        if (dots && rightToLeft) {
            PlaceGlyphs(*layout_.ellipsis, *dots);
        }
        for (const std::size_t index : VisualOrder(*text_, line)) {
            PlaceCluster(index);
        }
        if (dots && !rightToLeft) {
            PlaceGlyphs(*layout_.ellipsis, *dots);
        }
    }

    /// Shortens the line to the box, and returns the ellipsis that is to end it, if any.
    std::optional<Cluster> Cut(TextLine& line) {
        breaker_.Shorten(line, room_.x);
        if (format_.overflow != TextOverflow::Ellipsis) {
            return std::nullopt;
        }
        // Stored in the layout because its glyphs are read from there once this method has
        // returned.
        layout_.ellipsis = ShapeText(font_, "…", {.bold = format_.bold});
        Cluster dots = layout_.ellipsis->clusters.front();
        // Styles are looked up in the main text, so the dots take the index of the last cluster
        // kept, and with it the size and colour. An emptied line uses its first cluster.
        dots.style = text_->clusters[line.end > line.first ? line.end - 1 : line.first].style;
        // The second cut makes room for the dots: in a room of 100 with dots 12 wide, at most 88
        // remain for the text.
        breaker_.Shorten(line, room_.x - breaker_.AdvanceOf(dots));
        return dots;
    }

    void PlaceCluster(std::size_t index) {
        const Cluster& cluster = text_->clusters[index];
        const bool last = index + 1 == text_->clusters.size();
        const float left = pen_.x;
        PlaceGlyphs(*text_, cluster);
        // A cluster reaches up to the first character of the next one in reading order, whatever
        // stands beside it on the line.
        layout_.clusters.push_back({.firstCharacter = cluster.firstCharacter,
                                    .endCharacter = last
                                                        ? text_->characterCount
                                                        : text_->clusters[index + 1].firstCharacter,
                                    .leading = cluster.RightToLeft() ? pen_.x : left,
                                    .trailing = cluster.RightToLeft() ? left : pen_.x});
    }

    void PlaceGlyphs(const ShapedText& source, const Cluster& cluster) {
        const float size = breaker_.SizeOf(cluster);
        for (std::uint32_t i = 0; i < cluster.glyphCount; ++i) {
            const ShapedGlyph& glyph = source.glyphs[cluster.firstGlyph + i];
            // Must run before the glyph is added, as `AddInk` knows the first glyph by the list
            // still being empty.
            AddInk({.min = pen_ + (glyph.offset + glyph.ink.min) * size,
                    .max = pen_ + (glyph.offset + glyph.ink.max) * size});
            layout_.glyphs.push_back({.face = cluster.face,
                                      .id = glyph.id,
                                      .style = cluster.style,
                                      .pen = {pen_.x + glyph.offset.x * size, pen_.y},
                                      .rise = glyph.offset.y * size,
                                      .size = size});
        }
        pen_.x += breaker_.AdvanceOf(cluster);
    }

    void AddInk(InkBox box) {
        // Each edge is shifted by the slant at its own height, so ink below the baseline moves to
        // the left.
        box.min.x += (box.min.y - pen_.y) * layout_.slant;
        box.max.x += (box.max.y - pen_.y) * layout_.slant;
        InkBox& ink = layout_.ink;
        ink = layout_.glyphs.empty()
                  ? box
                  : InkBox{.min = glm::min(ink.min, box.min), .max = glm::max(ink.max, box.max)};
    }

    const Font& font_;
    const TextFormat& format_;
    Vec2 room_;
    // The order of these members matters: the size is chosen from the shaped text and the room,
    // and the breaker refers to the text and takes the size.
    std::shared_ptr<const ShapedText> text_;
    float size_;
    LineBreaker breaker_;
    Vec2 pen_{};
    TextLayout layout_;
};

}  // namespace

// Inside a cluster of several characters the caret goes in even steps: before the second of two
// characters between 10 and 20 it stands at 15.
float TextLayout::CaretX(std::size_t character) const {
    float x = emptyCaretX;
    for (const PlacedCluster& cluster : clusters) {
        if (character >= cluster.firstCharacter && character < cluster.endCharacter) {
            const auto share = static_cast<float>(character - cluster.firstCharacter) /
                               static_cast<float>(cluster.endCharacter - cluster.firstCharacter);
            return std::lerp(cluster.leading, cluster.trailing, share);
        }
        // Only a fallback: a cluster that starts with this character returns above, wherever it
        // stands in the list.
        x = character == cluster.endCharacter ? cluster.trailing : x;
    }
    return x;
}

// Considers only the edges of clusters, never a place inside one. Of two equally near edges the
// first found wins, and an empty text gives 0.
std::size_t TextLayout::CaretAt(float x) const {
    std::size_t nearest = 0;
    float distance = kUnboundedWidth;
    const auto consider = [&](float edge, std::size_t character) {
        if (std::abs(edge - x) < distance) {
            distance = std::abs(edge - x);
            nearest = character;
        }
    };
    for (const PlacedCluster& cluster : clusters) {
        consider(cluster.leading, cluster.firstCharacter);
        consider(cluster.trailing, cluster.endCharacter);
    }
    return nearest;
}

TextLayout LayOutText(const Font& font, std::string_view text, const TextFormat& format, Vec2 box) {
    return Typesetter(font, text, format, box).Set();
}

Vec2 MeasureText(const Font& font, std::string_view text, const TextFormat& format, float width) {
    const auto shaped = ShapeText(font, text, {.richText = format.richText, .bold = format.bold});
    const Vec2 margins = MarginSize(format.margins);
    const LineBreaker breaker(font, *shaped, format,
                              format.autoSize ? format.maxSize : format.size);
    // An unbounded width stays infinite without its margins, so only line feeds end lines. An
    // empty text measures as its margins alone.
    return breaker.Break(width - margins.x).extent + margins;
}

}  // namespace Orvessa
