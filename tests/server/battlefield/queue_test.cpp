// How people come into battlefield matches, over real connections.
#include "server/battlefield/queue.hpp"

#include <gmock/gmock.h>

#include "core/clock.hpp"
#include "data/market_state.hpp"
#include "net/wire/battlefield/tail.hpp"
#include "net/wire/rooms/joined.hpp"
#include "net/wire/rooms/party.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "server/battlefield/battlefield.hpp"
#include "server/party/events.hpp"
#include "server/party/parties.hpp"
#include "server/rooms/rooms.hpp"
#include "server/rooms/rules.hpp"
#include "tests/support/server/hero_player.hpp"
#include "tests/support/server/room_guest.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum RequestsID;
using Testing::HeroPlayer;
using Testing::JoinRoom;
using Testing::NextOfParty;
using Testing::TestClient;

// Matches every 120 seconds fall on even minutes, and a day holds exactly 720 of them. At 23:59:30
// the next is due at midnight, so the window reaches into the next day.
TEST(BfSchedule, AlwaysHasANextMatch) {
    const BfSchedule schedule{.everySeconds = 120};
    const DateTime time = DateTime::From({.year = 2026, .hour = 23, .minute = 59, .second = 30});
    const BfWindow window = schedule.WindowAt(time, 900);
    EXPECT_EQ(window.stage, BfQueueStatus::REGISTERING);
    EXPECT_EQ(window.Ends(), time.AddSeconds(30));
}

TEST(BfSchedule, KnowsDailyHours) {
    // The three times are when registration opens, when the match starts and when it ends. A stage
    // includes its first minute and not its last: 12:00 is already PLAYING, 12:20 already CLOSED.
    // After the last match the count runs to the next morning: from 19:30 it is 270 minutes to
    // midnight and 710 to 11:50, together 980.
    const BfSchedule schedule{.daily = {{"11:50", "12:00", "12:20"}, {"18:50", "19:00", "19:30"}}};
    const struct {
        int hour, minute;
        BfQueueStatus::Stage stage;
        int minutesLeft;
    } cases[] = {
        {0, 0, BfQueueStatus::CLOSED, 710},  {11, 50, BfQueueStatus::REGISTERING, 10},
        {12, 0, BfQueueStatus::PLAYING, 20}, {12, 20, BfQueueStatus::CLOSED, 390},
        {19, 29, BfQueueStatus::PLAYING, 1}, {19, 30, BfQueueStatus::CLOSED, 980},
    };
    for (const auto& c : cases) {
        const DateTime time = DateTime::From({.year = 2026, .hour = c.hour, .minute = c.minute});
        const BfWindow window = schedule.WindowAt(time, 0);
        EXPECT_EQ(window.stage, c.stage) << c.hour << ":" << c.minute;
        EXPECT_EQ((window.Ends() - time).TotalMinutes(), c.minutesLeft) << c.hour;
    }
}

class BfQueueTest : public testing::Test {
protected:
    // Each operation, even CANCEL, is answered with the status as it then stands, so a test can
    // judge the effect of what it has just asked.
    static BfQueueStatus Ask(TestClient& client, BfQueueRequest::Operation operation) {
        client.Send(PARTY, operation);
        Packet packet = NextOfParty(client, PartyAnswer::BATTLEFIELD);
        return ReadLayout<BfQueueStatus>(packet);
    }
    // Waits for the news that a match was found. The key it brings is what JoinRoom needs, and two
    // players with the same key are in the same match.
    static std::string NextKey(TestClient& client) {
        const std::string key = NextOfParty(client, PartyAnswer::MATCH_FOUND).ReadString();
        EXPECT_TRUE(key.starts_with('q') && key.ends_with("@bf")) << key;
        return key;
    }
    /// How the match stands for the player, as soon as the test passes.
    template <class Test>
    static BfState WaitFor(TestClient& client, Test test) {
        // Snapshots that fail the test are dropped. The loop has no limit of its own, so the state
        // waited for must really come.
        while (true) {
            Packet packet = client.Receive(ROOM_SNAP);
            // The tail can be found only by reading what lies before it, in the order of the wire.
            // Names come with some snapshots and not others, one for each entity, hence the flag
            // and the count; skipping a part would shift all that follows.
            ReadOwnState(packet);
            const auto entities = ReadRoomList<RoomEntity>(packet);
            ReadLayout<RoomObjective>(packet);
            ReadRoomList<RoomEvent>(packet);
            if (packet.ReadBool()) {
                ReadLayouts<RoomName>(packet, static_cast<int>(entities.size()));
            }
            packet.ReadByte();
            ReadLayout<RoomOwnStatus>(packet);
            packet.ReadByte();
            if (const BfState state = ReadBfTail(packet).state; test(state)) {
                return state;
            }
        }
    }

