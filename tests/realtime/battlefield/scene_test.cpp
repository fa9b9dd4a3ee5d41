// Where everything of a battlefield's scene is to stand, and how its minimap shows it.
#include <gtest/gtest.h>

#include "realtime/battlefield/minimap.hpp"
#include "realtime/battlefield/probes.hpp"
#include "realtime/battlefield/scene/carts.hpp"
#include "realtime/battlefield/scene/fighters.hpp"
#include "realtime/battlefield/scene/fortress.hpp"
#include "realtime/battlefield/scene/terrain.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "tests/support/heroes/borrowed_content.hpp"
#include "tests/support/realtime/war_scene_test.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::BorrowedContent;
using Testing::WarSceneTest;

// Feeds small made-up maps, grids and heroes to the planning code of a battlefield and checks the
// plans: walls, plants, ground heights and the choice of full figures. These tests need no scene.
// Those on WarSceneTest hang real nodes under its root and read back where wheels, bounds and a
// ring's rim have come to lie. The last plain tests cover the minimap picture, lanes and crowds.
TEST(BattlefieldFortress, ItsWallsLeaveOpeningsForTheGates) {
    const auto line = BfFortressPlan::BfWallLine({3, 68}, {27, 68}, 17.5f);
    std::vector<float> centres;
    std::ranges::transform(line, std::back_inserter(centres),
                           [](const auto& piece) { return piece.centre.x; });
    // Pieces are 3.2 long, so 24 metres take eight. The three centred on 14.2, 17.4 and 20.6 give
    // way to the gate at 17.5, and the eighth is cut to the 1.6 that remain.
    ASSERT_EQ(centres.size(), 5U);
    const float expected[] = {4.6f, 7.8f, 11.0f, 23.8f, 26.2f};
    for (int i = 0; i < 5; ++i) {
        EXPECT_NEAR(centres[i], expected[i], 0.001f);
    }
    EXPECT_NEAR(line.back().length, 1.6f, 0.001f);
    // Without a gate nothing is left out: 45 metres at 3.2 each need a fifteenth, short piece.
    EXPECT_EQ(BfFortressPlan::BfWallLine({4, 24}, {4, 69}, std::nullopt).size(), 15U);

    const BfFortressPlan plan(180);
    EXPECT_TRUE(plan.IsYard(170, 40));
    EXPECT_FALSE(plan.IsYard(40, 40));
    EXPECT_TRUE(plan.BfNearWall(29, 22));
    // Beside the passages of the gates no gap is left through which one would seem to be able to
    // go.
    const auto walls = plan.Walls();
    // A piece covers a point if that lies within half its length along the wall and within 0.1
    // across it. The extra 0.01 keeps rounding from opening a gap where two pieces meet.
    const auto isWalled = [&](float x, float z) {
        return std::ranges::any_of(walls, [&](const BfFortressPlan::Piece& piece) {
            const Vec2 away = glm::abs(Vec2(x, z) - piece.centre);
            return (piece.alongX ? away.x : away.y) <= piece.length / 2 + 0.01f &&
                   (piece.alongX ? away.y : away.x) < 0.1f;
        });
    };
    // Steps of 0.5 are exact in binary, so the loop meets 1.5 and 2.0 exactly on either side of
    // the limit of 1.6. The second wall belongs to the right fortress and runs along z.
    for (float aside = -8; aside <= 8; aside += 0.5f) {
        EXPECT_EQ(isWalled(17.5f + aside, 68.2f), std::abs(aside) > 1.6f) << aside;
        EXPECT_EQ(isWalled(180 - 26.2f, 46.5f + aside), std::abs(aside) > 1.6f) << aside;
    }
}

TEST(BattlefieldForest, GrowsHigherAwayFromTheFieldAndKeepsOffStructures) {
    constexpr int kSide = 90;
    ZarnMpGrid grid;
    grid.N = kSide;
    grid.Cell = 1.0f;
    for (int cell = 0; cell < kSide * kSide; ++cell) {
        // Cells are stored column by column, x * N + z, so the division yields x.
        grid.B.push_back(cell / kSide >= 40);  // a wood beyond x = 40
    }
    BfMap map{.bfL = 90, .bfW = 90};
    map.structures = {{.place = {50, 10}, .r = 3}};
    const std::vector<MpKit::Plant> plants = PlanBfForest(map, grid, 1500);
    EXPECT_GT(plants.size(), 50U);
    for (const MpKit::Plant& plant : plants) {
        // The wood starts at x = 40 and a cell is one metre wide, so this is the distance from the
        // edge of the field in metres.
        const float depth = plant.at.x - 40;
        EXPECT_GT(depth, -1.0f);
        EXPECT_LT(depth, 20.0f);
        // Plants grow by depth: exactly 1 high up to 2.5 metres in, below 5 high up to 5 metres
        // in.
        EXPECT_TRUE(depth > 2.5f || plant.height == 1.0f);
        EXPECT_TRUE(depth > 5.0f || plant.height < 5.0f);
        EXPECT_GT(glm::distance(plant.at, Vec3(50, 0, 10)), 3.0f);
    }
    // The last argument caps the plants of the wood, and the cap is reached exactly when there is
    // room.
    EXPECT_EQ(PlanBfForest(map, grid, 7).size(), 7U);
    map.bfClumps = {{.x = -2, .z = 3, .width = 1, .depth = 1}};
    // Clumps do not count against that cap: even with none allowed, this one still brings its two
    // plants.
    EXPECT_EQ(PlanBfForest(map, grid, 0).size(), 2U);
}

