/*
 * Checks the rules by which players swap, lock, confirm and give goods, with test clients that
 * talk to a test server. A swap takes an invitation, its acceptance, the offers, a lock from both
 * sides, five seconds of waiting and a confirmation from both, in that order; Open and LockBoth
 * walk through the repeated parts. What one player does reaches the other as a pushed TRADE
 * packet, so a check reads either the answer to a request or such a push. Time is skipped on the
 * server, and EndStaleTrades is run by hand where a trade has to end by itself.
 */
#include <gmock/gmock.h>

#include "core/verbatim.hpp"
#include "data/premium_state.hpp"
#include "server/clan/clans.hpp"
#include "server/trade/steps.hpp"
#include "tests/support/server/clansman.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::TestServer;
using Testing::Trader;
using enum TradeOperation;

// Both traders start with 1,000 silver and equally many ingots. The sums below rest on that: a
// gift of 10 silver leaves 990 on one side and 1,010 on the other.
class TradeTest : public testing::Test {
protected:
    // A failed ASSERT leaves only this helper, not the test that called it, so the checks after a
    // failed Open still run and may fail merely as a consequence.
    void Open() {
        ASSERT_TRUE(anh.Trade(Invite, binh.Id()).ok);
        ASSERT_EQ(binh.Trade(State).status, "incoming");
        ASSERT_TRUE(binh.Trade(Accept).ok);
    }

    // The countdown begins with the second lock, which is why it is read from Bình's answer. A
    // confirmation within it is refused; skipping five seconds ends it, so callers may confirm at
    // once.
    void LockBoth() {
        anh.Trade(Lock, "1");
        EXPECT_GT(binh.Trade(Lock, "1").countdown, 4.0f);
        EXPECT_FALSE(binh.Trade(Confirm).ok) << "too early";
        server.SkipSeconds(5);
    }

    // Members are built in the order of their declaration: the server has to stand before the
    // traders who connect to it, and the traders before the items they are given.
    TestServer server;
    Trader anh{server, "Anh"};
    Trader binh{server, "Bình"};
    const std::int64_t sword = anh.Give("ITEM_DAO_BLUE");
    const std::int64_t ring = binh.Give("ITEM_RING_BLUE");
};

TEST_F(TradeTest, TwoPlayersLockConfirmAndSwap) {
    Open();
    binh.Arrange([](Town& town) { town.stock.gems += 10; });  // earned
    EXPECT_TRUE(anh.Trade(Offer, std::to_string(sword), "0", "100").ok);
    EXPECT_TRUE(binh.Trade(Offer, std::to_string(ring), "10", "0").ok);
    LockBoth();
    EXPECT_TRUE(anh.Trade(Confirm).ok);
    // One confirmation moves nothing yet: the sword still lies on Anh's side of the table until
    // Bình confirms too.
    EXPECT_EQ(binh.Trade(State).theirItems.at(0).id, sword);
    const ZarnTradeState done = binh.Trade(Confirm);
    EXPECT_TRUE(done.ok) << done.message;
    EXPECT_EQ(done.status, "");
    // The receiver bears the fee. Of 100 silver 97 arrive, so Bình has 1,000 + 100 - 3 = 1,097,
    // while Anh has paid exactly 100 and keeps 900.
    EXPECT_EQ(done.walletBac, 1097);
    EXPECT_TRUE(anh.Has(ring) && binh.Has(sword));
    EXPECT_FALSE(anh.Has(sword) || binh.Has(ring));
    const ZarnTradeState after = anh.Trade(State);
    EXPECT_EQ(after.walletBac, 900);
    // Bình's ten extra ingots are gone again, which leaves him with the number both began with.
    // Anh got 10 less a fee of 1, hence 9 more than he.
    EXPECT_EQ(after.walletKnb, done.walletKnb + 9);
}

TEST_F(TradeTest, AnythingThatLeavesOrChangesUnlocksBoth) {
    Open();
    anh.Trade(Offer, std::to_string(sword), "0", "800");
    LockBoth();
    anh.Trade(Confirm);
    // The partner would get a worse sword than he agreed to.
    anh.ArrangeHero([&](Hero& hero) { hero.FindItem(sword)->plus = 1; });
    // The changed sword is taken off the table and both locks and Anh's confirmation fall with it,
    // so that nobody can confirm an offer other than the one he has seen.
    ZarnTradeState seen = binh.Trade(State);
    EXPECT_TRUE(seen.theirItems.empty());
    EXPECT_FALSE(seen.myLocked || seen.theirLocked || seen.theirConfirmed);

    LockBoth();
    // The request to buy ties up 500 of Anh's 1,000 silver. The 800 he has offered are no longer
    // covered, so the sum drops to 0 and the locks open again.
    anh.Market(MarketOperation::Request, "ITEM_DAO_T1", "bac", "500");
    seen = binh.Trade(State);
    EXPECT_EQ(seen.theirBac, 0);
    EXPECT_FALSE(seen.myLocked);
}

