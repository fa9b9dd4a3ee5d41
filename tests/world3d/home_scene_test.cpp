// The life of the home town's scene.
#include "engine/input/input.hpp"
#include "engine/render/assets/mesh.hpp"
#include "session/player.hpp"
#include "stage/stage.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/world3d/world_test.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/view/building_under.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::LogCapture;
using Testing::WorldTest;

// Logged once for a build of the home scene. The tests that count it start capturing after SignIn,
// which leaves out the first build.
constexpr const char* kHomeBuilt = "[W3D] NHA dung lai";

/// The game restarts from within a frame.
class Restarter : public Component {
    void Start() override { Player::RestartGame(); }
};

// Projects the same cell corner through the 3D camera and through the 2D one. The two must meet
// within a tenth of a pixel, or buildings would slide against the 2D layer as the player pans.
TEST_F(WorldTest, TheSceneStaysUnderTheViewAtAnyPanAndZoom) {
    SignIn();
    for (const auto& [cell, zoom] : {std::pair(Int2(3, 40), 2.5f), {{22, 22}, 13.0f}}) {
        LookAt(cell, zoom);
        // The 3D camera needs frames to follow the main camera before the two can be compared.
        RunFrames(2);
        const Vec3 corner = ZARN_World3D::Mapping().Logical3D(cell);
        const Vec2 in3D = ZARN_World3D::Cam3()->WorldToScreen(corner);
        const Vec2 in2D = Camera::Main()->WorldToScreen(Grid().CellToWorld(cell.x, cell.y));
        EXPECT_LT(Distance(in3D, in2D), 0.1f);
    }
}

TEST_F(WorldTest, ABuildingIsFoundUnderItsRoofToo) {
    SignIn();
    const Handle<Building> hall = First(Data::BuildingID::townhall);
    const Footprint place = hall->GetFootprint();
    // Half the footprint's size is added to its corner, as the corner alone would lie at the
    // building's edge.
    const Vec2 middle = Vec2(place.x, place.y) + Vec2(place.columns, place.rows) / 2.0f;
    const Vec3 foot = ZARN_W3DCity::Current().PointOf(middle);
    const auto onScreen = [&](float height) {
        return Vec2(ZARN_World3D::Cam3()->WorldToScreen(foot + kUp * height));
    };
    // A point 2 units above the ground still hits the hall, while one 100 units up is far over its
    // roof and must find nothing.
    EXPECT_EQ(BuildingUnder(onScreen(2)), hall);
    EXPECT_FALSE(BuildingUnder(onScreen(100)));
}

TEST_F(WorldTest, AModelTakesTheColourThatMarksItsBuilding) {
    SignIn();
    const Handle<Building> mine = First(Data::BuildingID::goldmine);
    const auto sites = ZARN_W3DCity::LiveObjects();
    const auto site = std::ranges::find(sites, mine, &Site::bld);
    ASSERT_NE(site, sites.end());
    // White comes last to show that a mark is also taken off again, not just put on.
    for (const Color mark : {Color(1, 0.35f, 0.3f), kWhite}) {
        mine->mark = mark;
        RunFrames(1);
        EXPECT_EQ(site->go->GetAllInTree<Renderer>().front()->color, mark);
        Photograph(mark == kWhite ? "mine_plain" : "mine_marked");
    }
}

TEST_F(WorldTest, AMovedBuildingRebuildsTheSceneOnceItHasSettled) {
    SignIn({.options = {"-zarngroundverify", "1"}});
    const LogCapture log;
    const Handle<Building> mine = First(Data::BuildingID::goldmine);
    mine->PlacedOnGrid(2, 2, /*notMovingIntended=*/true);
    // Nothing may be rebuilt in the first half second, and one rebuild must have come 2.5 s after
    // the move. A building still on the move therefore does not cause a build at every step.
    RunFor(0.5f);
    EXPECT_EQ(log.Count(kHomeBuilt), 0);
    RunFor(2);
    EXPECT_EQ(log.Count(kHomeBuilt), 1);
    EXPECT_TRUE(log.Has(" -> GIONG HET"));
    EXPECT_FALSE(log.Has("man che"));
}

TEST_F(WorldTest, WhatWasFinishedBehindAPageShowsOnceItIsGone) {
    SignIn();
    RunFor(1);
    UI_Main::instanse->SetStatus(false);
    RunFrames(2);
    const LogCapture log;
    // The main page is still hidden here and comes back before another frame runs, so the rebuild
    // has to be picked up after its return.
    First(Data::BuildingID::goldmine)->PlacedOnGrid(2, 2, /*notMovingIntended=*/true);
    UI_Main::instanse->SetStatus(true);
    RunFor(1);
    EXPECT_EQ(log.Count(kHomeBuilt), 1);
}

