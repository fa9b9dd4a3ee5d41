// The skins, walls and grounds of the flat view, at home and in a raid.
#include <gmock/gmock.h>

#include "home/buildings/tier_skin.hpp"
#include "home/buildings/visual_tier.hpp"
#include "home/buildings/wall_autotile.hpp"
#include "home/flat/home_life.hpp"
#include "home/ground/home_slice.hpp"
#include "home/ground/template_restyle.hpp"
#include "home/ground/visual_slice.hpp"
#include "home/install.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using enum Data::BuildingID;

// Adds the home's own modules to the raid, so the skins and grounds can be followed from home into
// battle and back.
class FlatViewTest : public RaidTest {
protected:
    void InstallModules() override {
        RaidTest::InstallModules();
        InstallHome();
    }

    // Gives an empty handle when the building has no skin, which the tests use as an answer for
    // walls and guards.
    static Handle<SpriteRenderer> SkinOf(Handle<Building> building) {
        return building->GetNode()->Find<SpriteRenderer>("~ZARN_TierSkin");
    }
};

TEST_F(FlatViewTest, ASkinLiesOnItsBuildingsArtAndFollowsTheServersLevel) {
    SignIn(Midgame());
    RunFor(0.3f);
    const Handle<Building> hall = First(townhall);
    // The building's own art stays in place but is forced off, so its bounds still serve as the
    // measure for the skin.
    const auto own = hall->look.ShownLevel()->elements->GetInTree<SpriteRenderer>();
    EXPECT_TRUE(own->forcedOff);
    EXPECT_LT(Distance(SkinOf(hall)->WorldBounds().Size(), own->WorldBounds().Size()), 0.01f);
    EXPECT_LT(Distance(SkinOf(hall)->WorldBounds().center, own->WorldBounds().center), 0.01f);
    EXPECT_FALSE(SkinOf(First(wall)));

    const auto skin = hall->GetNode()->Get<ZARN_TierSkin>();
    const int tier = skin->Tier();
    // A level changed only on this side must not alter the skin; it follows once the same data
    // arrives through OnServerSync().
    hall->level() = 8;
    RunFrames();
    EXPECT_EQ(skin->Tier(), tier);
    ZARN_VisualTier::OnServerSync({hall->data()});
    RunFrames();
    EXPECT_EQ(skin->Tier(), 3);
    // Makes sure the tier really changed. Had it been 3 from the start, the check above would pass
    // without a sync.
    EXPECT_NE(tier, 3);
}

TEST_F(FlatViewTest, RepaintsOnlyWhatAMoveChanges) {
    SignIn(Midgame());
    RunFor(0.5f);
    LookAt({20, 20}, 4);
    Photograph("flat_home");
    // The counters are static and keep running, so the start values are kept and differences
    // compared.
    const int tiles = ZARN_WallAutotile::rebuilds;
    const int masks = ZARN_HomeSlice::maskBuilds;
    const Handle<Building> mine = First(goldmine);
    Select(mine);
    RunFor(0.5f);
    // Selecting shows the grid but moves nothing, so neither the walls nor the ground mask may be
    // built again.
    EXPECT_EQ(ZARN_WallAutotile::rebuilds, tiles);
    EXPECT_EQ(ZARN_HomeSlice::maskBuilds, masks);
    EXPECT_FLOAT_EQ(WorldHooks::homeGrid().alpha, 0.17f);

    // One cell before the hall on both axes, so the mine's footprint runs into it and the place is
    // refused.
    const Int2 blocked = CellOf(First(townhall)) - 1;
    DragCell(CellOf(mine), blocked);
    RunFor(0.6f);
    EXPECT_GT(ZARN_HomeSlice::maskBuilds, masks);
    EXPECT_EQ(WorldHooks::homeGrid().foot.Min(), Vec2(blocked));
    EXPECT_GT(WorldHooks::homeGrid().footColor.r, 0.9f);
    EXPECT_NE(mine->look._baseArea->color, ZARN_World::PLOT);
    Photograph("flat_blocked");

    // Back on free ground, where the plot takes its usual colour again. The wall moves too, so its
    // tiles have a reason to be rebuilt.
    mine->PlacedOnGrid(1, 1);
    First(wall)->PlacedOnGrid(6, 1);
    RunFor(0.6f);
    EXPECT_EQ(mine->look._baseArea->color, ZARN_World::PLOT);
    EXPECT_EQ(First(wall)->GetNode()->Find("~ZARN_WallTile")->ChildCount(), 2);
    // Two to five rebuilds since the start: the moves are noticed, but 0.6 seconds of frames do
    // not each cause one.
    EXPECT_THAT(ZARN_WallAutotile::rebuilds - tiles,
                testing::AllOf(testing::Gt(1), testing::Le(5)));
}

TEST_F(FlatViewTest, ARaidHasItsOwnGroundAndTheHomesComesBackTheSame) {
    SignInToRaid(1, 6);
    RunFrames();
    // Remembered to show that the home's trees return to the same spots after the raid.
    const Vec3 firstTree = Node::FindActive("~ZARN_HS_root/~HS_tree")->Position();

    // Raised before the raid exists, so the new ground has to start out hidden while its trees are
    // still shown.
    WorldEvents::hideBattleGround.Raise(true);
    Search();
    EXPECT_FALSE(Node::FindActive("~ZARN_HS_root"));
    EXPECT_TRUE(Node::FindActive("~ZARN_VS_root/~VS_tree"));
    EXPECT_FALSE(Node::FindActive("~ZARN_VS_ground"));
    WorldEvents::hideBattleGround.Raise(false);
    EXPECT_TRUE(Node::FindActive("~ZARN_VS_ground"));
    RunFor(0.3f);
    // Hiding and showing the ground must reuse it; one build is enough for the whole raid.
    EXPECT_EQ(ZARN_VisualSlice::groundBuilds, 1);
    for (const Handle<Building>& building : Grid().buildings) {
        const Data::BuildingID kind = building->data().id;
        // Walls and guards are the two kinds that get no skin here.
        EXPECT_EQ(bool(SkinOf(building)), kind != wall && kind != guard) << Data::ToString(kind);
    }
    Photograph("flat_battle");

    // Raised while still in the raid. The home's trees must come back in place but with their
    // pictures switched off.
    WorldEvents::hideHomeGround.Raise(true);
    GoHomeBy("ButtonClose");
    RunFrames();
    EXPECT_FALSE(Node::FindActive("~ZARN_VS_root"));
    const Handle<Node> tree = Node::FindActive("~ZARN_HS_root/~HS_tree");
    EXPECT_EQ(tree->Position(), firstTree);
    EXPECT_FALSE(tree->Get<SpriteRenderer>()->Enabled());
}

TEST_F(FlatViewTest, CiviliansRunIntoTheHousesOnceTheRaidBegins) {
    constexpr Int2 kLanding{6, 8};
    SignInToRaid(1, 6, {.options = {"-zarnhome3d", "0", "-zarnqodev", "1"}});
    Search();
    RunFor(0.5f);
    // Kept from before the landing, as the number that has to be indoors at the end.
    const int civilians = ZARN_HomeLife::battleCivilians;
    EXPECT_GE(civilians, 2);
    Photograph("flat_civilians");
    EXPECT_EQ(ZARN_HomeLife::fledInside, 0);
    // One barbarian is enough to begin the raid; until he lands nobody has fled.
    Deploy(Data::UnitID::barbarian, kLanding, 1);
    FightUntil([&] { return ZARN_HomeLife::fledInside == civilians; });
}

}  // namespace
}  // namespace Orvessa::Testing
