/*
 * Stacks overlapping, half-clear bands and checks that materials admitted to the shared effect
 * page merge their draws without changing the picture. One test expects a full merge of bands
 * whose materials alternate; the other expects bands with special needs to stay apart. Both go
 * through a helper that draws before and after admission, compares all pixels and returns the draw
 * count.
 */
#include "engine/render/record/effect_page.hpp"

#include "engine/render/line_renderer.hpp"
#include "engine/render/render_counters.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

class EffectPageTest : public PixelTest {
protected:
    /// Its picture has one colour on the left and a half-clear other on the right.
    static Ref<Material> MaterialOf(Color left, Color right, Sampling sampling = {}) {
        Bitmap picture(2, 1, Color32::From(left));
        picture.At(1, 0) = Color32::From(right.WithAlpha(0.5f));
        // The default sprite material is shared, so the texture goes on a copy.
        const Ref<Material> material = Material::DefaultSprite()->Clone();
        material->SetMainTexture(std::make_shared<Texture>(std::move(picture), sampling));
        return material;
    }

    /// Over half of the one before it.
    Handle<LineRenderer> AddBand(Ref<Material> material) {
        // Bands are 8 high and 4 apart: the first spans 4 to 12, the second 8 to 16. The rising
        // sorting order fixes which lies on top, so a merge that reordered them would show.
        const float y = 8 + 4.0f * bands_;
        const auto band = Node::Create("Band")->Add<LineRenderer>();
        band->points = {{4, y, 0}, {60, y, 0}};
        band->startWidth = 8;
        band->endWidth = 8;
        band->sortingOrder = bands_++;
        band->SetMaterial(std::move(material));
        return band;
    }

    /// Admits them, and gives the draws that are left. The picture must not change.
    static int DrawsOnceAdmitted(std::initializer_list<Ref<Material>> materials) {
        const Bitmap before = Draw();
        for (const Ref<Material>& material : materials) {
            EffectPage::Shared().Admit(*material);
        }
        const Bitmap after = Draw();
        int changed = 0;
        for (int y = 0; y < after.Height(); ++y) {
            for (int x = 0; x < after.Width(); ++x) {
                // Differences are summed first, so a bad merge gives one failure and not one for
                // each pixel.
                changed += !Shows(after, x, y, before.At(x, y).ToColor());
            }
        }
        EXPECT_EQ(changed, 0);
        // The counters describe the latest frame, so nothing may be drawn between the second
        // picture and this line.
        return GetRenderCounters().lastFrame.draws;
    }

private:
    Handle<Camera> camera_ = AddPixelCamera();
    int bands_ = 0;
};

TEST_F(EffectPageTest, InterleavedEffectsBecomeOneDrawAndLookTheSame) {
    const Ref<Material> warm = MaterialOf(kRed, kGreen);
    const Ref<Material> cold = MaterialOf(kBlue, kWhite);
    // Neighbours never share a material here, so the nine bands cannot be joined by sorting
    // without changing what lies on top.
    for (int i = 0; i < 3; ++i) {
        AddBand(warm);
        AddBand(cold);
        AddBand(nullptr)->texturing = LineTexturing::Tile;
    }
    EXPECT_EQ(DrawsOnceAdmitted({warm, cold}), 1);
}

TEST_F(EffectPageTest, WhatThePageWouldChangeKeepsItsOwnDraw) {
    const Ref<Material> plain = MaterialOf(kRed, kGreen);
    const Ref<Material> light = MaterialOf(kBlue, kGreen);
    light->SetBlend(BlendFactor::SrcAlpha, BlendFactor::One);
    const Ref<Material> blocky = MaterialOf(kGreen, kBlue, {.filter = TextureFilter::Point});

    // After the first band, each one differs in a single respect: additive blending, point
    // filtering, a tiled texture, or a colour of its own on the renderer. Five bands therefore
    // stay five draws.
    AddBand(plain);
    AddBand(light);
    AddBand(blocky);
    AddBand(plain)->texturing = LineTexturing::Tile;
    AddBand(plain)->Overrides().SetColor(kMainColor, kBlue);
    EXPECT_EQ(DrawsOnceAdmitted({plain, light, blocky}), 5);
}

}  // namespace
}  // namespace Orvessa::Testing
