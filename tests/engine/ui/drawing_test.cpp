/*
 * Draws widgets on a 64 by 64 canvas and compares colour counts or single pixels with areas worked
 * out by hand. A changed property shows in the next Draw, so one test can go through a series of
 * settings. Some cases also read how many draws the last frame took, to check that joining images
 * saves work without changing the picture.
 */
#include "engine/render/render_counters.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/widget_effects.hpp"
#include "tests/engine/ui/widget_fixture.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa {
namespace {

using namespace Testing;

/// 8 by 8: a red border 2 wide, around a middle that is green on the left and blue on the right.
Ref<Sprite> FramedSprite() {
    Bitmap pixels(8, 8, Color32::From(kRed));
    pixels.Paste(Bitmap(2, 4, Color32::From(kGreen)), 2, 2);
    pixels.Paste(Bitmap(2, 4, Color32::From(kBlue)), 4, 2);
    return std::make_shared<Sprite>(
        std::make_shared<Texture>(pixels, Sampling{.filter = TextureFilter::Point}),
        SpriteOptions{.border = {2, 2, 2, 2}});
}

class WidgetPixelTest : public PixelTest {
protected:
    Handle<Camera> camera = AddPixelCamera();
    Handle<Canvas> canvas = AddCanvas();
};

TEST_F(WidgetPixelTest, ASlicedBorderKeepsItsSizeUntilItDoesNotFit) {
    const auto image =
        AddWidget<Image>(canvas, "Plate", Box(0, 0, 44, 24), FramedSprite(), ImageType::Sliced);
    // The border stays 2 wide and leaves a middle of 40 by 20, split at x = 2 + 20 = 22 into green
    // and blue.
    EXPECT_EQ(CountPixels(Draw(), kRed), 44 * 24 - 40 * 20);
    EXPECT_TRUE(Shows(Draw(), 21, 10, kGreen));
    EXPECT_TRUE(Shows(Draw(), 22, 10, kBlue));

    image->pixelsPerUnitMultiplier = 0.5f;
    EXPECT_EQ(CountPixels(Draw(), kRed), 44 * 24 - 36 * 16);

    // Borders of 4 do not fit into a width of 2 and are reduced. The half-transparent colour shows
    // that they do not overlap either, as pixels covered twice would be brighter.
    image->GetRect()->Place(Box(10, 10, 2, 24));
    image->color.a = 0.5f;
    EXPECT_EQ(CountPixels(Draw(), kRed.Shaded(0.5f)), 2 * 24);
}

TEST_F(WidgetPixelTest, TilesRepeatAndTheLastIsCutShort) {
    AddWidget<Image>(canvas, "Tiles", Box(0, 0, 18, 14), FramedSprite(), ImageType::Tiled);
    const Bitmap picture = Draw();
    // The middle is 14 by 10 and a tile repeats after 4, so three and a half tiles fit: four green
    // strips 2 wide, but three blue ones.
    EXPECT_EQ(CountPixels(picture, kGreen), 8 * 10);
    EXPECT_EQ(CountPixels(picture, kBlue), 6 * 10);
    EXPECT_TRUE(Shows(picture, 6, 5, kGreen));
}

TEST_F(WidgetPixelTest, FillsGrowFromTheirOrigin) {
    using enum FillMethod;
    using enum FillOrigin;
    const auto image = AddWidget<Image>(canvas, "Fill", {}, kRed);
    // The points lie just inside and just outside the edge where the fill ends. Radial fills turn
    // clockwise unless told otherwise: 0.125 from the top ends at the upper right corner, and
    // 0.625 from the right passes bottom and left to end at the upper left one.
    const struct {
        Fill fill;
        float amount;
        Int2 in, out;
    } cases[] = {
        {{Straight, Left}, 0.25f, {15, 30}, {16, 30}},
        {{Straight, Top}, 0.25f, {30, 48}, {30, 47}},
        {{Radial, Top}, 0.125f, {55, 60}, {60, 55}},
        {{Radial, Top, false}, 0.25f, {2, 34}, {34, 60}},
        {{Radial, Right}, 0.625f, {3, 55}, {8, 60}},
        {{Radial, Bottom, false}, 0.875f, {3, 8}, {8, 3}},
    };
    for (const auto& c : cases) {
        image->SetFill(c.fill);
        image->fillAmount = c.amount;
        const Bitmap picture = Draw();
        EXPECT_TRUE(Shows(picture, c.in.x, c.in.y, kRed));
        EXPECT_TRUE(Shows(picture, c.out.x, c.out.y, kBlack));
        EXPECT_NEAR(CountPixels(picture, kRed), 64 * 64 * c.amount, 32);
    }
    for (const float nothing : {0.0f, -1.0f, NAN}) {
        image->fillAmount = nothing;
        EXPECT_EQ(CountPixels(Draw(), kRed), 0);
    }
}

TEST_F(WidgetPixelTest, PicturesKeepTheirAspectOrShowAPart) {
    AddWidget<Image>(canvas, "Icon", Box(0, 0, 64, 20), PlainSprite(kRed, 2, 1))->keepAspect = true;
    // This part of the 8 by 8 texture is x 4 to 6 and y 2 to 6, the blue half of the middle.
    AddWidget<RawImage>(canvas, "Raw", Box(0, 40, 10, 10), FramedSprite()->texture)->uv = {
        0.5f, 0.25f, 0.25f, 0.5f};
    const Bitmap picture = Draw();
    EXPECT_EQ(CountPixels(picture, kRed), 40 * 20);
    EXPECT_TRUE(Shows(picture, 12, 10, kRed));
    EXPECT_EQ(CountPixels(picture, kBlue), 10 * 10);
}

TEST_F(WidgetPixelTest, NestedClipsCutAtTheCanvasScale) {
    canvas->GetNode()->Add<CanvasScaler>(Vec2(128, 128));
    const Handle<Node> outer = AddWidget<RectClip>(canvas, "Outer", Box(20, 20, 60, 60));
    const Handle<Node> inner = AddWidget<RectClip>(outer, "Inner", Box(40, -10, 60, 50));
    const Handle<Node> wide = AddWidget<Image>(inner, "Wide", Placement::Inset(-200, -200), kRed);
    // At half scale the clips cover x 10 to 40 and 30 to 60, and y 10 to 40 and 5 to 30. What both
    // allow is x 30 to 40 and y 10 to 30.
    EXPECT_EQ(CountPixels(Draw(), kRed), 10 * 20);
    EXPECT_TRUE(Shows(Draw(), 30, 10, kRed));

    // A nested canvas that sorts by itself is no longer cut by the clips around it.
    wide->Add<Canvas>(1)->overrideSorting = true;
    EXPECT_EQ(CountPixels(Draw(), kRed), 64 * 64);
}

TEST_F(WidgetPixelTest, GroupsFadeAndOutlinesLieBehind) {
    const auto outer = AddWidget<CanvasGroup>(canvas, "Outer");
    const Handle<Node> box = AddWidget<Image>(outer, "Box", Box(10, 10, 20, 20), kRed);
    const auto outline = box->Add<Outline>(kGreen, Vec2(2, -2));
    // The outline reaches 2 further on all sides. The shadow is a single copy moved by (2, -2), of
    // which the box hides 18 by 18.
    EXPECT_EQ(CountPixels(Draw(), kGreen), 24 * 24 - 20 * 20);
    outline->style = OutlineStyle::Shadow;
    EXPECT_EQ(CountPixels(Draw(), kGreen), 20 * 20 - 18 * 18);
    EXPECT_TRUE(Shows(Draw(), 31, 8, kGreen));

    outline->SetEnabled(false);
    outer->alpha = 0.5f;
    box->Add<CanvasGroup>()->alpha = 0.5f;
    EXPECT_TRUE(Shows(Draw(), 20, 20, kRed.Shaded(0.25f)));
}

TEST_F(WidgetPixelTest, SmallPicturesShareOneDrawAndDoNotBleedIntoEachOther) {
    const auto fromFile = [](Color color) {
        const Bitmap picture(2, 2, Color32::From(color));
        return std::make_shared<Sprite>(
            std::make_shared<Texture>(PackedBitmap(picture.EncodePng())));
    };
    AddWidget<Image>(canvas, "Plate", Box(0, 0, 64, 64), fromFile(kRed));
    const Ref<Sprite> icon = fromFile(kGreen);
    AddWidget<Image>(canvas, "Icon", Box(8, 8, 32, 32), icon);
    AddWidget<Image>(canvas, "Mark", Box(8, 8, 4, 4), kBlue);

    const Bitmap picture = Draw();
    // Pictures made from separate textures end up in one draw. Colours blended across their edges
    // would make the exact counts below fail.
    EXPECT_EQ(GetRenderCounters().lastFrame.draws, 1);
    EXPECT_EQ(CountPixels(picture, kRed), 64 * 64 - 32 * 32);
    EXPECT_EQ(CountPixels(picture, kGreen), 32 * 32 - 16);
    EXPECT_EQ(CountPixels(picture, kBlue), 16);

    // Changing a texture that has already been drawn must show in the next picture. The icon then
    // has the mark's colour, so both count together.
    icon->texture->SetPixels(Bitmap(2, 2, Color32::From(kBlue)));
    EXPECT_EQ(CountPixels(Draw(), kBlue), 32 * 32);
}

TEST_F(WidgetPixelTest, BatchingSavesDrawsWithoutChangingWhatCovers) {
    const Ref<Sprite> plate = PlainSprite(kRed);
    const Ref<Sprite> icon = PlainSprite(kGreen);
    for (const float y : {0, 16, 32, 48}) {
        for (const float x : {0, 16, 32, 48}) {
            const auto cell = AddWidget<Image>(canvas, "Cell", Box(x, y, 16, 16), plate);
            AddWidget<Image>(cell, "Icon", Placement::Inset(4, 4), icon);
        }
    }
    EXPECT_EQ(CountPixels(Draw(), kGreen), 16 * 64);
    // The 16 plates share one draw and the 16 icons another, which is allowed because no later
    // plate lies over an earlier icon.
    EXPECT_EQ(GetRenderCounters().lastFrame.draws, 2);

    // This plate does lie over the first icon, so it must not join the other plates in the draw
    // before the icons.
    AddWidget<Image>(canvas, "Cover", Box(0, 0, 16, 16), plate);
    EXPECT_EQ(CountPixels(Draw(), kGreen), 15 * 64);
}

TEST_F(WidgetPixelTest, AWorldCanvasSortsAmongSprites) {
    const auto plate = Node::Create("Nameplate")->Add<Canvas>(900, CanvasSpace::World);
    plate->GetNode()->SetLocalPose({32, 32, 0}, Quat(), Vec3(0.2f));
    AddWidget<Image>(plate, "Back", {}, kRed);
    AddWidget<Image>(plate, "Front", Placement::Inset(25, 25), PlainSprite(kGreen));
    const auto ground = Node::Create("Ground")->Add<SpriteRenderer>();
    ground->sprite = PlainSprite(kBlue, 200, 200);
    ground->sortingOrder = 899;
    // A scale of 0.2 makes the canvas 20 pixels wide and the front image, inset by 25 on each
    // side, 10.
    EXPECT_EQ(CountPixels(Draw(), kRed), 20 * 20 - 10 * 10);

    ground->sortingOrder = 901;
    EXPECT_EQ(CountPixels(Draw(), kBlue), 64 * 64);
    ground->sortingOrder = 0;
    plate->SetEnabled(false);
    EXPECT_EQ(CountPixels(Draw(), kBlue), 64 * 64);
}

}  // namespace
}  // namespace Orvessa
