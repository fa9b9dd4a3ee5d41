/*
 * Exercises the forge through FORGE requests that a signed-in player sends to a running server. A
 * test first writes plus, luck, silver or stones straight into the hero, then gives the forge an
 * order and judges the state in the answer or the hero read anew. Server, smith and sword are
 * shared by the steps of a test, so what one order spends or changes is there for the next.
 */
#include <gmock/gmock.h>

#include "data/forge_state.hpp"
#include "server/hero/item_view.hpp"
#include "server/hero/luck.hpp"
#include "tests/support/server/hero_player.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::ItemIn;
using Testing::TestServer;
using Testing::Trader;

class ForgeTest : public testing::Test {
protected:
    // The meaning of the arguments depends on the operation. Enhance takes an item, stones as
    // "level:count" and 1 for a charm; Wash takes an item, the index of a line and the level of
    // the stone; Merge takes a number of tries as item and the level to merge. The answer's
    // leading int must be read first, or the record would start at the wrong place.
    ZarnForgeState Ask(ForgeOperation operation, std::int64_t item, std::string_view text,
                       int argument) {
        Packet answer = smith.Ask(RequestsID::FORGE, operation, item, text, argument);
        answer.ReadInt();
        return ReadRecord<ZarnForgeState>(answer);
    }
    ZarnForgeState Enhance(std::string_view stones, bool charm = false) {
        return Ask(ForgeOperation::Enhance, sword, stones, charm ? 1 : 0);
    }
    void Supply(std::string_view key, int count) {
        smith.ArrangeHero([&](Hero& hero) {
            for (int item = 0; item < count; ++item) {
                hero.Give(key);
            }
        });
    }
    // Goes round the forge, with no fee, stones or luck involved. The sword must still be the
    // hero's, since the found item is dereferenced at once.
    void SetPlus(int plus) {
        smith.ArrangeHero([&](Hero& hero) { hero.FindItem(sword)->plus = plus; });
    }
    int Plus() { return ItemIn(smith.State(), "ITEM_DAO_ORANGE").plus; }

    /// What the hero takes off a great hall within ten seconds of a raid.
    float DamageInARaid() {
        // Far more health than the hero can take off in 200 frames, so the hall does not fall and
        // cap the measured damage.
        constexpr int kHealth = 1'000'000;
        constexpr int kTenSeconds = 200;
        const auto raid =
            Samples::StartBattle({Samples::House(Data::BuildingID::townhall, 10, 10, 4, kHealth)});
        // The hero is fetched anew for each raid and so fights with the plus that the sword has by
        // then.
        raid->AddUnit(*smith.State().hero, 10, 8);
        Samples::RunFrames(*raid, kTenSeconds);
        return kHealth - raid->_buildings.front().health;
    }

    // The order of these members matters: the smith connects to the server, and the sword is given
    // through the smith.
    TestServer server;
    Trader smith{server, "Thợ Rèn"};
    const std::int64_t sword = smith.Give("ITEM_DAO_ORANGE");
};

TEST_F(ForgeTest, EnhancingCostsWhatTheScreenSaysAndMakesTheHeroHitHarder) {
    Supply("ITEM_TINH_THIET_1", 6);
    // The weapon that the hero starts with comes off before the sword goes on, so that the damage
    // measured below is the sword's.
    smith.ArrangeHero([&](Hero& hero) {
        hero.sectLevel = 4;
        hero.FindItem(hero.WornIn("vukhi")->id)->worn = false;
        hero.FindItem(sword)->worn = true;
    });
    const float damage = smith.State().hero->damage;
    const float raided = DamageInARaid();
    const ZarnForgeState made = Enhance("1:4");
    EXPECT_TRUE(made.ok && made.success) << made.message;
    EXPECT_EQ(made.plusAfter, 1);
    EXPECT_EQ(made.silver, 1000 - made.fee.at(0));
    // Six stones were supplied and "1:4" spends four of them.
    EXPECT_EQ(made.stones.at(0).count, 2);
    EXPECT_GT(smith.State().hero->damage, damage * 1.02f);
    SetPlus(10);
    EXPECT_GT(smith.State().hero->damage, damage * 1.4f);
    EXPECT_GT(raided, 0);
    EXPECT_GT(DamageInARaid(), raided * 1.4f);
}

