/*
 * Moves the calendar under a running or restarting server and checks that the server's time
 * follows it forwards but holds still when it falls back. A second test counts database changes,
 * to show that a transaction stores the clock's reading only when it has something to store or a
 * minute has passed.
 */
#include "core/clock.hpp"

#include <gtest/gtest.h>

#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

DateTime TimeOf(Testing::TestServer& server) {
    DateTime now;
    server.Do([&](Realm& realm) {
        realm.clock.Skip(0);  // stores the reading, from which a restart goes on
        now = realm.clock.Now();
    });
    return now;
}

TEST(ServerClock, FollowsAMachineThatHasSleptAndNeverRunsBack) {
    constexpr double kHour = 3600;
    constexpr double kYear = 365 * 24 * kHour;
    // Each step goes on from where the last one ended, and the server's time is the furthest that
    // the calendar has been. In hours: the calendar goes 8, 7, 7, 8, 7, 8, then a year back, one
    // hour on, and at last to 9. The server stays at 8 until that 9, and so moves by 1.
    const struct {
        const char* what;
        double calendarMoves;
        bool restarts = false;
        double serverMoves = 0;
    } steps[] = {
        {.what = "slept for a night", .calendarMoves = 8 * kHour, .serverMoves = 8 * kHour},
        {.what = "set back", .calendarMoves = -kHour},
        {.what = "started anew, still behind", .calendarMoves = 0, .restarts = true},
        {.what = "set right", .calendarMoves = kHour},
        {.what = "set back before a start", .calendarMoves = -kHour, .restarts = true},
        {.what = "set right before a start", .calendarMoves = kHour, .restarts = true},
        {.what = "a year behind at its start", .calendarMoves = -kYear, .restarts = true},
        {.what = "slept while behind", .calendarMoves = kHour},
        {.what = "set right, and slept", .calendarMoves = kYear, .serverMoves = kHour},
    };
    Testing::TestServer server;
    DateTime before = TimeOf(server);
    for (const auto& step : steps) {
        Clock::MoveCalendar(step.calendarMoves);
        if (step.restarts) {
            server.Restart();
        }
        const DateTime now = TimeOf(server);
        EXPECT_GE(now, before) << step.what;
        // The minute of tolerance covers the real time that the steps and restarts take.
        EXPECT_NEAR((now - before).TotalSeconds(), step.serverMoves, 60) << step.what;
        before = now;
    }
}

TEST(ServerClock, ATransactionThatChangesNothingStoresNothing) {
    Testing::TestServer server({.realTopics = false});
    // The second count needs a transaction of its own, because the reading is stored after the
    // work, at the end of the first.
    const auto changesOf = [&](const std::function<void(Realm&)>& work) {
        int before = 0;
        int after = 0;
        server.Do([&](Realm& realm) {
            before = realm.db.TotalChanges();
            work(realm);
        });
        server.Do([&](Realm& realm) { after = realm.db.TotalChanges(); });
        return after - before;
    };
    EXPECT_EQ(changesOf([](Realm&) {}), 0);
    EXPECT_EQ(changesOf([](Realm& realm) { realm.db.Run("DELETE FROM planted_seeds"); }), 0);
    EXPECT_EQ(
        changesOf([](Realm& realm) { realm.db.Run("INSERT INTO planted_seeds VALUES ('a')"); }), 2)
        << "the row and the clock's reading";
    Clock::Advance(61);
    EXPECT_EQ(changesOf([](Realm&) {}), 1) << "once a minute, at its end";
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
