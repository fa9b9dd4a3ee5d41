/*
 * Checks that starting the chat fonts gives the other fonts somewhere to find letters they lack:
 * the main font first, then fonts of the system. Platform and font list are set by hand before
 * Start, which reads both.
 */
#include "features/social/chat_fonts.hpp"

#include "engine/assets/resources.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/system_fonts.hpp"
#include "engine/text/font.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using ChatFontsTest = Testing::SceneTest;

TEST_F(ChatFontsTest, OtherFontsTakeLettersFromTheMainOneAndThenFromWindows) {
    const std::string path = "Fonts/Faces/NotoSansSymbols2-Regular";
    const Ref<Font> symbols = Resources::Load<Font>(path);
    // The symbols font must lack this letter beforehand, or drawing it later would prove nothing
    // about the fallbacks.
    ASSERT_FALSE(symbols->CanDraw(U'ế'));

    Platform().kind = PlatformKind::Windows;
    // Three fonts with three outcomes: Tahoma, listed in bold alone, is reported as missing, Yu
    // Gothic fails to load and is logged, and Segoe UI borrows a real file and loads. Neither
    // failure stops the third.
    SystemFonts() = {
        {.family = "Tahoma", .style = "Bold", .file = ""},
        {.family = "Yu Gothic", .style = "Regular", .file = "/damaged"},
        {.family = "Segoe UI", .style = "Regular", .file = Resources::Folder() / (path + ".ttf")}};
    ZARN_ChatFonts::Start();

    EXPECT_TRUE(symbols->CanDraw(U'ế'));
    EXPECT_EQ(ZARN_ChatFonts::loaded, std::vector<std::string>{"Segoe UI"});
    ASSERT_EQ(Font::GlobalFallbacks().size(), 2U);
    // The order is that of the search, so the main font wins wherever both have a letter.
    EXPECT_EQ(Font::GlobalFallbacks().front(), Font::Default());
    EXPECT_EQ(Font::GlobalFallbacks().back()->Name(), "~ZARN_SYS_Segoe UI");
    EXPECT_TRUE(logs.Has("loi Yu Gothic: "));
    EXPECT_TRUE(logs.Has("khong co font he thong Tahoma"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
