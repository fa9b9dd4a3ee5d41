// The tier map, wall joints, masks and the prop atlas, without a town.
#include <gtest/gtest.h>

#include "home/buildings/wall_autotile.hpp"
#include "home/ground/ground_mask.hpp"
#include "home/ground/home_slice.hpp"
#include "services/resources/res.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using enum Data::BuildingID;

TEST(TierMap, ChoosesByLevelAndSectAndSkipsARowWithoutABuilding) {
    const TierMap map(R"({"homeActorScale": -1, "rows": [
        {"building": "cannon", "level": 7, "asset": "high"},
        {"level": 2, "asset": "nobody's"},
        {"building": "cannon", "level": 4, "sect": "TL", "asset": "monk"},
        {"building": "cannon", "level": 4, "asset": "middle"},
        {"building": "cannon", "level": 1, "asset": "low"},
        {"building": "xbow", "level": 1, "sect": "TL", "asset": "monk"},
        {"building": "xbow", "level": 5, "asset": "late"},
        {"building": "cho", "level": 3, "sect": "TL", "asset": "monk"}]})");
    // The highest row not above the level wins, and at equal level the one of the sect: cannon 6
    // gives the row of 4, while cannon 7 with TL gives the plain row of 7. If no row fits, a later
    // one is taken, so xbow 2 for VD gets the row of 5. For cho there is only another sect's row,
    // which is better than none.
    const struct {
        Data::BuildingID kind;
        int level;
        std::string_view sect, asset;
    } cases[] = {{cannon, 0, "", "low"},    {cannon, 6, "", "middle"}, {cannon, 4, "TL", "monk"},
                 {cannon, 7, "TL", "high"}, {xbow, 2, "VD", "late"},   {cho, 1, "VD", "monk"}};
    for (const auto& c : cases) {
        EXPECT_EQ(map.Resolve(c.kind, c.level, c.sect)->asset, c.asset) << c.level << c.sect;
    }
    EXPECT_EQ(map.Resolve(wall, 1, ""), nullptr);
    EXPECT_EQ(map.File().homeActorScale, 1);
    // Text that is no JSON acts as a map without rows.
    EXPECT_EQ(TierMap("{rows").Resolve(cannon, 1, ""), nullptr);
}

TEST(WallLayout, FindsCornersAndTheFrontOfAGate) {
    WallLayout layout;
    for (int x = 0; x < 5; ++x) {
        layout.Add({x, 0}, x >= 1 && x <= 3);
    }
    layout.Add({0, 1}, true);
    layout.Add({0, 2}, false);
    layout.Add({4, 1}, false);
    layout.Add({4, -1}, false);

    EXPECT_TRUE(layout.JointAt({0, 0}, false, {}).IsCorner());
    // Three of the four bits are set, for the neighbours at (3, 0), (4, 1) and (4, -1). Two of
    // them lie in line, so this is no corner, unlike (0, 0) with its two at a right angle.
    EXPECT_EQ(layout.JointAt({4, 0}, false, {}).mask, 14);
    EXPECT_FALSE(layout.JointAt({4, 0}, false, {}).IsCorner());
    // Gates in a row make one run of length 3, and only its first cell is the front. At (0, 1) the
    // run lies along y, as wall stands below and above.
    EXPECT_EQ(layout.JointAt({1, 0}, true, {}).gate, (GateRun{.length = 3, .isFront = true}));
    EXPECT_EQ(layout.JointAt({3, 0}, true, {}).gate, (GateRun{.length = 3}));
    EXPECT_EQ(layout.JointAt({0, 1}, true, {}).gate, (GateRun{.axis = {0, 1}, .isFront = true}));
}

TEST(HomeMask, CrossesAWallAtItsGateAndTakesTheMapsPatches) {
    const std::vector<Plot> plots = {{.cell = {9, 10}},
                                     {.cell = {10, 10}, .gate = true},
                                     {.kind = goldmine, .cell = {20, 20}, .size = {3, 3}},
                                     {.kind = obstacle, .cell = {30, 30}, .size = {2, 2}}};
    // The clear patch covers x 19 and 20 and y 19 to 23, which is only the left column of the
    // mine. The last patch lies far beyond the range of an int and must do no harm when cells are
    // made of it.
    const GroundMask mask =
        PaintHomeMask(plots, {.patches = {{.m = "clear", .x = 19, .y = 19, .w = 2, .h = 5},
                                          {.x = 0, .y = 0, .w = 1, .h = 1, .v = 1.5f},
                                          {.m = "dirt", .x = 1e30f, .y = 40, .w = 1, .h = 1}}});

    EXPECT_GT(mask.dirt.At({10, 12}), 0.3f);
    EXPECT_EQ(mask.dirt.At({12, 10}), 0);
    EXPECT_EQ(mask.dirt.At({30, 30}), 0);
    EXPECT_FLOAT_EQ(mask.dirt.At({22, 21}), 0.95f);
    EXPECT_EQ(mask.dirt.At({20, 21}), 0);
    EXPECT_GT(mask.shade.At({20, 21}), 0);
    // The strength 1.5 times 255 is 382, which would wrap to 126 in a byte.
    EXPECT_EQ(mask.Pack().At(18, 18).b, 255) << "too strong a patch must not wrap round";
}

