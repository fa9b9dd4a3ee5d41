/*
 * Plays a seller and a buyer against one test server and compares the market's answers with their
 * bags, silver and letters. A test lists goods, keeps the listing id as text and hands it to a
 * later Buy or Withdraw order. Orders go through the players, while heroes, town and database are
 * edited directly to set up a case, and SkipSeconds moves the clock. The sums rest on both players
 * starting with 1000 silver. TEST_F builds a new server and new players for each test, so nothing
 * carries over.
 */
#include <gmock/gmock.h>

#include "server/market/deals.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::ItemIn;
using Testing::TestServer;
using Testing::Trader;
using enum MarketOperation;

constexpr double kDay = 24 * 3600;

class MarketTest : public testing::Test {
protected:
    /// Gives the id of the listing.
    std::string List(std::int64_t item, std::string_view price) {
        // The id is read from the front of the seller's own listings. The tests that use it have
        // no other listing of the seller open at that moment, so the front one is the new one. If
        // listing fails and nothing is there, at(0) throws and ends the test.
        const ZarnMarketState state =
            seller.Market(MarketOperation::List, std::to_string(item), "bac", price);
        EXPECT_TRUE(state.ok) << state.message;
        return std::to_string(state.mine.at(0).id);
    }

    // Must stay above the traders: members are built in order of declaration, and both traders
    // take the server in their constructors.
    TestServer server;
    Trader seller{server, "Ba Bến Nước"};
    Trader buyer{server, "Tám Ruộng"};
};

TEST_F(MarketTest, AListedItemLeavesTheBagAndComesToItsBuyerAsItWas) {
    const std::int64_t sword = seller.Give("ITEM_DAO_BLUE");
    // The plus is set before listing, because the test is about a changed item passing through the
    // sale with its id and plus intact.
    seller.ArrangeHero([&](Hero& hero) { hero.FindItem(sword)->plus = 3; });
    const std::string listing = List(sword, "101");
    EXPECT_FALSE(seller.Has(sword));

    const ZarnMarketState stall = buyer.Market(View, "vukhi", "", "catalog");
    ASSERT_EQ(stall.view.size(), 1u);
    EXPECT_EQ(stall.view[0].seller, "Ba Bến Nước");
    EXPECT_EQ(stall.view[0].item.plus, 3);
    EXPECT_GT(stall.catalog.size(), 100u);

    const ZarnMarketState bought = buyer.Market(Buy, listing, "vukhi");
    EXPECT_TRUE(bought.ok) << bought.message;
    // The buyer pays exactly the listed price; the fee is borne by the seller. Three percent of
    // 101 is 3.03, rounded up to 4, so the seller gets 97.
    EXPECT_EQ(bought.silver, 1000 - 101);
    const ZarnItem owned = ItemIn(buyer.State(), "ITEM_DAO_BLUE");
    EXPECT_EQ(owned.id, sword);
    EXPECT_EQ(owned.plus, 3);

    EXPECT_EQ(seller.NextState().silver, 1000 + 97) << "pushed after the sale, less 3% rounded up";
    for (const auto& [reader, letter] :
         {std::pair(&seller, "Đã mua Đao Lam Ngọc +3 của bạn ở chợ, bạn nhận 97 Bạc."),
          std::pair(&buyer, "Đã mua Đao Lam Ngọc +3 ở chợ, người bán nhận 97 Bạc.")}) {
        EXPECT_EQ(reader->Mail(MailOperation::List).threads.at(0).last, letter);
    }
}

TEST_F(MarketTest, NoGoodMovesUntilThePageIsAskedForAgain) {
    for (const char* price : {"10", "20", "30"}) {
        List(seller.Give("ITEM_RING_BLUE"), price);
    }
    const std::vector<ZarnMarketListing> page = buyer.Market(View, "phukien").view;
    // Checks that a page keeps its length and order, with goods that are gone marked by a negative
    // expiresSec instead of being dropped. The goods must go from the front: with gone = 2,
    // entries 0 and 1 are negative and entry 2 is not.
    const auto expectPage = [&](const ZarnMarketState& state, std::size_t gone) {
        ASSERT_EQ(state.view.size(), page.size());
        for (std::size_t i = 0; i < page.size(); ++i) {
            EXPECT_EQ(state.view[i].id, page[i].id);
            EXPECT_EQ(state.view[i].expiresSec < 0, i < gone) << i;
        }
    };
    const std::string first = std::to_string(page.at(0).id);
    expectPage(buyer.Market(Buy, first, "phukien"), 1);
    // A second order for the same good is refused, yet the refusal still carries the page, with
    // one entry gone and the others in place.
    const ZarnMarketState again = buyer.Market(Buy, first, "phukien");
    EXPECT_FALSE(again.ok);
    expectPage(again, 1);
    expectPage(buyer.Market(Buy, std::to_string(page[1].id), "phukien"), 2);
    const std::string last = std::to_string(page[2].id);
    EXPECT_TRUE(seller.Market(Withdraw, last).ok);
    // The seller withdrew this one, so the buyer's page learns of it through his own failed
    // purchase. Only the View that follows drops the three entries and comes back empty.
    expectPage(buyer.Market(Buy, last, "phukien"), 3);
    EXPECT_TRUE(buyer.Market(View, "phukien").view.empty());
}

