// The real server is killed in the middle of a fight on a floor of the tower.
#include <gtest/gtest.h>

#include "data/hero_state.hpp"
#include "net/wire/rooms/requests.hpp"
#include "tests/support/server/distant_player.hpp"
#include "tests/support/server/server_process.hpp"
#include "tests/support/server/test_client.hpp"
#include "tests/support/server/tower_attack.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::TestClient;

/// Fights until that much silver has been shown as found, and gives how much it is.
int FindSilver(TestClient& client, int wanted) {
    int silver = 0;
    // Each pass takes one snapshot and answers it with one input, so the server sets the pace. The
    // result can exceed what was wanted: finds of 3 and then 4 give 7 for a wanted 5.
    for (int seq = 1; silver < wanted; ++seq) {
        Packet snapshot = client.Receive(RequestsID::ROOM_SNAP);
        const RoomOwnState own = ReadOwnState(snapshot);
        Testing::SkipToTails(snapshot);
        EXPECT_EQ(snapshot.ReadByte(), MpCodes::TAIL_OWN_STATUS);
        // The packet is read from front to back, so the status has to be read although its value
        // is dropped. Otherwise the next byte would not be the tower's tag.
        ReadLayout<RoomOwnStatus>(snapshot);
        EXPECT_EQ(snapshot.ReadByte(), TowerCodes::TAIL);
        const TowerTail floor = ReadTowerTail(snapshot);
        for (const TowerLoot& loot : floor.loot) {
            silver += loot.type == TowerCodes::SILVER ? loot.amount : 0;
        }
        const ZarnMpCore::Input input = Testing::AttackNearest(floor, own.mover.Place());
        Packet message(RequestsID::ROOM_INPUT);
        WriteLayout(message,
                    RoomInput{.seq = seq, .dx = input.dx, .dz = input.dz, .btn = input.btn});
        client.SendMessage(std::move(message));
    }
    return silver;
}

TEST(TowerKill, LosesNothingThatThePlayerHasSeen) {
    Testing::ServerProcess process({"--clock-rate", "10"});
    TestClient client(process.Port());
    const Data::InitializationData account = client.SignUp();
    client.Send(RequestsID::SECTCHOOSE, "SECT_01");
    client.Receive(RequestsID::STATE);
    int silver = 0;
    for (int kill = 0; kill < 3; ++kill) {
        // The kill ends the links of the round before, so each round signs in anew with the same
        // device and password.
        TestClient fighter(process.Port(), client.Device());
        ASSERT_TRUE(fighter.SignIn(account.password));
        fighter.Send(RequestsID::ROOM_JOIN, "world", "",
                     fmt::format("ttt1_{}@ttt", account.accountID), "|||", "", 0);
        silver += FindSilver(fighter, 5);
        process.Kill();
        process.Start();

        TestClient later(process.Port(), client.Device());
        ASSERT_TRUE(later.SignIn(account.password));
        Packet state = later.Ask(RequestsID::STATE);
        // The sum grows over the rounds, to at least 15 after the third. The stored silver may be
        // higher, because the fight can go on between the last snapshot read and the kill.
        EXPECT_GE(ReadRecord<ZarnState>(state).silver, silver);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
