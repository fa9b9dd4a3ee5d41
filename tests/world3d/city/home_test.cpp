/*
 * Runs the three-dimensional home city against a signed-in player and a server. A change made on
 * the server is synced, after which the city is built anew under a new root node; old handles turn
 * empty, and the tests wait for that. While a building is placed or moved, a ghost model stands in
 * the current city until the new one has it. Sprites remain in the scene and are merely hidden
 * while models stand in for them.
 */
#include "base/ui_build.hpp"
#include "base/ui_shop.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "server/town/town.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/world3d/world_test.hpp"
#include "ui/assets_bank.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/view/building_under.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;

class HomeCity : public Testing::WorldTest {
protected:
    static const City& Town() { return ZARN_W3DCity::Current(); }

    static bool ShowsFlat(Handle<Node> node) {
        return std::ranges::any_of(node->GetAllInTree<Renderer>(), &Renderer::IsActive);
    }
    static int ShadowsOf(Handle<Node> model) {
        // Shadows are extra material slots on the model's own renderer, recognised by name, so two
        // of them would mean that a shadow was added twice.
        return std::ranges::count_if(model->GetInTree<Renderer>()->materials, [](const auto& slot) {
            return slot->Name().starts_with("ZARN_SHADOW");
        });
    }
    static Handle<Node> Ghost() {
        // Ghosts hang directly below the city's root. The result is empty when there is none.
        for (const Handle<Node>& child : Town().cityRoot->Children()) {
            if (child->Name().starts_with("~W3D_PLACE_")) {
                return child;
            }
        }
        return {};
    }
    static Handle<Node> AddProp(std::string name, Vec2 cell) {
        const Handle<Node> prop = Node::Create(std::move(name))->Add<SpriteRenderer>();
        prop->SetPosition(Grid().PointToWorld(cell));
        return prop;
    }

    /// Until the city has been built again.
    void Change(const std::function<void(Server::Town&)>& change) {
        // Taken before the edit, because the rebuild replaces the root. The handle turns empty
        // when the old city is destroyed, which is the sign that the new one stands.
        const Handle<Node> old = Town().cityRoot;
        EditOnServer(change);
        AwaitSync();
        ASSERT_TRUE(RunUntil([&] { return !old; }));
    }
    static void Keep(std::string_view name, Int2 cell, float zoom) {
        LookAt(cell, zoom);
        // Gives the camera and the city time to settle before the picture is taken.
        RunFor(0.6f);
        Photograph(fmt::format("city_{}", name));
    }
};

TEST_F(HomeCity, StandsInForTheSpritesOnlyWhileItIsShown) {
    SignIn();
    const Handle<Building> hall = First(townhall);
    Keep("starter", CellOf(hall), 5);
    EXPECT_FALSE(ShowsFlat(hall));
    EXPECT_TRUE(ZARN_W3DCity::IsBlocked(hall->currentX(), hall->currentY()));
    EXPECT_GE(ZARN_W3DCity::DoorSideOf(hall), 0);
    EXPECT_EQ(Town().counts.StatDecor, 0);
    EXPECT_EQ(ShadowsOf(Town().Sites.at(0).go), 1);
    EXPECT_FALSE(Showing("~W3D_shadows"));

    // Hiding brings the sprites back and switches the city off without destroying it.
    ZARN_World3D::SetShow(false);
    EXPECT_TRUE(ShowsFlat(hall));
    EXPECT_FALSE(Town().cityRoot->ActiveSelf());
    EXPECT_FALSE(logs.Has("thieu"));
}

