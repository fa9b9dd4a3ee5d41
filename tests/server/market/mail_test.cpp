/*
 * Plays the ad board, letters, offers and friendships between two traders on a test server, and
 * checks the answers, the money and what is pushed to the other side. Most steps go through the
 * traders' messages; server.Do, Arrange and ArrangeHero change the realm directly where a test
 * needs a state that no message brings about. An item must have been shown to the buyer, by a
 * letter or an ad, before he bids on it, and his money is held from the bid until the offer ends.
 * Deadlines are reached by skipping the server's time.
 */
#include <thread>

#include <gmock/gmock.h>

#include "core/clock.hpp"
#include "core/numbers.hpp"
#include "core/verbatim.hpp"
#include "data/market_state.hpp"
#include "server/accounts/account.hpp"
#include "server/ads/board.hpp"
#include "server/mail/messages.hpp"
#include "server/mail/offers.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::TestServer;
using Testing::Trader;

class BoardAndMailTest : public testing::Test {
protected:
    // The seller's letter must come first, since it shows the sword to the buyer. Returns the id
    // as text, ready for the next message. Tests that bid several times rely on the newest offer
    // standing first in the answer.
    std::string Offer(std::string_view price) {
        seller.Mail(MailOperation::Have, buyer.Id(), std::to_string(sword));
        const ZarnPmState state =
            buyer.Mail(MailOperation::Offer, seller.Id(), std::to_string(sword), price);
        EXPECT_TRUE(state.ok) << state.message;
        return std::to_string(state.offers.at(0).id);
    }

    ZarnRaoState Pushed(Trader& player) {
        Packet packet = player.Receive(RequestsID::RAO);
        // The operation comes before the record and has to be read away.
        packet.ReadInt();
        return ReadRecord<ZarnRaoState>(packet);
    }

    // The order of these members matters, as they are initialized from top to bottom: the traders
    // need the server, the sword needs the seller, and the ad needs the sword's id.
    TestServer server;
    Trader seller{server, "Ba"};
    Trader buyer{server, "Tám"};
    const std::int64_t sword = seller.Give("ITEM_DAO_BLUE");
    // An ad to sell names an item by its id; one to buy starts with "mua:" and names a kind by its
    // key.
    const std::string ad = "ban:" + std::to_string(sword);
};

TEST_F(BoardAndMailTest, AWatcherHearsOfAnAdAndEveryoneSeesItsLineOnce) {
    EXPECT_TRUE(buyer.Board(AdsOperation::Watch, "ITEM_DAO_BLUE", "1").ok);
    // The last field holds the number of the phrase and whether the ad is featured.
    const ZarnRaoState posted = seller.Board(AdsOperation::Post, ad, "bac:50", "2:0");
    EXPECT_TRUE(posted.ok) << posted.message;
    // Each trader starts with 1000 silver, so a plain ad costs 5.
    EXPECT_EQ(posted.silver, 995);

    const ZarnRaoState news = Pushed(buyer);
    EXPECT_EQ(news.pushReason, "watch");
    EXPECT_EQ(news.push->itemId, sword);
    // After 4 seconds the line has come, and 60 seconds later no second one. The first round must
    // read the line, or the second would find it still waiting.
    for (const bool soon : {true, false}) {
        server.SkipSeconds(soon ? 4 : 60);
        server.Do(RunTicker);
        EXPECT_EQ(buyer.HasReceived(RequestsID::RAO), soon);
        if (soon) {
            EXPECT_THAT(Pushed(buyer).ticker,
                        testing::StartsWith(Verbatim("Ba") + " rao bán Đao Lam Ngọc — 50 Bạc"));
        }
    }
    EXPECT_FALSE(seller.Board(AdsOperation::Post, ad, "bac:60", "0:0").ok) << "too soon";
    // Waits until the seller may post again, so that the two refusals below have their own
    // reasons.
    server.SkipSeconds(300);
    EXPECT_FALSE(seller.Board(AdsOperation::Post, ad, "bac:60", "99:0").ok) << "no such phrase";
    EXPECT_FALSE(seller.Board(AdsOperation::Post, "mua:NONSENSE", "bac:60", "0:0").ok);
}

