// How people come into wars.
#include <gtest/gtest.h>

#include "net/wire/rooms/joined.hpp"
#include "net/wire/rooms/party.hpp"
#include "net/wire/rooms/requests.hpp"
#include "net/wire/rooms/war.hpp"
#include "server/party/events.hpp"
#include "server/party/matches.hpp"
#include "server/party/sides.hpp"
#include "server/rooms/rooms.hpp"
#include "server/war/simulation/steps.hpp"
#include "server/war/war_room.hpp"
#include "tests/server/war/war_screen.hpp"
#include "tests/support/server/hero_player.hpp"
#include "tests/support/server/room_guest.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum RequestsID;
using Testing::HeroPlayer;
using Testing::JoinRoom;
using Testing::NextOfParty;
using Testing::TestClient;

// Accounts 2 and 3 share a band and must not be parted. Their 5 + 5 = 10 against 9 + 2 = 11 is
// then the most even split; with account 4 on their side it would be 12 against 9.
TEST(WarTeams, ClanMatesFightTogetherAgainstEquals) {
    constexpr int kClan = 7;
    const std::vector<RoomTeams> wars = DrawSides({{.account = 1, .strength = 9},
                                                   {.account = 2, .band = kClan, .strength = 5},
                                                   {.account = 3, .band = kClan, .strength = 5},
                                                   {.account = 4, .strength = 2}},
                                                  10);
    ASSERT_EQ(wars.size(), 1U);
    const RoomTeams& teams = wars.front();
    EXPECT_EQ(teams.at(2), teams.at(3));
    EXPECT_EQ(teams.at(1), teams.at(4));
    EXPECT_NE(teams.at(1), teams.at(2));
}

// A war holds two sides of ten, so 25 players need two wars. The band of 14 is larger than a side
// and cannot stay together as a whole, yet no side may exceed ten for its sake.
TEST(WarTeams, TooManyForOneWarFightSeveral) {
    std::vector<Registered> players;
    for (int account = 1; account <= 25; ++account) {
        players.push_back({.account = account, .band = account <= 14 ? 1 : 0, .strength = 1});
    }
    const std::vector<RoomTeams> wars = DrawSides(players, 10);
    ASSERT_EQ(wars.size(), 2U);
    std::size_t all = 0;
    for (const RoomTeams& teams : wars) {
        all += teams.size();
        for (const int team : {0, 1}) {
            EXPECT_LE(std::ranges::count(teams, team, &RoomTeams::value_type::second), 10);
        }
    }
    // Nobody is left out for the sake of even sides.
    EXPECT_EQ(all, 25U);
}

/// The war that was opened last.
struct OpenedWar {
    // Not owned: the war belongs to its room, so this may be used only as long as that room
    // exists. It is null until a war has been opened.
    WarRoom* room = nullptr;
};

// Wraps the function that opens wars, so that tests can reach into the war the server has just
// opened. The mode has to be registered before, as its function is still the one that does the
// work.
void WatchWars(Realm& realm) {
    auto& open = realm.State<RoomModes>().byName["kv"];
    // Captures a copy of the former function. By reference, the new one would call itself without
    // end, since it is stored in the same place.
    open = [open](Realm& at, const RoomKey& key) {
        NewRoom opened = open(at, key);
        // Only looks at the mode; the returned room goes on owning it.
        at.State<OpenedWar>().room = dynamic_cast<WarRoom*>(opened.mode.get());
        return opened;
    };
}

