/*
 * Exercises how kit models are picked by name and level, then dressed onto a footprint, joined
 * into walls and gates, or rendered as icons. A test first edits the library through the fixture
 * or passes launch options, then calls a builder on the fixture's city, and lastly measures the
 * resulting nodes by bounds, name prefix or pixels. Library edits have to come before the builder,
 * because the builder looks its models up while it runs.
 */
#include "tests/support/engine/near.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "world3d/city/building_icon_3d.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/gates.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/city/level_proof.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/city/walls.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;
using enum Data::BuildingID;

class Kit : public PixelTest {
protected:
    // A null entry makes a name count as absent, which forces the next link of its fallback chain.
    static void Lose(std::initializer_list<std::string> assets) {
        for (const std::string& asset : assets) {
            KitLibrary::Replace(asset, nullptr);
        }
    }
    // The source is looked up here and now, so an alias has to be made before Lose removes the
    // asset it points to.
    static void Alias(const std::string& name, const std::string& asset) {
        KitLibrary::Replace(name, KitLibrary::Src(asset, false));
    }
    // Nodes that carry a Renderer are skipped, so a piece is counted by its grouping node and not
    // again by a mesh with the same prefix.
    static int CountNamed(Handle<Node> root, std::string_view start) {
        return std::ranges::count_if(root->Tree(), [start](Handle<Node> node) {
            return node->Name().starts_with(start) && !node->Get<Renderer>();
        });
    }

    // Keeps the two wall records in step: a cell listed in wallCells also gets its level under the
    // same key in wallLv.
    void AddWalls(std::initializer_list<WallCell> cells, int level) {
        for (const WallCell& wall : cells) {
            city.wallCells.push_back(wall);
            city.wallLv[wall.cell] = level;
        }
    }

    // A cell is two units wide, so the positions expected below are cell coordinates times 2.
    City city{.cityRoot = Node::Create("city"), .MPC = 2, .Home = true};
};

TEST_F(Kit, FallsBackAlongItsChains) {
    Lose({"W_HALL_L10", "W_HALL_L4", "W_ARCHER_L1", "W_WALL_T11", "W_WALL_T5"});
    // The number in a stage name is the level it starts at, and the highest surviving stage not
    // above the asked level wins: without W_HALL_L10, town hall 10 takes W_HALL_L8. Level 0 is
    // raised to the first stage, as the gold mine shows.
    const struct {
        Data::BuildingID kind;
        int level;
        std::string stage;
    } cases[] = {{townhall, 14, "W_HALL_L11"},    {townhall, 10, "W_HALL_L8"},
                 {townhall, 5, "KIT:4:HALL"},     {goldmine, 7, "W_GOLDMINE_L4"},
                 {goldmine, 0, "W_GOLDMINE_L1"},  {archertower, 2, "W_TOWER"},
                 {buildershut, 9, "KIT:9:HOUSE"}, {wizardtower, 1, "W_TOWER_L1"},
                 {springtrap, 4, "W_HOUSE_L4"},   {wall, 12, "W_WALL_T8"},
                 {wall, 5, "W_PALISADE"},         {decoration, 1, "none"}};
    for (const auto& c : cases) {
        EXPECT_EQ(KitLibrary::IconStage(c.kind, c.level).value_or("none"), c.stage);
    }
    EXPECT_EQ(KitLibrary::TexKey("W_WALL_T10_AW"), "W_WALL_TIERS2");
    EXPECT_EQ(KitLibrary::TexKey("W_GATE_T8"), "W_GATE_TIERS");
    EXPECT_EQ(CountNamed(KitLibrary::IconModel(buildershut, 8, {}), "W_HM_"), 24);
}

TEST_F(Kit, StandsAModelOnItsFootprintAndKeepsAFrameLow) {
    Site site{.type = "GOLD_MINE", .foot = {10, 20, 3, 3}, .doorSide = 1, .tier = 8, .level = 8};
    const Bounds finished =
        *ShownBounds(ZARN_W3DCity::Dress(city, *AssetTable::Find(goldmine), site));
    // The footprint's middle is (10 + 1.5, 20 + 1.5) cells, which gives (23, 43) in units. The
    // lowest y is compared instead of the centre's, to show that the model stands on the ground.
    EXPECT_TRUE(IsNear(Vec3(finished.center.x, finished.Min().y, finished.center.z), {23, 0, 43}));
    // The longer side is three cells of 2 units, widened by 1.3, which makes 7.8.
    EXPECT_NEAR(std::max(finished.Size().x, finished.Size().z), 3 * 2 * 1.3f, 1e-3);

    site.building = true;
    const Handle<Node> frame = ZARN_W3DCity::Dress(city, *AssetTable::Find(goldmine), site);
    EXPECT_NEAR(ShownBounds(frame)->Size().y, finished.Size().y, 1e-3) << "the scaffold's";
    // The scaffold is as tall as the finished model and would hide the difference, so it is
    // switched off before the unfinished model is measured.
    frame->FindDeep("P_SCAFFOLD")->SetActive(false);
    EXPECT_NEAR(ShownBounds(frame)->Size().y, 0.32f * finished.Size().y, 1e-3);
}