TEST(BattlefieldTerrain, FortressesStandHighAndMountainsRiseBeyondTheField) {
    const BfTerrain terrain{.length = 180, .width = 93, .hHill = 1.6f, .hPlat = 2.6f};
    // The ground is slightly uneven, so heights are compared only to within this much.
    constexpr float kRipple = 0.36f;
    EXPECT_NEAR(terrain.GroundY(15, 45), 2.6f, kRipple);
    // 165 is 15 from the far end, so both fortresses must stand equally high.
    EXPECT_NEAR(terrain.GroundY(165, 45), 2.6f, kRipple);
    EXPECT_NEAR(terrain.GroundY(90, 46.5f), 1.6f, kRipple);
    const float north = terrain.GroundY(60, 93 + 34);
    EXPECT_GT(north, 9.0f);
    EXPECT_LT(north, 37.0f);
    // Both places lie 34 metres outside the field, but this side has to stay below 7.5 so as not
    // to hide the field.
    const float south = terrain.GroundY(60, -34);  // toward the camera
    EXPECT_GT(south, 2.6f);
    EXPECT_LT(south, 7.5f);
}

TEST(BattlefieldHeroes, WhoeverHasAFullFigureKeepsItALittleLonger) {
    std::map<int, Ent> heroes;
    for (const float x : {0.0f, 25.0f, 25.0f, 5.0f, 19.0f, 27.0f}) {
        // The count is taken before the hero is added, which numbers them from 0 in the order of
        // the list.
        const int number = Count(heroes);
        heroes[number].vis = {x, 0, 0};
    }
    const auto choose = [&](std::set<int> before, std::size_t most) {
        return MpBfHeroes::ChooseFull(heroes, 0, Vec3(0.0f), before, most, {});
    };
    // With no figures before, 19 metres is near enough and 25 is not.
    EXPECT_EQ(choose({}, 6), (std::set{0, 3, 4}));
    // Whoever had a figure keeps it at 25 metres but loses it at 27. The gap between the two
    // limits stops figures from flickering at the border.
    EXPECT_EQ(choose({1, 5}, 6), (std::set{0, 1, 3, 4}));
    // With room for three, hero 1 at 25 metres is kept in preference to hero 4, who is nearer at
    // 19 but had no figure.
    EXPECT_EQ(choose({1}, 3), (std::set{0, 1, 3}));
    EXPECT_EQ(choose({1}, 1), (std::set{0}));
    heroes[3].fl = heroes[4].fl = MpCodes::FL_DOWN;
    // A fallen hero keeps the figure he had (4) but is given no new one (3), however near he lies.
    EXPECT_EQ(choose({4}, 6), (std::set{0, 4}));
}

constexpr const char* kWagon = "ZARN_LIFE/XELUONG.glb";

TEST_F(WarSceneTest, AWagonGoesAheadOnItsWheelsWhateverWayItsModelLooks) {
    const BorrowedContent content;
    // X2 and X3 are passing names: through them wheels 0 and 1 change places with 2 and 3, which
    // makes the model appear to face the other way.
    content.CopyModel(kWagon, kWagon,
                      {{"WHEEL_0", "X2"},
                       {"WHEEL_1", "X3"},
                       {"WHEEL_2", "WHEEL_0"},
                       {"WHEEL_3", "WHEEL_1"},
                       {"X2", "WHEEL_2"},
                       {"X3", "WHEEL_3"}});
    MpScene scene;
    scene.root = root;
    BfCartFigure cart = BfCartFigure::KvCartModel(root, "cart", /*isOwn=*/true);
    ASSERT_TRUE(cart.wheels[0]);
    // The hub is taken in the holder's space, so the cart's own travel does not count as movement
    // of the wheel.
    const auto hub = [&] { return cart.holder->ToLocal(cart.wheels[0]->Position()); };
    const Vec3 before = hub();
    EXPECT_GT(before.z, 0.5f);

    const Quat turn = cart.wheels[0]->LocalRotation();
    cart.Move(scene, {10, 0, 10}, kForward, 0.1f);
    cart.Move(scene, {10, 0, 10.4f}, kForward, 0.1f);
    EXPECT_LT(glm::distance(hub(), before), 0.01f);
    // The product of two rotations is the cosine of half the angle between them, so below 0.99 the
    // wheel has turned by more than 16 degrees.
    EXPECT_LT(std::abs(glm::dot(cart.wheels[0]->LocalRotation(), turn)), 0.99f);

    cart.Move(scene, {10, 0, 10.4f}, kRight, 0.1f);
    EXPECT_GT(cart.holder->Forward().z, 0.9f) << "it takes a while to turn";
    cart.Move(scene, {10, 0, 10.4f}, kRight, 1.0f);
    EXPECT_GT(cart.holder->Forward().x, 0.99f);
}

