// Rooms over real connections.
#include "server/rooms/rooms.hpp"

#include <gtest/gtest.h>

#include "core/clock.hpp"
#include "core/files.hpp"
#include "core/numbers.hpp"
#include "net/wire/rooms/requests.hpp"
#include "server/rooms/arranged.hpp"
#include "server/rooms/client_logs.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum RequestsID;
using Testing::HeroPlayer;
using Testing::TestClient;

/// Keeps something at the first tick, and fails when it is told to.
class Moody : public RoomMode {
public:
    Seats SeatRules() const override { return {.teamSize = 1, .botAfterSeconds = 1e6}; }
    void Advance(Field& field) override {
        // A command only sets the flag. The exception comes out of the next tick, where the room
        // itself is running.
        if (fails_) {
            throw std::runtime_error("failed on purpose");
        }
        // The exchange answers false just once, so each room stores a single chest.
        if (!std::exchange(hasStored_, true)) {
            field.Store([](Realm& realm) { realm.db.Run("INSERT INTO loot VALUES ('chest')"); });
        }
    }
    BotAim AimOf(const Field& /*field*/, const RoomHero& /*bot*/) const override { return {}; }
    void Command(Field& /*field*/, RoomHero& /*sender*/, const RoomCommand& /*command*/) override {
        fails_ = true;
    }

private:
    bool hasStored_ = false;
    bool fails_ = false;
};

void InstallMoody(Realm& realm) {
    realm.schema.Add("loot", {"CREATE TABLE loot (item TEXT)"});
    // Entered by name, the mode is chosen by the part of a room key after the @, as in "a@moody".
    realm.State<RoomModes>().byName["moody"] = [](Realm&, const RoomKey&) {
        return NewRoom{.mode = std::make_unique<Moody>()};
    };
}

class RoomConnections : public testing::Test {
protected:
    static RoomJoined Join(TestClient& client, std::string_view key = "lab",
                           std::string_view mode = "lab") {
        // The skills and the name sent here are made up. The room must take both from the
        // database, as the first test checks.
        client.Send(ROOM_JOIN, mode, "", key, "a|b|c|d", "Giả", 0);
        Packet answer = client.Receive(ROOM_JOINED);
        return ReadLayout<RoomJoined>(answer);
    }

    struct Seen {
        RoomOwnState own;
        std::vector<RoomEntity> entities;
        std::vector<RoomName> names;
    };

    /// The next snapshot that passes the test.
    template <class Test>
    static Seen WaitFor(TestClient& client, Test test) {
        // Snapshots that fail the test are dropped, so each later call goes on from where the last
        // one stopped.
        while (true) {
            Packet packet = client.Receive(ROOM_SNAP);
            // Members in braces are initialised from left to right, so the own state is read
            // before the entities, as it lies in the packet.
            Seen seen{.own = ReadOwnState(packet), .entities = ReadRoomList<RoomEntity>(packet)};
            // Nobody needs the objective and the events, but they must be read to get to the names
            // behind them.
            ReadLayout<RoomObjective>(packet);
            ReadRoomList<RoomEvent>(packet);
            if (packet.ReadBool()) {
                seen.names = ReadLayouts<RoomName>(packet, Count(seen.entities));
            }
            if (test(seen)) {
                return seen;
            }
        }
    }

    // Declared before the players, who connect to it, and so destroyed after them.
    Testing::TestServer server{{.extraTopic = InstallMoody}};
    HeroPlayer first{server};
    HeroPlayer second{server};
};

TEST_F(RoomConnections, TwoPlayersSeeEachOtherAsTheDatabaseKnowsThem) {
    const RoomJoined joined = Join(first);
    EXPECT_EQ(joined.ent, 1);
    EXPECT_EQ(joined.team, 0);
    EXPECT_EQ(Join(second).room, joined.room);

    // Not every snapshot brings names, hence the wait for one that has both.
    const auto hasBoth = [](const Seen& seen) { return seen.names.size() == 2; };
    const Seen seen = WaitFor(first, hasBoth);
    EXPECT_EQ(seen.names[1].account, second.Account());
    EXPECT_EQ(seen.names[1].name, "Tester");
    EXPECT_TRUE(seen.names[1].skills.starts_with("SKILL_SL_DAO_21|"));

    first.Send(ROOM_INPUT, 5, std::uint8_t{127}, std::uint8_t{0}, std::uint8_t{0});
    const float start = seen.entities[0].x;
    // Once input 5 is acknowledged it has been played, and the other player must then see the
    // first hero further to the right.
    WaitFor(first, [](const Seen& now) { return now.own.ack == 5; });
    WaitFor(second, [&](const Seen& now) { return now.entities[0].x > start; });
}

