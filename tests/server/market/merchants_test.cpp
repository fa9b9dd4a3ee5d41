/*
 * Lets bot merchants trade with one player and checks what they sell, buy, answer and leave alone.
 * The usual path is that the player places an order, offer or ad, the clock is moved, one pass of
 * the merchants' work runs inside the realm, and the result is read back through the player's
 * market, mail or trade. Bags of the bots are filled or emptied directly to steer their choices.
 * The last test leaves the player aside and compares the price bounds with each other.
 */
#include <map>

#include <gmock/gmock.h>

#include "server/hero/training.hpp"
#include "server/market/partners.hpp"
#include "server/market/rules.hpp"
#include "server/merchants/customers.hpp"
#include "server/merchants/stock.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::TestServer;
using Testing::Trader;

/// Quiet, so that the test says when they act.
class MerchantsTest : public testing::Test {
protected:
    // The time is skipped first and then the customers are served once, so 120 seconds mean one
    // pass with a later clock and not many passes in between.
    void LetThemServe(double seconds) {
        server.SkipSeconds(seconds);
        server.Do(ServeCustomers);
    }

    void ForEachBot(const std::function<void(Hero&)>& change) {
        server.Do([&](Realm& realm) {
            // Every account in the bots table is changed within one Do, so the bots are all in the
            // new state before anything else in the test runs.
            for (const Row& row : realm.db.Rows("SELECT account FROM bots")) {
                EditHero(realm, row.Long("account"), change);
            }
        });
    }

    void FillTheirBags() {
        ForEachBot([](Hero& hero) {
            while (!hero.IsBagFull()) {
                hero.Give("ITEM_RING_T1");
            }
        });
    }

    TestServer server{{.seeds = {"quiet", "stalls"}}};
    Trader player{server, "Một Mình"};
};

TEST_F(MerchantsTest, ALonePlayerFindsGoodsInEveryCategoryAndGetsHisOwnSold) {
    const ZarnMarketState market = player.Market(MarketOperation::View, "");
    // The categories are taken from the market's answer, so a category added later is checked too.
    for (const std::string& category : market.categories) {
        EXPECT_GE(player.Market(MarketOperation::View, category).view.size(), 6u) << category;
    }
    EXPECT_GE(market.requests.size(), 6u);
    const ZarnRaoState board = player.Board(AdsOperation::List, "", "", "0");
    EXPECT_GE(board.total, 4);

    // 30 is what the sell screen proposes.
    const std::string fair = std::to_string(player.Give("ITEM_RING_T1"));
    // Two equal rings, one at 30 and one at 300, show that price decides: only the cheaper may be
    // sold.
    const std::string dear = std::to_string(player.Give("ITEM_RING_T1"));
    EXPECT_TRUE(player.Market(MarketOperation::List, fair, "bac", "30").ok);
    EXPECT_TRUE(player.Market(MarketOperation::List, dear, "bac", "300").ok);
    EXPECT_TRUE(player.Market(MarketOperation::Request, "ITEM_BELT_T1", "bac", "39").ok);
    LetThemServe(10);
    EXPECT_EQ(player.Market(MarketOperation::View, "").mine.size(), 2u) << "they take their time";
    // By now 130 seconds have passed since the orders. The ring at 30 is sold and the belt
    // delivered, while the dear ring stays listed.
    LetThemServe(120);
    const ZarnMarketState later = player.Market(MarketOperation::View, "");
    ASSERT_EQ(later.mine.size(), 1u);
    EXPECT_EQ(later.mine[0].price, 300);
    EXPECT_TRUE(later.myRequests.empty());
    EXPECT_NO_THROW(Testing::ItemIn(player.State(), "ITEM_BELT_T1"));
}