TEST_F(WarSceneTest, AWheelbarrowStandsInForAMissingWagon) {
    const BorrowedContent content;
    content.Remove(kWagon);
    const BfCartFigure cart = BfCartFigure::KvCartModel(root, "cart", /*isOwn=*/true);
    const Handle<Node> barrow = cart.holder->FindDeep("W_WHEELBARROW");
    ASSERT_TRUE(barrow);
    const Vec3 middle = ShownBounds(barrow)->center;
    // Only x and z are compared, as the barrow stands on the ground and its middle is naturally
    // higher.
    EXPECT_LT(glm::length(Vec2(middle.x, middle.z)), 0.001f) << "the sacks lie there";
}

TEST(BfMiniTexture, ShowsLanesAndWhoseFortressIsWhose) {
    BfMap map{.bfL = 240, .bfW = 40};
    // 40 metres of width still give 60 rows, while 120 give 120: a narrow field gets a least
    // height.
    EXPECT_EQ(BfMiniTexture(map, nullptr, 0).Height(), 60);
    map.bfW = 120;
    map.bfLanes[0] = {{60, 100}, {60, 100}, {120, 100}};
    const Bitmap picture = BfMiniTexture(map, nullptr, 1);
    EXPECT_EQ(picture.Height(), 120);
    EXPECT_EQ(picture.At(100, 101), picture.At(59, 99));
    // One row from the lane's middle is still lane, three rows are not.
    EXPECT_NE(picture.At(100, 101), picture.At(100, 103));
    const Color32 left = picture.At(3, 40);
    const Color32 right = picture.At(237, 40);
    EXPECT_GT(left.r, left.b);
    EXPECT_GT(right.b, right.r);
}

TEST(BfLaneAtX, TakesTheEarlierOfTwoNearPlaces) {
    const BfRoute lane = {{0, 0}, {8, 8}, {8, 0}};
    EXPECT_EQ(BfLaneAtX(lane, 2.5f).x, 2.0f);
    // The second stretch runs straight down at x = 8, so all of it is equally near. The corner
    // reached first, z = 8, is the answer.
    EXPECT_EQ(BfLaneAtX(lane, 8).z, 8.0f);
    EXPECT_EQ(BfLaneAtX({{3, 4}}, 100).z, 4.0f);
}

TEST(BfProbes, FindTheDensestGroup) {
    EXPECT_FALSE(BfProbes::DensestOf({}));
    const Vec3 points[] = {{0, 0, 0}, {10, 0, 0}, {20, 0, 0}, {100, 0, 0}};
    const auto crowd = BfProbes::DensestOf(points);
    EXPECT_EQ(crowd->count, 3);
    // The middle is the mean of the three that count, (0 + 10 + 20) / 3; the point at 100 does not
    // pull it along.
    EXPECT_EQ(crowd->middle, Vec3(10, 0, 0));
}

/// At a hillside half of it was buried.
TEST_F(WarSceneTest, ARingLiesOnASlopeWithItsWholeRim) {
    constexpr float kRadius = 3.0f;
    MpScene scene;
    // Rising along x and curved along z: a disc that merely touched the ground at its middle would
    // sink about 0.02 * 3 * 3 = 0.18 into it at both ends of z.
    scene.groundY = [](float x, float z) { return 0.3f * x + 0.02f * z * z; };
    const Handle<Node> ring = Node::Create("ring");
    MpKit::LayDisc(scene, ring, {10, 0, 5}, kRadius);
    for (int degrees = 0; degrees < 360; degrees += 30) {
        // The ring is flat in its own x and y, so the rim is walked by turning about z before its
        // rotation lays it down.
        const Vec3 rim = ring->LocalPosition() +
                         ring->LocalRotation() * (Euler(0, 0, degrees) * Vec3(kRadius, 0, 0));
        const float over = rim.y - scene.groundY(rim.x, rim.z);
        EXPECT_GT(over, 0.0f) << degrees;
        EXPECT_LT(over, 0.5f) << degrees;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