TEST_F(WorldTest, ForcedRebuildsLeaveNothingBehind) {
    SignIn({.options = {"-zarnrebuildevery", "1", "-zarnmemcount", "1"}});
    // Lets the start settle, so that things created once at launch are part of the first count.
    RunFor(1);
    // Counts live assets and root nodes. Equal numbers before and after four rebuilds mean that
    // each one released as much as it created.
    const auto living = [] { return std::tuple(Asset::All<Asset>().size(), Node::Roots().size()); };
    const auto before = living();
    const LogCapture log;
    RunFor(4);
    EXPECT_EQ(log.Count(kHomeBuilt), 4);
    EXPECT_EQ(log.Count("[MEM] dung #"), 4);
    EXPECT_FALSE(log.Has("[MEM] tang"));
    EXPECT_EQ(living(), before);
}

TEST_F(WorldTest, TheSceneOutlastsAPanelButNotTheLayoutEditorOrARestart) {
    SignIn();
    UI_Main::instanse->SetStatus(false);
    RunFrames(2);
    // Hiding the main page alone does not end the home scene; the layout view below does.
    EXPECT_TRUE(ZARN_World3D::InHome());

    Stage::SetShowing(Stage::View::WarLayout, true);
    RunFrames(2);
    EXPECT_FALSE(ZARN_World3D::Shown());
    // With no 3D picture beneath it, the main camera has to clear to a colour again, or old pixels
    // would remain on screen.
    EXPECT_EQ(Camera::Main()->clear, CameraClear::Color);

    Stage::SetShowing(Stage::View::WarLayout, false);
    UI_Main::instanse->SetStatus(true);
    RunFrames(2);
    EXPECT_TRUE(ZARN_World3D::Shown());

    const Handle<Camera> first = ZARN_World3D::Cam3();
    Node::Create("restart")->Add<Restarter>();
    // The old handle turns empty when its camera is destroyed. Both halves are needed: without the
    // first, the old camera would satisfy the wait at once, and without the second, it could end
    // between the two scenes.
    PlayUntil([&] { return !first && ZARN_World3D::Cam3(); });
    EXPECT_EQ(Camera::Main()->clear, CameraClear::DepthOnly);
}

TEST_F(WorldTest, AKeyOrAPerspectiveSwitchesToThe2DView) {
    SignIn();
    // The first key stroke hides the 3D view and the second brings it back.
    for (const bool shown : {false, true}) {
        Input::InjectKeyStroke(Key::F3);
        RunFrames(2);
        EXPECT_EQ(ZARN_World3D::Shown(), shown);
        EXPECT_EQ(ZARN_World3D::Cam3()->Enabled(), shown);
        // The flat meadow is forced off while the 3D ground is shown, since it would be drawn over
        // it.
        EXPECT_EQ(Node::FindActive("Ground/meadow")->Get<Renderer>()->forcedOff, shown);
        EXPECT_EQ(Camera::Main()->clear, shown ? CameraClear::DepthOnly : CameraClear::Color);
    }

    const LogCapture log;
    Camera::Main()->orthographic = false;
    RunFrames(3);
    EXPECT_FALSE(ZARN_World3D::Shown());
    // Three frames pass with the perspective camera, yet the reason is logged once.
    EXPECT_EQ(log.Count("camera chinh khong truc giao"), 1);
}

// The period is passed as text, just as it would be given on the command line, so unreadable
// values can be tried too.
class AlternatingViews : public WorldTest,
                         public testing::WithParamInterface<std::pair<const char*, bool>> {};

TEST_P(AlternatingViews, TakeTurnsOnlyForARealPeriod) {
    const auto [period, alternates] = GetParam();
    SignIn({.options = {"-zarnw3dab", period}});
    EXPECT_EQ(RunUntil([] { return !ZARN_World3D::Shown(); }, 1), alternates);
    // With a real period the 3D view must return within the next second. Otherwise it never left,
    // and this holds at once.
    EXPECT_TRUE(RunUntil([] { return ZARN_World3D::Shown(); }, 1));
}

INSTANTIATE_TEST_SUITE_P(Periods, AlternatingViews,
                         testing::Values(std::pair("0.5", true), std::pair("0.0", false),
                                         std::pair("NaN", false), std::pair("soon", false)));

}  // namespace
}  // namespace Orvessa::Keepwright
