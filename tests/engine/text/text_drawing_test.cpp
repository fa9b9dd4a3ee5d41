/*
 * Draws text and overlay controls into a 1280 by 720 picture and judges them by counting or
 * probing its pixels. World text belongs to a node and shows again in later pictures, while
 * overlay calls have to be repeated for the next frame. Pictures and world positions have y going
 * up, but overlay rectangles measure y down from the top edge.
 */
#include <fmt/format.h>

#include "core/unicode.hpp"
#include "engine/input/input.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/node.hpp"
#include "engine/text/glyph_atlas.hpp"
#include "engine/text/overlay.hpp"
#include "engine/text/world_text.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

constexpr const char* kVietnamese = "Đường truyền tới máy chủ bị ngắt ★ ≥ ◀";
constexpr const char* kPersian = "اتصال به سرور قطع شد (سطح 12)";

class TextDrawing : public PixelTest {
protected:
    TextDrawing() : PixelTest(1280, 720) { AddPixelCamera(); }

    /// `size` is in pixels.
    static Handle<WorldText> AddText(std::string_view text, Vec2 at, float size) {
        const Handle<Node> node = Node::Create("Text");
        node->SetLocalPosition(Vec3(at, 0));
        node->SetLocalScale(10);
        return node->Add<WorldText>(
            text, TextFormat{.size = size, .align = TextAlign::Center, .wrap = false});
    }
};

TEST_F(TextDrawing, InkLiesWhereTheBoundsSayWithItsOutlineAroundIt) {
    // A solid square has a straight left edge, so the middle row can be probed on both sides of
    // it. Its color tag wins over the blue set next.
    const Handle<WorldText> text = AddText("<color=#F00>■</color>", {640, 360}, 200);
    text->color = kBlue;
    text->SetOutline(0.2f, kGreen);
    const Rect local = text->TextBounds();
    // The bounds are in the node's space, which is scaled by 10. One world unit is one pixel under
    // this camera, so the result serves as pixel coordinates.
    const glm::ivec2 left(text->GetNode()->ToWorld({local.x, local.Center().y, 0}));

    const Bitmap picture = Draw();
    EXPECT_TRUE(Shows(picture, left.x + 2, left.y, kRed));
    EXPECT_TRUE(Shows(picture, left.x - 2, left.y, kGreen));
    EXPECT_TRUE(Shows(picture, left.x - 8, left.y, kGreen));
    EXPECT_TRUE(Shows(picture, left.x - 12, left.y, kBlack));

    text->color.a = 0;
    EXPECT_EQ(CountPixels(Draw(), kBlack), 1280 * 720) << "the fade takes tags and outline along";
}

TEST_F(TextDrawing, TextOnAFullAtlasPageStillShows) {
    AddText("Đường", {640, 360}, 100);
    const Bitmap before = Draw();
    const FontFace& face = *Font::Default()->FaceFor(U'a', false);
    const GlyphId letter = LayOutText(*Font::Default(), "W", {}, {}).glyphs[0].id;
    const Ref<Texture> firstPage = GlyphAtlas::Shared().Field(face, letter).page;
    // Asking for the same letter at ever larger sizes uses up room, until one size lands on
    // another page and so shows that the first had no place for it.
    for (float size = 300; GlyphAtlas::Shared().Hinted(face, letter, size).page == firstPage;) {
        ++size;
    }
    EXPECT_TRUE(std::ranges::equal(Draw().Pixels(), before.Pixels()));

    AddText("Đường", {640, 160}, 100);
    EXPECT_NEAR(CountPixels(Draw(), kWhite), 2 * CountPixels(before, kWhite), 20);
}

TEST_F(TextDrawing, OverlayLastsOneFrameAndTheLowerDepthIsInFront) {
    Overlay(-1).Fill({0, 0, 10, 10}, kRed);
    Overlay(0).Fill({0, 0, 20, 20}, kGreen);
    const Bitmap picture = Draw();
    // Overlay point (5, 5) is row 720 - 5 = 715 of the picture. Both fills cover it, and depth -1
    // wins over 0.
    EXPECT_TRUE(Shows(picture, 5, 715, kRed));
    EXPECT_TRUE(Shows(picture, 15, 705, kGreen));
    EXPECT_TRUE(Shows(Draw(), 5, 715, kBlack));
}

