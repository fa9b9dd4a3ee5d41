/*
 * Exercises the boss of a clan in two ways: through GuildFighter, which opens, starts and ends
 * fights as a client does, and through StrikeBoss inside the realm, where attacker, damage and
 * time can be chosen freely. The fixture puts three fighters into one clan, and the third lends
 * his name to Weaken, so that the tries of the other two stay untouched. Skipping days and weeks
 * shows when the tries come back and which level the next boss has.
 */
#include "server/guildwar/boss.hpp"

#include <gmock/gmock.h>

#include "core/strings.hpp"
#include "server/frame/wording.hpp"
#include "server/guildwar/bots.hpp"
#include "server/hero/luck.hpp"
#include "server/hero/state.hpp"
#include "tests/support/server/clansman.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::GuildFighter;
using testing::HasSubstr;

constexpr double kDay = 24 * 3600.0;

/// Brings none of what each contributor may get.
Random Unlucky() {
    // Tries seeds from 1 upwards until three draws at 0.3 all fail, which happens for about one
    // seed in three (0.7 * 0.7 * 0.7 = 0.343).
    for (std::uint64_t seed = 1;; ++seed) {
        Random dice(seed);
        if (!dice.Chance(0.3f) && !dice.Chance(0.3f) && !dice.Chance(0.3f)) {
            // Built anew from the seed, because dice has already spent the three draws that were
            // looked for.
            return Random(seed);
        }
    }
}

class GuildBossTest : public testing::Test {
protected:
    /// Leaves the boss with this much.
    void Weaken(int health) {
        // Strikes for the difference to the present health, in the name of extra, who thereby
        // becomes a contributor. With 0 the boss falls.
        server.Do([&](Realm& realm) {
            StrikeBoss(realm, clan, extra.Account(), GuildBossOf(realm, clan).health - health,
                       realm.clock.Now());
        });
    }

    Testing::TestServer server{{.seeds = {"quiet"}}};
    GuildFighter first{server, "Một"};
    GuildFighter second{server, "Hai"};
    GuildFighter extra{server, "Ba"};
    // Declared last, because its initializer needs the server and the accounts of all three
    // fighters.
    ClanId clan = Testing::ArrangeClan(server, Testing::ClanForm("Rồng"),
                                       {first.Account(), second.Account(), extra.Account()});
};

TEST_F(GuildBossTest, EachTryTakesOffWhatItDealtAndADayHasThree) {
    const ZarnGwarState before = first.Guild();
    int health = before.bossHpMax;
    EXPECT_EQ(before.bossHp, health);
    ASSERT_TRUE(first.OpenBoss() && first.StartBoss());
    // He ends the fight without having sent anybody, so no try may be gone.
    EXPECT_FALSE(first.EndBoss().victory);
    EXPECT_EQ(first.Guild().bossTries, before.bossDaily) << "he only looked";
    // The variable is what should be left after the round: with a bossDaily of 3 it runs through
    // 2, 1 and 0.
    for (int left = before.bossDaily - 1; left >= 0; --left) {
        ASSERT_TRUE(first.OpenBoss() && first.StartBoss());
        first.DeployHeroToo();
        const ZarnBattleResult result = first.EndBoss();
        EXPECT_THAT(result.note, HasSubstr("Boss Bang"));
        EXPECT_TRUE(result.heroDeployed);
        const ZarnGwarState after = second.Guild();
        EXPECT_LT(after.bossHp, health);
        // The damage that the attacker is told must be exactly the health that another member sees
        // missing.
        EXPECT_THAT(result.note, HasSubstr(Written(health - after.bossHp)));
        EXPECT_THAT(result.note, HasSubstr(fmt::format("nhận {} Bạc", before.bossSilver)));
        // The note lists used troops after the first round alone, although each round calls
        // DeployHeroToo.
        const bool sentTroops = left == before.bossDaily - 1;
        EXPECT_EQ(Strings::Contains(result.note, "Quân đã dùng: "), sentTroops);
        health = after.bossHp;
        EXPECT_EQ(first.Guild().bossTries, left);
    }
    EXPECT_FALSE(first.OpenBoss());
    EXPECT_EQ(second.Guild().bossTries, before.bossDaily);
    EXPECT_THAT(second.Guild().bossTop.at(0), HasSubstr("Một"));
    server.SkipSeconds(kDay);
    EXPECT_TRUE(first.OpenBoss());
}

