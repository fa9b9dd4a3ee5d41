// Gestures and taps, in each of the views that share the town's camera.
#include "base/hooks.hpp"
#include "base/ui_build.hpp"
#include "base/ui_building_options.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/screen.hpp"
#include "tests/support/base/town_test.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;
using enum Data::BuildingID;

// A cell with no building on it, so a tap selects nothing and a drag takes hold of the ground.
constexpr Int2 kOpenGround{30, 27};

// Which view is showing is static state that outlives a test, so the tests that call Show switch
// their view off again at the end.
class TownCamera : public TownTest {
protected:
    void SetUp() override { SignIn(); }

    static void Show(Stage::View view) {
        UI_Main::instanse->SetStatus(false);
        Stage::SetShowing(view, true);
    }
};

TEST_F(TownCamera, ShowsEveryCellAtTheFarthestZoom) {
    // One wide and one very wide screen, since the shape decides whether width or height runs out
    // first.
    for (const Int2 size : {Int2(1280, 720), Int2(2400, 1080)}) {
        Screen::SetSize(size.x, size.y);
        View().ZarnRecenter();
        // The 100 is far beyond the limit of 13, so the view settles at its farthest.
        View().ZarnSetZoom(100);
        RunFor(1);
        for (const Int2 corner : {Int2(0, 0), Int2(44, 0), Int2(0, 44), Int2(44, 44)}) {
            EXPECT_TRUE(Rect::Between({0, 0}, Screen::Size()).Contains(ScreenOf(corner)));
        }
    }
    View().ZarnSetZoomMax(17);
    // Zero is not a limit of its own but brings back the usual 13 after the 17.
    View().ZarnSetZoomMax(0);
    EXPECT_EQ(View().ZarnZoomMax(), 13);
    View().ZarnPanEdge(1, 0, 4);
    RunFor(1);
    EXPECT_NEAR(View().planTopRight.x, Grid().right, 0.01f);
    View().FocusCamera({1000, 0, 0}, 4);  // as a room does in every frame
    // The focus above lies far outside the town. One turn of the wheel has to bring the view's
    // edge back to the grid's edge instead of zooming out there.
    TurnWheel(Screen::Size() / 2.0f, -1);
    EXPECT_NEAR(View().planTopRight.x, Grid().right, 0.01f);
}

TEST_F(TownCamera, TheGroundFollowsADragUnlessAPanelIsOpenOrAPageCoversIt) {
    const Vec2 from = ScreenOf(kOpenGround);
    const Vec2 to = from + Vec2(-200, -90);
    Drag(from, to);
    RunFor(1);
    // The ground that was grabbed must end within a pixel of the pointer, so the pan has to match
    // the drag exactly at this zoom.
    EXPECT_LT(Distance(ScreenOf(kOpenGround), to), 1);
    Stage::SetOpen(Stage::Panel::BuildingUpgrade, true);
    // With the panel open, the drag back leaves the ground where the first one put it.
    Drag(to, from);
    RunFor(1);
    EXPECT_LT(Distance(ScreenOf(kOpenGround), to), 1);
    Stage::SetOpen(Stage::Panel::BuildingUpgrade, false);

    const Vec2 control = CenterOf(Showing("Button_Shop"));
    // A drag that starts on a button still pans: the same distance in reverse brings the ground
    // back to where it began.
    Drag(control, control + from - to);
    RunFor(1);
    EXPECT_LT(Distance(ScreenOf(kOpenGround), from), 1);
    MessageBox::Notice("Chờ");
    RunFrames();
    Drag(from, to);
    RunFor(1);
    EXPECT_LT(Distance(ScreenOf(kOpenGround), from), 1);
}