TEST_F(Kit, AFarmWithoutStagesGrowsByAnAnnexPropsAndBeds) {
    Alias("W_FARM", "W_FARM_L1");
    Lose({"W_FARM_L1", "W_FARM_L4", "W_FARM_L8"});
    city.grid.MarkBlocked({11, 14, 1, 1});  // where the bed behind it would lie
    const Handle<Node> farm =
        ZARN_W3DCity::Dress(city, *AssetTable::Find(elixirmine),
                            {.type = "FARM", .foot = {10, 10, 3, 3}, .tier = 11, .level = 11});
    // The plain W_FARM model and its annex make two.
    EXPECT_EQ(CountNamed(farm, "W_FARM"), 2);
    EXPECT_EQ(CountNamed(farm, "P_"), 7);
    EXPECT_EQ(CountNamed(farm, "crop_bed"), 3);
}

TEST_F(Kit, WallsJoinTheirNeighboursAndAGateLiesAlongThem) {
    // The second value marks a gate. Cell (5, 5) is a corner with two arms, (20, 20) stands alone,
    // and the gate at (5, 7) has walls on both sides along z.
    AddWalls({{{5, 5}}, {{6, 5}}, {{5, 6}}, {{5, 7}, true}, {{5, 8}}, {{20, 20}}}, 3);
    CityWalls walls;
    walls.BuildWalls(city);
    BuildGates(city);

    const Handle<Node> built = city.cityRoot->Find("~W3D_PALISADE");
    ASSERT_EQ(built->ChildCount(), 6) << "two at the corner, none in the gate";
    // Children follow the order of the cells: two for the corner, then (6, 5), (5, 6) and (5, 8).
    // Index 4 is therefore the wall whose sole neighbour is the gate, and its length along z shows
    // that a gate counts as a neighbour.
    const Vec3 besideGate = ShownBounds(built->Child(4))->Size();
    EXPECT_NEAR(besideGate.z, 2 * 1.04f, 1e-3);
    EXPECT_NEAR(besideGate.y, 1.4f, 1e-3);
    const Bounds gate = *ShownBounds(city.Sites.at(0).go);
    EXPECT_GT(gate.Size().z, gate.Size().x);
    // The middle of row 7 is 7.5 cells, or 15 units.
    EXPECT_NEAR(gate.center.z, 15, 1e-3);

    // The handle was taken before this second build, so it shows that unchanged cells keep the
    // pieces already standing.
    walls.BuildWalls(city);
    EXPECT_TRUE(built->ActiveSelf()) << "nothing has fallen";
}

TEST_F(Kit, WithoutWallModelsThereIsAPalisadeAndAPlainGateGetsTowers) {
    Alias("W_GATE", "W_GATE_T5");
    Lose({"W_PALISADE", "W_GATE_T9", "W_GATE_T8", "W_GATE_L8"});
    AddWalls({{{9, 5}}, {{10, 5}, true}, {{11, 5}, true}, {{12, 5}, true}, {{9, 6}}}, 9);
    CityWalls().BuildWalls(city);
    // A corner of six stakes and four rails, and a straight cell of four and two.
    EXPECT_EQ(city.counts.StatTris, 10 * 18 + 6 * 8);

    BuildGates(city);
    // Three gate cells in a row make a single site.
    ASSERT_EQ(city.Sites.size(), 1u);
    EXPECT_EQ(CountNamed(city.Sites[0].go, "gate_tower"), 2);
    // The gate spans 10 to 13 in cells, so this tower is centred one cell past its far end.
    EXPECT_NEAR(ShownBounds(city.Sites[0].go->Child(2))->center.x, 14 * 2, 1e-3);
}

TEST_F(Kit, BadOptionsReachNoOtherFolderAndFallBackOnTheUsualLevels) {
    // One list is too short and the other holds an entry that is no number. Both must give the
    // same 18 objects, with level 4 for the second.
    for (const char* levels : {"2,5", "2,x,9"}) {
        LaunchWith(
            {"-zarnlvtiers", levels, "-zarnaw01", "1", "-zarnawgate", "../ZARN_W3DKIT/W_TOWER"});
        // Emptied so that the count covers just this pass of the loop.
        city.lives.clear();
        PlaceLvProof(city);
        ASSERT_EQ(city.lives.size(), 18u);
        EXPECT_EQ(city.lives[1].s.level, 4);
    }
    BuildGates(city);
    EXPECT_TRUE(city.Sites.empty());
}

TEST_F(Kit, AnIconIsRenderedOnceForAStageAndLeavesNothingBehind) {
    LaunchWith({"-zarniconpaint", "0"});
    const Ref<Sprite> icon = ZARN_BuildingIcon3D::Icon(barracks, 4);
    ASSERT_TRUE(icon);
    // Levels 4 and 7 share a stage and so must share the very same sprite, while level 8 begins
    // another stage.
    EXPECT_EQ(ZARN_BuildingIcon3D::Icon(barracks, 7), icon);
    EXPECT_NE(ZARN_BuildingIcon3D::Icon(barracks, 8), icon);
    EXPECT_FALSE(ZARN_BuildingIcon3D::Icon(obstacle, 1));

    const Bitmap& picture = icon->texture->Pixels();
    EXPECT_EQ(picture.At(128, 128).a, 255);
    EXPECT_EQ(picture.At(2, 2).a, 0);
    // Counted after several icons were asked for, so a model left behind by a rendering would
    // raise the number.
    EXPECT_EQ(Node::FindActive("~ZARN_Icon3D")->ChildCount(), 2);
}

}  // namespace
}  // namespace Orvessa::Keepwright