TEST_F(HomeCity, AFullTownKeepsToItsBudget) {
    SignIn({.seeds = {"fulltown"}, .login = "hero_99"});
    Keep("full_near", {22, 22}, 3.5f);
    Keep("full_far", {22, 22}, 13);
    // Read before the shadows are dropped; afterwards two frames pass so that the counters
    // describe a frame without them. The limits on draws and triangles apply to the far view
    // without shadows.
    const int withShadows = GetRenderCounters().lastFrame.draws;
    ZARN_W3DShadow::DropShadow(Town().cityRoot);
    RunFrames(2);
    const FrameCounters frame = GetRenderCounters().lastFrame;
    EXPECT_GT(withShadows, frame.draws);
    EXPECT_LE(frame.draws, 150);
    EXPECT_LE(frame.triangles, 120'000);
}

TEST_F(HomeCity, TheLevelProofReplacesTheTownAndBlobsReplacePlanarShadows) {
    SignIn({.options = {"-zarnw3dlvproof", "1", "-zarnshadow", "0"}});
    Keep("level_proof", {14, 20}, 8);
    EXPECT_EQ(Town().counts.StatBuildings, 0);
    EXPECT_EQ(Town().counts.StatWallCells, 18);
    EXPECT_EQ(Town().counts.StatGates, 3);
    // At least one blob for each wall cell and each gate.
    EXPECT_GE(Town().counts.StatShadowBlobs, 18 + 3);
    EXPECT_EQ(ShadowsOf(Town().lives.at(0).go), 0);
    EXPECT_EQ(ZARN_W3DShadow::Census2D(), "");
}

TEST_F(HomeCity, TreesReplaceTheirSpritesAndOutliveARebuildWithOneShadow) {
    SignIn();
    const Handle<Node> tree = AddProp("~HS_tree", {-3.5f, 7});
    // Two sprites with the same name and place: the first gets a model and is hidden, the second
    // stays visible.
    const Handle<Node> twin = AddProp("~HS_tree", {-3.5f, 7});
    const Handle<Node> farOff = AddProp("~HS_bush", {4e7f, -4e7f});
    // The props were added after the city was built, so it takes a rebuild to notice them. The
    // cannon is just the cause for one.
    Change([](Server::Town& town) { town.Add(cannon, 1, {2, 2}); });
    EXPECT_FALSE(ShowsFlat(tree));
    EXPECT_FALSE(ShowsFlat(farOff));
    EXPECT_TRUE(ShowsFlat(twin));
    const Handle<Node> planted = ZARN_W3DCity::VegGos().at(0);
    // The model must appear where the sprite was, so its position is projected back to the flat
    // world for the comparison.
    EXPECT_LT(Distance(Vec2(ZARN_World3D::To2D(planted->Position())), Vec2(tree->Position())),
              0.01f);

    Change([](Server::Town& town) { town.Add(cannon, 1, {2, 6}); });
    // The plant is carried over from the old city, not made again, and must not collect a second
    // shadow on the way.
    ASSERT_TRUE(planted && planted->ActiveInHierarchy());
    EXPECT_EQ(ShadowsOf(planted), 1);

    // A new obstacle does make the plants anew, so the old handle turns empty.
    Change([](Server::Town& town) { town.Add(obstacle, 1, {2, 10}); });
    EXPECT_FALSE(planted);
}

TEST_F(HomeCity, ANewBuildingsGhostIsRedOnATakenSpotAndGoesWhenCancelled) {
    SignIn();
    const Int2 taken = CellOf(First(townhall));
    UI_Shop::instanse->PlaceBuilding(cannon);
    RunFrames(2);
    const Handle<Node> first = Ghost();
    const Int2 start = CellOf(Building::buildInstanse);
    // Moving the camera must not replace the ghost, so the handle taken before has to stay valid.
    LookAt(start, 4);
    RunFrames(3);
    ASSERT_TRUE(first) << "held still, it is not made again";
    EXPECT_FALSE(ShowsFlat(Building::buildInstanse));

    // One cell short of the hall in both directions, the cannon still reaches into its ground. The
    // tint then loses its green.
    DragCell(start, taken + Int2(-1, -1));
    Keep("ghost", taken, 3.5f);
    EXPECT_LT(Ghost()->GetInTree<Renderer>()->Overrides().GetColor("_Tint").g, 0.5f);

    UI_Build::instanse->Cancel();
    RunFrames(2);
    EXPECT_FALSE(Ghost());
}

TEST_F(HomeCity, AMovedBuildingsGhostLingersUntilTheCityHasCaughtUp) {
    SignIn();
    const Handle<Building> mine = First(goldmine);
    // Looked up anew on each call, since a rebuild replaces the list of sites.
    const auto siteOfMine = [&] { return *std::ranges::find(Town().Sites, mine, &Site::bld); };
    const Handle<Node> model = siteOfMine().go;
    const Int2 target = Grid().GetBestBuildingPlace(mine->rows(), mine->columns());
    Select(mine);
    DragCell(CellOf(mine), target);
    mine->Deselected();
    RunFrames(2);
    EXPECT_TRUE(Ghost());
    // Between the drop and the rebuild the old model is hidden and the ghost stands at the new
    // place, so the mine is never seen twice.
    EXPECT_FALSE(model->ActiveSelf());

    PlayUntil([&] { return !model; });
    EXPECT_FALSE(Ghost());
    EXPECT_EQ(siteOfMine().foot.Min(), target);
}

TEST_F(HomeCity, IsNotBuiltAnewWhileABuildingIsCarried) {
    SignIn();
    const Handle<Building> mine = First(goldmine);
    const Handle<Node> built = Town().cityRoot;
    const Int2 target = Grid().GetBestBuildingPlace(mine->rows(), mine->columns());
    Select(mine);
    Testing::PressMouse(ScreenOf(CellOf(mine)));
    Testing::MoveMouse(ScreenOf(target));
    // Long enough for a rebuild, which must wait while the mouse button is held: the root would
    // take the ghost with it.
    RunFor(1.5f);
    EXPECT_TRUE(Ghost());
    EXPECT_TRUE(built);
    Testing::ReleaseMouse(ScreenOf(target));
    mine->Deselected();
    PlayUntil([&] { return !built; });
}

TEST_F(HomeCity, WallsLaidInARowStandWhereTheyWereConfirmedUntilTheCityHasThem) {
    constexpr int kLaid = 4;
    SignIn();
    const auto ghosts = [] {
        return std::ranges::count(Town().cityRoot->Children(), "~W3D_PLACE_WALL", &Node::Name);
    };
    // The count before the first wall is stored as the lambda is made, so it has to be created
    // before any wall is confirmed.
    const auto built = [before = Town().counts.StatWallCells] {
        return Town().counts.StatWallCells - before;
    };
    LookAt({4, 4}, 3.5f);
    UI_Shop::instanse->PlaceBuilding(wall, 4, 4);
    for (int laid = 0; laid < kLaid; ++laid) {
        RunFrames(3);
        // Confirmed walls keep their ghosts and the next wall is already in hand, hence one more
        // than were laid.
        EXPECT_EQ(ghosts(), laid + 1);
        UI_Build::instanse->Confirm();
    }
    RunFrames(2);
    Photograph("city_confirmed_walls");
    // Takes away the wall still in hand; the four confirmed ones remain.
    UI_Build::instanse->Cancel();
    RunFrames(2);
    while (built() < kLaid) {
        // Checked frame by frame: a wall is either a ghost or built, so there is never a gap or a
        // double while the city catches up.
        ASSERT_EQ(ghosts() + built(), kLaid);
        RunFrames();
    }
    RunFrames(2);
    EXPECT_EQ(ghosts(), 0);

    const Int2 taken(10, 4);
    UI_Shop::instanse->PlaceBuilding(wall, taken.x, taken.y);
    RunFrames(2);
    // The server gives the cell away after the wall was picked and before it is confirmed. The
    // ghost therefore stands at first and goes once the refusal arrives.
    EditOnServer([=](Server::Town& town) { town.Add(cannon, 1, {taken.x, taken.y}); });
    UI_Build::instanse->Confirm();
    UI_Build::instanse->Cancel();
    EXPECT_EQ(ghosts(), 1);
    EXPECT_TRUE(RunUntil([&] { return ghosts() == 0; })) << "it was refused";
}

TEST_F(HomeCity, AWallIsTakenWhereItIsSeenAndStandsUntilItIsDragged) {
    constexpr Int2 kCell{4, 4};
    SignIn();
    Change([=](Server::Town& town) { town.Add(wall, 1, {kCell.x, kCell.y}); });
    LookAt(kCell);
    RunFrames(2);
    const int walls = Town().counts.StatWallCells;
    const Handle<Building> piece = Grid().GetBuildingAt(kCell);
    // A point 0.7 above the ground is drawn over a cell further back, so a pick by ground cell
    // alone could miss the wall.
    const Vec3 nearTop = Town().PointOf(Vec2(kCell) + 0.5f) + kUp * 0.7f;
    EXPECT_EQ(BuildingUnder(Vec2(ZARN_World3D::Cam3()->WorldToScreen(nearTop))), piece);

    Select(piece);
    // A tap on the selected wall is not a drag, so no ghost may appear.
    TapCell(kCell);
    RunFor(1.5f);  // the town would have been built again
    EXPECT_FALSE(Ghost());
    EXPECT_EQ(Town().counts.StatWallCells, walls);
    DragCell(kCell, kCell + 1);
    RunFrames(2);
    EXPECT_TRUE(Ghost());
    // The rebuild goes ahead although the wall is still selected, and the unchanged count shows
    // that it was moved, not copied.
    EXPECT_TRUE(RunUntil([] { return !Ghost(); }));
    EXPECT_EQ(Town().counts.StatWallCells, walls) << "still selected";
}

TEST_F(HomeCity, TheShopShowsTheTownsOwnModels) {
    SignIn();
    UI_Shop::instanse->SetStatus(true);
    RunFor(0.5f);
    Photograph("city_shop");
    // The icons are told apart by name, which shows that they come from the town's models.
    EXPECT_EQ(AssetsBank::GetBuildingIcon(goldmine, 2)->Name(), "ICONP_W_GOLDMINE_L1");
    EXPECT_EQ(AssetsBank::GetBuildingIcon(buildershut, 2)->Name(), "ICON3D_KIT:1:HOUSE");
}

TEST_F(HomeCity, ALowSunIsRaisedAndWeatherFadesTheShadows) {
    const auto heightOfSunAt = [](float elevation) {
        ZARN_W3DShadow::SetSun(AddDirectionalLight("sun", {}, {.angles = {elevation, 90, 0}}));
        return ShaderGlobals().GetVector("_ZarnSunDir");
    };
    // A sun at 30 degrees is treated as if it stood at 50, giving -cos(50°), about -0.643, while
    // one at 70 keeps its height. The vector points towards the sun, so its y is positive.
    EXPECT_NEAR(heightOfSunAt(30).x, -std::cos(50 * kDegToRad), 1e-4);
    EXPECT_NEAR(heightOfSunAt(70).y, std::sin(70 * kDegToRad), 1e-4);

    // Fetched before the alpha is set, so the change has to reach a material already handed out.
    const Ref<Material> shadow = ZARN_W3DShadow::Mat(nullptr);
    ZARN_W3DShadow::SetAlpha(0.21f);
    EXPECT_NEAR(shadow->MainColor().a, 0.16f, 1e-4);
}

}  // namespace
}  // namespace Orvessa::Keepwright
