// The army in its camps, and life on the flat map of the town.
#include "engine/text/world_text.hpp"
#include "home/buildings/visual_tier.hpp"
#include "home/flat/home_dressing.hpp"
#include "home/flat/home_life.hpp"
#include "stage/canvas_order.hpp"
#include "stage/stage.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/home/home_test.hpp"
#include "ui/kit.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class FlatLifeTest : public HomeTest {
protected:
    static void Watch(Data::BuildingID kind, const std::string& name) {
        LookAt(CellOf(First(kind)) + Int2(1, 1), 4);
        RunFor(1);
        Photograph("flat_life_" + name);
    }
};

TEST_F(FlatLifeTest, TheArmyStandsInItsCamps) {
    SignIn({.seeds = {"midgame"}, .login = "hero_99"});
    RunFor(1);
    EXPECT_GT(ZARN_HomeLife::campSoldiers, 0);
    // With the options left alone there are none; the next test turns the 3D home and world off
    // and finds four.
    EXPECT_EQ(ZARN_HomeLife::homeWorkers, 0);
    Watch(Data::BuildingID::armycamp, "camp");
    const Handle<Node> label = Node::FindActive("~HL_camp_label");
    ASSERT_TRUE(label);
    EXPECT_TRUE(label->Get<WorldText>()->Enabled());
    // The plate spans 15 to 85 percent of the canvas each way, and so covers the camp in the
    // middle of the view.
    AddWidget<Image>(Kit::MakeCanvas("Hud", CanvasOrder::kScreens), "Plate",
                     Fractions(Vec2(0.15f), Vec2(0.85f)));
    RunFor(0.5f);
    EXPECT_FALSE(label->Get<WorldText>()->Enabled()) << "under a widget of the screens";
    EXPECT_EQ(logs.Errors(), std::vector<std::string>{});
}

TEST_F(FlatLifeTest, WorkersStrollAndPoundRiceOnTheFlatMap) {
    SignIn({.seeds = {"midgame"},
            .options = {"-zarnhome3d", "0", "-zarnworld3d", "0", "-zarnqodev", "1"},
            .login = "hero_99"});
    RunFor(1);
    EXPECT_EQ(ZARN_HomeLife::homeWorkers, 4);
    EXPECT_GT(ZARN_HomeLife::farmStations, 0);
    const Handle<Node> worker = Node::FindActive("~HL_TEMP_VY_NPC_WORKER_01");
    ASSERT_TRUE(worker);
    const Vec3 start = worker->Position();
    EXPECT_TRUE(RunUntil([&] { return Distance(worker->Position(), start) > 0.3f; }, 20));
    Watch(Data::BuildingID::elixirmine, "farm");
    // Goes to wherever the stroll has led the worker by now, as the farm was in view before.
    View()._root->SetPosition(worker->Position());
    RunFor(1);
    Photograph("flat_life_worker");
}

/// An animated prop, a still one, someone who walks, and someone whose walk is too short.
constexpr const char* kDressedMap = R"({"homeActorScale": 1, "dressing": [
    {"k": "anim", "a": "TEMP_VY_MAPANIM_GIAGAO_01", "x": 20, "y": 6},
    {"a": "TEMP_VY_NPC_WORKER_01", "x": 22, "y": 6},
    {"k": "actor", "a": "TEMP_VY_NPC_WORKER_02", "x": 24, "y": 6, "path": [24, 6, 26, 6, 1]},
    {"k": "actor", "a": "TEMP_VY_NPC_WORKER_01", "x": 28, "y": 6, "path": [24, 6, 26]},
    {"a": "MISSING", "x": 1, "y": 1}]})";

TEST_F(FlatLifeTest, TheTierMapsDressingComesAndGoesWithTheTown) {
    SignIn({.options = {"-zarnhome3d", "0", "-zarnworld3d", "0", "-zarnqodev", "1", "-zarnvisset",
                        "DRESSED"}});
    // No map of this name is there yet, so nothing is dressed.
    EXPECT_FALSE(Node::FindActive("~ZARN_HD_root"));
    // Drops what was kept since signing in, so that Ensure reads the map anew.
    ZARN_VisualTier::Forget();
    {
        const TemporaryContent content({{"ZARN_VISUAL_TIER_MAP_DRESSED.json", kDressedMap}});
        // Has to run within this block, as the temporary file lasts no longer than content does.
        ZARN_VisualTier::Ensure();
    }
    RunFrames(2);
    // Of the five entries the second is the prop, the first the anim, and the third and fourth the
    // actors: a path of only three numbers still leaves an actor. MISSING counts nowhere.
    EXPECT_EQ(ZARN_HomeDressing::props, 1);
    EXPECT_EQ(ZARN_HomeDressing::anims, 1);
    EXPECT_EQ(ZARN_HomeDressing::actors, 2);
    // This is the only entry with a full path of five numbers, and so the one that must have moved
    // after a second.
    const Handle<Node> walker = Node::FindActive("~HD_actor_TEMP_VY_NPC_WORKER_02");
    const Vec3 start = walker->Position();
    LookAt({24, 6}, 4);
    RunFor(1);
    Photograph("flat_life_dressing");
    EXPECT_GT(Distance(walker->Position(), start), 0.1f);

    Stage::SetShowing(Stage::View::Home, false);
    RunFrames(2);
    EXPECT_FALSE(Node::FindActive("~ZARN_HD_root"));
    // The map is kept in static state and could otherwise dress the town of a later test.
    ZARN_VisualTier::Forget();
}

}  // namespace
}  // namespace Orvessa::Testing
