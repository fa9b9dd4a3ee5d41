// How connections share the server.
#include "server/frame/turns.hpp"

#include <atomic>
#include <future>
#include <list>

#include <gtest/gtest.h>

#include "server/frame/request.hpp"
#include "tests/support/server/test_client.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using namespace std::chrono_literals;
using Testing::TestClient;

// Cast from plain numbers. Workshop installs the handlers of both on the test server.
constexpr auto kWork = static_cast<RequestsID>(910);
constexpr auto kCall = static_cast<RequestsID>(911);

TEST(Turns, ADearRequestIsFollowedByARestOfItsSenderAlone) {
    constexpr Turns::Sender kPlayer{.user = 1, .rester = 1};
    constexpr Turns::Sender kOther{.user = 2, .rester = 2};
    const struct {
        double cost;
        double rest;
    } cases[] = {{0.019, 0.0}, {0.040, 0.160}, {3.0, 1.0}};
    for (const auto& [cost, rest] : cases) {
        Turns turns;
        constexpr double kNow = 100.0;
        turns.Charge(kPlayer, cost, kNow);
        // Where no rest is expected, this asks about a moment just before the charge, and the
        // answer has to be no there as well.
        EXPECT_EQ(turns.IsResting(kPlayer, kNow + rest - 0.001), rest > 0.0) << cost;
        EXPECT_FALSE(turns.IsResting(kPlayer, kNow + rest + 0.001)) << cost;
        EXPECT_FALSE(turns.IsResting(kOther, kNow)) << cost;
        // Whoever was charged stands behind somebody who was not, even if the cost was too small
        // for a rest.
        EXPECT_LT(turns.PlaceOf(kOther), turns.PlaceOf(kPlayer)) << cost;
    }
}

// A turn costs the first sender 0.010 and the second 0.002, so an equal share of time means five
// turns of the second for one of the first: 60 turns split into about 10 and 50.
TEST(Turns, WhoeverUsesMoreTimeIsServedLessOften) {
    Turns turns;
    std::pair<Turns::Sender, double> senders[] = {{{.user = 1}, 0.010}, {{.user = 2}, 0.002}};
    std::array<int, 2> served{};
    for (int i = 0; i < 60; ++i) {
        // On equal places the first sender is taken.
        const int next = turns.PlaceOf(senders[1].first) < turns.PlaceOf(senders[0].first) ? 1 : 0;
        ++served.at(next);
        auto& [sender, cost] = senders[next];
        // The caller keeps what Charge returns: it is stored in the sender, who is then passed to
        // the next PlaceOf and Charge.
        sender.since = turns.Charge(sender, cost, 0.0);
    }
    EXPECT_NEAR(served[0], 10, 1);
}

// Counts how many newcomers, each charged once, get ahead of a player who was charged before them.
// The loop ends at the first who does not, or with a count of 33, which is more than kMost and
// fails the test.
TEST(Turns, ACrowdOfNewcomersCannotHoldUpWhoWasServedBefore) {
    constexpr double kCost = 0.010;
    constexpr int kMost = 32;
    Turns turns;
    Turns::Sender player{.user = 1};
    player.since = turns.Charge(player, kCost, 0.0);
    int ahead = 0;
    for (Turns::Sender newcomer{.user = 2}; ahead <= kMost; ++newcomer.user, ++ahead) {
        // Read anew for each newcomer, since the charge of the one before may have moved it on.
        newcomer.since = turns.Reached();
        if (turns.PlaceOf(player) <= turns.PlaceOf(newcomer)) {
            break;
        }
        turns.Charge(newcomer, kCost, 0.0);
    }
    EXPECT_LE(ahead, kMost);
}

/// Works until it is released, then signs the worker in as whom he names, if anybody. Notes who is
/// served after that.
struct Workshop {
    // Set and notified when the work begins, so that a test can block on it.
    std::atomic<bool> isWorking = false;
    std::atomic<bool> isReleased = false;
    // Written by the handler of kCall before it answers. A test reads it after it has received the
    // answers, when the entries are in place.
    std::vector<AccountId> served;