TEST_F(TextDrawing, AnOverlayButtonNeedsBothPressAndRelease) {
    struct Panel : Component {
        void Update() override { clicks += Overlay().Button({0, 0, 100, 40}, "English") ? 1 : 0; }
        int clicks = 0;
    };
    const Handle<Panel> panel = Node::Create("Panel")->Add<Panel>();
    // Mouse y goes up: 700 is 20 below the top edge and within the button's height of 40, whereas
    // 20 is far beneath it.
    const Vec2 inside{50, 700};
    const Vec2 outside{50, 20};
    // The count is not reset between the pairs, so the one that does click has to come last.
    for (const auto& [from, to] :
         {std::pair{inside, outside}, {outside, inside}, {inside, inside}}) {
        Input::Inject(MouseButtonEvent{.position = from});
        RunFrames();
        Input::Inject(MouseButtonEvent{.down = false, .position = to});
        RunFrames(2);
        EXPECT_EQ(panel->clicks, from == to ? 1 : 0);
    }
}

TEST_F(TextDrawing, EverySymbolOfTheGameHasAGlyphAndTheSpecimenIsKept) {
    for (const char32_t character : Unicode::Decode(
             fmt::format("{}{}☆●▲▼▶→←↑−×≤≠☑☐✕✔…•·—–“”«»‹›₫پچژگ؟،Русский", kVietnamese, kPersian))) {
        EXPECT_TRUE(Font::Default()->CanDraw(character)) << static_cast<int>(character);
    }

    const Overlay overlay;
    float y = 6;
    // The steps of 1.5 times the size add up to 241.5, so the labels end 247.5 below the top and
    // stay clear of the ground, which fills the lower 450 pixels.
    for (const float size : {9.f, 10.f, 11.f, 12.f, 13.f, 14.f, 16.f, 20.f, 26.f, 30.f}) {
        const OverlayStyle style{.size = size, .wrap = false, .color = Color::Hex(0xE0D4BD)};
        overlay.Label({8, y, 0, 0}, fmt::format("{} {} <b>ĐĂNG NHẬP</b>", size, kVietnamese),
                      style);
        overlay.Label({860, y, 0, 0}, kPersian, style);
        y += size * 1.5f;
    }
    overlay.Button({900, 640, 300, 60}, "Tiếng Việt", {.size = 40});
    overlay.Toggle({900, 600, 300, 30}, true, "Repeat every 2 s");

    const Handle<Node> ground = Node::Create("Ground");
    ground->SetLocalPosition({640, 225, 1});
    ground->Add<SpriteRenderer>(PlainSprite(Color::Hex(0x7A9A4A), 1280, 450));
    // World y goes up, so these rows start just under the ground's top edge at 450 and move down
    // by subtraction.
    y = 435;
    for (const float size : {11.f, 14.f, 20.f, 30.f}) {
        AddText(kVietnamese, {320, y}, size)->SetOutline(0.25f);
        AddText(kPersian, {960, y}, size)->SetOutline(0.25f);
        y -= size * 2;
    }
    const Handle<WorldText> critical = AddText("<b>-1280 Chí mạng ữ</b>", {640, 200}, 130);
    critical->SetOutline(0.32f, {0.32f, 0.02f, 0.02f, 1});
    critical->SetGradient(
        TextGradient{.top = {1, 0.97f, 0.72f, 1}, .bottom = {1, 0.42f, 0.16f, 1}});
    AddText("Phản đòn <size=50%>ĐẠO 3</size> سلام", {420, 60}, 70)->SetItalic(true);
    KeepPicture(Draw(), "text_specimen");
}

}  // namespace
}  // namespace Orvessa::Testing
