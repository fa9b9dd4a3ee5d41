/*
 * Sends requests to the premium shop, the gift codes, the exchange and the trees as a client
 * would, and checks the records that come back. Googletest builds the fixture anew for each test,
 * so none inherits another's purchases. Tests first arrange the town or hero directly on the
 * server, then order, then look at balances and stocks, because a refusal has to leave them
 * untouched. Many orders carry a client id, and repeating a completed one must neither pay nor
 * charge twice. Days pass by skipping the server's clock.
 */
#include <gmock/gmock.h>

#include "data/hero_state.hpp"
#include "data/premium_state.hpp"
#include "server/ledger/purse.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::TestServer;
using Testing::Trader;

constexpr double kDay = 24 * 3600;

class ShopTest : public testing::Test {
protected:
    // Sends a request and reads its answer as a State. The answers read here begin with an int
    // that stands before the record; it has to be taken off first, or the record would be read
    // from the wrong place.
    template <class State, class Operation, class... Fields>
    State Ask(RequestsID id, Operation operation, const Fields&... fields) {
        Packet answer = player.Ask(id, operation, fields...);
        answer.ReadInt();
        return ReadRecord<State>(answer);
    }
    ZarnPremiumState Shop(PremiumOperation operation, std::string_view id = "",
                          std::string_view clientId = "") {
        return Ask<ZarnPremiumState>(RequestsID::BAOCAC, operation, id, clientId);
    }
    ZarnExchangeState Exchange(ExchangeOperation operation, int amount, int clientId = 0) {
        return Ask<ZarnExchangeState>(RequestsID::TIENTRANG, operation, amount, clientId);
    }
    ZarnTreeState Tree(TreeOperation operation, std::int64_t id = 0, int x = 0, int y = 0) {
        return Ask<ZarnTreeState>(RequestsID::TREE, operation, id, x, y);
    }
    // Writes the gold straight into the town and leaves elixir and gems alone, so a test can set
    // the exact room or poverty it needs.
    void SetGold(int gold) {
        player.Arrange([gold](Town& town) { town.stock.gold = gold; });
    }

    // Declared before the player, who is built from it. The testers seed is what entitles this
    // account to packs, until OnlyTestersGetPacks deletes the rows.
    TestServer server{{.seeds = {"testers"}}};
    Trader player{server, "Khách"};
};

TEST_F(ShopTest, EachGoodDoesWhatItSays) {
    player.Arrange([](Town& town) { town.stock.gems = 5000; });
    const ZarnPremiumState shop = Shop(PremiumOperation::State);
    ASSERT_EQ(shop.items.size(), 9u);
    EXPECT_FALSE(Shop(PremiumOperation::Buy, "KNB_CART2").ok);

    EXPECT_FALSE(Shop(PremiumOperation::Buy, "KNB_BUILD").ok) << "nothing is being built";
    EXPECT_FALSE(Shop(PremiumOperation::Buy, "KNB_TRAIN").ok);
    // Three orders have been refused by now, and the 5000 gems are still whole.
    EXPECT_EQ(Shop(PremiumOperation::State).balance, 5000);
    EXPECT_EQ(
        player.Status(RequestsID::UPGRADE, player.First(Data::BuildingID::goldmine).databaseID), 1);
    player.Status(RequestsID::TRAIN, "barbarian");
    EXPECT_FALSE(Shop(PremiumOperation::Buy, "KNB_BUILD").ok) << "it costs less at the mine";
    // The fresh upgrade is so short that finishing it at the mine is cheaper, and the shop refuses
    // to sell the dearer way. Stretching the work to a full day, in its end and in its length,
    // turns that round.
    player.Arrange([](Town& town) {
        for (TownBuilding& building : town.buildings) {
            if (building.work) {
                building.work = {.end = town.time.AddSeconds(kDay), .seconds = 24 * 3600};
            }
        }
    });
    const ZarnPremiumState built = Shop(PremiumOperation::Buy, "KNB_BUILD");
    EXPECT_TRUE(built.ok) << built.message;
    EXPECT_EQ(built.before - built.after, shop.items[0].price);
    EXPECT_FALSE(player.First(Data::BuildingID::goldmine).isConstructing);

    Packet tower = player.Ask(RequestsID::TOWER, TowerOperation::State, 0);
    tower.ReadInt();
    // Read before the purchase, because the 4 hours (14400 seconds) must be added to the time
    // already paid and not replace it.
    const int paid = ReadRecord<ZarnTowerState>(tower).paidSec;
    EXPECT_TRUE(Shop(PremiumOperation::Buy, "KNB_UYTHAC").ok);
    tower = player.Ask(RequestsID::TOWER, TowerOperation::State, 0);
    tower.ReadInt();
    EXPECT_EQ(ReadRecord<ZarnTowerState>(tower).paidSec, paid + 4 * 3600);

    SetGold(1000);
    EXPECT_TRUE(Shop(PremiumOperation::Buy, "GOLD_THUOC").ok);
    EXPECT_EQ(player.Stock().gold, 700);
    EXPECT_NO_THROW(Testing::ItemIn(player.State(), "ITEM_THUOC_TRI_THUONG"));
    // Filling until the bag calls itself full spares the test from knowing its size. Gold is no
    // obstacle to the next order: 700 is left and the price was 300.
    player.ArrangeHero([](Hero& hero) {
        while (!hero.IsBagFull()) {
            hero.Give("ITEM_DAO_T1");
        }
    });
    EXPECT_THAT(Shop(PremiumOperation::Buy, "GOLD_THUOC").message, testing::HasSubstr("Túi đầy"));
}

