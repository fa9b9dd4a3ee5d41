/*
 * Looks at troop figures as pictures: drawn frames are compared with a bare meadow, whose pixels
 * are counted to tell whether a figure shows. Figures are filmed either into a common atlas or by
 * a camera of their own, and launch options choose between the two, so the tests set them before
 * deploying. The atlas, the rate of filming and saved snapshots are checked by their numbers.
 */
#include "core/files.hpp"
#include "figures/troops/npc_3d_atlas.hpp"
#include "figures/troops/troop_reports.hpp"
#include "sprites/look.hpp"
#include "tests/figures/troop_test.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/engine/gltf_file.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;
using Data::UnitID;

TEST_F(TroopTest, WithoutTheSwitchOrAKindTheSpriteStays) {
    // This unit has no kind in 3D, so no figure is made. Where there is one, as for the archer,
    // the sprite is switched off.
    EXPECT_FALSE(Deploy(UnitID::goblin));
    EXPECT_FALSE(Deploy(UnitID::archer)->driver->Renderer()->Enabled());
    EXPECT_EQ(Deploy(UnitID::daituong)->mul, 1.25f);
    EXPECT_EQ(ZARN_Npc3D::KindOfVisual("TEMP_TROOP_NOTHU_01"), "NOTHU");
    // A visual without a kind of its own falls back to the common soldier.
    EXPECT_EQ(ZARN_Npc3D::KindOfVisual("TEMP_TROOP_SANTAC_01"), "SOLDIER");
    Launch({"-zarnnpc3d", "0"});
    EXPECT_FALSE(Deploy(UnitID::archer));
}

TEST_F(TroopTest, EveryKindIsSeenWhereItsUnitStandsThroughTheAtlasOrAlone) {
    LookAtMeadow(4.5f);
    for (const std::string atlas : {"0", "1"}) {
        Launch({"-zarnnpcatlas", atlas});
        std::vector<Figure> figures;
        for (const auto& [id, kind] : TroopLibrary::KIND) {
            const int i = Count(figures);
            // Five to a row: number 7 stands at x = -6 + 3 * 2 = 0 and y = 1.7 - 2.7 = -1.
            figures.push_back(Deploy(id, {-6 + 3.0f * (i % 5), 1.7f - 2.7f * (i / 5)}));
        }
        RunFrames(2);
        const Bitmap picture = Draw();
        KeepPicture(picture, "troops_line_up_atlas_" + atlas);
        for (const Figure& figure : figures) {
            const Vec2 feet = figure->GetNode()->Position();
            EXPECT_TRUE(ShowsFigure(picture, feet + Vec2(0, 0.6f))) << figure->kind;
            figure->Hide();
        }
        // With all figures hidden, every pixel is meadow again; a leftover picture would show
        // here.
        EXPECT_EQ(CountPixels(Draw(), kMeadow), 1280 * 720);
    }
}

TEST_F(TroopTest, OfItsLevelsOfDetailOneShows) {
    const TemporaryContent content({{"ZARN_3D/NPC/NPC_SOLDIER.glb", PlainFigure()}});
    for (const auto& [option, shown] : {std::pair{"0", "Body_LOD0"}, std::pair{"1", "Body_LOD1"}}) {
        Launch({"-zarnnpclod", option});
        for (const Handle<Renderer>& part : Deploy(UnitID::barbarian)->BodyRenderers()) {
            EXPECT_EQ(part->Enabled(), part->GetNode()->Name() == shown) << option;
        }
    }
}

