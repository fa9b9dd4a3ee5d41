// How films take in a town.
#include <gtest/gtest.h>

#include "autopilot/recording/camera_moves.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;

constexpr float kAspect = 2;

Data::Building House(Data::BuildingID kind, int x, int y, int size = 1) {
    return {.id = kind, .x = x, .y = y, .columns = size, .rows = size};
}

TEST(TownFraming, TakesInEveryHouseButNoWall) {
    const BuildGrid grid;
    const Data::Building town[] = {House(wall, 0, 44),         House(goldmine, 10, 10),
                                   House(townhall, 20, 20, 4), House(elixirstorage, 30, 10),
                                   House(obstacle, 44, 0),     House(barracks, 10, 30)};
    // The wall and the obstacle stand in far corners of the grid, so taking in either would
    // stretch the bounds and raise the count above 4.
    const TownFraming framing = FrameTown(town, grid, kAspect);

    EXPECT_EQ(framing.buildings, 4);
    EXPECT_EQ(framing.hall, (Vec3{0, 11, 0}));
    // Halfway between the mine at (0, 5.25) and the storage at (10, 10.25).
    EXPECT_EQ(framing.ecoC, (Vec3{5, 7.75f, 0}));
    EXPECT_EQ(framing.bounds.Min(), (Vec3{-10, 5.25f, 0}));
    EXPECT_EQ(framing.bounds.Max(), (Vec3{10, 11, 0}));
    // Halfway between the hall and the middle of the bounds: (11 + 8.125) / 2 = 9.5625.
    EXPECT_EQ(framing.Heart(), (Vec3{0, 9.5625f, 0}));
    // Half the width of 20 over an aspect of 2 gives 5; the other 1.2 is what the town of walls
    // below gets as its whole fit.
    EXPECT_FLOAT_EQ(framing.fit, 6.2f) << "its width counts, and a margin";
}

TEST(TownFraming, ATownOfWallsIsLookedAtCloseUp) {
    const BuildGrid grid;
    const Data::Building walls[] = {House(wall, 3, 3), House(obstacle, 40, 40)};
    const TownFraming framing = FrameTown(walls, grid, kAspect);

    // Without a hall, the single cell at (20, 20) stands in for it.
    EXPECT_EQ(framing.hall, grid.GetCenterPosition(20, 20, 1, 1));
    EXPECT_EQ(framing.ecoC, framing.hall + Vec3(3, -1, 0));
    EXPECT_EQ(framing.Heart(), framing.hall);
    EXPECT_FLOAT_EQ(framing.fit, 1.2f);
    // The fit of 1.2 is so small that the lower limit of 3.6 decides.
    EXPECT_FLOAT_EQ(framing.Zoom(1.25f, 3.6f, 7.6f), 3.6f);
}

}  // namespace
}  // namespace Orvessa::Keepwright