TEST_F(BoardAndMailTest, ATesterFeaturesAnAdWhichCostsMoreAndComesFirst) {
    // A refused ad must neither cost anything nor start the wait for the next one: the same ad
    // goes through below, and exactly its price is missing.
    EXPECT_FALSE(seller.Board(AdsOperation::Post, ad, "bac:50", "0:1").ok) << "no tester";
    server.Do([](Realm& realm) { realm.seeds.Plant("testers"); });

    const ZarnRaoState posted = seller.Board(AdsOperation::Post, ad, "bac:50", "0:1");
    EXPECT_TRUE(posted.ok) << posted.message;
    // A featured ad costs 25, five times as much as a plain one.
    EXPECT_EQ(posted.silver, 975);
    // Posted later than the featured ad, so that the order by time alone would put this one first.
    buyer.Board(AdsOperation::Post, "mua:ITEM_RING_BLUE", "bac:5", "0:0");
    EXPECT_TRUE(buyer.Board(AdsOperation::List, "", "", "0").posts.at(0).featured);

    server.SkipSeconds(300);
    // After the same 300 seconds a plain ad is allowed, so featured ones have a longer wait of
    // their own.
    EXPECT_FALSE(seller.Board(AdsOperation::Post, ad, "bac:60", "0:1").ok) << "too soon";
    EXPECT_TRUE(seller.Board(AdsOperation::Post, ad, "bac:60", "0:0").ok);
}

TEST_F(BoardAndMailTest, TheBoardIsSearchedAndLosesWhatIsSold) {
    seller.Board(AdsOperation::Post, ad, "bac:50", "0:0");
    buyer.Board(AdsOperation::Post, "mua:ITEM_RING_BLUE", "knb:5", "0:0");
    EXPECT_EQ(buyer.Board(AdsOperation::List, "", "", "0").total, 2);
    // The item is called "Đao Lam Ngọc", so the search does not mind upper and lower case.
    EXPECT_EQ(buyer.Board(AdsOperation::List, "vukhi", "ĐAO lam", "7").posts.size(), 1u);
    EXPECT_EQ(buyer.Board(AdsOperation::List, "ao", "", "0").total, 0);
    // The sword leaves the bag without a word to the board, and the ad has to go with it. The
    // buyer's own ad stays.
    seller.ArrangeHero([&](Hero& hero) { hero.Remove(sword); });
    EXPECT_EQ(buyer.Board(AdsOperation::List, "", "", "0").total, 1);
}

TEST_F(BoardAndMailTest, ALongBoardShowsTheNewestAndAlwaysThePlayersOwn) {
    // The buyer's ad must be the oldest, so that it lies behind all the others.
    buyer.Board(AdsOperation::Post, "mua:ITEM_RING_BLUE", "bac:5", "0:0");
    seller.Board(AdsOperation::Post, ad, "bac:50", "0:0");
    server.Do([](Realm& realm) {
        // Copies the newest ad, the seller's, 250 times: the recursive part counts to 250 and is
        // joined with that single row. Together with the two posted ones the board then has 252
        // ads.
        realm.db.RunScript(R"(
            INSERT INTO ads (account, kind, item_key, currency, price, phrase, posted, expires)
            WITH RECURSIVE counted (i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM counted LIMIT 250)
            SELECT account, 1, item_key, currency, price, phrase, posted, expires
            FROM counted, (SELECT * FROM ads ORDER BY id DESC LIMIT 1))");
    });
    const ZarnRaoState board = buyer.Board(AdsOperation::List, "", "", "99");
    // The 200 newest and the reader's own, which is older than all of them and so comes last.
    EXPECT_EQ(board.total, 201);
    EXPECT_TRUE(board.posts.back().mine);
}

