// Where everything of a battlefield's scene is to stand.
#include <gtest/gtest.h>

#include "realtime/battlefield/scene/forest.hpp"
#include "realtime/battlefield/scene/fortress.hpp"
#include "realtime/battlefield/scene/heroes.hpp"
#include "realtime/battlefield/scene/terrain.hpp"

namespace Orvessa::Keepwright {
namespace {

TEST(BattlefieldFortress, ItsWallsLeaveOpeningsForTheGates) {
    const auto line = BfFortressPlan::BfWallLine({3, 68}, {27, 68}, 17.5f);
    std::vector<float> centres;
    std::ranges::transform(line, std::back_inserter(centres),
                           [](const auto& piece) { return piece.centre.x; });
    ASSERT_EQ(centres.size(), 5U);
    const float expected[] = {4.6f, 7.8f, 11.0f, 23.8f, 26.2f};
    for (int i = 0; i < 5; ++i) {
        EXPECT_NEAR(centres[i], expected[i], 0.001f);
    }
    EXPECT_NEAR(line.back().length, 1.6f, 0.001f);
    EXPECT_EQ(BfFortressPlan::BfWallLine({4, 24}, {4, 69}, std::nullopt).size(), 15U);

    const BfFortressPlan plan(180);
    EXPECT_TRUE(plan.IsYard(170, 40));
    EXPECT_FALSE(plan.IsYard(40, 40));
    EXPECT_TRUE(plan.BfNearWall(29, 22));
    EXPECT_EQ(plan.Walls().size() % 2, 0U);
}

TEST(BattlefieldForest, GrowsHigherAwayFromTheFieldAndKeepsOffStructures) {
    constexpr int kSide = 90;
    ZarnMpGrid grid;
    grid.N = kSide;
    grid.Cell = 1.0f;
    for (int cell = 0; cell < kSide * kSide; ++cell) {
        grid.B.push_back(cell / kSide >= 40);  // a wood beyond x = 40
    }
    BfMap map{.bfL = 90, .bfW = 90};
    map.structures = {{.place = {50, 10}, .r = 3}};
    const std::vector<MpKit::Plant> plants = PlanBfForest(map, grid, 1500);
    EXPECT_GT(plants.size(), 50U);
    for (const MpKit::Plant& plant : plants) {
        const float depth = plant.at.x - 40;
        EXPECT_GT(depth, -1.0f);
        EXPECT_LT(depth, 20.0f);
        EXPECT_TRUE(depth > 2.5f || plant.height == 1.0f);
        EXPECT_TRUE(depth > 5.0f || plant.height < 5.0f);
        EXPECT_GT(glm::distance(plant.at, Vec3(50, 0, 10)), 3.0f);
    }
    EXPECT_EQ(PlanBfForest(map, grid, 7).size(), 7U);
    map.bfClumps = {{.x = -2, .z = 3, .width = 1, .depth = 1}};
    EXPECT_EQ(PlanBfForest(map, grid, 0).size(), 2U);
}

TEST(BattlefieldTerrain, FortressesStandHighAndMountainsRiseBeyondTheField) {
    const BfTerrain terrain{.length = 180, .width = 93, .hHill = 1.6f, .hPlat = 2.6f};
    constexpr float kRipple = 0.36f;
    EXPECT_NEAR(terrain.GroundY(15, 45), 2.6f, kRipple);
    EXPECT_NEAR(terrain.GroundY(165, 45), 2.6f, kRipple);
    EXPECT_NEAR(terrain.GroundY(90, 46.5f), 1.6f, kRipple);
    const float north = terrain.GroundY(60, 93 + 34);
    EXPECT_GT(north, 9.0f);
    EXPECT_LT(north, 37.0f);
    const float south = terrain.GroundY(60, -34);  // toward the camera
    EXPECT_GT(south, 2.6f);
    EXPECT_LT(south, 7.5f);
}

TEST(BattlefieldHeroes, WhoeverHasAFullFigureKeepsItALittleLonger) {
    std::map<int, Ent> heroes;
    for (const float x : {0.0f, 25.0f, 25.0f, 5.0f, 19.0f, 27.0f}) {
        const int number = Count(heroes);
        heroes[number].vis = {x, 0, 0};
    }
    const auto choose = [&](std::set<int> before, std::size_t most) {
        return MpBfHeroes::ChooseFull(heroes, 0, Vec3(0.0f), before, most, {});
    };
    EXPECT_EQ(choose({}, 6), (std::set{0, 3, 4}));
    EXPECT_EQ(choose({1, 5}, 6), (std::set{0, 1, 3, 4}));
    EXPECT_EQ(choose({1}, 3), (std::set{0, 1, 3}));
    EXPECT_EQ(choose({1}, 1), (std::set{0}));
    heroes[3].fl = heroes[4].fl = MpCodes::FL_DOWN;
    EXPECT_EQ(choose({4}, 6), (std::set{0, 4}));
}

}  // namespace
}  // namespace Orvessa::Keepwright
