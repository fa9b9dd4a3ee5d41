/*
 * Checks the bytes that requests put on the wire. The client connects to a raw server, and after
 * each call the bytes that arrive are compared with a frame built from the expected id and fields.
 * All frames share one stream, so they must be read in the order of the calls.
 */
#include "session/requests.hpp"

#include "launch/device.hpp"
#include "net/tidewire.hpp"
#include "net/wire/framing.hpp"
#include "net/wire/message.hpp"
#include "session/slice_client.hpp"
#include "tests/support/net/network.hpp"
#include "tests/support/net/raw_server.hpp"
#include "tests/support/session/session_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Long = std::int64_t;
using Hub = ZARN_SliceClient;

/// The requests whose fields are more than their arguments in order.
TEST_F(SessionTest, RequestsCarryTheirFieldsInWireOrder) {
    RawServer raw;
    LaunchAgainst(raw.Port());
    Keepwright::Tidewire::Connect();
    raw.Accept();
    // Reads exactly as many bytes as the expected frame has. After a mismatch the next read could
    // start inside a frame, which is why the callers use ASSERT.
    const auto sent = [&](int id, const auto&... fields) {
        const Bytes frame =
            Orvessa::Tidewire::FrameOfMessage(MakeMessage(RequestsID{id}, fields...));
        return raw.Read(frame.size()) == frame;
    };

    Requests::Build(Data::BuildingID::wall, 3, 4, Requests::Layout::War, 9);
    ASSERT_TRUE(sent(3, ZARN_Device::Id(), "wall", 3, 4, 2, Long{9}));
    const Bytes opponent = Data::Compress(Data::Serialize(Data::OpponentData{.id = 5}));
    Requests::BattleStart(opponent, Data::BattleType::normal, "m1");
    ASSERT_TRUE(sent(12, Data::OpponentData{.id = 5}, 1, "m1", 2));
    Requests::BattleStart(opponent, Data::BattleType::war, "m1");
    // In a war the third argument, "m1", is sent as an empty string.
    ASSERT_TRUE(sent(12, Data::OpponentData{.id = 5}, 2, "", 2));
    Requests::OpenClan(7);
    ASSERT_TRUE(sent(15, Long{0}, Long{7}));
    Requests::CreateClan({.name = "An",
                          .minTrophies = 1,
                          .minTownHallLevel = 2,
                          .pattern = 3,
                          .background = 4,
                          .patternColor = "p",
                          .backgroundColor = "b",
                          .joinType = 5});
    // The name travels in Base64: "An" becomes "QW4=".
    ASSERT_TRUE(sent(20, "QW4=", 1, 2, 3, 4, "p", "b", 5));
    Requests::SendChat("hi", Data::ChatType::global);
    ASSERT_TRUE(sent(31, "hi", 1, Long{0}));
    Requests::Research(Data::SpellID::healing);
    ASSERT_TRUE(sent(40, 2, "healing"));

    // An empty first argument is sent as "ACTIVE".
    Hub::Loadout("", Hub::LOADOUT_SWAP, 1, 2, "A");
    ASSERT_TRUE(sent(113, "ACTIVE", 3, 1, 2, "A"));
    Hub::QuickSell(true, false, 4, 120);
    ASSERT_TRUE(sent(115, 4, Long{0}, true, true, false, 4, 120));
    // The raw server sends no answers, so the lock gets one by hand and CancelBuild is not held
    // back.
    Hub::lock.Answered({RequestsID::INV});
    Hub::CancelBuild(8);
    ASSERT_TRUE(sent(147, Long{8}, true));
}

}  // namespace
}  // namespace Orvessa::Testing
