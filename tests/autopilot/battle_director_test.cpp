// What the film of a battle shows, and when.
#include "autopilot/recording/battle_director.hpp"

#include <vector>

#include <gtest/gtest.h>

#include "autopilot/recording/camera_moves.hpp"
#include "autopilot/scenarios/trailers.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Vec3 kHero{4, 0, 0};
constexpr Vec3 kArmy{8, 2, 0};
// A quarter has an exact binary form, so the summed times carry no rounding error and can be
// compared for equality.
constexpr float kStep = 0.25f;

// Of the five casts only those at 4 and 12 bring a closer shot. Those at 2 and 22 lie near the
// ends of the 24 seconds, and the one at 6 comes while the shot begun at 4 still runs, until 6.5.
TEST(BattleDirector, ComesCloserForASkillButNotAtTheEndsNorTooOften) {
    const std::vector<float> casts{2, 4, 6, 12, 22};
    BattleDirector director({.seconds = 24}, kHero, /*casts=*/0);
    std::vector<float> starts;
    for (float now = 0; now < 24; now += kStep) {
        // The director is given the running total of casts, not the new ones: 1 from second 2, 2
        // from second 4, and so on.
        const auto soFar = std::ranges::count_if(casts, [=](float cast) { return cast <= now; });
        const int before = director.medShots;
        director.Follow({now, kStep, kHero, kArmy, static_cast<int>(soFar)});
        if (director.medShots > before) {
            starts.push_back(now);
        }
    }
    EXPECT_EQ(starts, (std::vector<float>{4, 12}));
    // 2.4 seconds are 9.6 steps of 0.25, so a shot ends with its tenth step, after 2.5 seconds;
    // two shots make 5.
    EXPECT_FLOAT_EQ(director.medTime, 2 * 2.5f) << "2.4 s each, in whole frames";
}

TEST(BattleDirector, FollowsWhomeverThereIs) {
    const BattleDirector::Plan plan{.wide = 6, .medium = 4};
    // With both there, the point is halfway, (6, 1, 0), which is neither of the two. With one it
    // is that one, and with none the origin.
    const struct {
        std::optional<Vec3> hero;
        std::optional<Vec3> army;
        Vec3 point;
    } cases[] = {{kHero, kArmy, (kHero + kArmy) / 2.0f},
                 {kHero, {}, kHero},
                 {{}, kArmy, kArmy},
                 {{}, {}, Vec3(0.0f)}};
    for (const auto& c : cases) {
        BattleDirector director(plan, Vec3(0.0f), /*casts=*/0);
        director.Follow({.time = 5, .step = 1, .hero = c.hero, .army = c.army});
        EXPECT_EQ(director.Shot().point, c.point);
        EXPECT_EQ(director.Shot().zoom, 6);
    }
}

TEST(BattleDirector, GoesWideWhenItsHeroVanishes) {
    BattleDirector director({.wide = 6, .medium = 4}, kHero, /*casts=*/0);
    director.Follow({.time = 5, .step = 1, .hero = kHero, .army = kArmy, .casts = 1});
    EXPECT_EQ(director.Shot().zoom, 4);
    EXPECT_TRUE(director.onHero);
    // Only one second has passed since the cast, less than a closer shot lasts, and the total of
    // casts is unchanged. So it is the missing hero that ends the shot.
    director.Follow({.time = 6, .step = 1, .army = kArmy, .casts = 1});
    EXPECT_EQ(director.Shot().zoom, 6);
    EXPECT_EQ(director.Shot().point, kArmy);
    EXPECT_FALSE(director.onHero);
}

TEST(BattleStills, WaitForTheHeroOrDoWithout) {
    using Stills = std::vector<std::pair<float, std::string_view>>;
    // Plays 24 seconds with a single shot of the hero, from heroFrom and 2.4 seconds long. A start
    // of 99 is past the end, so the hero is never shown.
    const auto taken = [](float heroFrom) {
        BattleStills stills;
        Stills due;
        for (float now = 0; now < 24; now += kStep) {
            const bool onHero = now >= heroFrom && now < heroFrom + 2.4f;
            if (const std::string_view name = stills.Due(now, onHero); !name.empty()) {
                due.emplace_back(now, name);
            }
        }
        // All four stages are passed even when the two stills of the hero were never taken.
        EXPECT_EQ(stills.gStage, 4);
        return due;
    };
    // The hero is on show from 10 to 12.25, the last step before 12.4. His stills come 0.5 and
    // 1.25 seconds into that, and the last wide one waits for 12.5, the first step without him.
    EXPECT_EQ(taken(10), (Stills{{3, "11_BATTLE_WIDE_OPEN"},
                                 {10.5f, "12_HERO_MID_CAST"},
                                 {11.25f, "13_HERO_MID_IMPACT"},
                                 {12.5f, "14_BATTLE_WIDE_VFX"}}));
    // Without the hero, his two stills are left out and the last wide one is taken at 12.
    EXPECT_EQ(taken(99), (Stills{{3, "11_BATTLE_WIDE_OPEN"}, {12, "14_BATTLE_WIDE_VFX"}}));
}