TEST_F(TownCamera, WheelAndPinchZoomButNotOverAWidget) {
    // The pointer is over a button, so the zoom stays at the 5 it starts with. Over open ground
    // the same turn takes off 0.6.
    TurnWheel(CenterOf(Showing("Button_Shop")), 1);
    EXPECT_EQ(View().ZarnZoom(), 5);
    TurnWheel({640, 360}, 1);
    EXPECT_FLOAT_EQ(View().ZarnZoom(), 4.4f);
    Input::Inject(TouchEvent{.id = 1, .position = {500, 360}});
    Input::Inject(TouchEvent{.id = 2, .position = {780, 360}});
    RunFrames();
    // The fingers close from 280 to 152 pixels apart. Those 128 pixels are a tenth of a width of
    // 1280, hence the 0.1 in the expected zoom, which grows as the fingers meet.
    Input::Inject(TouchEvent{.id = 2, .phase = TouchPhase::Moved, .position = {652, 360}});
    RunFrames();
    EXPECT_FLOAT_EQ(View().ZarnZoom(), 4.4f + 0.1f * View()._zoomSpeed);
}

TEST_F(TownCamera, AtTheFarthestZoomOfALookThatKeepsBattlesCloseTheWheelMovesNothing) {
    LaunchWith({"-zarnqj", "1"});
    Show(Stage::View::Battle);
    RunFrames();
    // The view is pushed against the right edge first, where a zoom that is refused could still
    // shift it. The corner is compared exactly, so even a slight move fails.
    View().ZarnPanEdge(1, 0, View().ZarnZoom());
    RunFor(1);
    const Vec3 corner = View().planTopRight;
    TurnWheel({640, 360}, -1);
    RunFor(1);
    EXPECT_EQ(View().planTopRight, corner);
    Stage::SetShowing(Stage::View::Battle, false);
}

TEST_F(TownCamera, APinchThatBeginsOnTheSelectedBuildingDoesNotMoveIt) {
    const Handle<Building> camp = First(barracks);
    Select(camp);
    const Int2 home = CellOf(camp);
    const Vec2 thumb = ScreenOf(home);
    // For a frame the thumb is alone on the selected building, which is how dragging it would
    // begin. The second finger must turn that into a pinch.
    Input::Inject(TouchEvent{.id = 1, .position = thumb});
    RunFrames();
    Input::Inject(TouchEvent{.id = 2, .position = thumb + Vec2(200, 0)});
    RunFrames();
    const float zoom = View().ZarnZoom();
    Input::Inject(TouchEvent{.id = 1, .phase = TouchPhase::Moved, .position = thumb - Vec2(200)});
    RunFrames();
    EXPECT_NE(View().ZarnZoom(), zoom);
    EXPECT_EQ(CellOf(camp), home);
    for (const int id : {1, 2}) {
        Input::Inject(TouchEvent{.id = id, .phase = TouchPhase::Ended, .position = thumb});
    }
    RunFrames();
    // Had the building been put down elsewhere, it would now be waiting for the server's answer.
    EXPECT_FALSE(camp->waitingReplaceResponse);
}

TEST_F(TownCamera, AQuickSecondTapOrTheKeyTogglesTheView) {
    BaseHooks::zoomSettings.Fill([] { return ZoomSettings{}; });
    TapCell(kOpenGround);
    // After 0.4 seconds the next tap counts as a first one, so the zoom stays at 5. The third
    // follows at once and makes the pair that switches to the whole town.
    RunFor(0.4f);
    TapCell(kOpenGround);
    EXPECT_EQ(View().ZarnZoom(), 5);
    TapCell(kOpenGround);
    EXPECT_TRUE(logs.Has("[ZOOMREAD] cham 2 lan -> BO CUC zoom 13.00"));
    // The key uses the same toggle, so from the whole town it goes to the close-up at 3.2.
    Input::InjectKeyStroke(Key::Z);
    RunFrames();
    EXPECT_EQ(View().ZarnZoom(), 3.2f);
    BaseHooks::zoomSettings.Clear();
}

