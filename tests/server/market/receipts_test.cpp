// Whatever comes to a player whose bag is full.
#include "server/hero/receipts.hpp"

#include <gmock/gmock.h>

#include "data/forge_state.hpp"
#include "data/premium_state.hpp"
#include "tests/support/server/clansman.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using testing::HasSubstr;
using Testing::Trader;

// Compared as a part of the text, since letters and messages may say more around it.
constexpr const char* kSwordWaits = "Túi đầy, còn chờ chỗ: Đao Lam Ngọc.";

class FullBagTest : public testing::Test {
protected:
    FullBagTest() {
        Testing::ArrangeClan(server, Testing::ClanForm("Lam Sơn"),
                             {giver.Account(), taker.Account()});
        server.SkipSeconds(72 * 3600);
        // The taker's bag is full before any test body starts, so whatever he receives has to
        // wait.
        taker.ArrangeHero([](Hero& hero) {
            while (!hero.IsBagFull()) {
                hero.Give("ITEM_HELM_T1");
            }
        });
    }

    // Each call makes a new sword for the giver, so no two ways of passing one on share an item.
    std::string Sword() { return std::to_string(giver.Give("ITEM_DAO_BLUE")); }
    std::string LastLetter() { return taker.Mail(MailOperation::List).threads.at(0).last; }

    Testing::TestServer server;
    Trader giver{server, "Ba"};
    Trader taker{server, "Tám"};
};

TEST_F(FullBagTest, WhatPlayersPassOnIsSaidToWait) {
    EXPECT_TRUE(giver.Trade(TradeOperation::Gift, taker.Id(), Sword(), "0:0").ok);
    EXPECT_THAT(LastLetter(), HasSubstr(kSwordWaits));

    giver.Trade(TradeOperation::Invite, taker.Id());
    taker.Trade(TradeOperation::Accept);
    giver.Trade(TradeOperation::Offer, Sword(), "0", "0");
    giver.Trade(TradeOperation::Lock, "1");
    taker.Trade(TradeOperation::Lock, "1");
    server.SkipSeconds(5);
    // The giver confirms first and receives no item, so he must not be told about a full bag. The
    // taker's confirmation completes the trade and brings him the notice.
    EXPECT_THAT(giver.Trade(TradeOperation::Confirm).message, Not(HasSubstr("Túi đầy")));
    EXPECT_THAT(taker.Trade(TradeOperation::Confirm).message, HasSubstr(kSwordWaits));

    taker.Market(MarketOperation::Request, "ITEM_DAO_BLUE", "bac", "10");
    const auto wanted = giver.Market(MarketOperation::View, "vukhi").requests.at(0).id;
    EXPECT_TRUE(giver.Market(MarketOperation::Fill, std::to_string(wanted), Sword()).ok);
    EXPECT_THAT(LastLetter(), HasSubstr(kSwordWaits));

    const std::string offered = Sword();
    // The giver names the sword to the taker first, and the taker then bids for that very item.
    // The id of the bid comes from the taker's answer.
    giver.Mail(MailOperation::Have, taker.Id(), offered);
    const ZarnPmState made = taker.Mail(MailOperation::Offer, giver.Id(), offered, "bac:10");
    ASSERT_TRUE(made.ok) << made.message;
    giver.Mail(MailOperation::Accept, std::to_string(made.offers.at(0).id));
    EXPECT_THAT(LastLetter(), HasSubstr(kSwordWaits));
    // One sword each from the gift, the trade, the request and the offer: four wait, and none has
    // pushed out another.
    EXPECT_EQ(taker.State().bagPending, 4);
}

TEST_F(FullBagTest, SoIsWhatTheGameGivesOnceForEachKind) {
    Packet redeemed = taker.Ask(RequestsID::REDEEM, 1, "ZARN-CHAO-BANM-OI26", "");
    redeemed.ReadInt();
    // Four pieces of one kind are named once with their number, not in four separate notices.
    EXPECT_THAT(ReadRecord<ZarnRedeemState>(redeemed).message,
                HasSubstr("Tinh Thiết 1 ×4. Túi đầy, còn chờ chỗ: Tinh Thiết 1 ×4."));

    taker.ArrangeHero([](Hero& hero) {
        for (int freed = 0; freed < 2; ++freed) {  // the first is for what waits already
            hero.Remove(hero.FindByKey("ITEM_HELM_T1")->id);
        }
        // The stones take the second freed place, so the bag is full again when the forge delivers
        // its result.
        hero.FindItem(hero.Give("ITEM_TINH_THIET_2").id)->stack = 200;
    });
    Packet forged = taker.Ask(RequestsID::FORGE, ForgeOperation::Merge, std::int64_t{20}, "", 2);
    forged.ReadInt();
    EXPECT_THAT(ReadRecord<ZarnForgeState>(forged).message,
                HasSubstr("Túi đầy, còn chờ chỗ: Tinh Thiết 3"));
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