    /// The player's team wins, as soon as the fight has begun.
    void FellHall(HeroPlayer& player) {
        // The hall is felled only once the fight is on.
        WaitFor(player, [](const BfState& state) { return state.bfPhase == BfCodes::FIGHTING; });
        server.Do([&](Realm& realm) {
            const Rooms::Place place = realm.State<Rooms>().PlaceOf(player.Account()).value();
            // The room shows its mode as const, so the cast is needed to change the match. Were it
            // a room of another kind, the dynamic_cast would throw.
            auto& match = dynamic_cast<Battlefield&>(const_cast<RoomMode&>(place.room->Mode()));
            for (BfBuilding& building : match.Ground().buildings) {
                if (building.plan.kind == BfCodes::BB_HALL &&
                    building.plan.team != place.room->TeamOf(*place.seat)) {
                    // Only the health is taken; the match must notice by itself, which is why the
                    // end is waited for below.
                    building.health = 0;
                }
            }
        });
        WaitFor(player, [](const BfState& state) { return state.bfPhase == BfCodes::OVER; });
    }

    // Copied out, so that a test can use the rules after the realm is left again.
    EventRules Rules() {
        EventRules rules;
        server.Do([&](Realm& realm) { rules = realm.tables.Get<EventRules>("battlefield_queue"); });
        return rules;
    }

    // Declared before the players, so it is there when they connect and is destroyed after them.
    Testing::TestServer server{{.seeds = {"brisk"}}};
    HeroPlayer first{server};
    HeroPlayer second{server};
};

TEST_F(BfQueueTest, BringsThoseWhoRegisteredIntoOneMatchOnBothSides) {
    EXPECT_TRUE(Ask(first, BfQueueRequest::REGISTER).registered);
    Ask(second, BfQueueRequest::REGISTER);
    // Cancelling and registering again must leave one entry: the count below is 2, not 3.
    EXPECT_FALSE(Ask(second, BfQueueRequest::CANCEL).registered);
    const BfQueueStatus status = Ask(second, BfQueueRequest::REGISTER);
    EXPECT_EQ(status.count, 2);
    EXPECT_EQ(status.window, BfQueueStatus::REGISTERING);
    EXPECT_TRUE(status.practice);

    // Long enough for the match to come due with these seeds.
    server.SkipSeconds(12);
    const std::string key = NextKey(first);
    EXPECT_EQ(NextKey(second), key);
    const RoomJoined one = JoinRoom(first, key);
    const RoomJoined two = JoinRoom(second, key);
    EXPECT_EQ(two.room, one.room);
    EXPECT_NE(two.team, one.team);
    // Whoever sits in his match has nothing to go back to, so no key is offered.
    EXPECT_EQ(Ask(first, BfQueueRequest::STATUS).rejoinKey, "");
}

