// A raid of bandits on the home village, against the real server.
#include "features/bandits/bandits.hpp"

#include <gtest/gtest.h>

#include "base/home/ui_main.hpp"
#include "battle/viewer/ui_scout.hpp"
#include "core/numbers.hpp"
#include "home/home_hero.hpp"
#include "server/hero/luck.hpp"
#include "tests/support/app/town_game_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class BanditRaidTest : public Testing::TownGameTest {
protected:
    BanditRaidTest() { SignIn({.seeds = {"sect", "quiet", "testers"}, .login = "hero_99"}); }

    static constexpr int kFromTheWest = 1;  ///< for the dice

    // The realm's dice are replaced before the request goes out, so the raid is rolled from the
    // fixed seed and not from whatever luck the realm had by then. It returns once a bandit is
    // visible, so the gang can be looked up at once.
    void CallBandits() {
        server->Do([](Server::Realm& realm) { Server::LuckOf(realm) = Random(kFromTheWest); });
        ZARN_Bandit::Request(BanditOperation::RaidNow);
        PlayUntil([] { return ZARN_Bandit::visibleBandits > 0; });
        RunFrames(2);
    }
    // Both lookups are used unchecked, so CallBandits must have run first.
    static void LookAtGang() {
        const Vec3 gang = Node::FindActive("~ZARN_Bandits")->Find("~SonTac4")->Position();
        LookAt(Grid().WorldToCell(gang), 7);
    }
};

TEST_F(BanditRaidTest, WalkInMeetTheHeroAreFoughtAndPayTheVillage) {
    CallBandits();
    LookAtGang();
    PhotographBoth("bandits_walk_in");
    const Vec2 before = ZARN_HomeHero::Cell();
    RunFor(12);
    EXPECT_GT(Distance(ZARN_HomeHero::Cell(), before), 3);
    LookAt(Int2(ZARN_HomeHero::Cell()), 7);
    PhotographBoth("bandits_wait");

    Press("Banner/Fight");
    PhotographBoth("bandits_tactics");
    Press("Tactic/Pick1");
    PlayUntil([] { return UI_Scout::instanse->isActive(); });
    // A copy, since lastResult is emptied when the reward is closed.
    const ZarnBanditResult result = *ZARN_Bandit::lastResult;
    PlayUntil([] { return UI_Scout::instanse->field.battle->frameCount > 100; });
    PhotographBoth("bandits_replay");
    // Shared ownership keeps the battle readable for the comparisons below, even once the view has
    // moved on to the reward.
    const std::shared_ptr<Battle> replay = UI_Scout::instanse->field.battle;
    PlayUntil([] { return ZARN_Bandit::rewardVisible; });
    RunFor(1);
    PhotographBoth("bandits_reward");

    EXPECT_EQ(
        std::ranges::count_if(replay->_units, [](const auto& bandit) { return !bandit.IsAlive(); }),
        result.killed);
    // percentage is a fraction: 0.42 is compared as 42. Rounding keeps a product just below a
    // whole number from losing one.
    EXPECT_EQ(RoundToInt(replay->percentage * 100), result.destructionPct);
    Press("Reward/Ok");
    EXPECT_FALSE(Showing("Reward/Ok"));
    EXPECT_FALSE(ZARN_Bandit::lastResult);
}

}  // namespace
}  // namespace Orvessa::Keepwright
