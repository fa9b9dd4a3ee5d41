/*
 * Checks what the server does with a request from its bytes to its answer: who may send it, what
 * is stored, who hears of it, and whether a bad one costs a packet or the connection. The handlers
 * are small ones of the test's own, installed as an extra topic with a table of notes. A request
 * runs in a transaction, and its answers and pushes leave only when that commits. The later tests
 * cover leaving peers, timed jobs, live requests and ticks.
 */
#include <future>

#include <gtest/gtest.h>

#include "core/clock.hpp"
#include "data/battle_report.hpp"
#include "server/accounts/account.hpp"
#include "server/frame/gateway.hpp"
#include "server/frame/request.hpp"
#include "tests/support/core/hex.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/server/test_client.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::Hex;
using Testing::TestClient;

constexpr auto kNote = static_cast<RequestsID>(900);
constexpr auto kNoted = static_cast<RequestsID>(901);
constexpr auto kRecord = static_cast<RequestsID>(902);
constexpr auto kFlood = static_cast<RequestsID>(903);

/// Stores a note for an account and tells both. Only the commit notices an unknown account.
void Note(Request& request) {
    // The text comes before the reader, in the order in which the tests write them.
    const std::string text = request.packet.ReadString();
    const AccountId reader = request.packet.ReadLong();
    request.realm.db.Run("INSERT INTO notes VALUES (?, ?)", reader, text);
    request.Answer(request.account);
    request.realm.peers.Push(reader, MakeMessage(kNoted, text));
    // Thrown after the row, the answer and the push, so that the test can see all three taken
    // back.
    if (text == "fail") {
        throw std::runtime_error("failed on purpose");
    }
}

// The deferred reference lets a note for an unknown account pass the INSERT and fail at the
// commit.
void InstallNotes(Realm& realm) {
    realm.schema.Add(
        "notes", {"CREATE TABLE notes "
                  "(reader INTEGER REFERENCES accounts DEFERRABLE INITIALLY DEFERRED, text TEXT)"});
    realm.router.On(kNote, Note);
    realm.router.On(kRecord, [](Request& request) {
        request.Answer(ReadRecord<Data::BattleFrameUnit>(request.packet).x);
    });
    realm.router.On(kFlood, [](Request& request) {
        // All in one go, so that even a peer that reads is too far behind.
        for (int i = 0; i < 10; ++i) {
            // Each answer has 3 MiB, so the ten of them leave 30 MiB waiting for the peer.
            request.Answer(Bytes(3 << 20));
        }
    });
}

// Members are built in this order: the log is captured before the server starts, the client needs
// the server's port, and the account comes from the client's sign-up.
class Requests : public testing::Test {
protected:
    int CountNotes() {
        int count = 0;
        server.Do([&](Realm& realm) { count = std::ssize(realm.db.Rows("SELECT * FROM notes")); });
        return count;
    }

    Testing::LogCapture logs;
    Testing::TestServer server{{.extraTopic = InstallNotes}};
    TestClient client{server.Port()};
    AccountId account = client.SignUp().accountID;
};

TEST_F(Requests, AnAnswerGoesToItsSenderAndAPushToEveryConnectionOfTheAccount) {
    TestClient phone(server.Port());
    TestClient tablet(server.Port());
    const auto reader = phone.SignUp();
    ASSERT_TRUE(tablet.SignIn(reader.password));

    // A text full of SQL must arrive and be stored as it is, since the handler binds it as a
    // parameter.
    const std::string text = "'); DROP TABLE notes; --";
    EXPECT_EQ(client.Ask(kNote, text, reader.accountID).ReadLong(), account);
    EXPECT_EQ(phone.Receive(kNoted).ReadString(), text);
    EXPECT_EQ(tablet.Receive(kNoted).ReadString(), text);
    // The reader's connections get the push without the answer, and the sender gets the answer
    // without the push.
    EXPECT_FALSE(phone.HasReceived(kNote));
    EXPECT_FALSE(client.HasReceived(kNoted));
    EXPECT_EQ(CountNotes(), 1);
}

TEST_F(Requests, NothingIsStoredOrSentWhenTheHandlerOrTheCommitFails) {
    client.Send(kNote, "fail", account);
    // No account 999 exists, so this one fails at the commit, after its handler has ended well.
    client.Send(kNote, "for nobody", AccountId{999});
    EXPECT_FALSE(client.HasReceived(kNote));
    EXPECT_FALSE(client.HasReceived(kNoted));
    EXPECT_EQ(CountNotes(), 0);
    EXPECT_EQ(logs.Count("request 900 dropped"), 2);
}

TEST_F(Requests, ARequestNeedsASignInAndNoBan) {
    TestClient stranger(server.Port());
    stranger.Send(kNote, "early", account);
    EXPECT_FALSE(stranger.HasReceived(kNote));

    server.Do([&](Realm& realm) {
        SetBanned(realm, account, true);
        // The number that otherwise marks a push gets a handler here, one that serves banned
        // accounts too. Its answer shows that the ban has left the connection open.
        realm.router.On(kNoted, [](Request& request) { request.Answer(); }, Access::EvenBanned);
    });
    client.Send(kNote, "banned", account);
    EXPECT_FALSE(client.HasReceived(kNote));
    client.Ask(kNoted);
    EXPECT_EQ(CountNotes(), 0);
}

