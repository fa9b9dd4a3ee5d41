/*
 * Checks how a hero idles in the tower, where minutes use up paid time and bring silver and xp
 * until defeat, weakness or the end of that time sends him home. The fixture listens to the
 * tower's events in the hero's place, so a test can change his strength between requests and add
 * up his pay. Tests skip the clock and then send a Sync or a tower request, which brings the
 * elapsed minutes to account. One test uses the server's own hero instead.
 */
#include "server/tower.hpp"

#include <gtest/gtest.h>

#include "data/hero_state.hpp"
#include "server/hero/daily.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::TestServer;
using Testing::TownPlayer;

/// The tower with a scripted hero.
class TowerIdling : public testing::Test {
protected:
    TowerIdling() {
        server.Do([this](Realm& realm) {
            // The day's sums begin anew at midnight, which no test may meet by chance.
            const DateTime now = realm.clock.Now();
            // Skips what is left of the day and lands on midnight: at 18:00 that is 86400 - 64800
            // = 21600 seconds.
            realm.clock.Skip(24 * 3600 - (now - StartOfDay(now)).TotalSeconds());

            // Assigning an empty value drops whatever listeners were there, so the scripted hero
            // alone is weighed and paid.
            TowerEvents& events = realm.State<TowerEvents>() = {};
            events.weighing.Add([this](Realm&, AccountId, Climber& climber) { climber = hero; });
            events.rewarding.Add([this](Realm&, AccountId, IdleReward& reward) {
                silver += reward.silver;
                reward.xp = std::min(reward.xp, 7);  // the hero's cap is near
            });
            events.defeated.Add([this](Realm&, AccountId, bool) { hero.knockedOut = true; });
            events.left.Add([this](Realm&, AccountId, const std::string& words) { told = words; });
        });
    }

    ZarnTowerState Ask(TowerOperation operation, int floor = 0) {
        Packet answer = player.Ask(RequestsID::TOWER, operation, floor);
        answer.ReadInt();
        return ReadRecord<ZarnTowerState>(answer);
    }

    // The listeners write to these three, which therefore stand before the server: members are
    // destroyed in reverse order, so they outlive it.
    Climber hero{.exists = true, .strength = 500};
    int silver = 0;
    std::string told;
    TestServer server;
    TownPlayer player{server};
};

TEST_F(TowerIdling, PaysByTheMinuteUntilThePaidTimeIsUsedUp) {
    EXPECT_FALSE(Ask(TowerOperation::StopIdling).ok);
    EXPECT_FALSE(Ask(TowerOperation::StartIdling, 11).ok);
    EXPECT_EQ(Ask(TowerOperation::StartIdling, 1).message,
              "Bắt đầu treo tầng 1: mỗi phút +1 Bạc, +1 KN.");
    // These are nine whole minutes. They already count against the paid time, but the silver is
    // held back until the tenth, which the next 60 seconds bring.
    server.SkipSeconds(570);
    player.Sync();
    EXPECT_EQ(silver, 0) << "he is told of every pay, and may be in a match";
    server.Do([&](Realm& realm) {
        EXPECT_EQ(Idling(realm, player.Account()).TimeToPlay().paid, 3600 - 9 * 60);
    });
    server.SkipSeconds(60);
    player.Sync();
    EXPECT_EQ(silver, 10 * 1);
    server.SkipSeconds(60);  // one line tells of the whole stay
    // Changing floors settles the odd eleventh minute at once. The paid time is 3600 - 660 = 2940,
    // and the xp is 7 + 1 because the listener cuts the first pay of 10.
    const ZarnTowerState earned = Ask(TowerOperation::StartIdling, 2);
    EXPECT_EQ(earned.paidSec, 2940);
    EXPECT_EQ(silver, 11 * 1);
    EXPECT_EQ(earned.xpToday, 8);
    EXPECT_EQ(earned.log.at(1), "Tầng 1: 11 phút, +11 Bạc, +8 KN.");
    EXPECT_EQ(earned.log.size(), 3U);

    // More than two days pass, but just the remaining 2940 seconds are paid, which is 49 minutes.
    // The new day resets minutesToday and does not refill the paid time.
    server.SkipSeconds(200000);
    player.Sync();
    EXPECT_EQ(silver, 11 * 1 + 49 * 1);
    const ZarnTowerState state = Ask(TowerOperation::StartIdling, 1);
    EXPECT_FALSE(state.ok || state.active);
    EXPECT_EQ(state.minutesToday, 0);
}

