// How people come into wars.
#include <gtest/gtest.h>

#include "net/wire/rooms/joined.hpp"
#include "net/wire/rooms/party.hpp"
#include "net/wire/war/map.hpp"
#include "net/wire/war/queue.hpp"
#include "server/war/teams.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum RequestsID;
using Testing::HeroPlayer;
using Testing::TestClient;

TEST(WarTeams, ClanMatesFightTogetherAgainstEquals) {
    constexpr int kClan = 7;
    const std::vector<RoomTeams> wars = DrawSides({{.account = 1, .strength = 9},
                                                   {.account = 2, .clan = kClan, .strength = 5},
                                                   {.account = 3, .clan = kClan, .strength = 5},
                                                   {.account = 4, .strength = 2}},
                                                  10);
    ASSERT_EQ(wars.size(), 1U);
    const RoomTeams& teams = wars.front();
    EXPECT_EQ(teams.at(2), teams.at(3));
    EXPECT_EQ(teams.at(1), teams.at(4));
    EXPECT_NE(teams.at(1), teams.at(2));
}

TEST(WarTeams, TooManyForOneWarFightSeveral) {
    std::vector<Registered> players;
    for (int account = 1; account <= 25; ++account) {
        players.push_back({.account = account, .clan = account <= 14 ? 1 : 0, .strength = 1});
    }
    const std::vector<RoomTeams> wars = DrawSides(players, 10);
    ASSERT_EQ(wars.size(), 2U);
    std::size_t all = 0;
    for (const RoomTeams& teams : wars) {
        all += teams.size();
        for (const int team : {0, 1}) {
            EXPECT_LE(std::ranges::count(teams, team, &RoomTeams::value_type::second), 10);
        }
    }
    EXPECT_EQ(all, 25U);
}

class WarQueueTest : public testing::Test {
protected:
    static WarQueueStatus Ask(TestClient& client, WarQueueRequest::Operation operation) {
        client.Send(PARTY, operation);
        Packet packet = Next(client, PartyAnswer::WAR);
        return ReadLayout<WarQueueStatus>(packet);
    }
    static Packet Next(TestClient& client, PartyAnswer::Operation operation) {
        while (true) {
            Packet packet = client.Receive(PARTY);
            if (packet.ReadInt() == operation) {
                return packet;
            }
        }
    }
    static RoomJoined Join(TestClient& client, std::string_view key) {
        client.Send(ROOM_JOIN, "world", "", key, "|||", "", 0);
        Packet answer = client.Receive(ROOM_JOINED);
        return ReadLayout<RoomJoined>(answer);
    }

    Testing::TestServer server;
    HeroPlayer first{server};
    HeroPlayer second{server};
};

TEST_F(WarQueueTest, ThoseWhoRegisterInTimeMeetInOneWar) {
    constexpr int kTimeEnough = 60;  // seconds
    const auto status = [this] { return Ask(first, WarQueueRequest::STATUS); };
    EXPECT_EQ(status().slots, "12:00,20:00");
    while (status().queue.window != BfQueueStatus::REGISTERING ||
           status().queue.secs < kTimeEnough) {
        if (status().queue.window != BfQueueStatus::REGISTERING) {
            EXPECT_FALSE(Ask(first, WarQueueRequest::REGISTER).queue.registered);
        }
        server.SkipSeconds(status().queue.secs + 1);
    }
    EXPECT_TRUE(Ask(first, WarQueueRequest::REGISTER).queue.registered);
    EXPECT_EQ(Ask(second, WarQueueRequest::REGISTER).queue.count, 2);

    server.SkipSeconds(status().queue.secs + 1);
    const std::string key = Next(first, PartyAnswer::MATCH_FOUND).ReadString();
    EXPECT_EQ(Next(second, PartyAnswer::MATCH_FOUND).ReadString(), key);
    const RoomJoined one = Join(first, key);
    const RoomJoined two = Join(second, key);
    EXPECT_EQ(one.room, two.room);
    EXPECT_NE(one.team, two.team);
}

TEST_F(WarQueueTest, PractiseIsAlwaysOfferedAndWaitsForWhoeverLeaves) {
    EXPECT_TRUE(Ask(first, WarQueueRequest::STATUS).queue.practice);
    first.Send(PARTY, WarQueueRequest::PRACTICE);
    const std::string key = Next(first, PartyAnswer::MATCH_FOUND).ReadString();
    EXPECT_TRUE(key.ends_with("@kv")) << key;
    const RoomJoined before = Join(first, key);
    EXPECT_GT(before.room, 0);
    first.Receive(ROOM_SNAP);

    first.Send(ROOM_LEAVE);
    EXPECT_EQ(Ask(first, WarQueueRequest::STATUS).queue.rejoinKey, key);
    const RoomJoined after = Join(first, key);
    EXPECT_EQ(after.ent, before.ent);
    EXPECT_TRUE(after.resumed);
    EXPECT_LT(Join(second, key).room, 1) << "it is somebody else's";
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