// A server with a clock that can be moved on, and two players. The tests go through the same steps
// as real clients, sending requests and reading answers, and use server.Do where they need to
// change a war directly.
class WarQueueTest : public testing::Test {
protected:
    // Each operation is answered with the status of the queue, so this serves for registering as
    // well as for asking.
    static WarQueueStatus Ask(TestClient& client, WarQueueRequest::Operation operation) {
        client.Send(PARTY, operation);
        Packet packet = NextOfParty(client, PartyAnswer::WAR);
        return ReadLayout<WarQueueStatus>(packet);
    }
    void AwaitRegistration() {
        constexpr int kTimeEnough = 60;  // seconds
        const auto next = [&] { return Ask(first, WarQueueRequest::STATUS).queue; };
        // Each call of next() asks the server anew. A window that is open but has less than a
        // minute left is passed over: with 30 seconds to go, the clock moves on 31 and the search
        // continues, so that several players have time to register.
        while (next().window != BfQueueStatus::REGISTERING || next().secs < kTimeEnough) {
            server.SkipSeconds(next().secs + 1);
        }
    }
    /// Has them register for the next war, and gives its key once it begins.
    std::string MeetInAWar(const std::vector<TestClient*>& clients) {
        const auto next = [&] { return Ask(*clients.front(), WarQueueRequest::STATUS).queue; };
        AwaitRegistration();
        for (TestClient* client : clients) {
            EXPECT_TRUE(Ask(*client, WarQueueRequest::REGISTER).queue.registered);
        }
        // One second past the end of registration, when the war begins.
        server.SkipSeconds(next().secs + 1);
        std::string key;
        for (TestClient* client : clients) {
            // Every client has to read its own message, or it would be taken for the answer to a
            // later request. The last key is returned, which suits groups small enough to share
            // one war.
            key = NextOfParty(*client, PartyAnswer::MATCH_FOUND).ReadString();
        }
        return key;
    }
    /// Reads on until the player knows of every village, and of what has fallen in one.
    static WarScreen WatchUntilFallen(TestClient& client, int plot) {
        WarScreen screen;
        // One snapshot need not tell everything, so the screen gathers them until all 20 villages
        // are known.
        while (screen.health.size() < 20 || !screen.fallenWalls.contains(plot)) {
            screen.Read(client.Receive(ROOM_SNAP));
        }
        return screen;
    }

    // Declared before the players, so it is there when they connect and outlives them.
    Testing::TestServer server{{.extraTopic = WatchWars}};
    HeroPlayer first{server};
    HeroPlayer second{server};
};

TEST_F(WarQueueTest, WhoeverRegistersInTimeIsLetIn) {
    const auto next = [this] { return Ask(first, WarQueueRequest::STATUS); };
    EXPECT_EQ(next().slots, "12:00,20:00");
    // One second into the next window. Which one that is depends on the time of day at which the
    // server starts, hence the condition below.
    server.SkipSeconds(next().queue.secs + 1);
    if (next().queue.window != BfQueueStatus::REGISTERING) {
        EXPECT_FALSE(Ask(first, WarQueueRequest::REGISTER).queue.registered);
    }
    const std::string key = MeetInAWar({&first, &second});
    const RoomJoined one = JoinRoom(first, key);
    const RoomJoined two = JoinRoom(second, key);
    EXPECT_EQ(one.room, two.room);
    // With two players, each side gets one.
    EXPECT_NE(one.team, two.team);
    EXPECT_EQ(next().queue.window, BfQueueStatus::PLAYING);
    EXPECT_EQ(next().queue.count, 2) << "as long as they fight";

    // Comes while the war of the day is being played, to show that a practice is open to those who
    // missed it.
    HeroPlayer late{server};
    late.Send(PARTY, WarQueueRequest::PRACTICE);
    const std::string practice = NextOfParty(late, PartyAnswer::MATCH_FOUND).ReadString();
    const BfQueueStatus told = Ask(late, WarQueueRequest::STATUS).queue;
    EXPECT_EQ(told.rejoinKey, practice);
    EXPECT_FALSE(told.registered) << "for a practice, nobody registers";
    // Registration opens ten minutes before a war. While that of 12:00 is being played, the next
    // one opens at 19:50, and during that of 20:00 at 11:50.
    EXPECT_EQ(told.reg, told.opn == "12:00" ? "19:50" : "11:50") << "for the next war";
}

TEST_F(WarQueueTest, AllInOneWarSeeTheSameAndOnlyAlliesHearEachOther) {
    constexpr int kVillage = 5;
    // With three players one side has two, who can hear each other, and the other has one, who
    // must not.
    HeroPlayer third{server};
    const std::string key = MeetInAWar({&first, &second, &third});
    std::array<std::vector<TestClient*>, 2> sides;
    for (TestClient* client : std::vector<TestClient*>{&first, &second, &third}) {
        sides.at(JoinRoom(*client, key).team).push_back(client);
    }
    int plot = 0;
    server.Do([&](Realm& realm) {
        Kharu::War& war = realm.State<OpenedWar>().room->TheWar();
        const Kharu::Village& village = war.villages.all[kVillage];
        // The screens name villages by plot, which need not equal the number of the lord.
        plot = war.lords[kVillage].plot;
        // Two walls and a building that is no wall: the first two must show up as fallen walls,
        // the third must not.
        for (const int house : {village.walls[0], village.walls[4], village.buildings[2]}) {
            Kharu::Hurt(war, {.what = Kharu::Target::What::House, .index = house}, 1e6f,
                        {.team = 1});
        }
    });
    const WarScreen seen = WatchUntilFallen(first, plot);
    // Walls are told by their position within the village, so the expected numbers are the 0 and 4
    // from above.
    EXPECT_EQ(seen.fallenWalls.at(plot), (std::set<int>{0, 4}));
    const WarScreen other = WatchUntilFallen(second, plot);
    EXPECT_EQ(other.fallenWalls, seen.fallenWalls);
    EXPECT_EQ(other.health, seen.health);

    const std::size_t pair = sides[0].size() == 2 ? 0 : 1;
    sides.at(pair)[0]->Send(TCHAT, MpCodes::CHAT_TEXT, -1, "Qua sông!");
    Packet heard = sides.at(pair)[1]->Receive(TCHAT);
    EXPECT_EQ(ReadLayout<RoomHeard>(heard).chat.text, "Qua sông!");
    // Asked only after the ally has received the text, when it has already been passed on.
    EXPECT_FALSE(sides.at(1 - pair)[0]->HasReceived(TCHAT));

    // The connection is lost without the player leaving the war. Whoever returns has to be told of
    // walls that fell before, and not only of new changes.
    first.GoAway();
    TestClient again(server.Port(), first.Device());
    ASSERT_TRUE(again.SignIn(first.Tables().password));
    EXPECT_TRUE(JoinRoom(again, key).resumed);
    const WarScreen back = WatchUntilFallen(again, plot);
    EXPECT_EQ(back.fallenWalls, seen.fallenWalls);
    EXPECT_EQ(back.health, seen.health);
}