TEST_F(Requests, ABadRequestCostsALogLineAndThePacket) {
    // Wraps bytes as a record's payload without looking at them, so that decompression, size
    // limit, parser and fields can each be given something bad.
    const auto payload = [](const Bytes& compressed) {
        Packet packet(kRecord);
        WritePayload(packet, compressed);
        return packet;
    };
    // A hundred thousand elements opened inside each other and never closed, against a parser that
    // would go one call deeper for each.
    std::string deep = "<BattleFrameUnit>";
    for (int i = 0; i < 100'000; ++i) {
        deep += "<unit>";
    }
    // In turn: a negative request number, a text longer than its packet, a payload of negative
    // length, bytes that are not compressed data, one byte too many once unpacked, the deep
    // nesting, and an id that is no number.
    const std::vector<Packet> bad = {
        Packet(-5),
        MakeMessage(kNote, INT32_MAX),
        MakeMessage(kRecord, -1),
        payload(Hex("01 02 03")),
        payload(Data::Compress(std::string(Data::kMaxPayloadBytes + 1, ' '))),
        payload(Data::Compress(deep)),
        payload(Data::Compress("<BattleFrameUnit><unit><id>nobody</id></unit></BattleFrameUnit>")),
    };
    for (const Packet& packet : bad) {
        client.SendMessage(packet);
    }
    client.SendRaw(Hex("04 00 00 00 63 00 00 00"));
    // This good request is sent last over the same connection. Its answer shows that the
    // connection has survived and that the bad ones before it have been dealt with, so the log can
    // be counted.
    EXPECT_EQ(client.Ask(kRecord, Data::BattleFrameUnit{.x = 5}).ReadInt(), 5);
    // The one more is the raw frame sent after the list.
    EXPECT_EQ(logs.Count(" dropped"), std::ssize(bad) + 1);
}

TEST_F(Requests, APeerThatDoesNotSpeakTheProtocolIsDroppedAndTheOthersGoOn) {
    for (const char* rubbish : {"47 45 54 20 2F 20", "01 00 00 00 03", "04 00 00 00 03 00 00 00",
                                "09 00 00 00 | 01 00 00 00 | 01 00 00 00 78"}) {
        // Each piece of rubbish needs a new connection, because the server closes the one it came
        // over.
        TestClient other(server.Port());
        other.SendRaw(Hex(rubbish));
        EXPECT_TRUE(other.WaitUntilDropped()) << rubbish;
    }
    TestClient slow(server.Port());
    slow.SignUp();
    slow.Send(kFlood);
    EXPECT_TRUE(slow.WaitUntilDropped());

    TestClient cutOff(server.Port());
    // This peer begins a frame and never ends it. The server must not wait for the rest while
    // others have requests.
    cutOff.SendRaw(Hex("20 00 00 00 03"));
    client.Ask(kNote, "still here", account);
}

TEST_F(Requests, ALongTextCostsThePacketAndALongFrameTheConnection) {
    // 16384 characters are the most that a text may have. One more loses the packet but not the
    // connection, and 65536 make the frame itself too long, which ends the connection. One note is
    // stored in all.
    client.Ask(kNote, std::string(16 << 10, 'x'), account);
    client.Send(kNote, std::string((16 << 10) + 1, 'x'), account);
    EXPECT_FALSE(client.HasReceived(kNote));
    client.Send(kNote, std::string(64 << 10, 'x'), account);
    EXPECT_TRUE(client.WaitUntilDropped());
    EXPECT_EQ(CountNotes(), 1);
}

TEST_F(Requests, AStrangerIsDroppedWhenSilent) {
    Tidewire::SocketLoop loop;
    loop.RunInBackground();
    std::promise<void> dropped;
    // A bare link is used because it sends nothing by itself. Its end is reported from the loop's
    // background thread, which is why the test waits on a promise.
    const auto silent = Tidewire::ConnectFrameLink(
        loop, {.server = {"127.0.0.1", server.Port()}, .timeout = std::chrono::seconds(30)});
    silent->Start({.onFrame = [](const Bytes&) {}, .onEnd = [&] { dropped.set_value(); }});
    TestClient atThePanel(server.Port());
    // A request that needs no sign-in is enough to count as not silent.
    atThePanel.Ask(RequestsID::VERSION, 0, "", "", "", "");
    // With a limit of zero seconds nobody has to wait for the silence to grow long enough.
    server.Do([](Realm& realm) { DismissSilentPeers(realm, 0.0); });
    dropped.get_future().wait();
    atThePanel.SignUp();
}