TEST_F(MarketTest, WhatIsNotSoldComesBackOnceWhateverEndsIt) {
    const std::int64_t ring = seller.Give("ITEM_RING_BLUE");
    const std::string withdrawn = List(ring, "50");
    EXPECT_TRUE(seller.Market(Withdraw, withdrawn).ok);
    // Withdrawing twice must fail the second time, or one listing could give back two rings.
    EXPECT_FALSE(seller.Market(Withdraw, withdrawn).ok);
    EXPECT_TRUE(seller.Has(ring));

    List(ring, "50");
    EXPECT_TRUE(buyer.Market(Request, "ITEM_DAO_T1", "bac", "400").ok);
    // The silver for a request is taken when it is made: 1000 - 400 leaves 600.
    EXPECT_EQ(buyer.Silver(), 600);
    server.SkipSeconds(kDay);
    EXPECT_TRUE(buyer.Market(View, "phukien").view.empty()) << "not for sale any more";
    // The second turn finds nothing left to end. If it paid again, the buyer would have 1400
    // silver and not 1000.
    for (int turn = 0; turn < 2; ++turn) {
        server.Do([](Realm& realm) { EndExpired(realm); });
    }
    EXPECT_TRUE(seller.Has(ring));
    EXPECT_EQ(buyer.Silver(), 1000);

    const std::string late = List(ring, "50");
    // The bag is filled after the ring has been listed, since listing takes the ring out of the
    // bag. Withdrawing then has no place to put it and is refused with the reason.
    seller.ArrangeHero([](Hero& hero) {
        while (!hero.IsBagFull()) {
            hero.Give("ITEM_RING_T1");
        }
    });
    EXPECT_THAT(seller.Market(Withdraw, late).message, testing::HasSubstr("Túi đầy"));
}

TEST_F(MarketTest, ABuyRequestIsFilledWithOneOfAPile) {
    seller.Give("ITEM_TINH_THIET_3");
    // The second stone joins the first, so this id stands for a pile of two and is the one the
    // request has to point to.
    const std::int64_t pile = seller.Give("ITEM_TINH_THIET_3");
    EXPECT_EQ(ItemIn(seller.State(), "ITEM_TINH_THIET_3").stack, 2);
    EXPECT_TRUE(buyer.Market(Request, "ITEM_TINH_THIET_3", "bac", "100").ok);

    const ZarnBuyReq wanted = seller.Market(View, "vatpham").requests.at(0);
    EXPECT_EQ(wanted.myItemId, pile);
    const ZarnMarketState filled =
        seller.Market(Fill, std::to_string(wanted.id), std::to_string(pile));
    EXPECT_TRUE(filled.ok) << filled.message;
    // The request pays 100 for one stone out of the pile. The fee is 3, which gives 1000 + 97.
    EXPECT_EQ(filled.silver, 1097);
    EXPECT_EQ(ItemIn(seller.State(), "ITEM_TINH_THIET_3").stack, 1);
    EXPECT_EQ(ItemIn(buyer.State(), "ITEM_TINH_THIET_3").stack, 1);
}