TEST_F(TowerIdling, EndsWhenRealFightsHaveUsedUpThePaidTime) {
    ASSERT_TRUE(Ask(TowerOperation::StartIdling, 1).ok);
    server.Do([&](Realm& realm) {
        Idling idling(realm, player.Account());
        while (!idling.TimeToPlay().IsUp()) {
            idling.SpendTimeToPlay();
        }
    });
    const ZarnTowerState state = Ask(TowerOperation::State);
    EXPECT_FALSE(state.active);
    EXPECT_EQ(state.log.at(0), "Hết giờ Ủy Thác, tướng đã rời tháp.");
    EXPECT_EQ(state.minutesToday, 3 * 60) << "the free and the paid";
}

TEST(TowerLog, TellsOfTheLevelsAndSkillsThatIdlingHasBrought) {
    TestServer server;
    Testing::HeroPlayer player(server);
    player.ArrangeHero([](Hero& hero) {
        hero.level = 2;
        // One point short, so the first xp from idling lifts him to level 3.
        hero.xp = HeroRulesOf(hero.realm).XpToPass(2) - 1;
    });
    server.Do([&](Realm& realm) { Idling(realm, player.Account()).Start(1); });
    server.SkipSeconds(3500);
    server.Do([&](Realm& realm) {
        const std::vector<std::string> log = Idling(realm, player.Account()).State().log;
        EXPECT_EQ(log.at(0), "Lĩnh hội Phá Giới Trảm.");
        EXPECT_EQ(log.at(1), "Nhân vật lên cấp 3.");
    });
}

TEST_F(TowerIdling, AWeakHeroIsKnockedOutAndEarnsNothing) {
    ASSERT_TRUE(Ask(TowerOperation::StartIdling, 3).ok);
    server.SkipSeconds(600);
    const ZarnTowerState state = Ask(TowerOperation::State);
    EXPECT_TRUE(state.heroKo && !state.active);
    // The lost fight costs one minute and ends the stay, so the other nine are not charged. The
    // defeated listener has marked the hero, which is why the next start is refused.
    EXPECT_EQ(state.paidSec, 3540);
    EXPECT_EQ(silver, 0);
    EXPECT_FALSE(Ask(TowerOperation::StartIdling, 1).ok);
}

TEST_F(TowerIdling, WhoeverGrowsWeakKeepsTheMinutesThatHeHasWithstood) {
    ASSERT_TRUE(Ask(TowerOperation::StartIdling, 1).ok);
    server.SkipSeconds(5 * 60 + 10);
    // Books five minutes while his strength is still 500. The sixth is due at 360 seconds, so at
    // 310 his weakness does not show yet.
    player.Sync();
    hero.strength = -1;
    player.Sync();
    EXPECT_TRUE(Ask(TowerOperation::State).active) << "no new minute is due";
    EXPECT_EQ(silver, 5 * 1);
    server.SkipSeconds(60);
    player.Sync();
    const ZarnTowerState home = Ask(TowerOperation::State);
    EXPECT_FALSE(home.heroKo || home.active);
    EXPECT_EQ(told, home.log.at(0));
    EXPECT_EQ(told, "Tầng 1 nay quá sức tướng, tướng đã rời tháp.");

    ASSERT_TRUE(Ask(TowerOperation::StartIdling, 1).ok);
    server.SkipSeconds(60);
    EXPECT_TRUE(Ask(TowerOperation::State).heroKo) << "he went there too weak";
}

TEST_F(TowerIdling, WhoIdledBeforeAFloorAskedForMoreComesHomeUnhurt) {
    ASSERT_TRUE(Ask(TowerOperation::StartIdling, 3).ok);
    server.Do([](Realm& realm) {
        // Must follow the start, which writes the record. Without the asked value he is sent home
        // unhurt and uncharged, keeping 3600 where a knocked-out hero has 3540.
        realm.db.Run("UPDATE tower SET record = json_remove(record, '$.asked')");
    });
    server.SkipSeconds(600);
    const ZarnTowerState state = Ask(TowerOperation::State);
    EXPECT_FALSE(state.heroKo || state.active);
    EXPECT_EQ(state.paidSec, 3600);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