TEST_F(TradeTest, TheFeeLeavesSomethingOfASingleIngot) {
    Open();
    binh.Arrange([](Town& town) { town.stock.gems += 1; });  // earned
    const std::int64_t before = anh.Trade(State).walletKnb;
    EXPECT_TRUE(binh.Trade(Offer, "", "1", "0").ok);
    LockBoth();
    anh.Trade(Confirm);
    binh.Trade(Confirm);
    // Ten ingots cost a fee of one, but a single ingot arrives whole; otherwise the fee would eat
    // the entire payment.
    EXPECT_EQ(anh.Trade(State).walletKnb, before + 1);
}

TEST_F(TradeTest, BadOffersAreRefused) {
    EXPECT_FALSE(anh.Trade(Invite, anh.Id()).ok) << "oneself";
    EXPECT_FALSE(anh.Trade(Invite, "894").ok) << "nobody";
    EXPECT_FALSE(anh.Trade(Offer, "", "0", "1").ok) << "no trade yet";
    Open();
    const std::string own = std::to_string(sword);
    const std::string worn = std::to_string(Testing::ItemIn(anh.State(), "ITEM_DAO_STARTER").id);
    // In turn: the partner's item, a worn one, the same item twice, one silver more than the 1,000
    // he has, a negative sum, a sum that is no number, and seven items.
    const struct {
        std::string items, knb, bac;
    } cases[] = {{std::to_string(ring), "0", "0"},
                 {worn, "0", "0"},
                 {own + "," + own, "0", "0"},
                 {own, "0", "1001"},
                 {own, "-1", "0"},
                 {own, "0", "x"},
                 {"1,2,3,4,5,6,7", "0", "0"}};
    for (const auto& [items, knb, bac] : cases) {
        EXPECT_FALSE(anh.Trade(Offer, items, knb, bac).ok) << items << " " << knb << " " << bac;
    }
    // Some refused offers name the sword correctly and fail only by their sums. A refusal must
    // therefore leave the table as it was, not put down the valid half.
    EXPECT_TRUE(anh.Trade(State).myItems.empty());
}

TEST_F(TradeTest, EndsWhenAPartnerLeavesAndAnInvitationLapses) {
    Open();
    // Runs the sweep for stale trades and then reads Anh's pushes until one carries a result,
    // passing over those that only show a changed state. The leading int of each push has to be
    // read before the record.
    const auto reason = [this] {
        server.Do(EndStaleTrades);
        ZarnTradeState told;
        while (!told.hasResult) {
            Packet pushed = anh.Receive(RequestsID::TRADE);
            pushed.ReadInt();
            told = ReadRecord<ZarnTradeState>(pushed);
        }
        return told.message;
    };
    anh.Trade(State);
    binh.GoAway();
    EXPECT_THAT(reason(), testing::StartsWith(Verbatim("Bình") + " đã rời đi"));
    EXPECT_EQ(anh.Trade(State).status, "");

    Trader chi(server, "Chi");
    EXPECT_TRUE(anh.Trade(Invite, chi.Id()).ok);
    // Anh's own unanswered invitation to Chi is enough to make him busy for others.
    EXPECT_FALSE(Trader(server, "Du").Trade(Invite, anh.Id()).ok) << "is busy";
    anh.Trade(State);
    server.SkipSeconds(61);
    EXPECT_THAT(reason(), testing::HasSubstr(Verbatim("Chi") + " đã hết hạn"));
    // The lapse holds back only Anh, who had invited; Chi may turn to him at once.
    EXPECT_TRUE(chi.Trade(Invite, anh.Id()).ok);
}