TEST_F(MarketTest, ABuyRequestTakesNoPieceThatTheForgeHasChanged) {
    const std::int64_t enhanced = seller.Give("ITEM_RING_BLUE");
    const std::int64_t washed = seller.Give("ITEM_RING_BLUE");
    seller.ArrangeHero([&](Hero& hero) {
        hero.FindItem(enhanced)->plus = 6;
        hero.FindItem(washed)->lines = {{"CHIMANG", 3}};
    });
    buyer.Market(Request, "ITEM_RING_BLUE", "bac", "100");
    // Asks anew at each call, because myItemId depends on what the seller holds at that moment. It
    // is 0 while nothing in the bag fits.
    const auto wanted = [&] { return seller.Market(View, "phukien").requests.at(0); };
    EXPECT_EQ(wanted().myItemId, 0);
    // Sends the unfit rings by id although the view offered none, so that the refusal is shown to
    // come from Fill itself.
    for (const std::int64_t ring : {enhanced, washed}) {
        EXPECT_FALSE(seller.Market(Fill, std::to_string(wanted().id), std::to_string(ring)).ok);
        EXPECT_TRUE(seller.Has(ring));
    }
    const std::int64_t plain = seller.Give("ITEM_RING_BLUE");
    EXPECT_EQ(wanted().myItemId, plain);
    EXPECT_TRUE(seller.Market(Fill, std::to_string(wanted().id), std::to_string(plain)).ok);
}

TEST_F(MarketTest, ARepeatedOrderActsOnceEvenOverARestart) {
    const std::string listing = List(seller.Give("ITEM_RING_BLUE"), "50");
    // Taken before the restart, as the new client needs it to sign in.
    const std::string token = buyer.Tables().password;
    // Costs 2000 with 1000 at hand, so it is refused. The same order id must then still work for
    // an order that can be paid, and only that success is remembered.
    EXPECT_FALSE(buyer.Market(Request, "ITEM_DAO_T1", "bac", "2000", "order-1").ok);
    EXPECT_TRUE(buyer.Market(Request, "ITEM_DAO_T1", "bac", "10", "order-1").ok)
        << "a refusal is no result to repeat";
    EXPECT_TRUE(buyer.Market(Request, "ITEM_DAO_T1", "bac", "10", "order-1").ok);
    // Two accepted answers but one payment: 1000 - 10 = 990. Acting twice would leave 980.
    EXPECT_EQ(buyer.Silver(), 990);
    server.Restart();

    Testing::TestClient again(server.Port(), buyer.Device());
    ASSERT_TRUE(again.SignIn(token));
    Packet answer = again.Ask(RequestsID::MARKET, Request, "ITEM_DAO_T1", "bac", "10", "order-1");
    // An int comes ahead of the record in the answer and has to be read first, or the record would
    // be read from the wrong place.
    answer.ReadInt();
    const auto state = ReadRecord<ZarnMarketState>(answer);
    EXPECT_TRUE(state.ok);
    EXPECT_EQ(state.silver, 990);
    EXPECT_EQ(state.myRequests.size(), 1u);
}

TEST_F(MarketTest, BadOrdersAreRefusedAndChangeNothing) {
    const std::int64_t sword = seller.Give("ITEM_DAO_BLUE");
    const std::int64_t elixir = seller.Give("ITEM_TAY_TUY");
    const std::int64_t worn = ItemIn(seller.State(), "ITEM_DAO_STARTER").id;
    const std::int64_t foreign = buyer.Give("ITEM_RING_BLUE");
    const std::string own = List(seller.Give("ITEM_RING_BLUE"), "5000");
    const std::string good = std::to_string(sword);
    // Each row is one order by the seller that must be refused. Among the prices,
    // 99999999999999999999 does not fit 64 bits, while 2000000000 fits even 32 and still has to be
    // turned down. A request at 1001 is one more than the seller's silver. The Fill row passes the
    // id of a listing where a request is expected, and 77 is cast to an operation.
    const struct {
        MarketOperation operation;
        std::string a, b, c;
    } cases[] = {{MarketOperation::List, std::to_string(worn), "bac", "5"},
                 {MarketOperation::List, std::to_string(elixir), "bac", "5"},
                 {MarketOperation::List, std::to_string(foreign), "bac", "5"},
                 {MarketOperation::List, good, "bac", "0"},
                 {MarketOperation::List, good, "bac", "-5"},
                 {MarketOperation::List, good, "bac", "99999999999999999999"},
                 {MarketOperation::List, good, "bac", "2000000000"},
                 {MarketOperation::List, good, "vang", "5"},
                 {MarketOperation::List, good, "", ""},
                 {Buy, own, "phukien", ""},
                 {Buy, "0", "vukhi", ""},
                 {Refresh, "", "nonsense", ""},
                 {Request, "ITEM_DAO_T1", "bac", "1001"},
                 {Request, "NO_SUCH_ITEM", "bac", "5"},
                 {Fill, own, good, ""},
                 {static_cast<MarketOperation>(77), "", "", ""}};
    // The state to compare with is taken after the one valid listing, so that listing counts as
    // unchanged.
    const ZarnMarketState before = seller.Market(View, "vukhi");
    for (const auto& [operation, a, b, c] : cases) {
        const ZarnMarketState state = seller.Market(operation, a, b, c);
        // A refusal must be an answer with a message, not silence. The streamed a, b and c tell
        // which row failed.
        EXPECT_TRUE(state.hasResult && !state.ok && !state.message.empty()) << a << b << c;
        EXPECT_EQ(std::tuple(state.silver, state.knb, state.mine.size(), state.myRequests.size()),
                  std::tuple(before.silver, before.knb, before.mine.size(), 0u));
    }
    // The listing costs 5000 and the buyer has 1000.
    EXPECT_FALSE(buyer.Market(Buy, own, "phukien").ok) << "too dear";
    EXPECT_FALSE(buyer.Market(Withdraw, own).ok) << "somebody else's";
    EXPECT_TRUE(seller.Has(sword));
}