    // The handlers keep a pointer to this Workshop, so it has to outlive the server. The tests
    // declare it first, which has the server destroyed before it.
    void Install(Realm& realm) {
        realm.router.On(kWork, [this](Request& request) {
            constexpr double kLongEnough = 0.3;
            const double start = ProcessorSeconds();
            isWorking = true;
            isWorking.notify_one();
            // The release alone does not end the work: ProcessorSeconds must also have moved on by
            // 0.3, so the request is dear however early it is released. The loop spins instead of
            // sleeping, because sleeping uses no processor time.
            while (!isReleased || ProcessorSeconds() < start + kLongEnough) {
            }
            // An account of 0 means that the sign-in stays as it is.
            if (const AccountId next = request.packet.ReadLong()) {
                request.realm.SetSignIn(request.peer, {.account = next});
            }
        });
        realm.router.On(kCall, [this](Request& request) {
            served.push_back(request.account);
            request.Answer();
        });
    }
};

// The work is done on one connection of the account, and the call on its second connection has to
// wait for it too. The other account is served first, although its call was sent last.
TEST(Connections, OfAnAccountWaitTogetherAfterItsDearRequest) {
    Workshop shop;
    Testing::TestServer server({.extraTopic = [&](Realm& realm) { shop.Install(realm); }});
    TestClient busy(server.Port());
    TestClient sameAccount(server.Port());
    TestClient other(server.Port());
    const auto account = busy.SignUp();
    ASSERT_TRUE(sameAccount.SignIn(account.password));
    const AccountId otherAccount = other.SignUp().accountID;

    busy.Send(kWork, AccountId(0));
    shop.isWorking.wait(false);  // or the calls could overtake it
    sameAccount.Send(kCall);
    other.Send(kCall);
    // Both calls should be waiting when the work ends. Otherwise the order would show when they
    // arrived and not whose turn it was.
    sameAccount.Flush();
    other.Flush();
    shop.isReleased = true;
    sameAccount.Receive(kCall);
    other.Receive(kCall);
    EXPECT_EQ(shop.served, (std::vector{otherAccount, account.accountID}));
}

// The work ends by signing its connection in as another account. The rest has to stay with the
// connection: its call is noted under the new account and still comes after that of the other
// client.
TEST(Connections, WaitAfterADearRequestEvenAsAnotherAccount) {
    Workshop shop;
    Testing::TestServer server({.extraTopic = [&](Realm& realm) { shop.Install(realm); }});
    TestClient busy(server.Port());
    TestClient other(server.Port());
    busy.SignUp();
    const AccountId otherAccount = other.SignUp().accountID;
    // The temporary client is gone at the end of this statement, and just the number of its
    // account is used.
    const AccountId next = TestClient(server.Port()).SignUp().accountID;

    busy.Send(kWork, next);
    // Sent on the same connection as the work and so behind it, which is why this test need not
    // wait for isWorking.
    busy.Send(kCall);
    other.Send(kCall);
    other.Flush();
    shop.isReleased = true;
    busy.Receive(kCall);
    other.Receive(kCall);
    EXPECT_EQ(shop.served, (std::vector{otherAccount, next}));
}

// One device signs up and eight more sign in with its password. The ninth is one too many, and the
// first has to go for it.
TEST(Connections, BeyondEightOfAnAccountEndTheOldest) {
    Testing::TestServer server;
    // A list leaves its elements where they are when it grows or loses its front, so the clients
    // are never moved.
    std::list<TestClient> devices;
    const std::string token = devices.emplace_back(server.Port()).SignUp().password;
    while (devices.size() < 9) {
        ASSERT_TRUE(devices.emplace_back(server.Port()).SignIn(token));
    }
    EXPECT_TRUE(devices.front().WaitUntilDropped());
    devices.pop_front();
    for (TestClient& device : devices) {
        // The eight that remain must still be signed in as the one account that this server has.
        EXPECT_EQ(device.Operate(AccountOperation::STATUS).accountId, 1);
    }
}