// Both begin while the boss has 1000 left, and the first to finish fells it. The fall pays the
// contributors who are not in a fight. The second is paid when his own fight ends, and nobody is
// paid twice.
TEST_F(GuildBossTest, TwoFellItAtTheSameMomentAndAllArePaidOnce) {
    Weaken(1000);
    const int silver = first.Guild().bossSilver;
    const std::array before{first.Silver(), second.Silver(), extra.Silver()};
    for (GuildFighter* fighter : {&first, &second}) {
        ASSERT_TRUE(fighter->OpenBoss() && fighter->StartBoss());
        fighter->DeployHeroToo();
    }
    EXPECT_THAT(first.EndBoss().note, HasSubstr("ĐÃ BỊ HẠ"));
    EXPECT_EQ(second.Silver(), before[1]) << "still fighting";
    EXPECT_THAT(second.EndBoss().note, HasSubstr("ĐÃ BỊ HẠ"));
    EXPECT_EQ(first.Silver(), before[0] + silver);
    EXPECT_EQ(second.Silver(), before[1] + silver);
    // He never fought here, but Weaken struck in his name, so he has his share.
    EXPECT_EQ(extra.Silver(), before[2] + silver);
    EXPECT_FALSE(first.OpenBoss());

    server.SkipSeconds(7 * kDay);
    const ZarnGwarState next = first.Guild();
    EXPECT_EQ(next.bossLevel, 2);
    EXPECT_GT(next.bossHpMax, 0);
    EXPECT_EQ(next.bossHp, next.bossHpMax);

    // The boss of level 2 gets a single point of damage and outlives its week, after which the
    // level goes back to 1.
    server.Do(
        [&](Realm& realm) { StrikeBoss(realm, clan, first.Account(), 1, realm.clock.Now()); });
    server.SkipSeconds(7 * kDay);
    EXPECT_EQ(first.Guild().bossLevel, 1) << "too strong for the clan";
}

TEST_F(GuildBossTest, AFightCountsForTheWeekAndTheDayInWhichItBegan) {
    const int tries = first.Guild().bossTries;
    DateTime sunday;
    int whole = 0;
    server.Do([&](Realm& realm) {
        sunday = realm.clock.Now();
        whole = GuildBossOf(realm, clan).fullHealth;
    });
    server.SkipSeconds(7 * kDay);
    server.Do([&](Realm& realm) {
        StrikeBoss(realm, clan, second.Account(), 10, realm.clock.Now());
        // The time passed on is that of the week before, so the damage meets the boss of that
        // week, for which it is just enough. The present boss has lost nothing but the 10 points
        // from the other fighter.
        const BossTry late = StrikeBoss(realm, clan, first.Account(), whole, sunday);
        EXPECT_TRUE(late.boss.HasFallen());
        EXPECT_GT(late.silver, 0);
        EXPECT_EQ(GuildBossOf(realm, clan).health, whole - 10) << "the next one stands as it did";
    });
    EXPECT_EQ(first.Guild().bossTries, tries);
    // The present boss survives its week, so the next one has level 1, whatever fell belatedly in
    // the week before.
    server.SkipSeconds(7 * kDay);
    EXPECT_EQ(first.Guild().bossLevel, 1) << "that one has not fallen";
}