TEST_F(ShopTest, ACartFillsBothStoresOrCostsNothing) {
    Goods capacity;
    player.Arrange([&](Town& town) {
        capacity = town.Capacity();
        // Both stores are left 500 short, exactly what the cart brings, so it fits to the last
        // piece. The price is 10 gems, 120 to 110.
        town.stock = {.gold = capacity.gold - 500, .elixir = capacity.elixir - 500, .gems = 120};
    });
    const ZarnPremiumState bought = Shop(PremiumOperation::Buy, "KNB_CART");
    EXPECT_TRUE(bought.ok) << bought.message;
    EXPECT_EQ(bought.items[2].desc, "500 Vàng và 500 Lương vào kho.");
    EXPECT_EQ(bought.balance, 110);
    EXPECT_EQ(player.Stock().gold, capacity.gold);
    EXPECT_EQ(player.Stock().elixir, capacity.elixir);

    // Gold has all its room now, but elixir is still full. The cart is refused as a whole: neither
    // its gold arrives nor are 10 gems taken.
    SetGold(0);
    const ZarnPremiumState refused = Shop(PremiumOperation::Buy, "KNB_CART");
    EXPECT_FALSE(refused.ok);
    EXPECT_EQ(refused.balance, 110);
    EXPECT_EQ(player.Stock().gold, 0);
}

TEST_F(ShopTest, ARepeatedPurchaseIsARepetitionAndADayHasItsLimit) {
    EXPECT_FALSE(Shop(PremiumOperation::Buy, "KNB_TAYTUY", "a").replay);
    // The same id succeeds again but is marked as a replay and charged once: 500 less 60 leaves
    // 440, where a second charge would leave 380.
    const ZarnPremiumState again = Shop(PremiumOperation::Buy, "KNB_TAYTUY", "a");
    EXPECT_TRUE(again.ok && again.replay);
    EXPECT_EQ(again.balance, 440);
    // A new id is a new order, so this one meets the daily limit, which a skipped day lifts.
    EXPECT_EQ(Shop(PremiumOperation::Buy, "KNB_TAYTUY", "b").code, "LIMIT_REACHED");
    server.SkipSeconds(kDay);
    EXPECT_TRUE(Shop(PremiumOperation::Buy, "KNB_TAYTUY", "c").ok);
    EXPECT_FALSE(Shop(PremiumOperation::Buy, "KNB_NGODAO2").ok);
}

TEST_F(ShopTest, AnOrderWithAnEssayIsNotHeard) {
    // One character more than the 256 accepted below. Such requests get no answer at all, so they
    // go out with Send, and the test checks that no reply has come.
    const std::string essay(257, 'x');
    player.Send(RequestsID::BAOCAC, PremiumOperation::Buy, "KNB_CART", essay);
    player.Send(RequestsID::REDEEM, 1, essay, "");
    player.Send(RequestsID::FORGE, 1, std::int64_t{0}, essay, 0);
    for (const RequestsID id : {RequestsID::BAOCAC, RequestsID::REDEEM, RequestsID::FORGE}) {
        EXPECT_FALSE(player.HasReceived(id)) << static_cast<int>(id);
    }
    const std::string longest(256, 'x');
    player.Ask(RequestsID::REDEEM, 1, longest, longest);
}