TEST_F(BoardAndMailTest, AMailboxTakesOnlySoManyUnreadLettersButEveryGift) {
    const auto write = [&] { return seller.Mail(MailOperation::Phrase, buyer.Id(), "1").ok; };
    // Twenty unread letters fill the box. The next phrase is refused, and so is a letter that
    // shows an item.
    for (int letter = 0; letter < 20; ++letter) {
        EXPECT_TRUE(write());
    }
    EXPECT_FALSE(write());
    EXPECT_FALSE(seller.Mail(MailOperation::Have, buyer.Id(), std::to_string(sword)).ok);
    server.Do([&](Realm& realm) {
        // Sent past the traders' messages and of the system kind, which the limit does not hold
        // back. So there are 21 unread.
        SendMessage(
            realm,
            {.sender = seller.Account(), .receiver = buyer.Account(), .kind = MessageKind::system});
    });
    EXPECT_EQ(buyer.Mail(MailOperation::List).unreadTotal, 21);
    // Opening the conversation marks its letters as read, which makes room again.
    buyer.Mail(MailOperation::Open, seller.Id());
    EXPECT_TRUE(write());
}

TEST_F(BoardAndMailTest, AnAcceptedOfferSwapsItemAndMoney) {
    const std::string offer = Offer("bac:101");
    // The money is taken with the bid, not with the acceptance: 1000 - 101 = 899.
    EXPECT_EQ(buyer.Silver(), 899);
    const ZarnPmState inbox = seller.Mail(MailOperation::List);
    EXPECT_EQ(inbox.unreadTotal, 1);
    EXPECT_EQ(inbox.threads.at(0).openOffers, 1);
    EXPECT_EQ(seller.Mail(MailOperation::Open, buyer.Id()).offers.at(0).fee, 4);

    EXPECT_FALSE(buyer.Mail(MailOperation::Accept, offer).ok) << "one's own offer";
    const ZarnPmState accepted = seller.Mail(MailOperation::Accept, offer);
    EXPECT_TRUE(accepted.ok) << accepted.message;
    // The seller pays the fee: 1000 + 101 - 4 = 1097.
    EXPECT_EQ(accepted.silver, 1097);
    EXPECT_TRUE(buyer.Has(sword));
    // An offer can be accepted only once, or the seller would be paid twice.
    EXPECT_FALSE(seller.Mail(MailOperation::Accept, offer).ok);
    const ZarnPmState open = buyer.Mail(MailOperation::Open, seller.Id());
    EXPECT_EQ(open.offers.at(0).status, "accepted");
}

TEST_F(BoardAndMailTest, WhateverElseEndsAnOfferReturnsTheMoneyOnce) {
    // Each entry has the status that the buyer should see and the way to get there. The one that
    // takes away the sword must be last, because no further bid on it could be made.
    const std::pair<std::string, std::function<void(const std::string&)>> ends[] = {
        {"rejected", [&](auto& id) { seller.Mail(MailOperation::Decline, id); }},
        {"cancelled", [&](auto& id) { buyer.Mail(MailOperation::Withdraw, id); }},
        {"expired",
         [&](auto&) {
             server.SkipSeconds(24 * 3600);
             // Runs the clean-up directly, so that the test need not wait for the server to do it.
             server.Do(ExpireOffers);
         }},
        {"cancelled", [&](auto&) { seller.ArrangeHero([&](Hero& hero) { hero.Remove(sword); }); }},
    };
    for (const auto& [status, end] : ends) {
        const std::string offer = Offer("bac:100");
        EXPECT_EQ(buyer.Silver(), 900);
        end(offer);
        EXPECT_EQ(buyer.Silver(), 1000) << status;
        EXPECT_EQ(buyer.Mail(MailOperation::Open, seller.Id()).offers.at(0).status, status);
        // An offer that has ended cannot be withdrawn, and trying it must not pay a second time:
        // the silver stays at 1000.
        EXPECT_FALSE(buyer.Mail(MailOperation::Withdraw, offer).ok);
        EXPECT_EQ(buyer.Silver(), 1000) << status;
    }
}

TEST_F(BoardAndMailTest, ABuyersOfferStandsAloneUntilItEnds) {
    const std::string offer = Offer("bac:100");
    const auto offerMore = [&] {
        return buyer.Mail(MailOperation::Offer, seller.Id(), std::to_string(sword), "bac:150").ok;
    };
    // The sword has been shown already, so the refusal comes from the open offer. A refused bid
    // holds no money, so 900 stays.
    EXPECT_FALSE(offerMore());
    EXPECT_EQ(buyer.Silver(), 900);
    buyer.Mail(MailOperation::Withdraw, offer);
    EXPECT_TRUE(offerMore());
}

