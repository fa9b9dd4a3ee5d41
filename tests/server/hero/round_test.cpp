/*
 * Plays a hero's round against a stronghold over a test server: open it, start the battle, deploy,
 * end it, then read the new state and the reward. The fixture's steps build on each other and have
 * to run in that order. The tests look at loot, stores, quests, experience, locks and wounds, and
 * prepare hero or town directly on the server where playing up to that point would take too long.
 * Two of them fill in a Battle by hand and settle it without playing it.
 */
#include <gmock/gmock.h>

#include "data/battle_report.hpp"
#include "data/constants.hpp"
#include "data/economy.hpp"
#include "data/progression.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/bag.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/growth.hpp"
#include "server/hero/health.hpp"
#include "server/hero/state.hpp"
#include "server/hero/strongholds.hpp"
#include "sim/battle.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::HeroPlayer;
using Testing::ItemIn;
using Testing::TestServer;

class HeroRound : public testing::Test {
protected:
    /// Opens the stronghold and starts its battle.
    void March(int stronghold) {
        Packet opened = player.Ask(RequestsID::PVEOPEN, stronghold);
        // A failed ASSERT leaves March alone, not the test that called it. The first number is 1
        // when the stronghold opens; a locked one answers 0 and a text instead of the records read
        // below.
        ASSERT_EQ(opened.ReadInt(), 1);
        const auto town = ReadRecord<Data::OpponentData>(opened);
        // A stronghold's town carries the negated number as its id: stronghold 3 comes as town -3.
        EXPECT_EQ(town.id, -stronghold);
        EXPECT_EQ(ReadRecord<Data::Unit>(opened).zarnSect, "SECT_01");
        Packet started = player.Ask(RequestsID::BATTLESTART, town, Data::BattleType::quest, "");
        ASSERT_TRUE(started.ReadBool() && started.ReadBool());
    }

    /// The hero and every troop attack.
    void DeployAll() {
        Data::BattleFrame frame{.frame = 1,
                                .units = {{.id = Data::zarnHeroDatabaseID, .x = 22, .y = 12}},
                                .zarnSeq = 1};
        // The hero has a fixed database id, but each troop has its own, which has to be asked from
        // the server first.
        for (const Data::Unit& troop : player.Sync().units) {
            frame.units.push_back({.id = troop.databaseID, .x = 22, .y = 11});
        }
        player.Send(RequestsID::BATTLEFRAME, frame);
    }

    /// A surrender comes after the first frame.
    ZarnBattleResult Fight(int stronghold, bool surrender = false) {
        March(stronghold);
        DeployAll();
        player.Ask(RequestsID::BATTLEEND, surrender, 2, 1);
        // Kept for the tests, which compare it with the reward read right after it.
        pushed = player.NextState();
        Packet result = player.Receive(RequestsID::PVERESULT);
        return ReadRecord<ZarnBattleResult>(result);
    }

    // Declared before the player, who is built from it: members are made in this order and
    // destroyed in reverse.
    TestServer server;
    HeroPlayer player{server};
    ZarnState pushed;
};

TEST_F(HeroRound, ANewcomerTakesAStrongholdWearsAndSellsTheLootAndKeepsItAllOverARestart) {
    const ZarnBattleResult won = Fight(1);
    ASSERT_TRUE(won.victory && won.firstClear && won.masterKilled);
    ASSERT_EQ(won.items.size(), 2u);
    EXPECT_GT(won.heroSkillHits, 0);
    // A newcomer starts with 2000 gold, and the whole reward has found room on top of it.
    EXPECT_EQ(player.Stock().gold, 2000 + won.rewardGold);
    EXPECT_EQ(pushed.silver, won.rewardSilver);
    EXPECT_EQ(pushed.heroLevel, 2);
    EXPECT_LT(pushed.heroHpPct, 0.95f);
    // The list counts from 0, so stronghold 1 is entry 0, and winning it opens entry 1.
    EXPECT_TRUE(pushed.stages.at(0).cleared && pushed.stages.at(1).unlocked);

    player.Act(RequestsID::EQUIP, ItemIn(pushed, "ITEM_ARMOR_T1").id, "ao");
    const ZarnState sold =
        player.Act(RequestsID::INV, BagOperation::Sell, ItemIn(pushed, "ITEM_BOOTS_T1").id, false,
                   false, false, 0, 0);
    EXPECT_TRUE(sold.message.starts_with("SELL_OK "));
    player.NextDaily();
    EXPECT_TRUE(player.Claim("STRONGHOLD").ok);
    player.Act(RequestsID::INV, BagOperation::OpenShop, std::int64_t{0}, false, false, false, 0, 0);
    // Lets the healing time pass first. Health that was still rising would make the two states
    // differ by the clock alone.
    server.SkipSeconds(Data::kHealingSeconds);
    ZarnState before = player.State();

    server.Restart();
    Testing::TestClient again(server.Port());
    ASSERT_TRUE(again.SignIn(player.Tables().password));
    Packet state = again.Ask(RequestsID::STATE);
    // The open shop is the one thing a restart may forget; everything else in the state has to
    // come back as it was.
    before.shopOpen = false;
    EXPECT_TRUE(Data::ToJson(ReadRecord<ZarnState>(state)) == Data::ToJson(before));
    // The quest was paid before the restart, so a second claim has to fail afterwards, too.
    Packet claim = again.Ask(RequestsID::DAILY, DailyOperation::Claim, "STRONGHOLD");
    claim.ReadInt();
    EXPECT_FALSE(ReadRecord<ZarnDailyState>(claim).ok);
}