TEST_F(ShopTest, TheMonthCardPaysOnceADayAndWaitsForWhoStaysAway) {
    EXPECT_FALSE(Shop(PremiumOperation::ClaimMonth).ok);
    const ZarnPremiumState bought = Shop(PremiumOperation::Buy, "KNB_MONTH");
    EXPECT_EQ(bought.monthDays, 30);
    EXPECT_TRUE(Shop(PremiumOperation::ClaimMonth).ok);
    EXPECT_EQ(Shop(PremiumOperation::ClaimMonth).code, "ALREADY_CLAIMED_TODAY");
    int claims = 1;
    // The card is counted in claims, not in calendar days. These 39 turns span 78 days; 29 of them
    // succeed, which makes 30 with the claim above, and the last 10 are refused.
    for (int day = 1; day < 40; ++day) {
        server.SkipSeconds(2 * kDay);
        claims += Shop(PremiumOperation::ClaimMonth).ok ? 1 : 0;
    }
    EXPECT_EQ(claims, 30);
    EXPECT_EQ(Shop(PremiumOperation::State).monthDays, 0);
}

TEST_F(ShopTest, OnlyTestersGetPacks) {
    EXPECT_EQ(Shop(PremiumOperation::Grant, "DEV_300").balance, 800);
    // Deleting the rows while the server runs shows that the right to packs is looked up again for
    // later requests.
    server.Do([](Realm& realm) { realm.db.Run("DELETE FROM testers"); });
    EXPECT_TRUE(Shop(PremiumOperation::State).packs.empty());
    EXPECT_FALSE(Shop(PremiumOperation::Grant, "DEV_300").ok);
}

TEST_F(ShopTest, ACodePaysAnAccountOnce) {
    const auto redeem = [&](std::string_view code, std::string_view clientId) {
        return Ask<ZarnRedeemState>(RequestsID::REDEEM, 1, code, clientId);
    };
    EXPECT_FALSE(redeem("ZARN-NONE", "a").ok);
    // Outer spaces and lower case do not matter, as the plain form below counts as the same code.
    // Id "b" is then a replay and "c" a refused second try, so the balance rises once, from 500 to
    // 550.
    const ZarnRedeemState paid = redeem(" zarn-chao-banm-oi26 ", "b");
    EXPECT_TRUE(paid.ok) << paid.message;
    EXPECT_EQ(paid.kim, 50);
    EXPECT_TRUE(redeem("ZARN-CHAO-BANM-OI26", "b").replay);
    EXPECT_FALSE(redeem("ZARN-CHAO-BANM-OI26", "c").ok);
    EXPECT_EQ(Shop(PremiumOperation::State).balance, 550);
    EXPECT_EQ(player.Silver(), 1100);
}

TEST_F(ShopTest, TheExchangeKeepsItsRatesAndLimits) {
    using enum ExchangeOperation;
    SetGold(500);
    // Read first for its rates, which differ by direction: bacPerVang is the silver paid for one
    // gold, bacForVang the silver asked for one.
    const ZarnExchangeState start = Exchange(ExchangeOperation::State, 0);
    const ZarnExchangeState sold = Exchange(GoldToSilver, 100);
    EXPECT_EQ(sold.gold, 400);
    EXPECT_EQ(sold.silver, start.silver + 100 * start.bacPerVang);
    EXPECT_EQ(sold.boughtToday, 100);
    // 100 is already counted for today, so the whole allowance on top exceeds it by 100.
    EXPECT_FALSE(Exchange(GoldToSilver, start.dayVangBuy).ok) << "over today's limit";
    EXPECT_FALSE(Exchange(GoldToSilver, -5).ok);
    EXPECT_FALSE(Exchange(GoldToSilver, 0).ok);
    const ZarnExchangeState bought = Exchange(SilverToGold, 10);
    EXPECT_EQ(bought.silver, sold.silver - 10 * start.bacForVang);
    EXPECT_FALSE(Exchange(GemsToGold, 501).ok) << "too poor";
}