TEST_F(TradeTest, WhoeverInvitedInVainWaitsWhileTheOtherMayInviteHim) {
    // The order matters. A first withdrawal costs only ten seconds, as the next test shows, so the
    // withdrawn case has to follow another invitation made in vain to meet the long wait.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"declined", [&] { binh.Trade(Cancel); }},
        {"withdrawn", [&] { anh.Trade(Cancel); }},
        {"lapsed",
         [&] {
             server.SkipSeconds(61);
             server.Do(EndStaleTrades);
         }},
    };
    for (const auto& [how, end] : ends) {
        EXPECT_TRUE(anh.Trade(Invite, binh.Id()).ok) << how;
        end();
        // The wait of 300 seconds counts from the end of the invitation, not from its sending: in
        // the lapsed case 61 + 290 = 351 seconds have gone by since it was sent, and it is still
        // refused.
        server.SkipSeconds(290);
        EXPECT_FALSE(anh.Trade(Invite, binh.Id()).ok) << how;
        server.SkipSeconds(10);
    }
    EXPECT_TRUE(anh.Trade(Invite, binh.Id()).ok);
    binh.Trade(Cancel);
    // Bình declined, so the wait is Anh's alone. Once the two have had an open trade, even one
    // that was cancelled, Anh's wait is over as well.
    EXPECT_TRUE(binh.Trade(Invite, anh.Id()).ok);
    EXPECT_TRUE(anh.Trade(Accept).ok);
    EXPECT_TRUE(binh.Trade(Cancel).ok);
    EXPECT_TRUE(anh.Trade(Invite, binh.Id()).ok) << "they have traded since";
}

TEST_F(TradeTest, AnInvitationTakenBackByMistakeCostsOnlyAMoment) {
    EXPECT_TRUE(anh.Trade(Invite, binh.Id()).ok);
    anh.Trade(Cancel);
    EXPECT_FALSE(anh.Trade(Invite, binh.Id()).ok);
    server.SkipSeconds(10);
    EXPECT_TRUE(anh.Trade(Invite, binh.Id()).ok);
    anh.Trade(Cancel);
    server.SkipSeconds(290);
    EXPECT_FALSE(anh.Trade(Invite, binh.Id()).ok) << "not twice in a row";
}

TEST_F(TradeTest, AnOwnInvitationReplacesAnUnansweredOneAndAnswersThatOfItsGuest) {
    Trader chi(server, "Chi");
    EXPECT_TRUE(anh.Trade(Invite, binh.Id()).ok);
    // By inviting Chi, Bình drops the invitation he had from Anh. When Chi then invites Bình, the
    // two invitations meet and the trade opens without an Accept.
    EXPECT_EQ(binh.Trade(Invite, chi.Id()).status, "invited");
    EXPECT_EQ(anh.Trade(State).status, "");
    EXPECT_EQ(chi.Trade(Invite, binh.Id()).status, "open");
    EXPECT_FALSE(chi.Trade(Invite, anh.Id()).ok) << "an open trade stays";
}

TEST_F(TradeTest, AStepThatChangesNothingIsNotShownToThePartner) {
    Open();
    // The first State request clears pushes left from earlier steps; without it the push of the
    // first lock would make the repeated lock look as if it were shown. The 5,000 silver exceed
    // what Anh has, so his offer is refused and changes nothing.
    const auto isShown = [&](TradeOperation operation, std::string_view a) {
        binh.Trade(State);
        anh.Trade(operation, a, "0", "5000");
        binh.State();  // whatever was pushed has come before this
        return binh.HasReceived(RequestsID::TRADE);
    };
    EXPECT_FALSE(isShown(Confirm, ""));
    EXPECT_FALSE(isShown(Offer, ""));
    EXPECT_FALSE(isShown(Lock, "0"));
    EXPECT_TRUE(isShown(Lock, "1"));
    EXPECT_FALSE(isShown(Lock, "1"));
}

TEST_F(TradeTest, WhoeverHadLockedHearsThatItIsOver) {
    Open();
    const auto told = [&] {
        Packet pushed = binh.Receive(RequestsID::TRADE);
        pushed.ReadInt();
        return ReadRecord<ZarnTradeState>(pushed).message;
    };
    binh.Trade(Lock, "1");
    // A changed offer opens Bình's lock and tells him so. The second change finds no lock, so its
    // push carries no message.
    anh.Trade(Offer, "", "0", "100");
    EXPECT_EQ(told(), "Khoá đã mở: hãy xem lại đồ và tiền.");
    anh.Trade(Offer, "", "0", "200");
    EXPECT_EQ(told(), "") << "there was no lock any more";
}