TEST_F(ForgeTest, KeepsTheOddsThatItShows) {
    // With odds of 0.3, the standard deviation of 600 tries is sqrt(0.3 * 0.7 / 600), about 1.87
    // points. Three of them are about 5.6, so a share from 24.3 to 35.7 percent passes.
    constexpr int kTries = 600;
    const int kShown = 30;
    int successes = 0;
    // A fixed seed makes each run draw the same numbers, so the test cannot fail now and then by
    // chance.
    server.Do([&](Realm& realm) { LuckOf(realm) = Random(7); });
    Supply("ITEM_TINH_THIET_5", 1);
    for (int attempt = 0; attempt < kTries; ++attempt) {
        // Every try needs the same start. A success would raise the plus and a failure would leave
        // luck behind, and both would shift the odds of the next try. The old stones go first, so
        // that the stack holds exactly the 40 that are spent.
        smith.ArrangeHero([&](Hero& hero) {
            hero.silver = 1000;
            hero.FindItem(sword)->plus = 9;
            hero.FindItem(sword)->luck = 0;
            hero.UseUp("ITEM_TINH_THIET_5", hero.CountOf("ITEM_TINH_THIET_5"));
            OwnedItem stones = hero.Make("ITEM_TINH_THIET_5");
            stones.stack = 40;
            hero.Put(stones);
        });
        successes += Enhance("5:40").success ? 1 : 0;
    }
    // Three standard deviations.
    EXPECT_NEAR(successes * 100.0 / kTries, kShown, 5.7);
}

TEST_F(ForgeTest, AFailureFromTenOnCostsALevelUnlessACharmPays) {
    const auto failAt = [&](int plus, bool charm) {
        Supply("ITEM_TINH_THIET_7", 1);
        SetPlus(plus);
        // 4096 of 65000 points leave no chance at all.
        return Enhance("7:1", charm);
    };
    EXPECT_EQ(failAt(11, false).plusAfter, 10);
    // A refused order has ok false, while a try that was made and failed has ok true and success
    // false.
    EXPECT_FALSE(failAt(11, true).ok) << "no charm at hand";
    Supply("ITEM_HO_PHU", 2);
    const ZarnForgeState saved = failAt(11, true);
    EXPECT_EQ(saved.plusAfter, 11);
    // Two charms were supplied and the failure used up one.
    EXPECT_EQ(saved.hoPhu, 1);
    EXPECT_GT(saved.luck.at(0).luck, 0);
}

TEST_F(ForgeTest, LuckAndTheRateOfAStepMakeNoMoreThanAHundredPercent) {
    ZarnForgeState failed;
    // Luck grows in a failure, so the try is repeated until one fails. Plus and luck are set back
    // each time, because a success would move the sword on to another step.
    do {
        Supply("ITEM_TINH_THIET_1", 1);
        smith.ArrangeHero([&](Hero& hero) {
            hero.FindItem(sword)->plus = 2;
            hero.FindItem(sword)->luck = 14;
        });
        const ZarnForgeState before = Ask(ForgeOperation::State, 0, "", 0);
        // Entry 2 belongs to the step from plus 2. With a luck of 14, for example, 86 is the
        // highest rate left.
        ASSERT_EQ(before.maxRate.at(2) + before.luck.at(0).luck, 100);
        failed = Enhance("1:1");
        ASSERT_TRUE(failed.ok) << failed.message;
    } while (failed.success);
    EXPECT_EQ(failed.maxRate.at(2) + failed.luck.at(0).luck, 100);
}

