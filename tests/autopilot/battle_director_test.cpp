// What the film of a battle shows, and when.
#include "autopilot/recording/battle_director.hpp"

#include <vector>

#include <gtest/gtest.h>

namespace Orvessa::Keepwright {
namespace {

constexpr Vec3 kHero{4, 0, 0};
constexpr Vec3 kArmy{8, 2, 0};
constexpr float kStep = 0.25f;

TEST(BattleDirector, ComesCloserForASkillButNotAtTheEndsNorTooOften) {
    const std::vector<float> casts{2, 4, 6, 12, 22};
    BattleDirector director({.seconds = 24}, kHero, /*casts=*/0);
    std::vector<float> starts;
    for (float now = 0; now < 24; now += kStep) {
        const auto soFar = std::ranges::count_if(casts, [=](float cast) { return cast <= now; });
        const int before = director.medShots;
        director.Follow({now, kStep, kHero, kArmy, static_cast<int>(soFar)});
        if (director.medShots > before) {
            starts.push_back(now);
        }
    }
    EXPECT_EQ(starts, (std::vector<float>{4, 12}));
    EXPECT_FLOAT_EQ(director.medTime, 2 * 2.5f) << "2.4 s each, in whole frames";
}

TEST(BattleDirector, FollowsWhomeverThereIs) {
    const BattleDirector::Plan plan{.wide = 6, .medium = 4};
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
    director.Follow({.time = 6, .step = 1, .army = kArmy, .casts = 1});
    EXPECT_EQ(director.Shot().zoom, 6);
    EXPECT_EQ(director.Shot().point, kArmy);
    EXPECT_FALSE(director.onHero);
}

TEST(BattleStills, WaitForTheHeroOrDoWithout) {
    using Stills = std::vector<std::pair<float, std::string_view>>;
    const auto taken = [](float heroFrom) {
        BattleStills stills;
        Stills due;
        for (float now = 0; now < 24; now += kStep) {
            const bool onHero = now >= heroFrom && now < heroFrom + 2.4f;
            if (const std::string_view name = stills.Due(now, onHero); !name.empty()) {
                due.emplace_back(now, name);
            }
        }
        EXPECT_EQ(stills.gStage, 4);
        return due;
    };
    EXPECT_EQ(taken(10), (Stills{{3, "11_BATTLE_WIDE_OPEN"},
                                 {10.5f, "12_HERO_MID_CAST"},
                                 {11.25f, "13_HERO_MID_IMPACT"},
                                 {12.5f, "14_BATTLE_WIDE_VFX"}}));
    EXPECT_EQ(taken(99), (Stills{{3, "11_BATTLE_WIDE_OPEN"}, {12, "14_BATTLE_WIDE_VFX"}}));
}

}  // namespace
}  // namespace Orvessa::Keepwright