TEST_F(TradeTest, GivenIngotsPayTheGameFirstAndNeverReachAnotherPlayer) {
    Testing::ArrangeClan(server, Testing::ClanForm("Lam Sơn"), {anh.Account(), binh.Account()});
    server.SkipSeconds(72 * 3600);
    // These ingots come from a code and a monthly card, not from play, and must not count as
    // tradable. Only the 20 added below do.
    binh.Ask(RequestsID::REDEEM, 1, "ZARN-CHAO-BANM-OI26", "");
    binh.Ask(RequestsID::BAOCAC, PremiumOperation::Buy, "KNB_MONTH", "");
    binh.Ask(RequestsID::BAOCAC, PremiumOperation::ClaimMonth, "", "");
    binh.Arrange([](Town& town) { town.stock.gems += 20; });  // earned

    const std::string item = std::to_string(sword);
    anh.Mail(MailOperation::Have, binh.Id(), item);
    const std::string listing = std::to_string(
        anh.Market(MarketOperation::List, std::to_string(anh.Give("ITEM_RING_BLUE")), "knb", "21")
            .mine.at(0)
            .id);
    Open();
    // Five ways to hand 21 ingots to somebody else: trade, gift, mail, a purchase from a player
    // and a request to buy. Each has to name the same limit of 20.
    const auto refusals = [&] {
        return std::vector{
            binh.Trade(Offer, "", "21", "0").message,
            binh.Trade(Gift, anh.Id(), "", "21:0").message,
            binh.Mail(MailOperation::Offer, anh.Id(), item, "knb:21").message,
            binh.Market(MarketOperation::Buy, listing, "phukien").message,
            binh.Market(MarketOperation::Request, "ITEM_DAO_T1", "knb", "21").message};
    };
    EXPECT_THAT(refusals(), testing::Each(testing::HasSubstr("được 20 KNB")));
    // Spending 2 takes them from the given ingots first, so the limit stays at 20 instead of
    // falling to 18.
    server.Do([&](Realm& realm) {
        EXPECT_TRUE(Take(realm, binh.Account(), {Currency::knb, 2}, Cause::refresh));
    });
    EXPECT_THAT(refusals(), testing::Each(testing::HasSubstr("được 20 KNB")));
    EXPECT_TRUE(binh.Trade(Gift, anh.Id(), "", "20:0").ok);
    EXPECT_FALSE(binh.Trade(Gift, anh.Id(), "", "1:0").ok);
    EXPECT_TRUE(anh.Trade(Gift, binh.Id(), "", "20:0").ok) << "they stay tradable";
}

TEST_F(TradeTest, GiftsAreForClanMatesOfThreeDays) {
    const std::string gift = std::to_string(sword);
    EXPECT_FALSE(anh.Trade(Gift, binh.Id(), gift, "0:10").ok) << "no clan";
    Testing::ArrangeClan(server, Testing::ClanForm("Lam Sơn"), {anh.Account(), binh.Account()});
    const ZarnTradeState denied = anh.Trade(Gift, binh.Id(), gift, "0:10");
    EXPECT_FALSE(denied.ok);
    // The clan exists now, but membership has to last 72 hours; the refusal tells how many of them
    // have passed.
    EXPECT_THAT(denied.message, testing::HasSubstr("0/72"));

    server.SkipSeconds(72 * 3600);
    const ZarnTradeState sent = anh.Trade(Gift, binh.Id(), gift, "0:10");
    EXPECT_TRUE(sent.ok) << sent.message;
    EXPECT_EQ(sent.clanMates.at(0).name, "Bình");
    EXPECT_EQ(sent.walletBac, 990);
    Packet pushed = binh.Receive(RequestsID::TRADE);
    pushed.ReadInt();
    EXPECT_THAT(ReadRecord<ZarnTradeState>(pushed).gift,
                testing::StartsWith(Verbatim("Anh") + " tặng bạn"));
    EXPECT_TRUE(binh.Has(sword));
    EXPECT_EQ(binh.Silver(), 1010) << "free of the fee";
    EXPECT_FALSE(anh.Trade(Gift, binh.Id(), "", "0:0").ok) << "nothing";
    EXPECT_EQ(binh.Mail(MailOperation::List).unreadTotal, 0) << "he has seen it come";

    binh.GoAway();
    // Bình is offline this time, so the gift waits for him as an unread letter. While he was
    // connected the push counted as seen and left nothing unread.
    EXPECT_TRUE(anh.Trade(Gift, binh.Id(), "", "0:10").ok);
    Testing::TestClient returned(server.Port());
    returned.SignIn(binh.Tables().password);
    Packet notice = returned.Receive(RequestsID::PM);
    notice.ReadInt();
    EXPECT_THAT(ReadRecord<ZarnPmState>(notice).notify, testing::StartsWith("1 thư chưa đọc"));
    Packet answer = returned.Ask(RequestsID::PM, MailOperation::List, "", "", "");
    answer.ReadInt();
    const auto inbox = ReadRecord<ZarnPmState>(answer);
    EXPECT_EQ(inbox.unreadTotal, 1);
    EXPECT_EQ(inbox.threads.at(0).last, "Đã tặng 10 Bạc.");
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
