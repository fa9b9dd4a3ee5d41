/*
 * Checks how sprites, meshes and overlay rectangles reach a picture of 64 by 64 pixels: placement,
 * sorting, merging into few draws, culling, clipping and changed textures. The tests add renderers
 * in view of the fixture's camera, then draw and read pixels, or run frames and read the counters
 * of the last one.
 */
#include "engine/render/assets/primitives.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

class SpriteDrawing : public PixelTest {
protected:
    static Handle<SpriteRenderer> AddSprite(Ref<Sprite> sprite, Vec3 position) {
        const Handle<Node> node = Node::Create("Sprite");
        node->SetPosition(position);
        return node->Add<SpriteRenderer>(std::move(sprite));
    }

    // One unit is one pixel, with (0, 0) at the lower left corner.
    Handle<Camera> camera = AddPixelCamera();
};

TEST_F(SpriteDrawing, PlacesItsRectangleByThePivotAndFlipsAboutIt) {
    Bitmap sheet(4, 2, Color32::From(kWhite));
    sheet.At(2, 0) = Color32::From(kRed);
    sheet.At(3, 1) = Color32::From(kGreen);
    const auto texture = std::make_shared<Texture>(sheet, Sampling{.filter = TextureFilter::Point});
    // The rectangle takes the right half of the sheet, with red at its lower left and green at its
    // upper right. 2 pixels at 0.25 per unit give 8 units, so the sprite covers 32 to 40 both
    // ways.
    const SpriteOptions options{.rect = Rect{2, 0, 2, 2}, .pivot = {0, 0}, .pixelsPerUnit = 0.25f};
    const auto sprite = AddSprite(std::make_shared<Sprite>(texture, options), {32, 32, 0});

    Bitmap picture = Draw();
    EXPECT_TRUE(Shows(picture, 32, 32, kRed));
    EXPECT_TRUE(Shows(picture, 39, 39, kGreen));
    EXPECT_EQ(CountPixels(picture, kBlack), 64 * 64 - 8 * 8);

    // Flipped about the pivot at x = 32 it covers 24 to 32, and half alpha over black halves each
    // colour.
    sprite->flipX = true;
    sprite->color = kWhite.WithAlpha(0.5f);
    picture = Draw();
    EXPECT_TRUE(Shows(picture, 31, 32, kRed.Shaded(0.5f)));
    EXPECT_TRUE(Shows(picture, 24, 39, kGreen.Shaded(0.5f)));
    EXPECT_EQ(sprite->WorldBounds().Min(), Vec3(24, 32, 0));
}

TEST_F(SpriteDrawing, SortsByLayerThenOrderThenQueueThenDepthThenAge) {
    const auto red = AddSprite(PlainSprite(kRed, 8, 8), {32, 32, 0});
    AddSprite(PlainSprite(kGreen, 8, 8), {32, 32, 0});
    // All keys are equal here, so the younger sprite lies on top. Each step below sets a stronger
    // key against the result of the one before.
    EXPECT_TRUE(Shows(Draw(), 32, 32, kGreen));

    // The camera looks along +z, so -1 is nearer.
    red->GetNode()->SetPosition({32, 32, -1});
    EXPECT_TRUE(Shows(Draw(), 32, 32, kRed));

    // It needs a clone of its own, since a change to the shared default material would move the
    // green sprite's queue too.
    red->SetMaterial(Material::DefaultSprite()->Clone());
    red->GetMaterial()->queue -= 1;
    EXPECT_TRUE(Shows(Draw(), 32, 32, kGreen));

    red->sortingOrder = 1;
    EXPECT_TRUE(Shows(Draw(), 32, 32, kRed));

    red->sortingLayer = -1;
    EXPECT_TRUE(Shows(Draw(), 32, 32, kGreen));
}

TEST_F(SpriteDrawing, AMeshSortsBetweenTwoSprites) {
    // Depth alone would put red in front and blue at the back; the orders, with the mesh between
    // -1 and 1, reverse that.
    AddSprite(PlainSprite(kRed, 40, 40), {32, 32, -5})->sortingOrder = -1;
    AddSprite(PlainSprite(kBlue, 10, 10), {32, 32, 5})->sortingOrder = 1;
    const Handle<Node> quad = Node::Create("Quad");
    quad->SetLocalPose({32, 32, 0}, Quat(), Vec3(20));
    quad->Add<MeshRenderer>(Primitives::Quad(), Material::DefaultSprite())->color = kGreen;

    const Bitmap picture = Draw();
    EXPECT_TRUE(Shows(picture, 15, 32, kRed));
    EXPECT_TRUE(Shows(picture, 24, 32, kGreen));
    EXPECT_TRUE(Shows(picture, 32, 32, kBlue));
}