TEST_F(ShopTest, GemsForWhichTheStoreHasNoRoomStay) {
    int capacity = 0;
    player.Arrange([&](Town& town) {
        capacity = town.Capacity().gold;
        town.stock.gold = capacity - 250;
    });
    // A gem brings 100 gold and there is room for 250, so two of the five are changed and 50 of
    // room stays empty. The other three are kept: 500 - 2 = 498.
    const ZarnExchangeState full = Exchange(ExchangeOperation::GemsToGold, 5, 77);
    EXPECT_TRUE(full.ok) << full.message;
    EXPECT_EQ(full.knb, 498);
    EXPECT_EQ(full.gold, capacity - 50);
    EXPECT_EQ(full.reqId, 77);
    // Even with an empty store, the repeated id 77 changes nothing and returns the earlier message
    // behind a notice.
    SetGold(0);
    const ZarnExchangeState again = Exchange(ExchangeOperation::GemsToGold, 5, 77);
    EXPECT_EQ(again.knb, 498);
    EXPECT_EQ(again.message, "Lần bấm trước đã đổi xong, lần này không đổi thêm.\n" + full.message);
    EXPECT_EQ(Exchange(ExchangeOperation::GemsToGold, 1, 78).knb, 497);

    SetGold(capacity);
    // A refusal does not use up its id: 79 fails on the full store and succeeds below.
    EXPECT_FALSE(Exchange(ExchangeOperation::GemsToGold, 1, 79).ok);
    SetGold(0);
    EXPECT_TRUE(Exchange(ExchangeOperation::GemsToGold, 1, 79).ok) << "there is room by now";
}

TEST_F(ShopTest, SilverBuysOnlyTheGoldThatTheStoreHasRoomFor) {
    const auto leaveRoom = [&](int room) {
        player.Arrange([=](Town& town) { town.stock.gold = town.Capacity().gold - room; });
    };
    const ZarnExchangeState start = Exchange(ExchangeOperation::State, 0);
    leaveRoom(4);
    const ZarnExchangeState full = Exchange(ExchangeOperation::SilverToGold, 10);
    EXPECT_TRUE(full.ok) << full.message;
    // The order for 10 is cut to the room of 4, and the silver and the day's count follow the 4.
    EXPECT_EQ(full.silver, start.silver - 4 * start.bacForVang);
    EXPECT_EQ(full.soldToday, 4) << "only what was changed counts for the day";
    EXPECT_FALSE(Exchange(ExchangeOperation::SilverToGold, 10).ok);
    leaveRoom(100);
    // The order is not cut to the room of 100 first; the silver must cover all 2000.
    EXPECT_FALSE(Exchange(ExchangeOperation::SilverToGold, 2000).ok) << "too poor for it all";
}

TEST_F(ShopTest, ATreeGivesGemsOnlyAtItsFirstChop) {
    const Data::Building wild = player.First(Data::BuildingID::obstacle);
    const ZarnTreeState chopped = Tree(TreeOperation::Chop, wild.databaseID);
    EXPECT_TRUE(chopped.ok);
    EXPECT_EQ(chopped.kim, 5);
    ASSERT_EQ(chopped.items.size(), 1u);
    EXPECT_FALSE(Tree(TreeOperation::Chop, wild.databaseID).ok);
    const Data::Building hall = player.First(Data::BuildingID::townhall);
    EXPECT_FALSE(Tree(TreeOperation::Chop, hall.databaseID).ok);

    // A chopped tree becomes a stored item with an id, which planting uses up. The two refused
    // places do not cost the item, since the third attempt still succeeds.
    const std::int64_t stored = chopped.items[0].id;
    EXPECT_FALSE(Tree(TreeOperation::Plant, stored, hall.x, hall.y).ok);
    EXPECT_FALSE(Tree(TreeOperation::Plant, stored, -1, 0).ok);
    const ZarnTreeState planted = Tree(TreeOperation::Plant, stored, wild.x, wild.y);
    EXPECT_TRUE(planted.ok && planted.items.empty()) << planted.message;
    EXPECT_FALSE(Tree(TreeOperation::Plant, stored, 0, 0).ok);
    std::int64_t again = 0;
    // The planted tree stands last in the list, so its id is read there. Chopping it gives 0
    // instead of 5, or planting and chopping in turn would yield gems without end.
    player.Arrange([&](Town& town) { again = town.buildings.back().id; });
    EXPECT_EQ(Tree(TreeOperation::Chop, again).kim, 0);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
