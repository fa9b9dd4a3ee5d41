/*
 * Runs the network client against a raw server that the test scripts byte by byte, and in one test
 * against the real server process. Network results reach subscribers while frames are pumped, so a
 * test writes bytes, waits with Next() and compares the recorded events. A connection goes through
 * fixed steps: the server greets with an id and a token, the client echoes the token over TCP and
 * then sends its id as a datagram. Most tests let Connect() consume these steps first, so that the
 * next bytes read are their own.
 */
#include "net/client.hpp"

#include <gmock/gmock.h>

#include "engine/scene/node.hpp"
#include "net/demo.hpp"
#include "net/sender.hpp"
#include "net/tidewire.hpp"
#include "net/wire/message.hpp"
#include "tests/support/core/hex.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/net/network.hpp"
#include "tests/support/net/raw_server.hpp"
#include "tests/support/server/server_process.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::Hex;
using Testing::PumpUntil;
using Events = std::vector<std::string>;

// Client id 7, token "tk".
const Bytes kGreeting = Hex("0E 00 00 00 | 01 00 00 00 | 07 00 00 00 | 02 00 00 00 74 6B");
// A frame is a length that does not count itself, a kind and the content, with integers in
// little-endian order. Here 10 = 4 for the kind, 4 for the length of the text and 2 for "tk".
const Bytes kEcho = Hex("0A 00 00 00 | 01 00 00 00 | 02 00 00 00 74 6B");
const Bytes kMessage42 = Hex("08 00 00 00 | 03 00 00 00 | 2A 00 00 00");
const Bytes kMessage43 = Hex("08 00 00 00 | 03 00 00 00 | 2B 00 00 00");

// Records the events of the client as words in one list, so that a comparison also checks their
// order and that nothing extra came. A packet is recorded as its first integer, so kMessage42
// appears as "42".
class NetworkClient : public Testing::SceneTest, public Subscriber {
protected:
    NetworkClient() {
        Testing::LaunchAgainst(server.Port());
        Tidewire::OnConnectingToServerResult.Connect(
            this, [this](bool ok) { events.push_back(ok ? "connected" : "failed"); });
        Tidewire::OnDisconnectedFromServer.Connect(this, [this] { events.push_back("lost"); });
        Tidewire::OnPacketReceived.Connect(
            this, [this](Packet& packet) { events.push_back(std::to_string(packet.ReadInt())); });
    }

    /// Waits for that many events, and takes all that there are.
    Events Next(std::size_t count = 1) {
        EXPECT_TRUE(PumpUntil([&] { return events.size() >= count; }));
        // Empties the list, so the next call sees later events alone.
        return std::exchange(events, {});
    }

    void Greet() {
        server.Accept();
        server.Write(kGreeting);
        ASSERT_EQ(Next(), Events{"connected"});
    }

    void Connect() {
        Tidewire::Connect();
        Greet();
        ExpectSent(kEcho);
        // The datagram holds the client id 7 from the greeting.
        ASSERT_EQ(server.ReadDatagram(), Hex("07 00 00 00"));
    }

    void ExpectSent(const Bytes& bytes) { EXPECT_EQ(server.Read(bytes.size()), bytes); }

    Testing::RawServer server;
    Events events;
};

TEST_F(NetworkClient, TheSubscribersRequestLeavesBeforeTheEchoAndTheDatagram) {
    // This joins the recorder of the fixture instead of replacing it; Greet() still waits for
    // "connected".
    Tidewire::OnConnectingToServerResult.Connect(
        this, [](bool) { Sender::TCP_Send(MakeMessage(RequestsID::SYNC, "ab")); });
    Tidewire::Connect();
    // Already true before the server has accepted or greeted.
    EXPECT_TRUE(Client::instance()->isConnected());
    Tidewire::Connect();  // does nothing
    Greet();

    // Length 14 = kind 4 + id 4 + text length 4 + "ab" 2.
    ExpectSent(Hex("0E 00 00 00 | 03 00 00 00 | 02 00 00 00 | 02 00 00 00 61 62"));
    ExpectSent(kEcho);
    EXPECT_EQ(server.ReadDatagram(), Hex("07 00 00 00"));
    EXPECT_EQ(Client::instance()->receiveToken(), "tk");
    EXPECT_THAT(Client::instance()->sendToken(), testing::MatchesRegex("[a-z0-9]{11}"));
}