TEST_F(WarQueueTest, PractiseIsAlwaysOfferedAndWaitsForWhoeverLeaves) {
    EXPECT_TRUE(Ask(first, WarQueueRequest::STATUS).queue.practice);
    first.Send(PARTY, WarQueueRequest::PRACTICE);
    const std::string key = NextOfParty(first, PartyAnswer::MATCH_FOUND).ReadString();
    EXPECT_TRUE(key.ends_with("@kv")) << key;
    const RoomJoined before = JoinRoom(first, key);
    EXPECT_GT(before.room, 0);
    // Waits until the war is really being shown before leaving it.
    first.Receive(ROOM_SNAP);

    first.Send(ROOM_LEAVE);
    first.Send(PARTY, WarQueueRequest::PRACTICE);
    // The same key as before: the practice he left is offered again instead of a new one.
    EXPECT_EQ(NextOfParty(first, PartyAnswer::MATCH_FOUND).ReadString(), key);
    const RoomJoined after = JoinRoom(first, key);
    // The same unit, so he takes up his old seat and does not get a second one.
    EXPECT_EQ(after.ent, before.ent);
    EXPECT_TRUE(after.resumed);
    // A room below 1 means that entry was refused.
    EXPECT_LT(JoinRoom(second, key).room, 1) << "it is somebody else's";
}

// The two kinds of match shut each other out for the same hour, so both orders of registering are
// tried, with a cancellation in between that has to free the hour again.
TEST_F(WarQueueTest, NobodyRegistersForTwoMatchesOfOneHour) {
    const auto lastWords = [this] { return NextOfParty(first, PartyAnswer::NOTICE).ReadString(); };
    AwaitRegistration();
    const std::string hour = Ask(first, WarQueueRequest::STATUS).queue.opn;
    first.Send(PARTY, BfQueueRequest::REGISTER);
    // The refusal comes as a status that says not registered; the reason follows as a separate
    // notice, which is read next.
    EXPECT_FALSE(Ask(first, WarQueueRequest::REGISTER).queue.registered);
    EXPECT_EQ(lastWords(), "Bạn đã báo danh TRẬN ĐỊA lúc " + hour +
                               ". Muốn vào KHARU thì huỷ báo danh đó trước.");
    first.Send(PARTY, BfQueueRequest::CANCEL);
    EXPECT_TRUE(Ask(first, WarQueueRequest::REGISTER).queue.registered);
    first.Send(PARTY, BfQueueRequest::REGISTER);
    EXPECT_EQ(lastWords(), "Bạn đã báo danh KHARU lúc " + hour +
                               ". Muốn vào TRẬN ĐỊA thì huỷ báo danh đó trước.");
}

TEST_F(WarQueueTest, WhoeverMayMissItsRegistrationByAnotherMatchIsToldSo) {
    constexpr double kMinute = 60.0;
    const auto next = [this] { return Ask(first, WarQueueRequest::STATUS).queue; };
    // Looks for a closed time with at least a minute left, so that the skip below is never
    // negative.
    while (next().window != BfQueueStatus::CLOSED || next().secs < kMinute) {
        server.SkipSeconds(next().secs + 1);
    }
    // Stops exactly one minute before registration for the war opens. With 600 seconds left, it
    // skips 540.
    server.SkipSeconds(next().secs - kMinute);
    // Kept because the notice has to name the times of this very war.
    const BfQueueStatus war = next();
    // This registration is accepted, as the hours differ. The player is merely warned that the
    // match may last into the time for registering.
    first.Send(PARTY, BfQueueRequest::REGISTER);
    EXPECT_EQ(NextOfParty(first, PartyAnswer::NOTICE).ReadString(),
              "Đã báo danh. Trận này có thể kéo quá giờ báo danh KHARU (" + war.reg + "–" +
                  war.opn + ").");
}