TEST_F(MerchantsTest, TheyAnswerOffersLettersAndAds) {
    ZarnRaoState board = player.Board(AdsOperation::List, "", "", "0");
    // The iterator points into board.posts, so board has to stay unchanged as long as ad is used.
    const auto ad = std::ranges::find(board.posts, "ban", &ZarnRaoPost::kind);
    ASSERT_NE(ad, board.posts.end());
    // Gives the player enough silver that the asked price is no obstacle; what is tested is the
    // merchant's judgement.
    player.ArrangeHero([](Hero& hero) { hero.silver = 100'000; });
    const std::string seller = std::to_string(ad->acc);
    const std::string item = std::to_string(ad->itemId);
    // One silver is far below the asked price and must be turned down. The same item is then
    // offered for at its full price and must change hands.
    EXPECT_TRUE(player.Mail(MailOperation::Offer, seller, item, "bac:1").ok);
    LetThemServe(10);
    EXPECT_EQ(player.Mail(MailOperation::Open, seller).offers.at(0).status, "rejected");
    player.Mail(MailOperation::Offer, seller, item, "bac:" + std::to_string(ad->price));
    LetThemServe(10);
    EXPECT_EQ(player.Mail(MailOperation::Open, seller).offers.at(0).status, "accepted");
    EXPECT_TRUE(player.Has(ad->itemId));

    const std::int64_t ring = player.Give("ITEM_RING_T1");
    player.Board(AdsOperation::Post, "ban:" + std::to_string(ring), "bac:30", "0:0");
    LetThemServe(60);
    const ZarnPmState inbox = player.Mail(MailOperation::List);
    // The player's own ad has drawn one bid. The list of threads only tells who wrote, so the
    // thread is opened next to get the id of the offer to accept.
    ASSERT_EQ(inbox.threads.at(0).openOffers, 1);
    const ZarnPmState open =
        player.Mail(MailOperation::Open, std::to_string(inbox.threads[0].partner));
    EXPECT_TRUE(player.Mail(MailOperation::Accept, std::to_string(open.offers.at(0).id)).ok);
}

TEST_F(MerchantsTest, TheirAnswersSuitTheDeal) {
    player.ArrangeHero([](Hero& hero) { hero.silver = 100'000; });
    // Sends the phrases one after another and expects the last message of the thread to be the
    // matching answer. Each phrase moves the clock by 7 seconds, so a set of four takes 28
    // seconds.
    const auto expectAnswers = [&](AccountId trader, std::string_view state,
                                   const std::map<int, std::string>& answers) {
        for (const auto& [phrase, answer] : answers) {
            player.Mail(MailOperation::Phrase, std::to_string(trader), std::to_string(phrase));
            LetThemServe(7);
            EXPECT_EQ(player.Mail(MailOperation::Open, std::to_string(trader)).messages.back().text,
                      answer)
                << state << ": " << phrase;
        }
    };
    // For states in which all four phrases get the same answer.
    const auto expectAnswer = [&](AccountId trader, std::string_view state,
                                  const std::string& answer) {
        expectAnswers(trader, state, {{2, answer}, {3, answer}, {4, answer}, {7, answer}});
    };
    const std::string bid = "Bạn cứ trả giá, mình sẽ xem.";
    const std::vector<ZarnRaoPost> board = player.Board(AdsOperation::List, "", "", "0").posts;
    const ZarnRaoPost& ad = *std::ranges::find(board, "ban", &ZarnRaoPost::kind);
    const std::string seller = std::to_string(ad.acc);
    const std::string item = std::to_string(ad.itemId);
    const std::map<int, std::string> sellersAnswers = {
        {2, "Còn nhé. Bạn cứ trả giá."}, {3, bid}, {4, bid}, {7, bid}};
    expectAnswers(ad.acc, "for sale", sellersAnswers);

    player.Mail(MailOperation::Offer, seller, item, "bac:1");
    LetThemServe(7);
    // A declined offer must leave no trace: the answers are the same as while the item was simply
    // for sale.
    expectAnswers(ad.acc, "declined", sellersAnswers);
    // The order and the gaps matter. When the merchant is served, phrase 1 is eight seconds old,
    // but the offer and phrase 3 only four. His reply must fit an offer that is still undecided,
    // and the purchase is checked only after ten more seconds.
    player.Mail(MailOperation::Phrase, seller, "1");
    server.SkipSeconds(4);
    player.Mail(MailOperation::Offer, seller, item, "bac:" + std::to_string(ad.price));
    player.Mail(MailOperation::Phrase, seller, "3");
    LetThemServe(4);
    EXPECT_EQ(player.Mail(MailOperation::Open, seller).messages.back().text,
              "Để mình suy nghĩ thêm.");
    LetThemServe(10);
    ASSERT_TRUE(player.Has(ad.itemId));
    expectAnswer(ad.acc, "sold", "Xin lỗi, đã bán rồi.");

    expectAnswer(std::ranges::find(board, "mua", &ZarnRaoPost::kind)->acc, "looks for something",
                 "Mình chờ tin bạn.");

    server.SkipSeconds(31 * 60);  // the buyer may have had an ad of his own
    const std::int64_t ring = player.Give("ITEM_RING_T1");
    player.Board(AdsOperation::Post, "ban:" + std::to_string(ring), "bac:30", "0:0");
    LetThemServe(60);
    const AccountId buyer = player.Mail(MailOperation::List).threads.at(0).partner;
    expectAnswer(buyer, "has bid", "Mình chờ tin bạn.");
    // The offer's id is read after the phrases have been exchanged, which must not have disturbed
    // the open bid.
    const ZarnPmState open = player.Mail(MailOperation::Open, std::to_string(buyer));
    EXPECT_TRUE(player.Mail(MailOperation::Accept, std::to_string(open.offers.at(0).id)).ok);
    expectAnswer(buyer, "has bought", "Hẹn gặp lại.");
}

TEST_F(MerchantsTest, WhoeverHasAFullBagSellsOn) {
    // With no room in any bag, goods that a merchant took in for himself would end up waiting.
    FillTheirBags();
    player.ArrangeHero([](Hero& hero) { hero.silver = 1'000'000; });
    const ZarnMarketListing sabre = player.Market(MarketOperation::View, "vukhi").view.at(0);
    EXPECT_TRUE(player.Market(MarketOperation::Buy, std::to_string(sabre.id), "vukhi").ok);
    const auto newest = [this] {
        // The highest hold stands for the newest listing, and the same number serves as the
        // listing id in the Buy order below.
        std::int64_t listing = 0;
        server.Do([&](Realm& realm) {
            listing = realm.db.FirstRow("SELECT max(hold) AS hold FROM listings")->Long("hold");
        });
        return listing;
    };
    // Read after the purchase and just before Restock, so that a higher number can only come from
    // restocking.
    const std::int64_t before = newest();
    server.Do(Restock);
    const std::int64_t listing = newest();
    ASSERT_GT(listing, before) << "another one is for sale";
    EXPECT_TRUE(player.Market(MarketOperation::Buy, std::to_string(listing), "vukhi").ok);
    // Nothing waits for a bag, so the replacement was put up for sale without being left over in
    // its merchant's hands.
    ForEachBot([](Hero& hero) { EXPECT_TRUE(hero.waiting.empty()); });
}

TEST_F(MerchantsTest, WhoeverHasAFullBagTakesNothingOn) {
    FillTheirBags();
    player.Board(AdsOperation::Post, "mua:ITEM_BELT_T1", "bac:39", "0:0");
    player.Market(MarketOperation::Request, "ITEM_BELT_T1", "bac", "39");
    // Over 360 seconds neither the ad nor the request may be taken up.
    for (int round = 0; round < 3; ++round) {
        LetThemServe(120);
    }
    EXPECT_TRUE(player.Mail(MailOperation::List).threads.empty());
    ForEachBot([](Hero& hero) {
        EXPECT_TRUE(hero.waiting.empty());
        // Emptying the bags is the counterproof. The same ad and request are now answered in a
        // short pass, so the full bags were what held the merchants back.
        hero.items.clear();
    });
    LetThemServe(10);
    EXPECT_EQ(player.Mail(MailOperation::List).threads.size(), 1u);
    EXPECT_TRUE(player.Market(MarketOperation::View, "").myRequests.empty());
}

TEST_F(MerchantsTest, OneIsThereToTradeWith) {
    AccountId trader = 0;
    server.Do([&](Realm& realm) {
        trader = TradersOnline(realm).at(0);
        // Leaves a single bot in the company, so the one invited is also the one that
        // ContinueTrades acts for.
        realm.State<Company>().bots = {trader};
    });
    // Returns the state from before the bot reacted, since ContinueTrades runs after the player's
    // answer is in. To see the reaction a test has to ask for the state once more.
    const auto trade = [&](TradeOperation operation, std::string_view a = "",
                           std::string_view b = "", std::string_view c = "") {
        const ZarnTradeState state = player.Trade(operation, a, b, c);
        server.Do(ContinueTrades);
        return state;
    };
    EXPECT_EQ(player.Trade(TradeOperation::State).online.at(0).acc, trader);
    EXPECT_TRUE(trade(TradeOperation::Invite, std::to_string(trader)).ok);
    EXPECT_EQ(trade(TradeOperation::State).status, "open");
    const ZarnTradeState shown = player.Trade(TradeOperation::State);
    ASSERT_EQ(shown.theirItems.size(), 1u) << "what there is to have";
    player.State();
    // Clears away the trade packets received so far, so that the loop after Lock sees only newer
    // ones.
    while (player.HasReceived(RequestsID::TRADE)) {
        player.Receive(RequestsID::TRADE);
    }
    player.Ask(RequestsID::TRADE, TradeOperation::Lock, "1", "", "");
    server.Do(ContinueTrades);
    ZarnTradeState answer;
    while (player.HasReceived(RequestsID::TRADE)) {  // the last one stays on show
        Packet pushed = player.Receive(RequestsID::TRADE);
        pushed.ReadInt();
        answer = ReadRecord<ZarnTradeState>(pushed);
    }
    EXPECT_THAT(answer.message, testing::HasSubstr("Hãy đưa thêm")) << "not for nothing";
    // The demand for more also undoes the player's own lock, so that the offers can still be
    // changed.
    EXPECT_FALSE(answer.theirLocked || answer.myLocked);

    const std::int64_t ring = player.Give("ITEM_RING_T1");
    trade(TradeOperation::Offer, std::to_string(ring), "0", "0");
    EXPECT_EQ(player.Trade(TradeOperation::State).theirBac, 30);
    trade(TradeOperation::Lock, "1");
    EXPECT_TRUE(player.Trade(TradeOperation::State).theirLocked);
    // Time has to pass between locking and confirming. The State call after it changes nothing for
    // the player but gives the bot his turn before the player confirms.
    server.SkipSeconds(5);
    trade(TradeOperation::State);
    const ZarnTradeState done = player.Trade(TradeOperation::Confirm);
    EXPECT_TRUE(done.ok) << done.message;
    // The bot pays 30 and one is kept back, as 3% of 30 is 0.9 and is rounded up to 1.
    EXPECT_EQ(done.walletBac, 1000 + 29);
}

TEST_F(MerchantsTest, NobodyLivesOnBuyingFromOneAndSellingToTheNext) {
    server.Do([](Realm& realm) {
        for (const ItemKind* kind : TradedKinds(realm)) {
            // Asks must lie strictly above bids, or a player could buy from one merchant and sell
            // to another at a gain.
            EXPECT_GT(LowestAsk(realm, *kind), HighestBid(*kind)) << kind->key;
            EXPECT_GT(LowestAsk(realm, *kind), kind->price) << kind->key;
            if (kind->teaches != nullptr) {
                const int library = LeastPriceOfManual(realm, *kind->teaches);
                EXPECT_GE(LowestAsk(realm, *kind), library) << kind->key;
                // Bids for manuals stay below a fifth of the library's least price. With a library
                // price of 100, a bid of 19 passes (95) and one of 20 does not (100).
                EXPECT_LT(HighestBid(*kind) * 5, library) << kind->key;
            }
        }
        const ItemKind& chest = ItemKindOf(realm, "ITEM_RUONG_CAM");
        EXPECT_GT(LowestAsk(realm, chest), HighestBid(ItemKindOf(realm, "ITEM_DAO_ORANGE")));
        // The return type is spelled out because a lambda without it would return a copy of the
        // kind.
        const auto stone = [&](int level) -> const ItemKind& {
            return ItemKindOf(realm, fmt::format("{}{}", kForgeStonePrefix, level));
        };
        // Stops one level short of the top because it looks at level + 1. Buying the stones for a
        // merge must cost more than the merged stone brings.
        for (int level = 1; level < kTopStoneLevel; ++level) {
            EXPECT_GT(LowestAsk(realm, stone(level)) * kStonesPerMerge,
                      HighestBid(stone(level + 1)));
        }
        // The bounds above concern computed prices; this checks that the goods already on sale
        // keep to them.
        for (const Row& row : realm.db.Rows("SELECT * FROM listings")) {
            EXPECT_GE(row.Long("price"), LowestAsk(realm, ItemKindOf(realm, row.Text("item_key"))));
        }
    });
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