TEST_F(NetworkClient, EachTypedFrameHasItsKindAndComesBackAsItsEvent) {
    Connect();
    // Sends a value, compares the bytes, and has the server return the same bytes, which must
    // raise the event with the same id and value.
    const auto roundTrip = [&]<class Value>(auto& event, const Value& value, const char* frame) {
        std::optional<Value> received;
        Subscriber listener;
        event.Connect(&listener, [&](int id, const Value& given) {
            EXPECT_EQ(id, 9);
            received = given;
        });
        Sender::TCP_Send(9, value);
        ExpectSent(Hex(frame));
        server.Write(Hex(frame));
        ASSERT_TRUE(PumpUntil([&] { return received.has_value(); })) << frame;
        EXPECT_TRUE(*received == value) << frame;
    };
    // Length 13 = kind 4 + id 4 + text length 4 + one character. The kinds run from 04 here to 0D
    // for the integer.
    roundTrip(Tidewire::OnStringReceived, std::string("a"), "0D 0 0 0|04 0 0 0|9 0 0 0|1 0 0 0 61");
    roundTrip(Tidewire::OnBooleanReceived, true, "09 0 0 0|05 0 0 0|9 0 0 0|01");
    roundTrip(Tidewire::OnFloatReceived, 2.0f, "0C 0 0 0|06 0 0 0|9 0 0 0|0 0 0 40");
    roundTrip(Tidewire::OnLongReceived, std::int64_t{1},
              "10 0 0 0|07 0 0 0|9 0 0 0|1 0 0 0 0 0 0 0");
    roundTrip(Tidewire::OnShortReceived, std::int16_t{1}, "0A 0 0 0|08 0 0 0|9 0 0 0|1 0");
    roundTrip(Tidewire::OnVector3Received, glm::vec3(2, 0, 0),
              "14 0 0 0|09 0 0 0|9 0 0 0|0 0 0 40 0 0 0 0 0 0 0 0");
    // On the wire w comes last, although the constructor takes it first.
    roundTrip(Tidewire::OnQuaternionReceived, glm::quat(/*w=*/2, 0, 0, 0),
              "18 0 0 0|0A 0 0 0|9 0 0 0|0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 40");
    roundTrip(Tidewire::OnByteReceived, std::uint8_t{1}, "09 0 0 0|0B 0 0 0|9 0 0 0|01");
    roundTrip(Tidewire::OnByteArrayReceived, Hex("AA"), "0D 0 0 0|0C 0 0 0|9 0 0 0|1 0 0 0 AA");
    roundTrip(Tidewire::OnIntegerReceived, 1, "0C 0 0 0|0D 0 0 0|9 0 0 0|1 0 0 0");

    Tidewire::OnEmptyReceived.Connect(this, [&](int id) { events.push_back(std::to_string(id)); });
    Sender::TCP_Send(9, static_cast<const char*>(nullptr));  // sends nothing
    Sender::TCP_Send(9);
    // An empty message is 12 bytes: length, kind and id. Had the null text sent anything, these
    // bytes would be others.
    server.Write(server.Read(12));
    EXPECT_EQ(Next(), Events{"9"});
}

