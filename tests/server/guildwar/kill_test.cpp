// The real server is killed around the settlement of an attack.
#include <gtest/gtest.h>

#include "core/files.hpp"
#include "data/battle_report.hpp"
#include "data/guild_war_state.hpp"
#include "tests/support/server/server_process.hpp"
#include "tests/support/server/test_client.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum RequestsID;
using Testing::TestClient;

// The answer has an int in front of the record. It is read and dropped, or the record would be
// read from the wrong place.
ZarnGwarState Ask(TestClient& client, GuildWarOperation operation, const std::string& argument) {
    Packet answer = client.Ask(GUILDWAR, operation, argument);
    answer.ReadInt();
    return ReadRecord<ZarnGwarState>(answer);
}

// The rule to keep, wherever the kill falls, is that the orders that are gone equal the hits in
// the log.
TEST(GuildWarKills, SpendNoOrderWithoutItsMerit) {
    Testing::ServerProcess process(
        {"--seed", "midgame", "--seed", "sect", "--seed", "guildcombat", "--seed", "signed_in"});
    const std::string token =
        Files::ReadText(process.DatabaseFile().string() + ".player.token").value();
    // At first the kill follows the last message at once, and the hit may or may not have been
    // stored. The second time the result has arrived, and the hit has to be there. Both rounds
    // belong to the same war, so hits add up.
    for (const bool waitsForResult : {false, true}) {
        TestClient player(process.Port());
        const auto signedIn = player.SignIn(token);
        ASSERT_TRUE(signedIn);
        const ZarnGwarState war = Ask(player, GuildWarOperation::State, "");
        const std::string target = std::to_string(war.enemies.at(0).id);
        ASSERT_TRUE(Ask(player, GuildWarOperation::Attack, target).ok);
        Packet base = player.Receive(BATTLEFIND);
        // The fields have to be read in their order. Most are dropped, but they stand before the
        // string that BATTLESTART must send back.
        base.ReadLong();
        const auto opponent = ReadRecord<Data::OpponentData>(base);
        base.ReadInt();
        base.ReadInt();
        player.Ask(BATTLESTART, Data::OpponentData{.id = opponent.id}, Data::BattleType::normal,
                   base.ReadString());
        // The end is sent twice, and the repetition must not spend an order that has no hit to
        // show for it.
        for (int repetition = 0; repetition < 2; ++repetition) {
            player.Send(BATTLEEND, true, 1, 1);
        }
        if (waitsForResult) {
            player.Receive(GUILDWAR);
        }
        process.Kill();
        process.Start();

        TestClient again(process.Port());
        ASSERT_TRUE(again.SignIn(token));
        const ZarnGwarState after = Ask(again, GuildWarOperation::State, "");
        const auto hits = std::ranges::count(after.log, signedIn->accountID, &ZarnGwarHit::atk);
        // With two orders and one hit in the log, one order must be left, and with no hit both.
        EXPECT_EQ(after.ordersLeft, after.orders - hits);
        EXPECT_GE(hits, waitsForResult ? 1 : 0);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