TEST(HomeMask, GivesTheHallAYardThenAPlazaThenAnApproach) {
    const struct {
        int level;
        bool yard, plaza, approach;
    } cases[] = {{2, true, false, false}, {5, false, true, false}, {7, false, true, true}};
    for (const auto& c : cases) {
        const GroundMask mask =
            PaintHomeMask({{.kind = townhall, .cell = {20, 20}, .size = {4, 4}}},
                          {.anchorFix = true, .hallLevel = c.level, .hallSide = 4});
        // The cell (19, 21) touches the hall's edge at x = 20, while (15, 21) is five cells off,
        // where only the approach reaches.
        EXPECT_EQ(mask.dirt.At({19, 21}) > 0.5f, c.yard) << c.level;
        EXPECT_EQ(mask.pave.At({19, 21}) > 0.5f, c.plaza) << c.level;
        EXPECT_EQ(mask.pave.At({15, 21}) > 0.5f, c.approach) << c.level;
    }
}

TEST(BattleMask, JoinsByTheShortestPathsAndLeadsARoadOutOfEachGate) {
    const BattleMask mask = PaintBattleMask({{.kind = cannon, .cell = {23, 23}, .size = {3, 3}},
                                             {.kind = cannon, .cell = {33, 33}, .size = {3, 3}},
                                             {.kind = boomb, .cell = {5, 5}},
                                             {.cell = {34, 24}, .gate = true}});
    EXPECT_EQ(mask.pathPoints, 3);
    // The cannons' middles (24, 24) and (34, 34) and the gate at (34, 24) are joined by two legs
    // of 10, checked halfway. The cell (29, 29) below lies on the diagonal of about 14, which is
    // left out. The road out of the gate leads over (50, 24).
    for (const Int2 trodden : {Int2(29, 24), {34, 29}, {50, 24}}) {
        EXPECT_GT(mask.ground.dirt.At(trodden), 0.8f) << trodden.x;
    }
    EXPECT_EQ(mask.ground.dirt.At({29, 29}), 0);
}

class HomePropsTest : public SceneTest {
protected:
    static HomeProps Grow(const std::string& description, Handle<Node> root) {
        const TemporaryContent content({{"ZARN_VS/vs_props.json", description},
                                        {"ZARN_VS/vs_props_atlas.png", Bitmap(8, 8).EncodePng()}});
        // Makes sure that the files above are read and not ones kept from before. The result is
        // built before content goes, so its constructor still finds them.
        ZARN_Res::Forget();
        return {root, {}};
    }
};

TEST_F(HomePropsTest, SkipsBadFramesAndKeepsTuftsFromUnderBuildings) {
    const Handle<Node> root = Node::Create("root");
    HomeProps props = Grow(R"({"frames": [
        {"cat": "tree", "w": 4, "h": 0}, {"cat": "bush", "x": 6, "w": 4, "h": 4},
        {"cat": "rock", "y": 2147483647, "w": 4, "h": 4}, {"cat": "tuft", "w": 4, "h": 4}]})",
                           root);
    // The atlas is 8 by 8: the tree has no height, the bush would end at 6 + 4 = 10, and the
    // rock's y plus h would overflow an int. Only the tuft is left.
    EXPECT_EQ(props.tallProps, 0);
    EXPECT_GT(props.flatRing, 300);

    const GroundMask bare(kHomeMaskArea);
    // The building covers x and y from 1 to 43 and leaves no room for tufts.
    props.RebuildInner({{.cell = {1, 1}, .size = {43, 43}}}, bare);
    EXPECT_EQ(props.flatInner, 0);
    props.RebuildInner({}, bare);
    EXPECT_GT(props.flatInner, 50);
}

TEST_F(HomePropsTest, LeavesMarkersWhenTheDescriptionIsUnreadable) {
    const Handle<Node> root = Node::Create("root");
    // The tall props are placed all the same, but the tree has no sprite.
    EXPECT_GT(Grow("{frames", root).tallProps, 300);
    EXPECT_EQ(root->Find<SpriteRenderer>("~HS_tree")->sprite, nullptr);
}

}  // namespace
}  // namespace Orvessa::Testing
