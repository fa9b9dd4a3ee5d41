// What runs in real time: live requests and ticks.
#include <gtest/gtest.h>

#include "core/clock.hpp"
#include "server/frame/request.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/server/test_client.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr auto kLive = static_cast<RequestsID>(904);

TEST(LiveRequests, AreServedOutsideTransactionsAndOnlyWhenSignedIn) {
    // The handler is installed by an extra topic while the server is being set up, before a client
    // can connect.
    Testing::TestServer server({.extraTopic = [](Realm& realm) {
        realm.router.OnLive(kLive, [](Request& request) {
            // In a transaction, the second effect would follow the first answer.
            bool ranAtOnce = false;
            request.realm.db.AfterCommit([&] { ranAtOnce = true; });
            request.Answer(ranAtOnce, request.account);
        });
    }});
    Testing::TestClient client(server.Port());
    client.Send(kLive);
    // Without a sign-in the live request gets no answer, although its handler would give one to
    // anybody.
    EXPECT_FALSE(client.HasReceived(kLive));

    const AccountId account = client.SignUp().accountID;
    Packet answer = client.Ask(kLive);
    EXPECT_TRUE(answer.ReadBool());
    EXPECT_EQ(answer.ReadLong(), account);
}

TEST(Ticker, MakesUpForLateTicksWithTheirOwnTimes) {
    const Testing::LogCapture logs;
    // Stops the clock's own run, so that time moves by Advance alone and the counts below are
    // exact.
    Clock::SetRate(0.0);
    Testing::TemporaryFolder folder;
    Realm realm({.database = folder / "server.db", .tables = folder / "tables"});
    std::vector<Ticker::Tick> ticks;
    // Added before the recording job, to show that a job that throws does not keep the later ones
    // from their tick.
    realm.ticker.Add([](Realm&, const Ticker::Tick&) { throw std::runtime_error("a bad tick"); });
    realm.ticker.Add([&](Realm&, const Ticker::Tick& tick) { ticks.push_back(tick); });
    const auto ticksAfter = [&](double seconds) {
        Clock::Advance(seconds);
        ticks.clear();
        realm.ticker.RunDue(realm);
        return ticks;
    };

    // Takes whatever is due since the start, so that the next 33 ms hold exactly one tick.
    ticksAfter(1.0);
    ticksAfter(0.033);
    ASSERT_EQ(ticks.size(), 1U);
    const int first = ticks[0].number;
    EXPECT_EQ(ticks[0].ms, first * 33);
    // 100 ms hold three ticks of 33 ms, each with the time at which it was due.
    ticksAfter(0.1);
    ASSERT_EQ(ticks.size(), 3U);
    EXPECT_EQ(ticks[1].ms, (first + 2) * 33);
    EXPECT_TRUE(ticksAfter(0.0).empty());
    // A minute would be about 1818 ticks, but one run makes up for 30 at most.
    EXPECT_EQ(ticksAfter(60.0).size(), 30U);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