TEST_F(Requests, ATopicHearsOfALeavingPeerAndRunsItsJobsByTheClock) {
    server.Do([&](Realm& realm) {
        // The account is copied into the handlers, since the server keeps them for longer than
        // this test body runs.
        realm.peerLeft.Add([reader = account](Realm& left, const Peer& peer) {
            EXPECT_FALSE(left.peers.IsOnline(peer.signIn.account));
            left.peers.Push(reader, MakeMessage(kNote, peer.signIn.account));
        });
        realm.jobs.Every(
            3600, [reader = account](Realm& due) { due.peers.Push(reader, Packet(kNoted)); });
    });
    // The client is a temporary, so its connection closes at the end of this statement and the
    // peer leaves.
    const AccountId gone = TestClient(server.Port()).SignUp().accountID;
    EXPECT_EQ(client.Receive(kNote).ReadLong(), gone);

    // A new job runs once without waiting for its first hour, and then not again until the clock
    // has moved by 3600 seconds.
    client.Receive(kNoted);
    EXPECT_FALSE(client.HasReceived(kNoted));
    Clock::Advance(3600);
    client.Receive(kNoted);
}

TEST_F(Requests, WhatAPlayerLookedAtIsForgottenWithHisLastConnection) {
    // Shared with the handler, because the server belongs to the fixture and outlives the locals
    // of this test.
    const auto forgotten = std::make_shared<std::vector<AccountId>>();
    server.Do([&](Realm& realm) {
        ForgetWhenGone(realm,
                       [forgotten](Realm&, AccountId player) { forgotten->push_back(player); });
    });
    TestClient phone(server.Port());
    TestClient tablet(server.Port());
    const auto player = phone.SignUp();
    ASSERT_TRUE(tablet.SignIn(player.password));
    // Signing in with an unknown token takes the device off the player's account. After the phone
    // nothing may be forgotten yet, as the tablet is still there; after the tablet the player is
    // forgotten, and once only.
    for (TestClient* device : {&phone, &tablet}) {
        server.Do([&](Realm&) { EXPECT_TRUE(forgotten->empty()); });
        device->SignIn("nobody's token");
    }
    server.Do([&](Realm&) { EXPECT_EQ(*forgotten, std::vector{player.accountID}); });
}

constexpr auto kLive = static_cast<RequestsID>(904);

TEST(LiveRequests, AreServedOutsideTransactionsAndOnlyWhenSignedIn) {
    Testing::TestServer server({.extraTopic = [](Realm& realm) {
        realm.router.OnLive(kLive, [](Request& request) {
            // In a transaction, the second effect would follow the first answer.
            bool ranAtOnce = false;
            // Outside a transaction there is no commit to wait for, so the effect runs before the
            // next line reads the flag.
            request.realm.db.AfterCommit([&] { ranAtOnce = true; });
            request.Answer(ranAtOnce, request.account);
        });
    }});
    Testing::TestClient client(server.Port());
    client.Send(kLive);
    EXPECT_FALSE(client.HasReceived(kLive));

    const AccountId account = client.SignUp().accountID;
    Packet answer = client.Ask(kLive);
    EXPECT_TRUE(answer.ReadBool());
    EXPECT_EQ(answer.ReadLong(), account);
}

TEST(Ticker, MakesUpForLateTicksWithTheirOwnTimes) {
    const Testing::LogCapture logs;
    Clock::SetRate(0.0);
    Testing::TemporaryFolder folder;
    Realm realm({.database = folder / "server.db", .tables = folder / "tables"});
    std::vector<Ticker::Tick> ticks;
    realm.ticker.Add([](Realm&, const Ticker::Tick&) { throw std::runtime_error("a bad tick"); });
    realm.ticker.Add([&](Realm&, const Ticker::Tick& tick) { ticks.push_back(tick); });
    // Clears the earlier ticks first, so that the result holds those of this run alone.
    const auto ticksAfter = [&](double seconds) {
        Clock::Advance(seconds);
        ticks.clear();
        realm.ticker.RunDue(realm);
        return ticks;
    };

    ticksAfter(1.0);
    ticksAfter(0.033);
    ASSERT_EQ(ticks.size(), 1U);
    const int first = ticks[0].number;
    EXPECT_EQ(ticks[0].ms, first * 33);
    ticksAfter(0.1);
    ASSERT_EQ(ticks.size(), 3U);
    EXPECT_EQ(ticks[1].ms, (first + 2) * 33);
    EXPECT_TRUE(ticksAfter(0.0).empty());
    EXPECT_EQ(ticksAfter(60.0).size(), 30U);
    // Thirty days are 2,592,000,000 ms, more than a signed 32-bit number can hold, and about 78
    // million ticks. The run must still end after 30.
    constexpr double kThirtyDays = 30.0 * 24.0 * 3600.0;
    EXPECT_EQ(ticksAfter(kThirtyDays).size(), 30U);
    // The ticks beyond the 30 were given up, not put off, so the next 33 ms bring a single one.
    EXPECT_EQ(ticksAfter(0.033).size(), 1U);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
