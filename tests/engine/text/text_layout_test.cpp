/*
 * Lays out short strings with the default font and checks line counts, sizes, ink positions and
 * the order in which characters appear. Box widths are often taken from a measured string, so that
 * it just fits. Positions have y going up from the bottom of the box, and a line at the usual size
 * of 20 is 25.6 high.
 */
#include "engine/text/text_layout.hpp"

#include <gtest/gtest.h>

#include "core/unicode.hpp"
#include "engine/text/font.hpp"

namespace Orvessa {
namespace {

constexpr float kLine = 20 * 1.28f;
constexpr Vec2 kRoomy{2000, 500};

TextLayout LayOut(std::string_view text, const TextFormat& format = {.size = 20},
                  Vec2 box = kRoomy) {
    return LayOutText(*Font::Default(), text, format, box);
}

Vec2 Measure(std::string_view text, const TextFormat& format = {.size = 20}) {
    return MeasureText(*Font::Default(), text, format);
}

/// The characters that are shown, line by line from left to right.
std::string Shown(std::string_view text, const TextLayout& layout) {
    const std::u32string characters = ParseRichText(text).characters;
    std::u32string shown;
    for (const PlacedCluster& cluster : layout.clusters) {
        // A cluster of no width is left out, and for a cluster of several characters the first one
        // stands for the whole.
        if (cluster.leading != cluster.trailing) {
            shown += characters[cluster.firstCharacter];
        }
    }
    return Unicode::Encode(shown);
}

TEST(TextLayout, WrapsAtSpacesAndSplitsOnlyAWordWiderThanTheBox) {
    // Eight digits and a space fill the box exactly. Ten digits therefore split into two lines;
    // after a short word they start a fresh line first, which makes three. A hyphen allows a
    // break, while a no-break space ties its neighbours into one long word.
    const float width = Measure("0000 0000").x;
    const struct {
        const char* text;
        int lines;
    } cases[] = {{"", 0},
                 {"0000 0000", 1},
                 {"0000 0000   ", 1},
                 {"0000 00000", 2},
                 {"0\n\n0", 3},
                 {"0000000000", 2},
                 {"0 0000000000", 3},
                 {"0 00000-00000", 2},
                 {"0 0\u00A000000000", 3}};
    for (const auto& c : cases) {
        EXPECT_EQ(LayOut(c.text, {.size = 20}, {width, 500}).lineCount, c.lines) << c.text;
    }
    // Even a box of negative size gets one character per line, so the layout still moves forward.
    EXPECT_EQ(LayOut("abc", {.size = 20}, {-5, -5}).lineCount, 3);
}

TEST(TextLayout, PreferredSizeFollowsTagsSpacingAndMargins) {
    const Vec2 plain = Measure("0000");
    EXPECT_NEAR(plain.x, 4 * 0.572f * 20, 0.01f);
    EXPECT_FLOAT_EQ(plain.y, kLine);
    EXPECT_EQ(Measure("<size=50%>0000", {.size = 40}), plain);
    EXPECT_EQ(Measure("<b>Đường</b>"), Measure("Đường", {.size = 20, .bold = true}));
    EXPECT_GT(Measure("<b>Đường</b>").x, Measure("Đường").x);
    EXPECT_EQ(Measure(Literal("<b>")), Measure("<b>", {.size = 20, .richText = false}));

    const TextFormat loose{.size = 20,
                           .characterSpacing = 10,
                           .lineSpacing = 50,
                           .margins = {.left = 1, .top = 2, .right = 3, .bottom = 4}};
    // Spacing is in hundredths of the font size: 10 adds 2 to each of the four digits, and 50 adds
    // 10 between the lines. The margins add 1 + 3 across and 2 + 4 down.
    const Vec2 spaced = Measure("0000\n0", loose);
    EXPECT_NEAR(spaced.x, plain.x + 4 * 2 + 4, 0.01f);
    EXPECT_NEAR(spaced.y, 2 * kLine + 10 + 6, 0.01f);
    EXPECT_FALSE(LayOut("0000\n0", loose, spaced).overflows);
    EXPECT_TRUE(LayOut("0000\n0", loose, spaced - Vec2(0, 1)).overflows);
}

TEST(TextLayout, AlignsTheInkInsideTheMargins) {
    const auto ink = [](TextAlign align) {
        // The margins leave x from 20 to 220 and y from 10 to 110, with the middle at (120, 60).
        const TextFormat format{.size = 20, .align = align, .margins = {.left = 20, .bottom = 10}};
        return LayOut("HH", format, {220, 110}).ink;
    };
    const InkBox centred = ink(TextAlign::Center);
    EXPECT_NEAR((centred.min.x + centred.max.x) / 2, 120, 0.2f);
    EXPECT_NEAR((centred.min.y + centred.max.y) / 2, 60, 0.2f);
    EXPECT_NEAR(ink(TextAlign::TopLeft).min.x, 22, 0.2f);
    // The baseline lies 20 under the top at 110. A line height of 25.6 leaves 5.6 beneath it,
    // hence 10 + 5.6 when aligned to the bottom.
    EXPECT_NEAR(ink(TextAlign::TopLeft).min.y, 90, 0.01f);
    EXPECT_NEAR(ink(TextAlign::BottomRight).max.x, 218, 0.2f);
    EXPECT_NEAR(ink(TextAlign::BottomRight).min.y, 15.6f, 0.01f);
}

TEST(TextLayout, AutoSizeTakesTheLargestSizeThatFitsWithoutSplittingAWord) {
    const TextFormat format{.autoSize = true, .minSize = 10, .maxSize = 30};
    const float width = Measure("Trường").x;
    EXPECT_EQ(LayOut("Trường", format).fontSize, 30);
    // The width was measured at size 20, so a larger size would split the word.
    EXPECT_EQ(LayOut("Trường", format, {width, 500}).fontSize, 20);
    EXPECT_EQ(LayOut("Trường", format, {500, kLine}).fontSize, 20);
    EXPECT_EQ(LayOut("Trường", format, {5, 5}).fontSize, 10);
}

TEST(TextLayout, CutTextStaysInItsBoxAndKeepsItsFirstLine) {
    const char* text = "0000 1111 2222 3333";
    const Vec2 box{Measure("0000 0000").x, 5};
    const TextLayout cut = LayOut(text, {.size = 20, .overflow = TextOverflow::Truncate}, box);
    EXPECT_EQ(Shown(text, cut), "0000 1111");
    EXPECT_TRUE(cut.overflows);

    for (const bool wrap : {true, false}) {
        const TextLayout dotted =
            LayOut(text, {.size = 20, .wrap = wrap, .overflow = TextOverflow::Ellipsis}, box);
        // The ellipsis needs room inside the box, so two digits give way to it. It is found among
        // the glyphs, but Shown does not list it.
        EXPECT_EQ(Shown(text, dotted), "0000 11");
        EXPECT_EQ(dotted.glyphs.back().id, LayOut("…").glyphs[0].id);
        EXPECT_LE(dotted.ink.max.x, box.x);
    }
}

TEST(TextLayout, PersianJoinsAndReadsFromTheRightAroundItsNumbers) {
    EXPECT_EQ(Shown("سطح 12 شد", LayOut("سطح 12 شد")), "دش 12 حطس");
    const TextLayout joined = LayOut("ممم");
    // The same letter takes a different shape at the start, in the middle and at the end of a
    // joined word.
    EXPECT_NE(joined.glyphs[0].id, joined.glyphs[1].id);
    EXPECT_NE(joined.glyphs[1].id, joined.glyphs[2].id);
    EXPECT_EQ(Measure("ممم", {.size = 20, .characterSpacing = 30}), Measure("ممم"));
    EXPECT_GT(joined.CaretX(0), joined.CaretX(3));
    EXPECT_EQ(joined.CaretAt(-100), 3u);

    // U+202E forces right-to-left order, but its effect must end with the literal: the text after
    // it still reads from left to right.
    const std::string line = Literal("\u202Eشد") + ": 12 ab";
    EXPECT_EQ(Shown(line, LayOut(line)), "دش: 12 ab");
}

}  // namespace
}  // namespace Orvessa
