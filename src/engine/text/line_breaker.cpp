/*
 * Fills lines greedily at one font size. Break alternates between FindBreak, which decides where
 * the next line starts, and AddLine, which trims the blanks, measures what is left and places it
 * under the lines before. Widths come from AdvanceOf throughout, so breaking, measuring and
 * shortening agree. The font, text and format are held by reference and must outlive the breaker.
 */
#include "engine/text/line_breaker.hpp"

#include <algorithm>

#include "engine/text/font.hpp"

namespace Orvessa {
namespace {

constexpr float kEmsPerSpacingUnit = 0.01f;

}  // namespace

LineBreaker::LineBreaker(const Font& font, const ShapedText& text, const TextFormat& format,
                         float size)
    : font_(font), text_(text), format_(format), size_(size) {}

TextLines LineBreaker::Break(float width) const {
    const std::vector<Cluster>& clusters = text_.clusters;
    TextLines result;
    for (std::size_t first = 0; first < clusters.size();) {
        // The result is always past `first`, even when the box is narrower than one cluster, so
        // each line takes at least one and the loop ends.
        const std::size_t next = FindBreak(first, width, result.splitsWord);
        AddLine(result, first, next);
        first = next;
    }
    return result;
}

// Trailing blanks go even when the line already fits. Size and depth stay as they were, so the
// baseline does not move.
void LineBreaker::Shorten(TextLine& line, float width) const {
    while (line.end > line.first &&
           (line.width > width + kFitTolerance || text_.clusters[line.end - 1].IsBlank())) {
        line.width -= AdvanceOf(text_.clusters[--line.end]);
    }
}

float LineBreaker::SizeOf(const Cluster& cluster) const {
    return text_.styles[cluster.style].SizeIn(size_);
}

float LineBreaker::AdvanceOf(const Cluster& cluster) const {
    const float spacing = cluster.spaced ? format_.characterSpacing * kEmsPerSpacingUnit : 0;
    return (cluster.advance + spacing) * SizeOf(cluster);
}

float LineBreaker::BottomOf(const TextLine& line) const {
    return line.depth + font_.Metrics().descent * line.size;
}

/// Returns where the next line starts.
std::size_t LineBreaker::FindBreak(std::size_t first, float width, bool& splitsWord) const {
    std::size_t lastChance = first;
    float used = 0;
    for (std::size_t i = first; i < text_.clusters.size(); ++i) {
        const Cluster& cluster = text_.clusters[i];
        if (cluster.kind == Cluster::Kind::LineFeed) {
            return i + 1;
        }
        used += AdvanceOf(cluster);
        // The first cluster always stays on its line, and blanks may hang over the edge, since
        // AddLine trims them. Their advance still counts against whatever follows.
        if (!format_.wrap || i == first || cluster.IsBlank()) {
            continue;
        }
        lastChance = MayBreakBefore(i) ? i : lastChance;
        // A cluster without advance stays with the one before it. If no chance to break was found,
        // the word is cut here and that is reported.
        if (used > width + kFitTolerance && cluster.advance > 0) {
            splitsWord = splitsWord || lastChance == first;
            return lastChance == first ? i : lastChance;
        }
    }
    return text_.clusters.size();
}

/// After a space, or after a hyphen inside a word: a minus sign stays with its number.
bool LineBreaker::MayBreakBefore(std::size_t index) const {
    const Cluster::Kind before = text_.clusters[index - 1].kind;
    return before == Cluster::Kind::Space ||
           (before == Cluster::Kind::Hyphen && index > 1 && !text_.clusters[index - 2].IsBlank());
}

void LineBreaker::Measure(TextLine& line) const {
    for (std::size_t i = line.first; i < line.end; ++i) {
        line.width += AdvanceOf(text_.clusters[i]);
        line.size = std::max(line.size, SizeOf(text_.clusters[i]));
    }
    // A line with nothing left takes the size of the cluster at its start, so an empty line still
    // has height.
    if (line.first == line.end) {
        line.size = SizeOf(text_.clusters[line.first]);
    }
}

void LineBreaker::AddLine(TextLines& result, std::size_t first, std::size_t end) const {
    // Spaces at the very end of a text that does not wrap stay: a caret stands behind them.
    const bool keepsSpaces = !format_.wrap && text_.clusters[end - 1].kind == Cluster::Kind::Space;
    while (!keepsSpaces && end > first && text_.clusters[end - 1].IsBlank()) {
        --end;
    }
    TextLine line{.first = first, .end = end};
    Measure(line);
    const float gap = result.lines.empty() ? 0 : format_.lineSpacing * kEmsPerSpacingUnit * size_;
    // extent.y is the bottom of the previous line. At size 20 with the default metrics and no line
    // spacing, the first baseline is at 20 and its bottom at 25.6; the second baseline is at 45.6.
    line.depth = result.extent.y + gap + font_.Metrics().ascent * line.size;
    result.extent = {std::max(result.extent.x, line.width), BottomOf(line)};
    result.lines.push_back(line);
}

}  // namespace Orvessa