/// A server all of whose places are taken: by a player, and by strangers who say nothing.
class FullServer : public testing::Test {
protected:
    // The player takes his place first and the 255 strangers take the others, in the order in
    // which they stand in the vector.
    void SetUp() override {
        constexpr int kPlaces = 256;
        player.SignUp();
        loop.RunInBackground();
        while (std::ssize(strangers) < kPlaces - 1) {
            const bool isFirst = strangers.empty();
            strangers.push_back(Tidewire::ConnectFrameLink(
                loop, {.server = {"127.0.0.1", server.Port()}, .timeout = 30s}));
            strangers.back()->Start({.onFrame = [](const Bytes&) {},
                                     .onEnd =
                                         [this, isFirst] {
                                             // A promise can be fulfilled once and throws the
                                             // second time, so the ends of the other strangers
                                             // must not touch it.
                                             if (isFirst) {
                                                 firstEnded.set_value();
                                             }
                                         },
                                     .onSendError = {}});
        }
    }
    // The callbacks run on the loop and use firstEnded, which is destroyed before the loop because
    // it is declared after it. The loop therefore has to stop while the members still exist.
    void TearDown() override { loop.Stop(); }

    // The common end of these tests: a newcomer gets an account on the full server, the first
    // stranger loses his connection, and the player keeps his. The future of a promise can be
    // taken once, so call this once in a test.
    void ExpectANewOneToReplaceTheFirst() {
        TestClient late(server.Port());
        EXPECT_NE(late.SignUp().accountID, 0);
        EXPECT_EQ(firstEnded.get_future().wait_for(30s), std::future_status::ready);
        EXPECT_EQ(player.Operate(AccountOperation::STATUS).accountId, 1);
    }

    Testing::TestServer server;
    TestClient player{server.Port()};
    Tidewire::SocketLoop loop;
    std::vector<std::shared_ptr<Tidewire::FrameLink>> strangers;
    std::promise<void> firstEnded;
};

TEST_F(FullServer, HasAPlaceForANewcomerWhileAStrangerIsSilent) {
    ExpectANewOneToReplaceTheFirst();
}

// Gives the strangers accounts of eight connections each: numbers 0 to 7 go to 1000, 8 to 15 to
// 1001, and the last seven, 248 to 254, to 1031. The player has an account already and is passed
// over.
TEST_F(FullServer, HasAPlaceForANewcomerWhileAnAccountHasTwo) {
    constexpr int kOfEach = 8;
    constexpr AccountId kFirst = 1000;
    server.Do([](Realm& realm) {
        int number = 0;
        for (const Peer& peer : realm.peers.Everyone()) {
            if (peer.signIn.account == 0) {
                realm.peers.SetSignIn(peer.id, {.account = kFirst + number++ / kOfEach});
            }
        }
    });
    ExpectANewOneToReplaceTheFirst();
}

// Here each stranger gets an account of his own, so none has a second connection that could be
// given up, and their last sign of life is moved ten minutes back.
TEST_F(FullServer, HasAPlaceForANewcomerWhileAPlayerHasBeenSilentForLong) {
    constexpr AccountId kFirst = 1000;
    constexpr double kTenMinutes = 600;
    server.Do([](Realm& realm) {
        AccountId account = kFirst;
        for (Peer& peer : realm.peers.Everyone()) {
            if (peer.signIn.account == 0) {
                peer.heardAt -= kTenMinutes;
                realm.peers.SetSignIn(peer.id, {.account = account++});
            }
        }
        // All but the first of the new accounts count as fighting, which leaves one silent
        // connection whose loss would interrupt no fight.
        realm.isFighting = [](AccountId fighter) { return fighter != kFirst; };
    });
    ExpectANewOneToReplaceTheFirst();
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
