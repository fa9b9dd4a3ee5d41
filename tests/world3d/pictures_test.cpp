/*
 * Draws the signed-in home town and judges the picture itself: at several zooms, past the edge of
 * the painted ground, under a skill's light and with shadows off. Views are positioned and given
 * time to settle before pixels are read. The log is checked as well, because a missing picture is
 * replaced by a plain colour and might go unnoticed on screen.
 */
#include "tests/support/core/log_capture.hpp"
#include "tests/support/world3d/world_test.hpp"
#include "world3d/ground/ground_material.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::WorldTest;

TEST_F(WorldTest, TheTownIsPaintedNearAndFar) {
    // Capturing starts before SignIn, so that problems while the town loads are caught too.
    const Testing::LogCapture log;
    SignIn({.seeds = {"midgame"}, .login = "hero_99"});
    const Int2 hall = CellOf(First(Data::BuildingID::townhall));
    for (const auto& [name, zoom] : {std::pair("near", 2.5f), {"play", 5.0f}, {"far", 13.0f}}) {
        LookAt(hall, zoom);
        RunFor(1);
        Photograph(fmt::format("world_home_{}", name));
    }
    // Beyond the painted square, the skirt hides the camera's background.
    const Handle<Camera> world = ZARN_World3D::Cam3();
    // A blue background turns any gap in the ground into pixels that can be counted.
    world->background = Testing::kBlue;
    for (const Int2 corner : {Int2(-20, 20), Int2(70, 20)}) {
        LookAt(corner, 13);
        RunFor(1);
        EXPECT_EQ(Testing::CountPixels(Draw(), Testing::kBlue, /*tolerance=*/60), 0);
    }
    EXPECT_FALSE(log.Has("THIEU"));
    EXPECT_EQ(log.Errors(), std::vector<std::string>{});
}

TEST_F(WorldTest, ASkillLightsTheGroundWithinItsRange) {
    constexpr Int2 kBelow{5, 5};
    // Three cells away on both axes, so about 4.24 cells from the light, which reaches 3.
    constexpr Int2 kBeyond{8, 2};
    SignIn();
    LookAt(kBelow);
    RunFor(1);
    const Bitmap unlit = Draw();
    // Compares red with the unlit picture at the same pixel, so the colour of the ground itself
    // cancels out. Red is the light's strongest channel.
    const auto gainAt = [&](const Bitmap& picture, Int2 cell) {
        const Int2 pixel = ScreenOf(cell);
        return picture.At(pixel.x, pixel.y).r - unlit.At(pixel.x, pixel.y).r;
    };

    const float cell = ZARN_World3D::Mpc();
    std::array<Vec4, 4> places{};
    std::array<Vec4, 4> colors{};
    // The last of the four slots is used and the others stay zero, so the shader has to read the
    // whole array. The half cell centres the light, and the fourth component is its reach.
    places.back() = {(kBelow.x + 0.5f) * cell, 0.9f, (kBelow.y + 0.5f) * cell, 3 * cell};
    colors.back() = {1.6f, 0.5f, 0, 0};
    ShaderGlobals().SetVectorArray("_ZarnFxL", places);
    ShaderGlobals().SetVectorArray("_ZarnFxC", colors);
    // The arrays are already set here, so this shows that they have no effect until _ZarnFxOn is
    // raised.
    EXPECT_NEAR(gainAt(Draw(), kBelow), 0, 3) << "not switched on";

    ShaderGlobals().SetFloat("_ZarnFxOn", 1);
    const Bitmap lit = Draw();
    Testing::KeepPicture(lit, "world_skill_light");
    EXPECT_GT(gainAt(lit, kBelow), 20);
    EXPECT_NEAR(gainAt(lit, kBeyond), 0, 3);
}

TEST_F(WorldTest, WithoutShadowsTheGroundTakesThePicturesOfThe2DView) {
    const Testing::LogCapture log;
    SignIn({.options = {"-zarnshadow", "0"}});
    Photograph("world_home_flat_set");
    const auto ground = Node::FindActive("~ZARN_W3D_ground")->Get<Renderer>()->GetMaterial();
    EXPECT_NE(ground->GetTexture("_GrassA"), ground->GetTexture("_GrassB"));
    EXPECT_FALSE(log.Has("THIEU"));
    EXPECT_EQ(log.Errors(), std::vector<std::string>{});

    // A missing picture is one plain colour, and is reported once.
    EXPECT_EQ(GroundFallback("some_grass"), GroundFallback("some_grass"));
    // The name was asked for twice above, yet a single line may be logged.
    EXPECT_EQ(log.Count("THIEU anh nen some_grass"), 1);
}

}  // namespace
}  // namespace Orvessa::Keepwright