TEST_F(TownCamera, ACloseUpLeadsItsPlaceToTheMiddleWithoutALeap) {
    const Int2 aside{38, 27};
    // Pixels between the chosen cell and the middle of the screen; the glide has to bring this
    // down to nearly nothing.
    const auto wayLeft = [=] { return Distance(ScreenOf(aside), Screen::Size() / 2.0f); };
    View().ZarnSetZoom(View().ZarnZoomMax());
    RunFor(2);
    const float whole = wayLeft();
    const Vec2 pressed = ScreenOf(aside);
    PressMouse(pressed);  // the key Z counts while he holds the ground, too
    View().ZarnToggleView(pressed, "test");
    // The distance must shrink in every frame, but by less than a fifth of the whole: from 200
    // pixels, less than 40 at a time. If the glide stalls, the first assertion ends the test, so
    // the loop cannot run for ever.
    for (float before = whole; before > 2;) {
        RunFrames();
        ASSERT_LT(wayLeft(), before);
        ASSERT_GT(wayLeft(), before - 0.2f * whole);
        before = wayLeft();
    }
    // The pull counts from where the mouse was pressed, although the place has glided to the
    // middle since. Measuring from the ground now under the pointer would make the view jump.
    const Vec2 pull(-120, 60);
    MoveMouse(pressed + pull);
    RunFor(1);
    EXPECT_LT(Distance(ScreenOf(aside), Screen::Size() / 2.0f + pull), 1) << "he still holds it";
}

TEST_F(TownCamera, AClickOnTheSelectedBuildingMovesNothingWhileTheViewGlides) {
    const Handle<Building> mine = First(goldmine);
    Select(mine);
    const Int2 home = CellOf(mine);
    View().ZarnSetZoom(View().ZarnZoomMax());
    View().ZarnRecenter();
    RunFor(2);
    View().ZarnToggleView(ScreenOf(home), "test");
    RunFor(0.1f);
    // The pointer hardly moves, but the ground slides beneath it, so the cell under it can change
    // between press and release. That change must not be taken for dragging the mine.
    const Vec2 at = ScreenOf(home) + 3.0f;
    PressMouse(at);
    RunFor(0.1f);
    ReleaseMouse(at + 1.0f);
    EXPECT_EQ(CellOf(mine), home);
}

TEST_F(TownCamera, ATapNearAnObstacleSelectsIt) {
    const Handle<Building> tree = Grid().GetBuildingAt({33, 30});
    LookAt(CellOf(tree));
    // Two cells over and one up still counts as the obstacle; three cells away in both directions
    // does not.
    TapCell(CellOf(tree) + Int2(2, 1));
    EXPECT_EQ(Building::selectedInstanse, tree);
    TapCell(CellOf(tree) + 3);
    EXPECT_FALSE(Building::selectedInstanse);
}

TEST_F(TownCamera, ATapOnAWidgetEndsTheSelectionThatWasThereBefore) {
    Select(First(barracks));
    Handle<Building> actedOn;
    // Notes what was selected at the moment of the click, and selects the hall if nothing was.
    const auto act = [&] {
        actedOn = Building::selectedInstanse;
        if (!actedOn) {
            First(townhall)->Selected();
        }
    };
    const auto widget = Template::AddButton(UI_BuildingOptions::instanse->GetNode(), "Widget",
                                            Centered(Vec2(150)), "", {.onClick = act});
    RunFrames();
    Click(widget);
    // The action must still see the barracks, so the selection may end after the click is handled
    // but not before.
    RunFrames(2);
    EXPECT_EQ(actedOn, First(barracks));
    EXPECT_FALSE(Building::selectedInstanse);
    // This time the action itself makes the selection. It was not there before the click, so it
    // has to survive the clearing that ended the last one.
    Click(widget);
    RunFrames(2);
    EXPECT_EQ(Building::selectedInstanse, First(townhall));
}

TEST_F(TownCamera, ABuildingIsDraggedByItsRoofToo) {
    const Handle<Building> building = First(barracks);
    const Int2 start = CellOf(building);
    const Int2 behind = start + Int2(5, 5);
    Select(building);
    DragCell(behind, behind + Int2(2, 1));
    EXPECT_EQ(CellOf(building), start) << "the ground behind it pans the view";

    Select(building);
    // The hook reports the building under every point, as though its picture reached up over the
    // cells behind. The drag that panned before now moves the building by the same two cells and
    // one.
    BaseHooks::buildingUnder.Fill([=](Vec2) { return building; });
    DragCell(behind, behind + Int2(2, 1));
    EXPECT_EQ(CellOf(building), start + Int2(2, 1));
    BaseHooks::buildingUnder.Clear();
}