TEST_F(RoomConnections, ALostLinkResumesItsPlace) {
    const std::string token = first.Tables().password;
    const RoomJoined before = Join(first);
    {
        // A second connection of the same device and account, opened while the first still stands.
        TestClient again(server.Port(), first.Device());
        ASSERT_TRUE(again.SignIn(token));
        const RoomJoined after = Join(again);
        EXPECT_EQ(after.ent, before.ent);
        EXPECT_TRUE(after.resumed);
    }
    EXPECT_FALSE(before.resumed);
    // The other link had lost the seat, and leaves through it no more.
    first.Send(ROOM_INPUT, 9, std::uint8_t{0}, std::uint8_t{0}, std::uint8_t{0});
    // Had the old link kept its seat, its input 9 would now be the last one known.
    EXPECT_EQ(Join(first).lastSeq, 0);
}

TEST_F(RoomConnections, WhoeverLeavesAMatchCanComeBackUnlessHeHasGoneElsewhere) {
    constexpr std::string_view kKey = "luyen1@thuai";
    const auto waiting = [this] {
        // It also orders the two threads of the talk: a question put to the realm sooner might
        // overtake the join or the leave.
        first.HasReceived(ROOM_LOG);  // all that he has sent has been read
        std::string key;
        server.Do([&](Realm& realm) {
            key = realm.State<ArrangedMatches>().RejoinKeyOf(realm, first.Account(), "thuai");
        });
        return key;
    };
    const RoomJoined before = Join(first, kKey);
    WaitFor(first, [](const Seen&) { return true; });
    // Whoever is still in the match has nothing to come back to.
    EXPECT_EQ(waiting(), "");
    first.Send(ROOM_LEAVE);
    EXPECT_EQ(waiting(), kKey);
    Join(second, kKey);
    second.Send(ROOM_INPUT, 7, std::uint8_t{0}, std::uint8_t{0}, std::uint8_t{0});
    // The acknowledged input shows that the room has gone on ticking after he left. His hero
    // stands in it still, as no other takes his seat.
    const Seen without = WaitFor(second, [](const Seen& now) { return now.own.ack == 7; });
    const auto hero = std::ranges::find(without.entities, before.ent, &RoomEntity::ent);
    EXPECT_EQ(hero->fl & MpCodes::FL_BOT, 0) << "no computer plays for him";

    const RoomJoined after = Join(first, kKey);
    EXPECT_EQ(after.ent, before.ent);
    EXPECT_TRUE(after.resumed);
    // Joining another room gives up the match, so leaving that one offers no way back.
    Join(first, "lab");
    first.Send(ROOM_LEAVE);
    EXPECT_EQ(waiting(), "");
}

TEST_F(RoomConnections, WhoeverSignsInToAnotherAccountHasLeft) {
    Join(first);
    Join(second);
    // A further player is made only for the password of another account, with which the first link
    // then signs in.
    ASSERT_TRUE(first.SignIn(HeroPlayer(server).Tables().password));
    server.Do([this](Realm& realm) {
        EXPECT_FALSE(realm.State<Rooms>().PlaceOf(first.Account()));
        EXPECT_TRUE(realm.State<Rooms>().PlaceOf(second.Account()));
    });
}

TEST_F(RoomConnections, ATownRoomBringsItsGridAndObstacles) {
    first.Send(ROOM_JOIN, "world", "", "lab", "|||", "", 0);
    Packet answer = first.Receive(ROOM_JOINED);
    ReadLayout<RoomJoined>(answer);
    const std::optional<RoomArena> arena = ReadRoomArena(answer);
    ASSERT_TRUE(arena && arena->obstacles);
    // The arena is the last part of the answer, so nothing may be left over.
    EXPECT_EQ(answer.UnreadLength(), 0);
    EXPECT_EQ(arena->account, 0);
    int cells = 0;
    for (const RoomObstacle& obstacle : *arena->obstacles) {
        cells += obstacle.columns * obstacle.rows;
        EXPECT_TRUE(arena->grid.Cb(obstacle.x * arena->grid.N + obstacle.y, 0));
    }
    // Each blocked cell belongs to exactly one obstacle: an overlap or a stray cell would make the
    // two numbers differ.
    EXPECT_EQ(std::ranges::count(arena->grid.B, true), cells);
    for (const int team : {0, 1}) {
        EXPECT_FALSE(arena->grid.Hit(arena->grid.SpawnOf(team), team));
        // Neither team may start in a wall or be walled off from the centre.
        EXPECT_TRUE(arena->grid.PathStep(arena->grid.SpawnOf(team),
                                         {arena->grid.CX, arena->grid.CZ}, team));
    }
}