TEST_F(GuildBossTest, ThePrizeIsDrawnOnceAndTheResultShowsThePieceThatWasGiven) {
    server.Do([&](Realm& realm) {
        const DateTime now = realm.clock.Now();
        const int health = GuildBossOf(realm, clan).health;
        const auto strike = [&](GuildFighter& fighter, int damage) {
            // Replaced before each strike, so that no contributor gets an extra piece by chance
            // and whatever is in the list has to be the prize.
            LuckOf(realm) = Unlucky();
            return StrikeBoss(realm, clan, fighter.Account(), damage, now).items;
        };
        const std::vector<Receipt> prize = strike(first, health);
        ASSERT_EQ(prize.size(), 1U);
        // Compares the whole piece in the stock of the hero with the receipt and not just their
        // ids.
        EXPECT_EQ(*LoadHero(realm, first.Account()).FindItem(prize[0].id), prize[0]);
        // The boss has fallen by now. A later strike of twice the damage must not have the prize
        // drawn again.
        EXPECT_TRUE(strike(second, 2 * health).empty()) << "he was still fighting, and did more";
    });
}

TEST_F(GuildBossTest, WhoeverLeftTheFightHearsWhatItHasBroughtHim) {
    Weaken(1000);
    const int silver = first.Guild().bossSilver;
    ASSERT_TRUE(first.OpenBoss() && first.StartBoss());
    first.DeployHeroToo();
    // He never ends this fight himself: SettleLeftBattle does it below, with the troops that he
    // has sent by now.
    first.Sync();
    server.Do([&](Realm& realm) {
        SettleLeftBattle(realm, first.Account());
        // There must be exactly one message. It names the silver and must not also say that there
        // was no reward.
        EXPECT_THAT(TakeMissed(realm, first.Account()),
                    testing::ElementsAre(
                        testing::AllOf(HasSubstr(fmt::format(" sát thương, +{} Bạc", silver)),
                                       Not(HasSubstr("không có thưởng")))));
    });
}

TEST_F(GuildBossTest, ATryThatDoesNoHarmIsListedButEarnsNothing) {
    server.Do(
        [&](Realm& realm) { StrikeBoss(realm, clan, first.Account(), 0, realm.clock.Now()); });
    EXPECT_THAT(second.Guild().bossTop, testing::ElementsAre(HasSubstr("Một")));
    const int silver = first.Silver();
    // The fall pays the contributors, so it is brought about here to show that a try with no
    // damage does not make him one.
    Weaken(0);
    EXPECT_EQ(first.Silver(), silver);
}

// Three strikes of a quarter each would take three quarters, but the computer players together
// stop at a third: of 1200 points they would take 900 and may take 400.
TEST_F(GuildBossTest, ComputerPlayersDoAThirdOfTheWorkAtMost) {
    server.Do([&](Realm& realm) {
        const int whole = GuildBossOf(realm, clan).fullHealth;
        for (int i = 0; i < 3; ++i) {
            const AccountId bot = RecruitOf(realm, 5);
            AddMember(realm, clan, bot, Data::ClanRank::member);
            StrikeBoss(realm, clan, bot, whole / 4, realm.clock.Now());
        }
        EXPECT_EQ(GuildBossOf(realm, clan).health, whole - whole / 3);
        EXPECT_EQ(LeftForBots(realm, clan), 0);
    });
}

// He is paid when the boss of his first clan falls. Then he founds a clan of his own and fells its
// boss in the same week, which must not pay him a second time.
TEST_F(GuildBossTest, AnotherClansBossOfThatWeekPaysNothingMore) {
    Weaken(0);
    const int paid = extra.Silver();
    ClanId other = 0;
    server.Do([&](Realm& realm) {
        RemoveMember(realm, extra.Account());
        other = FoundClan(realm, extra.Account(), Testing::ClanForm("Hổ"));
        StrikeBoss(realm, other, extra.Account(), GuildBossOf(realm, other).health,
                   realm.clock.Now());
        // Makes sure that the second boss is really down. Otherwise the unchanged silver would
        // prove nothing.
        EXPECT_TRUE(GuildBossOf(realm, other).HasFallen());
    });
    EXPECT_EQ(extra.Silver(), paid);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