TEST_F(SpriteDrawing, OneAtlasIsOneDrawAndWhatIsOutOfViewIsCulled) {
    const Ref<Sprite> sprite = PlainSprite(kRed);
    for (int i = 0; i < 2000; ++i) {
        // The orders differ, but with one texture that does not split the draw.
        AddSprite(sprite, {i % 60, i / 60, 0})->sortingOrder = i % 7;
    }
    const auto outside = AddSprite(sprite, {70, 0, 0});
    RunFrames();

    EXPECT_EQ(GetRenderCounters().lastFrame.draws, 1);
    // 2000 sprites of two triangles each; the one at x = 70 adds none.
    EXPECT_EQ(GetRenderCounters().lastFrame.triangles, 4000);
    EXPECT_EQ(GetRenderCounters().lastFrame.deviceMilliseconds, 0) << "nobody asked for pixels";
    EXPECT_FALSE(outside->IsVisible());
    outside->GetNode()->SetPosition({60, 0, 0});
    RunFrames();
    EXPECT_TRUE(outside->IsVisible());
}

TEST_F(SpriteDrawing, SpritesShareADrawOnlyWhereThatChangesNoPixel) {
    const Ref<Sprite> red = PlainSprite(kRed, 8, 8);
    const Ref<Sprite> blue = PlainSprite(kBlue, 8, 8);
    int order = 0;
    // Blue overlaps the red of its own column from y 8 to 12, but columns 16 apart do not touch.
    // So all reds may go first and all blues after them: two draws for eight orders.
    for (const float x : {8, 24, 40, 56}) {
        AddSprite(red, {x, 8, 0})->sortingOrder = order++;
        AddSprite(blue, {x, 12, 0})->sortingOrder = order++;
    }
    RunFrames();
    EXPECT_EQ(GetRenderCounters().lastFrame.draws, 2);

    // This red spans y 14 to 22 and must cover the blue that ends at 16, so it cannot join the
    // earlier reds and needs a third draw.
    AddSprite(red, {24, 18, 0})->sortingOrder = order;
    const Bitmap picture = Draw();
    EXPECT_EQ(GetRenderCounters().lastFrame.draws, 3);
    EXPECT_TRUE(Shows(picture, 24, 10, kBlue));
    EXPECT_TRUE(Shows(picture, 24, 15, kRed));
}

TEST_F(SpriteDrawing, ChangedPixelsReachTheScreen) {
    const Ref<Sprite> sprite = PlainSprite(kRed, 8, 8);
    AddSprite(sprite, {4, 4, 0});
    // The picture has been drawn once in red, so the later edit has to replace pixels already in
    // use.
    Draw();
    // Of the 4 by 4 patch, just columns 6 and 7 and rows 0 to 2 lie on the texture.
    sprite->texture->Paste(Bitmap(4, 4, Color32::From(kBlue)), 6, -1);
    const Bitmap picture = Draw();
    EXPECT_EQ(CountPixels(picture, kBlue), 2 * 3);
    EXPECT_TRUE(Shows(picture, 7, 2, kBlue));
}

TEST_F(SpriteDrawing, TheOverlayCoversTheCamerasInOrderAndIsClipped) {
    AddSprite(PlainSprite(kRed, 64, 64), {32, 32, -50});
    // The overlay is filled between the cameras' drawing and the end of the frame, and lands on
    // top of what they drew.
    Graphics::DrawCameras();
    Graphics::Overlay().AddRect({}, {0, 0, 20, 20}, kGreen);
    Graphics::Overlay().AddRect({}, {10, 0, 20, 10}, kWhite);
    // The clip runs past the right edge, so 64 - 40 = 24 columns by 4 rows remain. The next one
    // lies wholly left of the screen and adds no draw.
    Graphics::Overlay().AddRect({.clip = Rect{40, 50, 100, 4}}, {0, 0, 64, 64}, kBlue);
    Graphics::Overlay().AddRect({.clip = Rect{-9, 0, 5, 5}}, {0, 0, 64, 64}, kBlue);
    Graphics::FinishFrame();

    const Bitmap picture = Graphics::CaptureScreen();
    // 20 * 20 pixels less the 10 * 10 that white covers.
    EXPECT_EQ(CountPixels(picture, kGreen), 300);
    EXPECT_EQ(CountPixels(picture, kBlue), 24 * 4);
    EXPECT_TRUE(Shows(picture, 40, 50, kBlue));
    EXPECT_EQ(GetRenderCounters().lastFrame.draws, 3);
}

TEST_F(SpriteDrawing, TheDevicesOwnTimeIsMeasuredWhenAskedFor) {
    Graphics::Settings().drawMode = DrawMode::Always;
    Graphics::Settings().timeDevice = true;
    // Several frames leave time for a measurement to come back from the device.
    for (int frame = 0; frame < 8; ++frame) {
        Draw();  // waits for the device
    }
    EXPECT_GT(GetRenderCounters().gpuMilliseconds.value_or(0), 0);

    Graphics::Settings().timeDevice = false;
    Draw();
    EXPECT_FALSE(GetRenderCounters().gpuMilliseconds);
}

}  // namespace
}  // namespace Orvessa::Testing