TEST_F(BfQueueTest, FriendsAndPartiesFightSideBySideAndStrangersEvenThingsOut) {
    HeroPlayer third(server, "SECT_01", "Lan");
    HeroPlayer fourth(server);
    HeroPlayer fifth(server);
    first.Ask(FRIENDS, FriendsOperation::Add, "Lan", std::int64_t{0});
    server.Do([&](Realm& realm) {
        Parties& parties = realm.State<Parties>();
        // The inner Join gives the second player a party, and the outer one brings the fifth into
        // it.
        parties.Join(fifth.Account(), parties.Join(second.Account()));
    });
    // The indices below follow this order: 0 and 2 are friends, 1 and 4 a party. The fourth, at 3,
    // is a stranger.
    HeroPlayer* const players[] = {&first, &second, &third, &fourth, &fifth};
    for (HeroPlayer* player : players) {
        Ask(*player, BfQueueRequest::REGISTER);
    }
    server.SkipSeconds(12);
    std::vector<int> teams;
    for (HeroPlayer* player : players) {
        teams.push_back(JoinRoom(*player, NextKey(*player)).team);
    }
    EXPECT_EQ(teams[0], teams[2]) << "friends";
    EXPECT_EQ(teams[1], teams[4]) << "a party";
    // Two pairs on one side would make it 4 against 1. On opposite sides the stranger makes it 3
    // against 2, whichever he joins, so his team is not checked.
    EXPECT_NE(teams[0], teams[1]);
}

TEST_F(BfQueueTest, WhoeverComesAsAMatchBeginsHoldsUpNobody) {
    Ask(first, BfQueueRequest::REGISTER);
    // The match is due, but the queue looks only once a second.
    server.Do([&](Realm& realm) {
        // Skipped and registered within one Do, so the queue cannot look in between. The second
        // player comes after the match is due and must still get into it.
        realm.clock.Skip(12.0);
        realm.State<BfQueue>().Register(realm, second.Account());
    });
    EXPECT_EQ(NextKey(first), NextKey(second));
}

TEST_F(BfQueueTest, WhoeverIsAwayAsHisMatchBeginsReadsOfItLater) {
    Ask(first, BfQueueRequest::REGISTER);
    Ask(second, BfQueueRequest::REGISTER);
    first.GoAway();
    server.SkipSeconds(12);
    // Waited for so that the match has surely begun before the first player's hero is looked at.
    NextKey(second);
    server.Do([&](Realm& realm) {
        EXPECT_THAT(
            LoadHero(realm, first.Account()).missed,
            testing::ElementsAre(testing::StartsWith("Trận bạn đã báo danh đã bắt đầu lúc ")));
    });
}

TEST_F(BfQueueTest, AMatchThatTheMachineHasSleptThroughIsOver) {
    constexpr double kNight = 8 * 3600;
    Ask(first, BfQueueRequest::REGISTER);
    // Moves the calendar by eight hours, far beyond the start of the match and its end.
    Clock::MoveCalendar(kNight);
    std::string told;  // first that a war's hours are near, if they are
    // Other notices may come before the one about the missed match, and are passed over.
    while (!told.starts_with("Trận bạn đã báo danh đã bắt đầu lúc ")) {
        told = NextOfParty(first, PartyAnswer::NOTICE).ReadString();
    }
    EXPECT_FALSE(Ask(first, BfQueueRequest::STATUS).registered);
}

TEST_F(BfQueueTest, ABotHoldsTheSeatOfWhoeverIsGone) {
    Ask(first, BfQueueRequest::REGISTER);
    server.SkipSeconds(12);
    const std::string key = NextKey(first);
    const RoomJoined before = JoinRoom(first, key);
    first.Send(ROOM_CMD, BfCodes::CMD_BUY, BfCodes::SCROLL);
    // The purchase must have reached the match before the player leaves.
    WaitFor(first, [](const BfState& state) { return state.bfScr == 1; });

    JoinRoom(first, "lab");  // another room
    // No way back is offered while he is in any room, even a different one; it returns with the
    // leaving.
    EXPECT_EQ(Ask(first, BfQueueRequest::STATUS).rejoinKey, "");
    first.Send(ROOM_LEAVE);
    EXPECT_EQ(Ask(first, BfQueueRequest::STATUS).rejoinKey, key);
    const RoomJoined after = JoinRoom(first, key);
    // The same entity, resumed: he takes his old hero back from the bot, not a new one.
    EXPECT_EQ(after.ent, before.ent);
    EXPECT_TRUE(after.resumed);
    EXPECT_EQ(Ask(first, BfQueueRequest::STATUS).rejoinKey, "");
}