TEST_F(HeroRound, WhoeverLeftAStrongholdHearsWhatItHasBroughtHisStoresAndHisBag) {
    // Leaves a single free place. The stronghold's first win brings two items, so one goes into
    // the bag and the other has to wait.
    player.ArrangeHero([](Hero& hero) {
        while (hero.BagUsed() < HeroRulesOf(hero.realm).bagSize - 1) {
            hero.Give("ITEM_HELM_T1");
        }
    });
    // With room for 10 gold, the report must name 10 as gained and the rest as lost.
    player.Arrange([](Town& town) { town.stock.gold = town.Capacity().gold - 10; });
    March(1);
    DeployAll();
    // The first battle was never ended by its player. Marching again settles it, and its outcome
    // is told through TakeMissed instead of a result packet.
    March(1);
    std::vector<std::string> missed;
    server.Do([&](Realm& realm) { missed = TakeMissed(realm, player.Account()); });
    ASSERT_EQ(missed.size(), 1U);
    EXPECT_THAT(missed[0], testing::ContainsRegex(
                               R"(, \+10 Vàng, \+[0-9.]+ Lương \(kho đầy, mất [0-9.]+ Vàng\), )"));
    EXPECT_THAT(missed[0], testing::HasSubstr(fmt::format(
                               ", +20 Bạc, {}, ", ItemIn(player.State(), "ITEM_ARMOR_T1").name)));
    EXPECT_THAT(missed[0], testing::EndsWith(" (chờ chỗ trong túi), nhân vật lên cấp 2"));
}

TEST_F(HeroRound, AQuestsRewardWaitsUntilTheStorageHasRoomForIt) {
    server.Do([&](Realm& realm) { CountDeed(realm, player.Account(), Deed::BUILD); });
    player.NextDaily();
    // The quest pays 500 gold. With room for 200, the refusal names the 300 that do not fit, and
    // nothing is paid in part; once the store is empty, the same claim pays all 500.
    player.Arrange([](Town& town) { town.stock.gold = town.Capacity().gold - 200; });
    const ZarnDailyState refused = player.Claim("BUILD");
    EXPECT_FALSE(refused.ok);
    EXPECT_TRUE(refused.message.starts_with("Kho không còn chỗ cho 300 Vàng.")) << refused.message;
    player.Arrange([](Town& town) { town.stock.gold = 0; });
    EXPECT_TRUE(player.Claim("BUILD").ok);
    EXPECT_EQ(player.Stock().gold, 500);
}

TEST_F(HeroRound, AQuestPromisesOnlyTheExperienceThatCounts) {
    EXPECT_EQ(player.Daily().rewards.at(0), "60 Bạc, 40 KN");
    player.ArrangeHero([](Hero& hero) {
        // At the hall's level cap experience stops one point below the next level. Being 11 short
        // leaves 10 that still count, so the promise drops from 40 to 10.
        hero.level = Data::ZarnHeroCap(hero.HallLevel());
        GainXp(hero, HeroRulesOf(hero.realm).XpToPass(hero.level) - 11);
    });
    EXPECT_EQ(player.Daily().rewards.at(0), "60 Bạc, 10 KN");
}

