// Textures, materials and the building blocks of modules.
#include "effects/blocks/easing.hpp"
#include "effects/blocks/layer.hpp"
#include "effects/blocks/streaks.hpp"
#include "effects/textures/motifs.hpp"
#include "tests/support/engine/near.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Blocks = SceneTest;

// Pins the noise to fixed numbers. Hash gives a whole number out of 65535, for negative cells as
// well.
TEST(EffectNoise, GivesTheSameValuesEverywhere) {
    using namespace VfxShapes;
    EXPECT_FLOAT_EQ(Hash(1, 0, 0), 29142 / 65535.0f);
    EXPECT_FLOAT_EQ(Hash(-1, 0, 0), 23845 / 65535.0f);
    EXPECT_NEAR(VNoise(7.5f, 0.5f, 0, 8), 0.4731f, 1e-4f);
    // The period is 8, and 7.5 - 8 = -0.5, so both places must agree, or a tiled texture would
    // show a seam.
    EXPECT_NEAR(VNoise(-0.5f, 0.5f, 0, 8), 0.4731f, 1e-4f);
    EXPECT_NEAR(Fbm(0.5f, 0.5f, 0, 8), 0.4538f, 1e-4f);
    // The edges may run downwards: (0.9 - 1) / (0.85 - 1) = 0.667, and 3t² - 2t³ of that is
    // 0.7407.
    EXPECT_NEAR(SS(1, 0.85f, 0.9f), 0.7407f, 1e-4f);
    EXPECT_FLOAT_EQ(VfxEasing::Rnd(0, 0), 7 / 65535.0f);
}

TEST_F(Blocks, TexturesArePaintedOnceAndMissingOnesWarnOnce) {
    const auto half = ZARN_VfxTex::Make("half", {1, 2}, [](float, float v) {
        return ZARN_VfxTex::Texel{.light = 4 * v, .alpha = 0.5f};
    });
    // The alpha is 0.5 * 255 = 127.5 with the fraction dropped.
    EXPECT_EQ(half->Pixels().At(0, 0), (Color32{0, 0, 0, 127}));
    EXPECT_EQ(half->Pixels().At(0, 1), (Color32{255, 255, 255, 127}));
    EXPECT_EQ(ZARN_VfxTex::Get("half"), half);
    // Values 0.001 apart share one material, so nearly equal requests do not each make their own.
    EXPECT_EQ(ZARN_VfxMat::Get("dot", VfxBlend::Add, 1.4f),
              ZARN_VfxMat::Get("dot", VfxBlend::Add, 1.401f));

    // Only the name with an @ is reported, and just once, although Sprite and Sheet both ask for
    // it.
    EXPECT_FALSE(ZARN_VfxTex::Sprite("unknown"));
    EXPECT_FALSE(ZARN_VfxTex::Sprite("@absent"));
    EXPECT_FALSE(ZARN_VfxTex::Sheet("@absent", 2, 2));
    EXPECT_EQ(logs.Lines(Log::Level::Warning),
              std::vector<std::string>{"[ZARN_VFX] thieu tai san @absent"});
}

TEST_F(Blocks, AFlipbookRunsFromItsTopLeftCell) {
    VfxFlip flip(Node::Create("Effect"), {.texture = "ring", .columns = 4, .rows = 4},
                 VfxBlend::Add, 1);
    // Cells are 64 pixels wide and y counts from the bottom. Progress 0.5 is cell 8 of 16, the
    // first in the third row, so y = 256 - 3 * 64 = 64. Progress 1 holds the last cell; beyond it
    // the picture goes off.
    const struct {
        float progress;
        Vec2 corner;
    } cases[] = {{0, {0, 192}}, {0.5f, {0, 64}}, {0.999f, {192, 0}}, {1, {192, 0}}};
    for (const auto& c : cases) {
        flip.Set(c.progress, {});
        EXPECT_EQ(flip.sr->sprite->rect, Rect::Between(c.corner, c.corner + 64.0f)) << c.progress;
    }
    flip.Set(1.01f, {});
    EXPECT_FALSE(flip.sr->Enabled());
}

TEST_F(Blocks, ALayerTurnsUprightOrOnTheGround) {
    VfxLayer layer(Node::Create("Effect"), {.texture = "streak"});
    const VfxPose pose{.at = {3, 1, 0}, .size = {2, 1}, .turn = 90};
    layer.Set(pose);
    EXPECT_TRUE(IsNear(layer.sr->WorldBounds().Size(), Vec3(1, 2, 0)));
    // On the ground the same pose keeps its width of 2 despite the quarter turn.
    layer.SetGround(pose);
    EXPECT_TRUE(IsNear(layer.sr->WorldBounds().Size(), Vec3(2, 1, 0)));
    EXPECT_TRUE(IsNear(layer.sr->WorldBounds().center, pose.at));
    // An alpha of 0.002 is less than one step of 1 / 255, so the layer is not drawn at all.
    layer.Set({.color = kWhite.WithAlpha(0.002f)});
    EXPECT_FALSE(layer.sr->Enabled());
}

TEST_F(Blocks, ARibbonNeedsTwoPoints) {
    VfxRibbon ribbon(Node::Create("Effect"), nullptr, "ribbon");
    const VfxRibbonPoint points[] = {{.halfWidth = 1}, {.at = {4, 0, 0}, .halfWidth = 0.5f}};
    ribbon.Set(points, {.uScale = 0.5f});
    const MeshData& mesh = ribbon.mr->mesh->Data();
    // Each point gives two corners, one half width to either side of the path.
    EXPECT_EQ(mesh.positions,
              (std::vector<Vec3>{{0, -1, 0}, {0, 1, 0}, {4, -0.5f, 0}, {4, 0.5f, 0}}));
    // The second point lies 4 units along the ribbon, and 4 * 0.5 gives u = 2.
    EXPECT_EQ(mesh.uvs[2], Vec2(2, 1));
    EXPECT_EQ(ribbon.mr->mesh->TriangleCount(), 2);
    ribbon.Set(std::span(points).first(1), {});
    EXPECT_FALSE(ribbon.mr->Enabled());
}

}  // namespace

}  // namespace Orvessa::Testing