TEST_F(BfQueueTest, PracticeBeginsAtOnceAndEndsWithItsPlayer) {
    first.Send(PARTY, BfQueueRequest::PRACTICE);
    const std::string key = NextKey(first);
    JoinRoom(first, key);
    // A practice belongs to the one who began it: the second player has the right key and still
    // gets no room.
    EXPECT_LT(JoinRoom(second, key).room, 1);
    first.Send(ROOM_LEAVE);
    EXPECT_EQ(NextOfParty(first, PartyAnswer::NOTICE).ReadString(),
              "TRẬN ĐỊA: Trận đấu giữ chỗ của bạn trong 45 giây, hoặc tới khi bạn vào trận khác.");
    EXPECT_EQ(Ask(first, BfQueueRequest::STATUS).rejoinKey, "") << "he could not register";
    first.Send(PARTY, BfQueueRequest::PRACTICE);
    EXPECT_EQ(NextKey(first), key) << "he may not have meant to leave";
    server.Do([&](Realm& realm) {
        Rooms& rooms = realm.State<Rooms>();
        // Looks the hero up anew and returns a copy, so a call after some ticks shows him as he
        // then is.
        const auto hero = [&] {
            const Rooms::Place place = rooms.PlaceOf(first.Account()).value();
            return *place.room->TheField().Find(place.seat->ent);
        };
        const MpPoint stood = hero().Place();
        const int ticks = ToTicks(RoomRulesOf(realm).linkGraceSeconds);
        // Stops 30 ticks, a second, before the grace runs out. Until then the hero keeps his place
        // and his potion and is shielded.
        for (int tick = 0; tick < ticks - 30; ++tick) {
            rooms.Advance(realm, {});
        }
        EXPECT_EQ(hero().Place(), stood);
        EXPECT_EQ(hero().mover.pot, 1) << "the computer spends nothing of his";
        EXPECT_GT(hero().shieldedTicks, 0);
        // With these 32 the ticks come to two more than the grace, so the practice has ended and
        // the next request brings a new key.
        for (int tick = 0; tick < 32; ++tick) {
            rooms.Advance(realm, {});
        }
    });
    first.Send(PARTY, BfQueueRequest::PRACTICE);
    EXPECT_NE(NextKey(first), key);
}

TEST_F(BfQueueTest, APracticeWhosePlayerIsLostEndsAndMakesRoomForOthers) {
    first.Send(PARTY, BfQueueRequest::PRACTICE);
    JoinRoom(first, NextKey(first));
    server.Do([&](Realm& realm) {
        Rooms& rooms = realm.State<Rooms>();
        const auto play = [&](double seconds) {
            for (int tick = 0; tick < ToTicks(seconds); ++tick) {
                rooms.Advance(realm, {});
            }
        };
        const double goesOn = realm.tables.Get<BattlefieldRules>("battlefield").abandonedSeconds;
        const RoomRules& rules = RoomRulesOf(realm);
        // A lost link, not a leaving: here a bot plays on first, for abandonedSeconds.
        rooms.LinkLost(rooms.PlaceOf(first.Account())->seat->peer);
        play(goesOn - 1);
        EXPECT_TRUE(rooms.PlaceOf(first.Account())) << "a bot plays on for him";
        // This one practice fills the number of unofficial wars allowed, so no other could begin.
        EXPECT_FALSE(rooms.HasRoomFor(realm, rules.mostUnofficialWars));
        // Together with the ticks above this makes abandonedSeconds + linkGraceSeconds + 1, just
        // past the end. The seat and the room must then both be free.
        play(rules.linkGraceSeconds + 2);
        EXPECT_FALSE(rooms.PlaceOf(first.Account()));
        EXPECT_TRUE(rooms.HasRoomFor(realm, rules.mostUnofficialWars));
    });
}

