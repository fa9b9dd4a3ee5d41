/*
 * Parses marked-up strings and checks the plain characters that remain, along with the style found
 * for a character through its index in styleOf. Malformed tags must come out as text, and escaped
 * text must not act as a tag.
 */
#include "engine/text/rich_text.hpp"

#include <gtest/gtest.h>

#include "core/unicode.hpp"

namespace Orvessa {
namespace {

TEST(RichText, TagsNestAndEachCloseRestoresTheOneBefore) {
    const StyledText text = ParseRichText(
        "a<color=#F00><b>b<size=50%><color=#00FF0080>c</color><size=15>d</size></b>e");
    ASSERT_EQ(text.characters, U"abcde");
    const auto style = [&](int index) { return text.styles[text.styleOf[index]]; };

    EXPECT_FALSE(style(0).color);
    EXPECT_EQ(style(2).color, (Color{0, 1, 0, 128 / 255.0f}));
    EXPECT_EQ(style(3).color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(style(3).SizeIn(40), 15);
    // Closing size 15 brings back the enclosing 50%, and half of 40 is 20.
    EXPECT_EQ(style(4).SizeIn(40), 20);
    EXPECT_TRUE(style(3).bold);
    EXPECT_FALSE(style(4).bold);
}

TEST(RichText, WhatIsNotATagIsText) {
    for (const char* text : {"<", "a < b > c", "<b", "<>", "<color=#12>", "<color=#GG0000>",
                             "<color=#>", "<size=>", "<size=-3>", "<size=nan>", "<size=1e9>"}) {
        EXPECT_EQ(ParseRichText(text).characters, Unicode::Decode(text));
    }
    // The first < begins no tag and stays, while closing tags with nothing open vanish.
    EXPECT_EQ(ParseRichText("<<b>x</color></size>").characters, U"<x");
}

TEST(RichText, LiteralTextNeitherOpensNorClosesATag) {
    // The literal's last < and the b> after it must not join into a bold tag.
    const StyledText text = ParseRichText("<color=#F00>" + Literal("</color><size=99><") + "b>!");
    const TagStyle& last = text.styles[text.styleOf.back()];
    EXPECT_TRUE(last.color);
    EXPECT_FALSE(last.bold);
    EXPECT_EQ(last.SizeIn(20), 20);
}

}  // namespace
}  // namespace Orvessa