TEST_F(NetworkClient, RubbishFramesCostNeitherTheirBatchNorTheOneNoticeOfTheEnd) {
    Connect();
    // Three bad frames in one write: an unknown kind 0x63, a body of one byte that is too short
    // for a kind, and an integer frame without id or value. Each costs one exception, and the 42
    // behind them still arrives.
    server.Write(Hex("04 00 00 00 63 00 00 00 | 01 00 00 00 03 | 04 00 00 00 0D 00 00 00"));
    server.Write(kMessage42);
    server.HangUp();
    EXPECT_EQ(Next(2), (Events{"42", "lost"}));
    expectedExceptions = 3;

    // The end was already announced, so this raises no second "lost", and the send after it is
    // dropped quietly.
    Client::instance()->Disconnect(true);
    Sender::TCP_Send(Packet(RequestsID::SYNC));
    EXPECT_EQ(events, Events{});
}

TEST_F(NetworkClient, ALengthBelowOneIsSkippedButAnOverLongOneEndsTheConnection) {
    Connect();
    // Read as a signed number this is -1. Just these four bytes are skipped, so the next frame is
    // still found.
    server.Write(Hex("FF FF FF FF"));
    ASSERT_TRUE(PumpUntil([&] { return logs.Has("below 1"); }));
    server.Write(kMessage42);
    // This is 0x04000001, one more than 64 MiB. No such body follows; the length alone ends the
    // connection.
    server.Write(Hex("01 00 00 04"));
    EXPECT_EQ(Next(2), (Events{"42", "lost"}));
}

TEST_F(NetworkClient, LargeFramesCrossItsSmallBuffersWhole) {
    Connect();
    Packet large(42);
    // Makes a body of about 400,000 bytes. The small message right behind it shows that the end of
    // the large one is found exactly, in both directions.
    for (int i = 0; i < 100'000; ++i) {
        large.Write(i);
    }
    Sender::TCP_Send(large);
    Sender::TCP_Send(Packet(43));
    ExpectSent(large.ToArray());
    ExpectSent(kMessage43);
    server.Write(large.ToArray());
    server.Write(kMessage43);
    EXPECT_EQ(Next(2), (Events{"42", "43"}));
}

TEST_F(NetworkClient, UdpHearsNoStrangerAndNoHandshakeAndFailsAlone) {
    Connect();
    Sender::UDP_Send(Packet(42));
    // A datagram carries the client id in front of the whole frame.
    EXPECT_EQ(server.ReadDatagram(), Hex("07 00 00 00 | 08 00 00 00 | 03 00 00 00 | 2A 00 00 00"));

    server.SendDatagram(kMessage43, /*asStranger=*/true);
    server.SendDatagram(kGreeting);
    // The 42 comes last, so getting it alone shows that the stranger's 43 and the greeting were
    // passed over.
    server.SendDatagram(kMessage42);
    EXPECT_EQ(Next(), Events{"42"});

    // Promises a body of one byte that is not there. This closes UDP, so the 42 below goes unheard
    // while the 43 over TCP arrives.
    server.SendDatagram(Hex("01 00 00 00"));
    ASSERT_TRUE(PumpUntil([&] { return logs.Has("[NET] UDP loi -> chi dong UDP"); }));
    server.SendDatagram(kMessage42);
    server.Write(kMessage43);
    EXPECT_EQ(Next(), Events{"43"});
}

TEST_F(NetworkClient, AFailedConnectIsAnnouncedAtOnceAndMayBeTriedAgain) {
    Testing::RawServer silent;
    silent.StopAnswering();
    // The temporary server is gone at the end of this line, which leaves its port closed.
    const int closedPort = Testing::RawServer().Port();
    const int usualTimeout = std::exchange(Client::connectTimeout, 100);
    // The last port would become the server's own if it were cut to 16 bits, and the client would
    // then connect by mistake.
    for (const int port : {silent.Port(), closedPort, server.Port() + 65536}) {
        Testing::LaunchAgainst(port);
        Tidewire::Connect();
        // No frame is pumped here: Connect() itself announces the failure before it returns.
        EXPECT_EQ(std::exchange(events, {}), Events{"failed"}) << port;
        EXPECT_FALSE(Client::instance()->isConnected());
    }
    Client::connectTimeout = usualTimeout;

    Testing::LaunchAgainst(server.Port());
    Connect();
}

