/*
 * Checks pictures on their way from files to the screen: encoding and decoding, sprites and
 * textures shaped by a JSON sidecar, the freeing of temporary render textures, and pixels that
 * return after a rest. The picture of a red and a blue half serves nearly throughout, since it
 * reveals a flip, a wrap or a lost edit.
 */
#include "core/files.hpp"
#include "engine/assets/resources.hpp"
#include "engine/render/graphics.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

Bitmap RedBelowBlue() {
    Bitmap picture(16, 32, Color32::From(kBlue));
    // y counts upwards, so (0, 0) is the bottom left corner and red fills rows 0 to 15.
    picture.Paste(Bitmap(16, 16, Color32::From(kRed)), 0, 0);
    return picture;
}

TEST(Pictures, AreSavedAsPngOrJpegByTheirName) {
    const TemporaryFolder folder;
    // The first bytes prove the format; b.JPG shows that the case of the extension does not
    // matter.
    for (const auto& [name, magic] : {std::pair("a.png", "\x89PNG"), {"b.JPG", "\xff\xd8"}}) {
        ASSERT_TRUE(RedBelowBlue().Save(folder / name));
        const Bytes bytes = Files::Read(folder / name).value();
        EXPECT_TRUE(AsText(bytes).starts_with(magic));
        const Bitmap read = Bitmap::Decode(AsText(bytes));
        // JPEG loses a little, hence the tolerance of 4.
        EXPECT_TRUE(Shows(read, 8, 2, kRed, 4));
        EXPECT_TRUE(Shows(read, 8, 30, kBlue, 4));
    }
    EXPECT_FALSE(RedBelowBlue().Save(folder / "a.png" / "below a file.png"));
}

TEST(Pictures, ASidecarShapesTheSpriteAndDamageIsALoggedMiss) {
    const LogCapture logs;
    const std::string png = RedBelowBlue().EncodePng();
    const TemporaryContent content({
        {"plain.png", png},
        {"plate.png", png},
        {"plate.sprite.json", R"({"pivot": [0.25, 0], "border": [1, 2, 3, 4], "pixelsPerUnit": 16,
                                  "filter": "point", "wrap": "repeat"})"},
        {"cut.png", png.substr(0, png.size() / 2)},
        {"odd.png", png},
        {"odd.sprite.json", R"({"pivot": "middle"})"},
    });

    // Without a sidecar the pivot is the centre and 100 pixels make a unit: 16 by 32 pixels give
    // 0.16 by 0.32.
    EXPECT_EQ(Resources::Load<Sprite>("plain")->LocalRect(), (Rect{-0.08f, -0.16f, 0.16f, 0.32f}));
    const Ref<Sprite> plate = Resources::Load<Sprite>("plate");
    // 16 / 16 = 1 wide and 32 / 16 = 2 high; the pivot lies 0.25 * 1 from the left edge and on the
    // bottom.
    EXPECT_EQ(plate->LocalRect(), (Rect{-0.25f, 0, 1, 2}));
    const auto& [left, bottom, right, top] = plate->border;
    EXPECT_EQ(std::tuple(left, bottom, right, top), std::tuple(1, 2, 3, 4));
    EXPECT_EQ(plate->texture, Resources::Load<Texture>("plate"));
    EXPECT_EQ(plate->texture->sampling.filter, TextureFilter::Point);
    // v = 1 lies midway between the blue top row and, through the wrap, the red bottom row, hence
    // half of each. Clamped, it would be plain blue.
    EXPECT_EQ(plate->texture->Sample({0.5f, 1}), (Color{0.5f, 0, 0.5f, 1})) << "it wraps";

    const Sampling stated = plate->texture->sampling;
    // ForSurface keeps a sampling that a sidecar stated; a texture without one gets repeat and
    // mipmaps instead of the default.
    EXPECT_EQ(Texture::ForSurface(plate->texture)->sampling, stated);
    const Ref<Texture> plain = Resources::Load<Texture>("plain");
    EXPECT_EQ(plain->sampling, Sampling{});
    EXPECT_EQ(Texture::ForSurface(plain)->sampling,
              (Sampling{.wrap = TextureWrap::Repeat, .mipmaps = true}));
    // The odd picture itself is whole. Its sidecar gives a word as pivot instead of two numbers,
    // and the miss is logged under the picture's name.
    for (const char* name : {"cut", "odd"}) {
        EXPECT_FALSE(Resources::Load<Sprite>(name));
        EXPECT_TRUE(logs.Has(fmt::format("{}.png is damaged", name)));
    }
}

using Borrowed = SceneTest;

TEST_F(Borrowed, TexturesForAWindowsOldSizesAreSoonFreed) {
    const std::size_t before = Asset::All<RenderTexture>().size();
    // One new size a frame, so no texture fits a later request; without freeing, the count would
    // grow by 50.
    for (int width = 1; width <= 50; ++width) {
        RenderTexture::Temporary(width, 1);
        RunFrames();
    }
    EXPECT_LT(Asset::All<RenderTexture>().size(), before + 8);
}

using PictureOnDevice = PixelTest;

TEST_F(PictureOnDevice, ComesBackFromItsFileAfterARestAndKeepsAnEdit) {
    const auto texture = std::make_shared<Texture>(PackedBitmap(RedBelowBlue().EncodePng()));
    const auto shown = [&] {
        const Ref<RenderTexture> copy = RenderTexture::Temporary(16, 32);
        Graphics::Blit(texture, copy);
        return copy->ReadBack();
    };
    EXPECT_TRUE(Shows(shown(), 8, 2, kRed));
    RunFor(11);
    EXPECT_TRUE(Shows(shown(), 8, 2, kRed));

    // Green covers rows 0 to 7. The encoded picture no longer matches now, so a rest must not
    // bring its red back.
    texture->Paste(Bitmap(16, 8, Color32::From(kGreen)), 0, 0);
    for (int rest = 0; rest < 2; ++rest) {
        EXPECT_TRUE(Shows(shown(), 8, 2, kGreen));
        EXPECT_TRUE(Shows(shown(), 8, 30, kBlue));
        RunFor(11);
    }
}

}  // namespace
}  // namespace Orvessa::Testing