TEST_F(TroopTest, WalkingStrikingFlinchingAndDyingEachChangeThePicture) {
    constexpr int kShots = 8;
    constexpr PixelRect kWindow{.x = 530, .y = 320, .width = 220, .height = 200};
    const Handle<Node> camera = LookAtMeadow(4.2f);
    Figure figure = Deploy(UnitID::barbarian);
    const Handle<Node> unit = figure;
    // The camera follows the unit, which thus stays within the cropped window while it walks.
    camera->SetParent(unit);

    Bitmap strips(kWindow.width * kShots, kWindow.height * 4);
    int row = 4;
    const auto film = [&](Vec2 velocity, float secondsApart) {
        std::set<int> coverage;
        --row;
        for (int shot = 0; shot < kShots; ++shot) {
            Walk(unit, velocity, secondsApart - kFrameSeconds);
            // The last frame's step is made by hand, so the unit has gone the full secondsApart
            // for each shot.
            unit->SetPosition(unit->Position() + Vec3(velocity * kFrameSeconds, 0));
            const Bitmap frame = Draw().Cropped(kWindow);
            // Dividing by 40 puts small differences together: 80 and 119 pixels both give 2. Three
            // different values among eight shots are then real movement.
            coverage.insert(CountPixels(frame, kMeadow) / 40);
            strips.Paste(frame, shot * kWindow.width, row * kWindow.height);
        }
        EXPECT_GE(coverage.size(), 3u) << "row " << row;
    };
    Walk(unit, {1.2f, 0}, 0.6f);
    film({1.2f, 0}, 0.12f);
    RunFor(1);
    figure->driver->FaceScreen({1, -0.3f});
    figure->driver->PlayOnce("at01");
    film({0, 0}, 0.1f);
    RunFor(0.5f);
    figure->Hit();
    film({0, 0}, 0.06f);
    const Figure corpse = ZARN_Npc3D::SpawnCorpse(figure);
    // Hidden, so that the last strip shows the corpse alone.
    figure->Hide();
    film({0, 0}, 0.16f);
    KeepPicture(strips, "troops_strips");

    RunFor(1.8f);
    // The head must be low while the corpse is still there; 0.2 s later it has removed itself.
    EXPECT_LT(BoneOf(corpse, "Head")->Position().y - corpse->WorldPos().y, 0.6f);
    RunFor(0.2f);
    EXPECT_FALSE(corpse);
}

TEST_F(TroopTest, TheAtlasGrowsWithinItsLimitAndReusesCells) {
    const auto atlas = ZARN_Npc3DAtlas::Get();
    const auto size = [&] { return Int2(atlas->RT()->Width(), atlas->RT()->Height()); };
    EXPECT_EQ(atlas->Alloc(), 0);
    EXPECT_EQ(size(), Int2(2560, 640));
    // A wish for larger cells makes the texture larger, here twice as wide and high.
    atlas->Want(512);
    RunFrames(2);
    EXPECT_EQ(size(), Int2(5120, 1280));
    for (int cell = 1; cell < 128; ++cell) {
        ASSERT_EQ(atlas->Alloc(), cell);
    }
    // To hold 128 cells the texture grows taller but ends narrower than the 5120 before. One more
    // cell is refused with -1.
    EXPECT_EQ(size(), Int2(3840, 7680));
    EXPECT_EQ(atlas->Alloc(), -1);
    atlas->Free(3);
    // Freeing the -1 of a refused request does nothing, so the next cell given out is 3.
    atlas->Free(-1);
    EXPECT_EQ(atlas->Alloc(), 3);
}

TEST_F(TroopTest, AFigureWithItsOwnCameraIsFilmedLessOffScreenAndInACrowd) {
    LookAtMeadow(5);
    const struct {
        const char* crowd;
        float x;
        int pictures;
    } cases[] = {{"999", 0, 12}, {"999", 100, 2}, {"0", 0, 6}};
    for (const auto& c : cases) {
        Launch({"-zarnnpcatlas", "0", "-zarnnpccrowd", c.crowd});
        const Figure figure = Deploy(UnitID::barbarian, {c.x, 0});
        RunFrames(3);
        troopStats.RenderedN = 0;
        RunFrames(12);
        EXPECT_EQ(troopStats.RenderedN, c.pictures) << c.crowd << " at " << c.x;
        // Removed at once, or its pictures would be counted in the next case.
        figure->GetNode()->DestroyNow();
    }
}

TEST_F(TroopTest, ASnapshotIsASquareAroundTheFigure) {
    Bitmap picture(512, 512);
    // The block touches the right edge. Its height of 200 plus 12 on either side gives the square
    // of 224, which centred on the block would reach x = 574, beyond the picture; no red pixel may
    // be lost.
    picture.Paste(Bitmap(100, 200, {255, 0, 0, 255}), 412, 10);
    const Bitmap cropped = CropToFigure(picture);
    EXPECT_EQ(cropped.Area(), (PixelRect{.width = 224, .height = 224}));
    EXPECT_EQ(CountPixels(cropped, kRed), 100 * 200);

    const TemporaryFolder folder;
    const Figure figure = ZARN_Npc3D::AttachKind(NodeAt({0, 0}), {}, "THUONG");
    figure->PoseForSnapshot(0.4f, 200);
    RunFrames();
    ASSERT_TRUE(figure->SaveSnapshot(folder / "shot.png", 256));
    const Bitmap shot = Bitmap::Decode(Files::ReadText(folder / "shot.png").value());
    // Cropping leaves less than the 256 that were drawn.
    EXPECT_TRUE(shot.Width() > 100 && shot.Width() < 256) << shot.Width();
}

}  // namespace
}  // namespace Orvessa::Keepwright