TEST_F(RoomConnections, OddKeysAndModesAreRefused) {
    for (const std::string& key :
         {std::string("x@nowhere"), std::string(65, 'k'), std::string("two words")}) {
        EXPECT_EQ(Join(first, key).room, 0) << key;
    }
}

TEST_F(RoomConnections, ChatReachesTheOwnTeamOnlyAndNotTooOften) {
    Join(first);
    Join(second);
    for (int i = 0; i < 5; ++i) {
        first.Send(TCHAT, MpCodes::CHAT_TEXT, -1, "a\n" + std::string(500, 'a'));
    }
    Packet packet = first.Receive(TCHAT);
    const auto heard = ReadLayout<RoomHeard>(packet);
    EXPECT_EQ(heard.sender, 1);
    // The line break becomes a space and the text ends at 60 characters: two for "a " and 58 more.
    EXPECT_EQ(heard.chat.text, "a " + std::string(58, 'a'));
    EXPECT_FALSE(first.HasReceived(TCHAT));
    // The second player was put on the other team, so he hears nothing. Of the five messages the
    // first hears only one.
    EXPECT_FALSE(second.HasReceived(TCHAT));
}

TEST_F(RoomConnections, WhatASnapshotShowsIsStoredAndAFailureClosesOnlyItsRoom) {
    Join(first, "a@moody");
    Join(second, "b@moody");
    WaitFor(first, [](const Seen&) { return true; });
    // At least one, because the other room may or may not have stored its own chest by now.
    server.Do([](Realm& realm) { EXPECT_GE(realm.db.Rows("SELECT * FROM loot").size(), 1U); });
    // The number does not matter, since this mode fails after any command.
    first.Send(ROOM_CMD, 99);
    EXPECT_TRUE(first.WaitUntilDropped());
    const int tick = WaitFor(second, [](const Seen&) { return true; }).own.tick;
    // Ten more ticks show that the second room still runs and has not merely sent a snapshot that
    // was on its way.
    WaitFor(second, [&](const Seen& now) { return now.own.tick > tick + 10; });
}

TEST_F(RoomConnections, ARoomRunsOnHoweverLongTheServerHasRun) {
    Join(first);
    WaitFor(first, [](const Seen&) { return true; });
    // In milliseconds this is 2,592,000,000, more than a signed 32-bit number holds, which ends
    // after about 24.9 days.
    constexpr double kThirtyDays = 30.0 * 24.0 * 3600.0;
    Clock::Advance(kThirtyDays);
    first.Send(ROOM_INPUT, 5, std::uint8_t{127}, std::uint8_t{0}, std::uint8_t{0});
    WaitFor(first, [](const Seen& now) { return now.own.ack == 5; });
    first.Send(TCHAT, MpCodes::CHAT_TEXT, -1, "a");
    first.Receive(TCHAT);
}

TEST_F(RoomConnections, EachLineOfTheClientLogsTellsWhoSentIt) {
    const auto send = [](TestClient& client, std::string_view text) {
        client.Send(ROOM_LOG, text);
        client.HasReceived(ROOM_LOG);  // the log has been taken
    };
    send(first, "START,1\nFPS,6");
    // The pieces are cut in the middle of a line: "FPS,6" and "0" have to become one line with one
    // sender in front.
    send(first, "0\nOWN,");
    // This arrives while the line "OWN," of the first player is open. That line is ended, and the
    // number at the start of the text does not pass for its sender, as the true one is put before
    // it.
    send(second, fmt::format("START\n{} FORGED\x1b[2J\r\n", first.Account()));
    send(first, "5\n");
    // The escape character and the carriage return come out as spaces. The late "5" gets a line
    // and a sender of its own, for its beginning was already closed.
    EXPECT_EQ(Files::ReadText(RoomLogOf(server.DatabaseFile())),
              fmt::format("{0} START,1\n{0} FPS,60\n{0} OWN,\n"
                          "{1} START\n{1} {0} FORGED [2J \n{0} 5\n",
                          first.Account(), second.Account()));
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