TEST_F(TownCamera, AFailureInAnOptionsScreenIsLogged) {
    // The exception has to stop at the button's handler: the log line names the step, the type and
    // the message, and the test runs on.
    BaseHooks::openTrain.Fill([] { throw std::runtime_error("no troops"); });
    Select(First(barracks));
    Press("ButtonTrain/Button");
    EXPECT_TRUE(logs.Has("[ZARN] CLICK loi o buoc 'train.Open': runtime_error no troops | "));
    BaseHooks::openTrain.Clear();
}

TEST_F(TownCamera, InBattleATapDeploysWhereItIs) {
    std::vector<Int2> deployed;
    BaseHooks::hasDeployChoice.Fill([] { return true; });
    BaseHooks::placeUnit.Fill([&](int x, int y) { deployed.emplace_back(x, y); });
    Show(Stage::View::Battle);
    // The first cell lies outside the grid, and a place there is passed on unchanged.
    for (const Int2 cell : {Int2(-3, 46), Int2(20, 20)}) {
        View().ScreenClickedAt(ScreenOf(cell));
    }
    // Once the battle's display claims a tap, it must neither deploy nor select, though the cell
    // belongs to the town hall.
    BaseHooks::hudClaimsWorldTap.Fill([](Vec2) { return true; });
    TapCell({21, 21});
    EXPECT_EQ(deployed, (std::vector<Int2>{{-3, 46}, {20, 20}}));
    EXPECT_FALSE(Building::selectedInstanse);
    Stage::SetShowing(Stage::View::Battle, false);
}

TEST_F(TownCamera, AScoutedBuildingIsNamedButNotMoved) {
    const Handle<Building> hall = First(townhall);
    // The mark is set by hand on the player's own hall, which saves loading another town.
    hall->scout = true;
    Show(Stage::View::Scout);
    TapCell({21, 21});
    EXPECT_EQ(Building::selectedInstanse, hall);
    EXPECT_FALSE(UI_BuildingOptions::instanse->_elements->ActiveSelf());
    DragCell({21, 21}, kOpenGround);
    EXPECT_EQ(CellOf(hall), Int2(20, 20));
    Stage::SetShowing(Stage::View::Scout, false);
}

TEST_F(TownCamera, TheWarEditorBoostsNoMine) {
    Show(Stage::View::WarLayout);
    Select(First(goldmine));
    // Checked first, so that unchanged gems cannot simply mean that the option was unavailable.
    ASSERT_TRUE(UI_BuildingOptions::instanse->canDo);
    const int gems = Player::instanse->data.gems;
    Press("ButtonBoost/Button");
    EXPECT_FALSE(Building::selectedInstanse);
    // The gems are compared after a sync, since a charge made on the server would show up just
    // then.
    AwaitSync();
    EXPECT_EQ(Player::instanse->data.gems, gems);
    Stage::SetShowing(Stage::View::WarLayout, false);
}

TEST_F(TownCamera, TheWarEditorPlacesForNothingAndChainsFromItsOwnList) {
    std::optional<Int2> offered;
    Show(Stage::View::WarLayout);
    // Confirming the wall at (2, 2) hands the next cell, (3, 2), to the callback, so the editor
    // can take the next wall from its own list.
    UI_Build::instanse->Begin(
        UI_Main::instanse->GetBuildingPrefab(wall).building->Instantiate(), {2, 2},
        WarDrop{.ended = [](bool) {}, .offerWall = [&](Int2 cell) { offered = cell; }});
    UI_Build::instanse->Confirm();
    EXPECT_EQ(offered, Int2(3, 2));
    EXPECT_EQ(Grid().unidentifiedBuildings.at(0)->placeGoldCost, 0);
    Stage::SetShowing(Stage::View::WarLayout, false);
}

}  // namespace
}  // namespace Orvessa::Keepwright