TEST_F(NetworkClient, WhatAnEarlierConnectionLeftBehindDoesNotTouchTheNext) {
    Tidewire::Connect();
    server.Accept();
    server.Write(kGreeting);
    server.Write(Hex("FF FF FF 7F"));
    // An empty read means that the client has closed its side. No frame has run, so the
    // subscribers have heard nothing yet.
    ASSERT_EQ(server.Read(1), Bytes{}) << "its greeting and its end now wait for a frame";
    Client::instance()->Disconnect(false);

    Connect();
    server.Write(kMessage42);
    EXPECT_EQ(Next(), Events{"42"});
}

TEST_F(NetworkClient, GivingUpTakesBackWhatIsStillUnderWay) {
    Connect();
    Client::instance()->GiveUp();
    EXPECT_EQ(Next(), Events{"lost"});
    // An orderly end would read as empty bytes; the exception shows that the connection was reset.
    EXPECT_THROW(server.Read(1), std::system_error) << "a mere end would let the rest arrive";
}

TEST_F(NetworkClient, DestroyingItsNodeSendsTheLastRequestsAndRaisesNothing) {
    Connect();
    Sender::TCP_Send(Packet(42));
    Sender::TCP_Send(Packet(43));
    Tidewire::instance()->GetNode()->DestroyNow();
    RunFrames();
    ExpectSent(kMessage42);
    ExpectSent(kMessage43);
    EXPECT_EQ(server.Read(1), Bytes{});
    // Also proves the silence: a "lost" recorded earlier would still be in the list and fail the
    // check in Greet().
    Connect();
}

TEST_F(NetworkClient, TalksToTheRealServerAndNoticesItsDeath) {
    Testing::ServerProcess real;
    Testing::LaunchAgainst(real.Port());
    Tidewire::Connect();
    ASSERT_EQ(Next(), Events{"connected"});
    Sender::TCP_Send(MakeMessage(RequestsID::AUTH, "device", "", "TWFp"));
    EXPECT_EQ(Next(), Events{"1"});
    EXPECT_FALSE(logs.Has("UDP"));
    real.Kill();
    EXPECT_EQ(Next(), Events{"lost"});
}

TEST_F(NetworkClient, TheSampleGreetsAndLogsTheServersTime) {
    // The recorder takes the packet by reference and would read the id out of it before the sample
    // could.
    Tidewire::OnPacketReceived.Disconnect(this);
    Node::Create("Demo")->Add<Orvessa::Tidewire::Client::Demo>();
    RunFrames();
    Greet();
    // The first four bytes give the length of the rest. What follows is kind 4, a text, with the
    // id 123, and it leaves before the echo of the token.
    Packet greeting(server.Read(Packet(server.Read(4)).ReadInt()));
    EXPECT_EQ(greeting.ReadInt(), 4);
    EXPECT_EQ(greeting.ReadInt(), 123);
    // The id is 0x22B, or 555, and the text is the single character "9".
    server.Write(Hex("0D 00 00 00 | 03 00 00 00 | 2B 02 00 00 | 01 00 00 00 39"));
    EXPECT_TRUE(PumpUntil([&] { return logs.Has("Server Time: 9"); }));
}

TEST_F(NetworkClient, ResolvesToIpv4OrWarnsAndGivesTheAnyAddress) {
    // An address that is already numeric comes back as it is, even in IPv6 form.
    EXPECT_EQ(Client::ZarnResolve("::1"), "::1");
    EXPECT_EQ(Client::ZarnResolve("localhost"), "127.0.0.1");
    // A name that is not even well formed, so that no name server is asked.
    EXPECT_EQ(Client::ZarnResolve("a..b"), "0.0.0.0");
    EXPECT_TRUE(logs.Has("[NET] khong phan giai duoc a..b: "));
}

}  // namespace
}  // namespace Orvessa::Keepwright