TEST_F(BoardAndMailTest, ASaleIsToldBeforeWhatItEnds) {
    const std::string offer = Offer("bac:100");
    // A second item, because the buyer may have only one open offer for the same one.
    const std::string ring = std::to_string(seller.Give("ITEM_RING_BLUE"));
    seller.Mail(MailOperation::Have, buyer.Id(), ring);
    ASSERT_TRUE(buyer.Mail(MailOperation::Offer, seller.Id(), ring, "bac:50").ok);
    // Once a buyer could make two for one item.
    server.Do([](Realm& realm) {
        // Lets both offers point at the sword, so that selling it ends the other one.
        realm.db.Run("UPDATE offers SET item = (SELECT item FROM offers ORDER BY id LIMIT 1)");
    });
    const std::vector<ZarnPmMsg> letters = seller.Mail(MailOperation::Accept, offer).messages;
    // The next line looks at the last but one, so there must be two.
    ASSERT_GE(letters.size(), 2u);
    EXPECT_THAT(letters.end()[-2].text, testing::StartsWith("Đồng ý bán"));
    EXPECT_THAT(letters.back().text, testing::HasSubstr("tiền đã hoàn"));
    // Both bids held 150. The 50 of the ended one came back, and the 100 went to the seller.
    EXPECT_EQ(buyer.Silver(), 900);
}

TEST_F(BoardAndMailTest, AnAdSaysWhetherItsItemSuitsTheReader) {
    seller.Board(AdsOperation::Post, ad, "bac:50", "0:0");
    // The ad is posted only once, so the answer must come from the reader's route at the time of
    // reading and not from the ad.
    for (const auto& [route, suits] : {std::pair{"SECT_01_R1", true}, {"SECT_01_R2", false}}) {
        buyer.ArrangeHero([route](Hero& hero) { hero.routeId = route; });
        EXPECT_EQ(buyer.Board(AdsOperation::List, "", "", "0").posts.at(0).suits, suits) << route;
    }
}

TEST_F(BoardAndMailTest, AnOfferIsForThePileThatWasShown) {
    const std::string stone = "ITEM_TINH_THIET_1";
    std::int64_t pile = 0;
    seller.ArrangeHero([&](Hero& hero) {
        // Clears away stones that the seller may have already, so that the pile holds exactly
        // five.
        hero.UseUp(stone, hero.CountOf(stone));
        for (int stones = 0; stones < 5; ++stones) {
            // Stones of a kind go into one pile, so the id kept from the last round is that of the
            // whole pile.
            pile = hero.Put(hero.Make(stone)).id;
        }
    });
    const std::string id = std::to_string(pile);
    const auto offer = [&] { return buyer.Mail(MailOperation::Offer, seller.Id(), id, "bac:100"); };
    seller.Board(AdsOperation::Post, "ban:" + id, "bac:100", "0:0");
    EXPECT_EQ(buyer.Board(AdsOperation::List, "", "", "0").posts.at(0).statText, "×5");

    // A sixth stone joins the pile after the ad was posted. The offer still concerns the five
    // shown, so the sale leaves one behind.
    seller.ArrangeHero([&](Hero& hero) { hero.Put(hero.Make(stone)); });
    const ZarnPmState made = offer();
    ASSERT_TRUE(made.ok) << made.message;
    const std::string offerId = std::to_string(made.offers.at(0).id);
    EXPECT_TRUE(seller.Mail(MailOperation::Accept, offerId).ok);
    server.Do(
        [&](Realm& realm) { EXPECT_EQ(LoadHero(realm, seller.Account()).CountOf(stone), 1); });
    EXPECT_FALSE(offer().ok) << "the rest is less than the ad shows";
}

TEST_F(BoardAndMailTest, ABidOnAnAdThatHasExpiredSaysSo) {
    // In seconds, 1860 in all. The sword was shown only by the ad, never by a letter, so nothing
    // else allows the bid.
    constexpr double kAfterAnAdsLife = 31 * 60;
    seller.Board(AdsOperation::Post, ad, "bac:50", "0:0");
    server.SkipSeconds(kAfterAnAdsLife);
    EXPECT_EQ(
        buyer.Mail(MailOperation::Offer, seller.Id(), std::to_string(sword), "bac:50").message,
        "Tin rao này không còn nữa.");
}

