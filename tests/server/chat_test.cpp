/*
 * Tests the clan chat through the requests a client sends: writing, reading after a cursor and
 * reporting. Two players share a clan and a third stands outside, and the tests compare what each
 * is answered. The channel follows from the sender's own clan, whatever id he names.
 */
#include <gtest/gtest.h>

#include "data/clan.hpp"
#include "data/player_text.hpp"
#include "server/accounts/account.hpp"
#include "tests/support/server/clansman.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum RequestsID;
using Testing::TownPlayer;

class Chat : public testing::Test {
protected:
    int Say(TownPlayer& speaker, std::string_view text,
            Data::ChatType type = Data::ChatType::clan) {
        return speaker.Status(SENDCHAT, Data::EncodeString(text), type, clan);
    }

    static std::vector<Data::CharMessage> Poll(TownPlayer& reader, std::int64_t after = 0) {
        Packet answer = reader.Ask(GETCHATS, Data::ChatType::clan, after);
        return ReadRecord<std::vector<Data::CharMessage>>(answer);
    }

    Testing::TestServer server;
    TownPlayer first{server};
    TownPlayer second{server};
    TownPlayer outsider{server};
    // Declared last, because its initializer needs the accounts of the players above.
    std::int64_t clan = Testing::ArrangeClan(server, Testing::ClanForm("Rồng"),
                                             {first.Account(), second.Account()});
};

TEST_F(Chat, MembersReadWhatWasTypedAfterTheirCursor) {
    // Each doubled quote is read back as one, so four become two; the tag stays as typed.
    EXPECT_EQ(Say(first, "Chào <size=900> it''s ''''ok''''"), 1);
    const Data::CharMessage greeting = Poll(second).at(0);
    EXPECT_EQ(Data::DecodeString(greeting.message), "Chào <size=900> it's ''ok''");
    EXPECT_EQ(greeting.accountID, first.Account());
    EXPECT_TRUE(Poll(second, greeting.id).empty());

    for (int number = 1; number <= 31; ++number) {
        Say(second, std::to_string(number));
    }
    const std::vector<Data::CharMessage> archive = Poll(first);
    // 32 messages were sent and 30 are returned, so the greeting and "1" are gone.
    ASSERT_EQ(archive.size(), 30U);
    EXPECT_EQ(Data::DecodeString(archive.front().message), "2");
}

TEST_F(Chat, NamingAClanOpensNoChannel) {
    Say(first, "bí mật");
    EXPECT_EQ(Say(outsider, "xin chào"), 3);
    Testing::ArrangeClan(server, Testing::ClanForm("Hổ Vằn"), {outsider.Account()});
    EXPECT_TRUE(Poll(outsider).empty());
    // He still names the first clan, but his words go to his own, as the count at the end shows.
    EXPECT_EQ(Say(outsider, "xin chào"), 1);
    EXPECT_EQ(Say(first, "xin chào", Data::ChatType::global), 3);
    EXPECT_EQ(Say(first, " \n "), 0);
    server.Do([&](Realm& realm) { SetBanned(realm, first.Account(), true); });
    EXPECT_EQ(Say(first, "xin chào"), 2);
    EXPECT_EQ(Poll(second).size(), 1U);
}

TEST_F(Chat, ReportsAreLimitedADayAndToTheOwnChannel) {
    for (int count = 0; count < 6; ++count) {
        Say(first, "ồn ào");
    }
    const std::vector<Data::CharMessage> messages = Poll(second);
    EXPECT_EQ(outsider.Status(REPORTCHAT, messages[0].id), 0);
    for (int index = 0; index < 6; ++index) {
        // Five reports a day are taken and the sixth is refused until a day has passed.
        EXPECT_EQ(second.Status(REPORTCHAT, messages[index].id), index < 5 ? 1 : 2);
    }
    server.SkipSeconds(24 * 3600);
    EXPECT_EQ(second.Status(REPORTCHAT, messages[5].id), 1);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
