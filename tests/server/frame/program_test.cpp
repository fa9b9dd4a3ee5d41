/*
 * Treats the server as a program: it is started with options, killed, stopped and restarted, and
 * must keep its accounts and its time. Some tests run it as a process of its own, others restart a
 * test server or change its stored clock while it is stopped. The last one reads options without
 * any server.
 */
#include <gmock/gmock.h>

#include "server/frame/options.hpp"
#include "tests/support/server/server_process.hpp"
#include "tests/support/server/test_client.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::ServerProcess;
using Testing::TestClient;
using Words = std::vector<std::string>;

TEST(ServerProgram, KeepsWhatItAnsweredThroughAKillAndEndsCleanlyOnATerm) {
    ServerProcess server;
    TestClient connected(server.Port());
    const auto first = connected.SignUp();
    // The kill follows the answer at once and leaves no time for an orderly end, so the account
    // must have been stored before the sign-up was answered.
    server.Kill();
    server.Start();

    TestClient again(server.Port());
    EXPECT_EQ(again.SignIn(first.password).value().accountID, first.accountID);
    EXPECT_EQ(server.Stop(), 0);
    EXPECT_TRUE(again.WaitUntilDropped());
}

TEST(ServerProgram, PlantsASeedOnceAndRefusesAnUnknownOne) {
    ServerProcess server({"--seed", "player", "--seed", "banned"});
    // The server starts a second time on a database that has the seeds already, and both accounts
    // must still open.
    server.Stop();
    server.Start();
    TestClient client(server.Port());
    EXPECT_TRUE(client.Operate(AccountOperation::LOGIN, "hero_99", "matkhau123").ok);
    EXPECT_TRUE(client.Operate(AccountOperation::LOGIN, "outlaw_1", "matkhau123").ok);

    EXPECT_THAT([] { ServerProcess({"--seed", "nonsense"}); },
                testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("no seed is named")));
}

TEST(ServerProgram, TimeThatRanFastDoesNotRunBack) {
    constexpr double kDay = 24 * 3600;
    Testing::TestServer server;
    const auto now = [&] {
        DateTime reading;
        server.Do([&](Realm& realm) { reading = realm.clock.Now(); });
        return reading;
    };
    const DateTime start = now();
    server.SkipSeconds(kDay);
    const DateTime before = now();
    server.Restart();
    EXPECT_GE((before - start).TotalSeconds(), kDay);
    EXPECT_GT(now(), before);
    // The skipped day counts once. Had the restart added it to the stored reading again, two days
    // would have passed.
    EXPECT_LT((now() - start).TotalSeconds(), 2 * kDay);
}

TEST(ServerProgram, AYearThatTheMachinesClockWasBehindIsNotAddedForGood) {
    constexpr std::int64_t kYear = TimeSpan::kTicksPerDay * 365;
    Testing::TestServer server;
    const auto now = [&] {
        DateTime reading;
        server.Do([&](Realm& realm) {
            realm.clock.Skip(0);  // stores it, and only that must not run back
            reading = realm.clock.Now();
        });
        return reading;
    };
    // To the server, a stored time that lies ahead is a machine that has fallen behind.
    const auto moveStored = [&](std::int64_t ticks) {
        // The server must let go of its database before the test opens the file.
        server.Stop();
        Database(server.DatabaseFile()).Run("UPDATE clock SET reading = reading + ?", ticks);
        server.Restart();
    };
    const DateTime start = now();
    moveStored(kYear);
    EXPECT_GE((now() - start).ticks, kYear) << "it must not run back";
    // With the stored time back in place, the clock must follow the machine again. A lead of a
    // year that had been kept as an offset would show here as more than a day.
    moveStored(-kYear);
    EXPECT_GE(now(), start);
    EXPECT_LT((now() - start).TotalDays(), 1.0);
}

TEST(ServerProgram, ReadsItsOptionsAndRefusesNonsense) {
    const Options options = ParseOptions(Words{"--clock-rate", "2.5", "--db", "a.db"});
    EXPECT_EQ(options.port, 5555);
    EXPECT_EQ(options.clockRate, 2.5);

    for (Words bad : {Words{"--port", "65536"}, Words{"--port", "x"}, Words{"--clock-rate", "0"},
                      Words{"--clock-rate", "NaN"}, Words{"--seed"}, Words{"--what", "1"}}) {
        // The valid database option goes in front, so that what follows is the one reason to
        // refuse. It also makes bad[2] the name of the option in question.
        bad.insert(bad.begin(), {"--db", "a.db"});
        EXPECT_THROW(ParseOptions(bad), std::invalid_argument) << bad[2];
    }
    // No database is named.
    EXPECT_THROW(ParseOptions(Words{}), std::invalid_argument);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