TEST_F(BoardAndMailTest, TheMoneyReturnsWhenTheSellersAccountIsDeleted) {
    buyer.Arrange([](Town& town) { town.stock.gems += 100; });  // earned
    Offer("knb:100");
    server.Do([&](Realm& realm) { DeleteAccount(realm, seller.Account()); });
    // As much as the buyer had before the bid, with the 100 added above.
    EXPECT_EQ(buyer.Mail(MailOperation::List).knb, 600);
}

TEST_F(BoardAndMailTest, WhatIsSettledIsForgottenAfterAMonth) {
    constexpr double kMonth = 30 * 24 * 3600;
    const std::string offer = Offer("bac:60");
    seller.Mail(MailOperation::Decline, offer);
    ASSERT_TRUE(seller.Board(AdsOperation::Post, ad, "bac:50", "2:0").ok);
    // Letters, offers and journal lines, counted in this order. The declined offer and the ad have
    // filled all three.
    const auto rows = [this] {
        std::vector<int> counts;
        server.Do([&](Realm& realm) {
            counts = {Count(realm.db.Rows("SELECT 1 FROM messages")),
                      Count(realm.db.Rows("SELECT 1 FROM offers")),
                      Count(realm.db.Rows("SELECT 1 FROM journal"))};
        });
        return counts;
    };
    // Stops a minute short of the month, when everything must still be there. The 120 seconds
    // further down carry it a minute past.
    server.SkipSeconds(kMonth - 60);
    Clock::Advance(30);
    EXPECT_THAT(rows(), testing::Each(testing::Gt(0)));
    server.SkipSeconds(120);
    // The server clears up in its own time, so the test asks again and again, for at least 2.5
    // seconds before it gives up. It ends early once all three counts are zero, and the check
    // after the loop reports what is left.
    for (int tries = 0; tries < 500 && rows() != std::vector{0, 0, 0}; ++tries) {
        Clock::Advance(30);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));  // the server looks at its jobs
    }
    EXPECT_THAT(rows(), testing::Each(0));
}

TEST_F(BoardAndMailTest, OnlyPresetPhrasesAreSent) {
    EXPECT_TRUE(buyer.Mail(MailOperation::Phrase, seller.Id(), "4").ok);
    EXPECT_TRUE(seller.Mail(MailOperation::Have, buyer.Id(), std::to_string(sword)).ok);
    // Four refusals follow: two numbers without a phrase, a letter to oneself, and an item that
    // the sender does not own.
    EXPECT_FALSE(buyer.Mail(MailOperation::Phrase, seller.Id(), "0").ok);
    EXPECT_FALSE(buyer.Mail(MailOperation::Phrase, seller.Id(), "99").ok);
    EXPECT_FALSE(buyer.Mail(MailOperation::Phrase, buyer.Id(), "1").ok);
    EXPECT_FALSE(buyer.Mail(MailOperation::Have, seller.Id(), std::to_string(sword)).ok);
    const ZarnPmState open = buyer.Mail(MailOperation::Open, seller.Id());
    // Just the two letters that were accepted, so the refused ones have left nothing behind. They
    // stand oldest first.
    ASSERT_EQ(open.messages.size(), 2u);
    EXPECT_TRUE(open.messages[0].mine);
    EXPECT_EQ(open.messages[1].item->id, sword);
}