TEST_F(WarQueueTest, ItWaitsForWhoeverIsBusyAsItBegins) {
    const std::string key = MeetInAWar({&first});
    // He has been told of the war but enters another room, and so is busy when it begins.
    JoinRoom(first, "lab");
    server.SkipSeconds(6 * 60);
    EXPECT_EQ(Ask(first, WarQueueRequest::STATUS).queue.rejoinKey, "");
    // Leaving the other room is enough for the war to be offered to him again, even six minutes
    // after.
    first.Send(ROOM_LEAVE);
    EXPECT_EQ(Ask(first, WarQueueRequest::STATUS).queue.rejoinKey, key);
    EXPECT_GT(JoinRoom(first, key).room, 0);
}

TEST_F(WarQueueTest, WhoeverStaysToTheEndHearsWhatHeDid) {
    // A practice first, then a war of the day, with the same end. Both give an account of what was
    // done, but a reward is mentioned only in the second.
    for (const bool isOfficial : {false, true}) {
        if (!isOfficial) {
            first.Send(PARTY, WarQueueRequest::PRACTICE);
        }
        const std::string key = isOfficial
                                    ? MeetInAWar({&first, &second})
                                    : NextOfParty(first, PartyAnswer::MATCH_FOUND).ReadString();
        const int team = JoinRoom(first, key).team;
        first.Receive(ROOM_SNAP);
        server.Do([&](Realm& realm) {
            Kharu::War& war = realm.State<OpenedWar>().room->TheWar();
            // Jumps to the end of the preparation, so that the battle is on when the halls are
            // hit.
            war.seconds = war.rules.preparationSeconds;
            for (const Kharu::Village& village : war.villages.all) {
                // Every enemy hall falls at a blow while his own side is spared. This makes the
                // share of destruction 100%, although no enemy soldier was killed.
                if (village.team != team) {
                    Kharu::Hurt(war, {.what = Kharu::Target::What::House, .index = village.hall},
                                1e6f, {.team = team});
                }
            }
        });
        const std::string told = NextOfParty(first, PartyAnswer::NOTICE).ReadString();
        EXPECT_NE(told.find("Phá địch: 100%"), std::string::npos) << told;
        EXPECT_NE(told.find("Quân địch hạ được: 0"), std::string::npos) << told;
        EXPECT_EQ(told.find("NHẬN") != std::string::npos, isOfficial) << told;
        const BfQueueStatus next = Ask(second, WarQueueRequest::STATUS).queue;
        // The battle ended long before its time was up, and the queue must not wait for the rest
        // of it.
        EXPECT_NE(next.window, BfQueueStatus::PLAYING) << "whatever is left of its time";
    }
}

TEST_F(WarQueueTest, AnAccountLeavesOneUnofficialWarBehindAtMostAndItsOfficialOneWaits) {
    // Counts the rooms that keep a seat for the account, whether or not the player is in them at
    // the moment.
    const auto seatsOfFirst = [this] {
        int seats = 0;
        server.Do([&](Realm& realm) {
            seats = static_cast<int>(std::ranges::count_if(
                realm.State<Rooms>().All(),
                [&](const auto& room) { return room->SeatOf(first.Account()) != nullptr; }));
        });
        return seats;
    };
    // Each new war takes away the seat in the one before, so the count stays at one instead of
    // growing to three.
    for (const char* key : {"one@kv", "two@kv", "three@kv"}) {
        EXPECT_GT(JoinRoom(first, key).room, 0);
        EXPECT_EQ(seatsOfFirst(), 1) << key;
    }
    first.Send(PARTY, WarQueueRequest::PRACTICE);
    JoinRoom(first, NextOfParty(first, PartyAnswer::MATCH_FOUND).ReadString());
    EXPECT_EQ(seatsOfFirst(), 1);

    const std::string official = MeetInAWar({&first, &second});
    const RoomJoined before = JoinRoom(first, official);
    // The seat in the war of the day counts apart, so it does not cost him the one in his
    // practice.
    EXPECT_EQ(seatsOfFirst(), 2) << "the practice waits, too";
    // Replaces the practice and leaves the official seat alone: one given up and one gained keep
    // the count at two.
    JoinRoom(first, "four@kv");
    EXPECT_EQ(seatsOfFirst(), 2);
    const RoomJoined after = JoinRoom(first, official);
    EXPECT_EQ(after.room, before.room);
    EXPECT_TRUE(after.resumed);
}