TEST_F(ForgeTest, BadOrdersAreRefusedAndCostNothing) {
    Supply("ITEM_TINH_THIET_1", 5);
    const ZarnForgeState before = Ask(ForgeOperation::State, 0, "", 0);
    // In turn: no stones, more than the five at hand, a negative count, one level named twice,
    // levels 0 and 11, a missing count, no numbers, and a level that the hero has no stone of.
    for (const std::string_view stones :
         {"", "1:6", "1:-1", "1:2,1:2", "0:1", "11:1", "1", "x:y", "2:1"}) {
        EXPECT_FALSE(Enhance(stones).ok) << stones;
    }
    EXPECT_FALSE(Enhance("1:4", true).ok) << "a charm too early";
    SetPlus(12);
    EXPECT_FALSE(Enhance("1:5").ok) << "at the top";
    EXPECT_FALSE(Ask(ForgeOperation::Enhance, 999, "1:4", 0).ok);
    EXPECT_FALSE(Ask(ForgeOperation::Merge, 0, "", 1).ok);
    EXPECT_FALSE(Ask(ForgeOperation::Merge, 1, "", 10).ok);
    EXPECT_FALSE(Ask(ForgeOperation::Merge, 1, "", 0).ok);
    EXPECT_FALSE(Ask(ForgeOperation::Wash, sword, "0", 3).ok) << "no wash stone";
    const ZarnForgeState after = Ask(ForgeOperation::State, 0, "", 0);
    EXPECT_EQ(after.silver, before.silver);
    EXPECT_EQ(after.stones.at(0).count, 5);
}

TEST_F(ForgeTest, MergingTurnsFourIntoOneAndLosesTwoInAFailure) {
    Supply("ITEM_TINH_THIET_1", 100);
    // Fifty tries are as many as 100 stones can ever feed, if each one fails and loses two. The
    // merging therefore ends for want of stones.
    const ZarnForgeState merged = Ask(ForgeOperation::Merge, 50, "", 1);
    EXPECT_TRUE(merged.ok && merged.success) << merged.message;
    const int made = merged.stones.back().count;
    // A level that has run out is not listed, so the first entry may already be level 2.
    const int left = merged.stones.front().lv == 1 ? merged.stones.front().count : 0;
    const int tries = 1000 - merged.silver;  // each costs one silver
    // With 20 made in 30 tries, 80 stones went into successes and 20 into failures, which leaves
    // 0.
    EXPECT_EQ(left, 100 - 4 * made - 2 * (tries - made));
    EXPECT_LT(left, 4);
}

TEST_F(ForgeTest, WashingChangesOnlyTheChosenLineAndRareGearNeedsBetterStones) {
    Supply("ITEM_TAY_LUYEN_2", 1);
    EXPECT_FALSE(Ask(ForgeOperation::Wash, sword, "1", 2).ok);
    Supply("ITEM_TAY_LUYEN_5", 30);
    smith.ArrangeHero([](Hero& hero) { hero.silver = 5000; });
    // Lines count from 0, so "3" would be the last one.
    EXPECT_FALSE(Ask(ForgeOperation::Wash, sword, "4", 5).ok) << "it has four lines";
    const std::vector<std::string> before = ItemIn(smith.State(), "ITEM_DAO_ORANGE").affixText;
    std::vector<std::string> after = before;
    // A wash may draw the text that was there before, so it is repeated until the line differs, at
    // most as often as there are stones.
    for (int attempt = 0; attempt < 30 && after == before; ++attempt) {
        EXPECT_TRUE(Ask(ForgeOperation::Wash, sword, "1", 5).ok);
        after = ItemIn(smith.State(), "ITEM_DAO_ORANGE").affixText;
    }
    ASSERT_EQ(after.size(), 5u) << "the last tells of its element";
    EXPECT_NE(after[1], before[1]);
    EXPECT_EQ(std::tie(after[0], after[2], after[3]), std::tie(before[0], before[2], before[3]));
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