TEST_F(MarketTest, WithoutAMarketBuildingOnlyWhatIsOnesOwnComesBack) {
    const std::string listing = List(seller.Give("ITEM_RING_BLUE"), "50");
    seller.Arrange([](Town& town) {
        std::erase_if(town.buildings, [](const TownBuilding& building) {
            return building.kind == Data::BuildingID::cho;
        });
    });
    // No listing has the id 0, so failure alone would prove nothing; the message has to name the
    // missing building.
    EXPECT_THAT(seller.Market(Buy, "0", "vukhi").message, testing::HasSubstr("CHỢ"));
    EXPECT_TRUE(seller.Market(Withdraw, listing).ok);
}

TEST_F(MarketTest, AStallShowsADrawOfTenUntilItIsRefreshed) {
    server.Do([&](Realm& realm) {
        // Each ring is put on hold before the next is given, so thirty rings never lie in the bag
        // together. The listing is stored under the id of its hold, which is why the hold comes
        // first.
        for (int ring = 0; ring < 30; ++ring) {
            std::int64_t id = 0;
            EditHero(realm, seller.Account(),
                     [&](Hero& hero) { id = hero.Give("ITEM_RING_T1").id; });
            const HoldId hold = HoldItem(realm, seller.Account(), id, Cause::listing).value();
            realm.db.Run(
                "INSERT INTO listings VALUES (?, ?, 'phukien', 'ITEM_RING_T1', 'bac', 5, 0, ?)",
                hold, seller.Account(), DateTime::kMaxTicks);
        }
    });
    const auto idsIn = [](const ZarnMarketState& state) {
        std::vector<std::int64_t> ids;
        std::ranges::transform(state.view, std::back_inserter(ids), &ZarnMarketListing::id);
        return ids;
    };
    const ZarnMarketState first = buyer.Market(View, "phukien");
    EXPECT_EQ(first.view.size(), 10u);
    // Looking again must give the same ids in the same order, without a new draw.
    EXPECT_EQ(idsIn(buyer.Market(View, "phukien")), idsIn(first));
    const ZarnMarketState fresh = buyer.Market(Refresh, "", "phukien");
    EXPECT_TRUE(fresh.ok);
    EXPECT_EQ(fresh.knb, first.knb - first.refreshCost);
    for (const std::int64_t id : idsIn(fresh)) {
        EXPECT_EQ(std::ranges::count(idsIn(first), id), 0) << "paid for goods seen before";
    }
    EXPECT_TRUE(buyer.Market(Refresh, "", "phukien").ok);
    // Three pages of ten use up the thirty rings. The third refresh has nothing new to show, so it
    // is refused and costs nothing: only two payments are missing from knb.
    const ZarnMarketState seenAll = buyer.Market(Refresh, "", "phukien");
    EXPECT_FALSE(seenAll.ok) << "all thirty were on the three pages";
    EXPECT_EQ(seenAll.knb, first.knb - 2 * first.refreshCost);

    // A free refresh begins with the first page again, as for a player who has not paid.
    server.SkipSeconds(first.nextRefreshSec + 1);
    const auto next = idsIn(buyer.Market(View, "phukien"));
    // Deletes the record of paid refreshes. The page must stay the same, which shows that those
    // payments no longer shape it after the free refresh.
    server.Do([](Realm& realm) { realm.db.Run("DELETE FROM stall_refreshes"); });
    EXPECT_EQ(idsIn(buyer.Market(View, "phukien")), next);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
