// The player's hero in their own town.
#include "home/home_hero.hpp"

#include "engine/input/input.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/home/home_test.hpp"
#include "ui/kit.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class HomeHeroTest : public HomeTest {
protected:
    // TestCode is static, so the last sect would dress the hero of later tests too. The destructor
    // clears it even when an assertion ends a test early.
    ~HomeHeroTest() override { ZARN_HomeHero::TestCode.reset(); }

    /// Presses, waits and lets go, perhaps elsewhere.
    static void Press(Vec2 from, Vec2 to, float seconds) {
        // The pointer moves before each button event, so that press and release happen where they
        // say. With equal places the time alone tells a tap from a long press; different ones make
        // a drag.
        Input::Inject(MouseMoveEvent{from});
        Input::Inject(MouseButtonEvent{.down = true, .position = from});
        RunFor(seconds);
        Input::Inject(MouseMoveEvent{to});
        Input::Inject(MouseButtonEvent{.down = false, .position = to});
        RunFrames(2);
    }

    /// Close to the hero.
    static void Watch(const std::string& name) {
        View()._root->SetPosition(ZARN_HomeHero::Pos2D());
        View().ZarnSetZoom(2.2f);
        RunFor(0.3f);
        Photograph("home_hero_" + name);
    }
};

TEST_F(HomeHeroTest, WalksToATapAndNotToADragALongPressABuildingOrAClosedWindow) {
    SignIn({.seeds = {"sect"}});
    ASSERT_TRUE(ZARN_HomeHero::Tr());
    const int taps = ZARN_HomeHero::Taps;
    const Int2 home = CellAt(ZARN_HomeHero::Cell());
    LookAt(home, 5);
    Watch("stands");
    // Watch has moved and zoomed the view, and the screen places below must be worked out from
    // this one, once it has settled.
    LookAt(home, 5);
    RunFor(1);

    const Vec2 goal = ScreenOf(home + Int2(2, -1));
    // A drag of 15 to the right, then a press of 0.5 seconds where the tap further down takes
    // 0.05.
    Press(goal, goal + Vec2(15, 0), 0.1f);
    Press(goal, goal, 0.5f);
    const Vec2 hall = ScreenOf(CellOf(First(Data::BuildingID::townhall)) + Int2(1, 1));
    Press(hall, hall, 0.05f);
    const Handle<Canvas> window = Kit::MakeCanvas("Window", /*order=*/900);
    Kit::Clickable(Kit::Veil(window, "Close", kBlack), [=] { window->GetNode()->Destroy(); });
    // The first click closes the window and the second falls where it was; neither may send the
    // hero off.
    Testing::DoubleClickAt(goal);
    RunFor(0.6f);  // or the next press belonged to it
    EXPECT_FALSE(window);
    EXPECT_EQ(ZARN_HomeHero::Taps, taps);
    EXPECT_TRUE(ZARN_HomeHero::Idle());

    Press(goal, goal, 0.05f);
    EXPECT_EQ(ZARN_HomeHero::Taps, taps + 1);
    EXPECT_FALSE(ZARN_HomeHero::Idle());
    Watch("walks");
    EXPECT_TRUE(RunUntil(&ZARN_HomeHero::Idle, 10));
    EXPECT_EQ(CellAt(ZARN_HomeHero::Cell()), home + Int2(2, -1));

    ZARN_W3DCity::Clear();
    EXPECT_FALSE(ZARN_HomeHero::Exists());
    EXPECT_EQ(logs.Errors(), std::vector<std::string>{});
}

TEST_F(HomeHeroTest, DressesAsTheSectWithoutLeavingThePlace) {
    SignIn();
    const Vec2 place = ZARN_HomeHero::Cell();
    for (const std::string code : {"TV", "NM"}) {
        ZARN_HomeHero::TestCode = code;
        RunFor(1.1f);
        EXPECT_TRUE(ZARN_HomeHero::Tr()->FindDeep("SECT_" + code + "_LOW_MESH"));
        Watch(code);
    }
    // Compared exactly: a change of dress may not shift the hero at all.
    EXPECT_EQ(ZARN_HomeHero::Cell(), place);
}

TEST(Stroll, TurnsToWhatItWatchesUnlessThatIsCloseBy) {
    const struct {
        float distance, yaw;
    } cases[] = {{0.4f, 225}, {0.6f, 198}};
    for (const auto& c : cases) {
        Stroll stroll;
        // At 0.4 the yaw is 225, and at 0.6 a single step brings it to 198, which is 27 less. The
        // distance that counts as close lies between the two.
        stroll.Step(0.1f, 1, Vec2(c.distance, 0));
        EXPECT_NEAR(stroll.yaw, c.yaw, 0.01f) << c.distance;
    }
}

}  // namespace
}  // namespace Orvessa::Testing