using enum Data::BuildingID;

constexpr float kAspect = 2;

Data::Building House(Data::BuildingID kind, int x, int y, int size = 1) {
    return {.id = kind, .x = x, .y = y, .columns = size, .rows = size};
}

// The wall and the obstacle stand in far corners, where they would widen the bounds if they
// counted. The bounds enclose the centres of the other four houses, and ecoC is the mean of the
// mine's centre (0, 5.25) and the storage's (10, 10.25).
TEST(TownFraming, TakesInEveryHouseButNoWall) {
    const BuildGrid grid;
    const Data::Building town[] = {House(wall, 0, 44),         House(goldmine, 10, 10),
                                   House(townhall, 20, 20, 4), House(elixirstorage, 30, 10),
                                   House(obstacle, 44, 0),     House(barracks, 10, 30)};
    const TownFraming framing = FrameTown(town, grid, kAspect);

    EXPECT_EQ(framing.buildings, 4);
    EXPECT_EQ(framing.hall, (Vec3{0, 11, 0}));
    EXPECT_EQ(framing.ecoC, (Vec3{5, 7.75f, 0}));
    EXPECT_EQ(framing.bounds.Min(), (Vec3{-10, 5.25f, 0}));
    EXPECT_EQ(framing.bounds.Max(), (Vec3{10, 11, 0}));
    // Halfway between the hall at height 11 and the middle of the bounds at 8.125.
    EXPECT_EQ(framing.Heart(), (Vec3{0, 9.5625f, 0}));
    // Half the width, 10, divided by the aspect of 2 gives 5, more than half the height, 2.875;
    // the margin adds 1.2.
    EXPECT_FLOAT_EQ(framing.fit, 6.2f) << "its width counts, and a margin";
}

TEST(TownFraming, ATownOfWallsIsLookedAtCloseUp) {
    const BuildGrid grid;
    const Data::Building walls[] = {House(wall, 3, 3), House(obstacle, 40, 40)};
    const TownFraming framing = FrameTown(walls, grid, kAspect);

    EXPECT_EQ(framing.hall, grid.GetCenterPosition(20, 20, 1, 1));
    EXPECT_EQ(framing.ecoC, framing.hall + Vec3(3, -1, 0));
    EXPECT_EQ(framing.Heart(), framing.hall);
    EXPECT_FLOAT_EQ(framing.fit, 1.2f);
    // With no houses only the margin of 1.2 is left. Times 1.25 that is 1.5, so the lower limit of
    // 3.6 holds.
    EXPECT_FLOAT_EQ(framing.Zoom(1.25f, 3.6f, 7.6f), 3.6f);
}

TEST(FollowedFight, IsLeftOnlyForOneThatIsMuchLarger) {
    struct Case {
        const char* what;
        int followed;
        std::optional<BfProbes::Crowd> densest;
        float aim;
        int cur;
    };
    const auto fight = [](float x, int count) { return BfProbes::Crowd{{x, 0, 0}, count}; };
    const Case cases[] = {
        {"the same fight, which moves and shrinks", 10, fight(14.9f, 3), 14.9f, 3},
        {"another that is hardly larger", 10, fight(15, 14), 0, 10},
        {"another that is much larger", 10, fight(15, 15), 15, 15},
        {"the first", 0, fight(80, 2), 80, 2},
        {"none any more", 10, std::nullopt, 0, 0}};
    for (const Case& test : cases) {
        // The aim starts at the origin, so a crowd's x is also its distance from the followed
        // fight. At 14.9 it still passes for the same fight, whatever its size; at 15 it is
        // another, and against 10 fighters 14 are too few to win the camera while 15 are enough.
        FollowedFight followed{.cur = test.followed};
        followed.Update(test.densest);
        EXPECT_EQ(followed.aim.x, test.aim) << test.what;
        EXPECT_EQ(followed.cur, test.cur) << test.what;
    }
}

}  // namespace

}  // namespace Orvessa::Keepwright