TEST_F(BfQueueTest, PaysWhoeverWasAwayOnlyForAMomentHoweverHeLeft) {
    HeroPlayer third{server};
    HeroPlayer deserter{server};
    HeroPlayer* const players[] = {&first, &second, &third, &deserter};
    for (HeroPlayer* player : players) {
        Ask(*player, BfQueueRequest::REGISTER);
    }
    server.SkipSeconds(12);
    for (HeroPlayer* player : players) {
        JoinRoom(*player, NextKey(*player));
    }
    deserter.GoAway();
    server.Do([](Realm& realm) {
        // One tick beyond the longest absence that is still paid. The ticks are run by hand, so
        // the other three are not away meanwhile.
        for (int tick = 0; tick < ToTicks(RoomRulesOf(realm).mostAwaySeconds) + 1; ++tick) {
            realm.State<Rooms>().Advance(realm, {});
        }
    });
    // Two ways of being gone for a moment: one leaves by command, the other loses his connection.
    // Both must be paid.
    second.Send(ROOM_LEAVE);
    third.GoAway();
    // Read away first, or it would be taken for the notice of the reward below.
    NextOfParty(second, PartyAnswer::NOTICE);  // that his place is kept
    FellHall(first);
    EXPECT_THAT(NextOfParty(second, PartyAnswer::NOTICE).ReadString(),
                testing::HasSubstr(" TRẬN · NHẬN "));
    server.Do([&](Realm& realm) {
        // He has no connection, so his reward is told in the messages he missed; the deserter
        // finds there that he gets nothing.
        EXPECT_THAT(LoadHero(realm, third.Account()).missed,
                    testing::ElementsAre(testing::HasSubstr(" TRẬN · NHẬN ")));
        EXPECT_THAT(LoadHero(realm, deserter.Account()).missed,
                    testing::ElementsAre(testing::HasSubstr("không có thưởng")));
    });
}

TEST_F(BfQueueTest, OnlyAMatchThatPeopleRegisteredForPays) {
    // Taken from the first player and used for the second as well, since both begin with the same
    // silver.
    const int before = first.State().silver;
    first.Send(PARTY, BfQueueRequest::PRACTICE);
    JoinRoom(first, NextKey(first));
    FellHall(first);
    const std::string told = NextOfParty(first, PartyAnswer::NOTICE).ReadString();
    EXPECT_TRUE(told.starts_with("TRẬN ĐỊA\nĐiểm phe ta: ")) << told;
    EXPECT_TRUE(told.ends_with("\nNHÀ CHÍNH BỊ PHÁ\nTHẮNG TRẬN\nLuyện trận không có thưởng."))
        << told;
    first.Send(ROOM_LEAVE);
    // The practice was won, and still the silver is what it was.
    EXPECT_EQ(first.State().silver, before);

    for (HeroPlayer* player : {&first, &second}) {
        Ask(*player, BfQueueRequest::REGISTER);
    }
    server.SkipSeconds(12);
    const std::string key = NextKey(first);
    JoinRoom(second, NextKey(second));
    JoinRoom(first, key);
    // Fells the hall of the side opposite the first player, so he wins and the second loses.
    FellHall(first);
    EXPECT_NE(NextOfParty(first, PartyAnswer::NOTICE).ReadString().find("\nTHẮNG TRẬN · NHẬN "),
              std::string::npos);
    EXPECT_NE(NextOfParty(second, PartyAnswer::NOTICE).ReadString().find("\nTHUA TRẬN · NHẬN "),
              std::string::npos);
    const EventRules rules = Rules();
    // Compared with the rules of the running server, so other amounts in the tables do not break
    // the test.
    EXPECT_EQ(first.State().silver, before + rules.rewards.win.silver);
    EXPECT_EQ(second.State().silver, before + rules.rewards.loss.silver);
    first.Send(ROOM_LEAVE);
    // A finished match offers no way back, even to someone who leaves it only now.
    EXPECT_EQ(Ask(first, BfQueueRequest::STATUS).rejoinKey, "");
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