TEST_F(BoardAndMailTest, FriendsAreMutual) {
    std::string message;
    // Sends one friends message and returns the answer with the operation and the message already
    // read, so the next number is how many friends are listed. Operation 1 asks for the list, 2
    // adds by name and 3 removes by id.
    const auto ask = [&](Trader& player, int operation, std::string_view name, std::int64_t id) {
        // Changes made by the other player are pushed with the same id. Those still waiting must
        // go first, or one could be taken for the answer.
        while (player.HasReceived(RequestsID::FRIENDS)) {
            player.Receive(RequestsID::FRIENDS);
        }
        Packet answer = player.Ask(RequestsID::FRIENDS, operation, name, id);
        answer.ReadInt();
        message = answer.ReadString();
        return answer;
    };
    // Spaces around the name and small letters make no difference.
    Packet added = ask(buyer, 2, " ba ", std::int64_t{0});
    EXPECT_EQ(added.ReadInt(), 1);
    EXPECT_EQ(added.ReadLong(), seller.Account());
    EXPECT_EQ(added.ReadString(), "Ba");
    EXPECT_EQ(added.ReadInt(), 1) << "online";
    EXPECT_EQ(ask(buyer, 2, "BA", std::int64_t{0}).ReadInt(), 1) << "already a friend";
    EXPECT_EQ(ask(seller, 1, "", std::int64_t{0}).ReadInt(), 1);
    // One side removes the other, and the next line finds the friendship gone from both lists.
    EXPECT_EQ(ask(seller, 3, "", buyer.Account()).ReadInt(), 0);
    EXPECT_EQ(ask(buyer, 1, "", std::int64_t{0}).ReadInt(), 0);
    // Accents that are typed must be right, while a name typed without any, as "tam" below, finds
    // the accented one.
    EXPECT_EQ(ask(seller, 2, "Bà", std::int64_t{0}).ReadInt(), 0) << "nobody's name";
    EXPECT_EQ(ask(buyer, 2, "ba", std::int64_t{0}).ReadInt(), 0) << "only the remover renews it";
    EXPECT_EQ(ask(seller, 2, "tam", std::int64_t{0}).ReadInt(), 1) << "typed without accents";
    // The buyer asks for himself and is refused, so the 1 is the friend he has already. The
    // message checked below belongs to this request.
    EXPECT_EQ(ask(buyer, 2, "tám", std::int64_t{0}).ReadInt(), 1);
    EXPECT_EQ(message, "Đây là tên của chính bạn.");
}

TEST_F(BoardAndMailTest, AFriendIsSeenToComeAndGo) {
    // Ask takes the answer out of the queue, so that the next packet received is a pushed list.
    seller.Ask(RequestsID::FRIENDS, FriendsOperation::Add, "Tám", std::int64_t{0});
    const auto nextListShowsHim = [this] {
        Packet told = seller.Receive(RequestsID::FRIENDS);
        told.ReadBytes(2 * sizeof(int));  // the operation, and no message
        // A friend who is away stays in the list; only the number after his name changes.
        EXPECT_EQ(told.ReadInt(), 1);
        told.ReadLong();
        told.ReadString();
        return told.ReadInt() == 1;
    };
    buyer.GoAway();
    EXPECT_FALSE(nextListShowsHim());
    // The same account over a new connection, since the buyer's own has been left.
    Testing::TestClient returned(server.Port());
    returned.SignIn(buyer.Tables().password);
    EXPECT_TRUE(nextListShowsHim());
    // Logging out must be noticed too, while the connection is still there.
    returned.Send(RequestsID::LOGOUT, returned.Device());
    EXPECT_FALSE(nextListShowsHim());
}

TEST_F(BoardAndMailTest, ANameThatTheFieldCutsOffIsFoundWhenItIsTheOnlyOne) {
    server.Do([](Realm& realm) {
        const AccountId tuyet = CreateAccount(realm, "Nguyễn Thị Ánh Tuyết");
        // These 16 characters are taken as the beginning of a longer name, with or without
        // accents. The same text without its last letter finds nobody.
        EXPECT_THAT(FindAccountsByTypedName(realm, "Nguyễn Thị Ánh T"),
                    testing::ElementsAre(tuyet));
        EXPECT_THAT(FindAccountsByTypedName(realm, "nguyen thi anh "), testing::IsEmpty());
        EXPECT_THAT(FindAccountsByTypedName(realm, "nguyen thi anh t"),
                    testing::ElementsAre(tuyet));
        EXPECT_THAT(FindAccountsByTypedName(realm, "Nguyễn Thị"), testing::IsEmpty())
            << "too short";
        // Now two names begin like this, and nobody is found rather than the wrong one.
        CreateAccount(realm, "Nguyễn Thị Ánh Trăng");
        EXPECT_THAT(FindAccountsByTypedName(realm, "Nguyễn Thị Ánh T"), testing::IsEmpty());
    });
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