TEST_F(HeroRound, ALockedStrongholdStaysShutAndADefeatGivesNothing) {
    // Stronghold 2 waits for a win over the first one; the other numbers must be refused just as
    // calmly.
    for (const int stronghold : {2, 0, -1, 50}) {
        Packet refused = player.Ask(RequestsID::PVEOPEN, stronghold);
        EXPECT_EQ(refused.ReadInt(), 0) << stronghold;
        EXPECT_NE(refused.ReadString(), "");
    }
    // Asked anew at each call, because the hint depends on the town: it points to the main hall
    // until a voduong stands, and to that building afterwards.
    const auto whyLocked = [this] { return player.State().stages.at(2).requirement; };
    EXPECT_TRUE(whyLocked().ends_with("Cần môn phái cấp 2 (nâng ở Nhà Chính › Môn Phái)."));
    player.Arrange([](Town& town) { town.Add(Data::BuildingID::voduong, 1, {0, 0}); });
    EXPECT_TRUE(whyLocked().ends_with("(nâng ở Võ Đường)."));
    const ZarnBattleResult lost = Fight(1, true);
    EXPECT_TRUE(lost.heroDeployed && !lost.victory && lost.items.empty());
    EXPECT_TRUE(lost.note.ends_with("\nLần sau: nâng võ công và trang bị cho tướng."));
    EXPECT_FALSE(pushed.stages.at(0).cleared);
    EXPECT_EQ(pushed.heroXp, 0);
    EXPECT_FALSE(player.Claim("STRONGHOLD").ok);
}

TEST_F(HeroRound, OnlyWhoeverHasRoomForMoreTroopsIsToldToBringThem) {
    int camps = 0;
    // The full housing of the camps. Whoever brings 1 is told to bring more, and whoever fills the
    // camps is not.
    player.Arrange([&](Town& town) { camps = town.Housing(Data::BuildingID::armycamp); });
    for (const int brought : {1, camps}) {
        // The least that settling needs here: the master's building still in place, one unit
        // alive, and one that takes up the given housing.
        Battle battle{Sim::Switches()};
        battle._buildings.resize(1);
        battle._buildings[0].building.zarnTag = Data::BuildingTag::kDefendingMaster;
        battle._units.resize(2);
        battle._units[0].unit = {.health = 1, .zarnSlots = {{}}};
        battle._units[1].unit.hosing = brought;
        server.Do([&](Realm& realm) {
            const std::string note = SettleStronghold(realm, player.Account(), 1, battle).note;
            EXPECT_EQ(note.ends_with("mang thêm quân."), brought < camps);
        });
    }
}

TEST_F(HeroRound, ABattleNeitherHealsTheHeroNorTakesOneWhoIsKnockedOut) {
    player.ArrangeHero([](Hero& hero) { Injure(hero, 0.3f); });
    Fight(1, true);
    // The tolerance covers what little the health moves while the test runs.
    EXPECT_NEAR(pushed.heroHpPct, 0.3, 0.03);

    player.ArrangeHero([](Hero& hero) { Injure(hero, 0.0f); });
    // The frame names the hero all the same; it is the server that leaves him out at zero health.
    EXPECT_FALSE(Fight(1, true).heroDeployed);
    EXPECT_GT(pushed.heroKoSec, 0);

    // Troops without a hero: the advice is then to wait for his recovery, not to train him.
    Battle withTroops{Sim::Switches()};
    withTroops._buildings.resize(1);
    withTroops._units.resize(1);
    withTroops._units[0].unit.hosing = 1;
    server.Do([&](Realm& realm) {
        const std::string note = SettleStronghold(realm, player.Account(), 1, withTroops).note;
        EXPECT_TRUE(note.ends_with("đợi tướng hồi phục rồi cùng ra trận."));
    });
}

TEST_F(HeroRound, TheBossDropsABlueWeaponFirstAndYellowArmourNext) {
    player.Grow(3);
    player.ArrangeHero([](Hero& hero) {
        hero.level = 30;
        hero.sectLevel = 10;
        // One win each over strongholds 1 and 2, which opens the third. The first win there ends
        // its loot with the blue weapon; the repeated one begins with the yellow armour.
        hero.strongholdWins = {1, 1};
    });
    EXPECT_EQ(Fight(3).items.back().key, "ITEM_DAO_BLUE");
    const ZarnBattleResult second = Fight(3);
    ASSERT_TRUE(second.victory && !second.firstClear);
    EXPECT_EQ(second.items.at(0).key, "ITEM_ARMOR_YELLOW");
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
