/*
 * Draws lines with known points and widths and compares pixel counts with the area worked out by
 * hand. One test covers closed loops and their corners, the other open ends, caps and tiled
 * textures.
 */
#include "engine/render/line_renderer.hpp"

#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

class Lines : public PixelTest {
protected:
    Handle<Camera> camera = AddPixelCamera();
    Handle<LineRenderer> line = Node::Create("Line")->Add<LineRenderer>();
};

TEST_F(Lines, ALoopKeepsItsWidthAndBlendsEachPixelOnce) {
    line->points = {{12, 12, 0}, {12, 52, 0}, {52, 52, 0}, {52, 12, 0}};
    line->loop = true;
    line->startWidth = line->endWidth = 8;
    line->color = kWhite.WithAlpha(0.5f);
    // The outer edge runs from 8 to 56 and the inner from 16 to 48, so 2304 - 1024 = 1280 pixels.
    // Where segments overlapped, the half-clear white would be brighter and drop out of the count.
    const int square = 48 * 48 - 32 * 32;
    EXPECT_EQ(CountPixels(Draw(), kWhite.Shaded(0.5f)), square);

    line->cornerVertices = 4;
    for (int direction = 0; direction < 2; ++direction) {
        const Bitmap picture = Draw();
        EXPECT_TRUE(Shows(picture, 55, 55, kBlack));
        EXPECT_NEAR(CountPixels(picture, kWhite.Shaded(0.5f)), square - 10, 4);
        // Running the loop the other way turns left corners into right ones, and both must be
        // rounded alike.
        std::ranges::reverse(line->points);
    }
}

TEST_F(Lines, CapsStickOutAndATiledTextureRepeatsByLength) {
    // The repeated first point makes a segment of no length, which must not disturb the line or
    // its texture.
    line->points = {{16, 32, 0}, {16, 32, 0}, {48, 32, 0}};
    line->startWidth = line->endWidth = 10;
    Bitmap dash(2, 1, Color32::From(kRed));
    dash.At(1, 0) = Color32::From(kBlue);
    line->SetMaterial(Material::DefaultSprite()->Clone());
    line->GetMaterial()->SetMainTexture(std::make_shared<Texture>(
        dash, Sampling{.filter = TextureFilter::Point, .wrap = TextureWrap::Repeat}));
    // One repeat takes 16 units, 8 red and 8 blue. Half of 32 by 10 pixels is 160 blue, and pixel
    // 35 lies 3.5 units into the second repeat, which is red.
    line->GetMaterial()->SetMainTextureTiling({1.0f / 16, 1});
    line->texturing = LineTexturing::Tile;
    Bitmap picture = Draw();
    EXPECT_EQ(CountPixels(picture, kBlue), 160);
    EXPECT_TRUE(Shows(picture, 35, 32, kRed));
    EXPECT_TRUE(Shows(picture, 50, 32, kBlack));

    line->capVertices = 2;
    picture = Draw();
    EXPECT_FALSE(Shows(picture, 50, 32, kBlack));
    // The cap has radius 5 around (48, 32). This pixel's middle is 4.5 away on both axes, about
    // 6.4 in all, and stays outside.
    EXPECT_TRUE(Shows(picture, 52, 36, kBlack));
}

}  // namespace
}  // namespace Orvessa::Testing