/// Stands for a war, and costs nothing.
class Sham : public RoomMode {
public:
    // One player a side, and bots that would come only after 1,000,000 seconds.
    Seats SeatRules() const override { return {.teamSize = 1, .botAfterSeconds = 1e6}; }
    void Advance(Field& /*field*/) override {}
};

TEST_F(WarQueueTest, BeyondFortyUnofficialWarsNoneOpensAndWhoeverWantsToPractiseIsToldSo) {
    server.Do([](Realm& realm) {
        // Its weight is that of a war, which is what makes it count towards the limit although
        // there is nothing to simulate.
        realm.State<RoomModes>().byName["sham"] = [](Realm&, const RoomKey&) {
            return NewRoom{.mode = std::make_unique<Sham>(), .weight = RoomWeight::kWar};
        };
        Rooms& rooms = realm.State<Rooms>();
        for (int i = 0; i < 40; ++i) {
            // A different player for each, since one account can keep only a single unofficial
            // war. Forty rooms of one player would not last side by side.
            const AccountId player = 1000 + i;
            const auto room =
                rooms.Find(realm, {.instance = std::to_string(i), .mode = "sham"}, player);
            rooms.Admit(realm, room, {.account = player}, /*peer=*/0);
        }
    });
    // Two different modes are refused, neither of them the one that fills the server, so the limit
    // applies to all heavy rooms together.
    EXPECT_LT(JoinRoom(first, "one@kv").room, 1);
    EXPECT_LT(JoinRoom(first, "one@bf").room, 1);
    EXPECT_GT(JoinRoom(first, "one").room, 0) << "a duel costs nothing";
    // The status still offers practice. The refusal comes only when somebody asks for it.
    EXPECT_TRUE(Ask(first, WarQueueRequest::STATUS).queue.practice);
    first.Send(PARTY, WarQueueRequest::PRACTICE);
    EXPECT_EQ(NextOfParty(first, PartyAnswer::NOTICE).ReadString(),
              "Đang có quá nhiều trận luyện. Hãy thử lại sau ít phút.");
    // The war of the day opens beyond the limit, so practices cannot keep registered players out.
    EXPECT_GT(JoinRoom(first, MeetInAWar({&first, &second})).room, 0) << "that of the day does";
}

TEST_F(WarQueueTest, ItsEndPaysWhoeverIsThereAndTellsWhoeverIsAwayDespiteADeletedAccount) {
    HeroPlayer leaver{server};
    const std::string key = MeetInAWar({&first, &second, &leaver});
    // Deleted after the match was made, so the list of players still names an account that no
    // longer exists.
    leaver.Operate(AccountOperation::DELETE, "", leaver.Tables().password, "XOA");
    EXPECT_GT(JoinRoom(first, key).room, 0);

    const int silver = first.State().silver;
    server.Do([&](Realm& realm) {
        // The deleted account stands beside one that is to be paid, so that a failure over the
        // first would show as missing silver for the second.
        const RoomTeams players{{leaver.Account(), 0}, {first.Account(), 1}};
        RewardMatch(realm, {.winner = 1, .players = players});

        // A field made only for this end, which spares the test from playing the war to its close.
        Field field({}, /*seed=*/1);
        for (const auto& [account, team] : players) {
            field.Add({.account = account}, team);
        }
        const AccountId away = CreateAccount(realm, "Vắng Mặt");
        // On the winning side but away for long, so he gets no reward and is left a message
        // instead.
        field.Add({.account = away}, 1).isLongAway = true;
        CloseEvent(RoomKey::Parse({.mode = "world", .key = key}), field,
                   {.event = "KHARU", .winner = 1, .rewards = {.win = {.silver = 1000}}});
        // CloseEvent is not given the realm. What has to be done to accounts is left in the field
        // as deeds, and takes effect only when they are run.
        for (const auto& deed : field.deeds) {
            deed(realm);
        }
        EXPECT_EQ(LoadHero(realm, away).missed,
                  std::vector<std::string>{
                      "KHARU: THẮNG TRẬN. Vắng mặt lúc kết thúc nên không có thưởng."});
    });
    // More than the 1,000 silver of the event, so the reward for the match has to have arrived as
    // well.
    EXPECT_GT(first.State().silver, silver + 1000);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
