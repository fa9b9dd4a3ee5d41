// Parties, and how they come into a 3v3 match.
#include "net/wire/rooms/party.hpp"

#include <gmock/gmock.h>

#include "core/verbatim.hpp"
#include "data/progression.hpp"
#include "net/wire/rooms/joined.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "server/accounts/account.hpp"
#include "server/hero/growth.hpp"
#include "server/hero/state.hpp"
#include "server/party/matches.hpp"
#include "server/party/parties.hpp"
#include "server/rooms/arranged.hpp"
#include "server/rooms/chest_match.hpp"
#include "server/town/storage.hpp"
#include "tests/support/server/hero_player.hpp"
#include "tests/support/server/room_guest.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum RequestsID;
using Testing::HeroPlayer;
using Testing::JoinRoom;
using Testing::NextOfParty;
using Testing::TestClient;

// A seeker is a party's number, its size and whether it has waited long enough for bots. Teams
// hold three: sizes 3, 2 and 1 give party 1 against 2 and 3 together, whereas three pairs fit
// nowhere, since no party is split.
TEST(PairTeams, KeepsPartiesTogetherAndBringsBotsOnlyToTheImpatient) {
    const struct {
        std::vector<Seeker> seekers;
        std::optional<Pairing> pairing;
    } cases[] = {
        {{}, std::nullopt},
        {{{1, 3}}, std::nullopt},
        {{{1, 3}, {2, 2}, {3, 1}}, Pairing{{{1}, {2, 3}}}},
        {{{1, 1}, {2, 3}, {3, 2}}, Pairing{{{1, 3}, {2}}}},
        {{{1, 2}, {2, 2}, {3, 2}}, std::nullopt},
        {{{1, 2, true}, {2, 2}, {3, 2}}, Pairing{{{1}, {2}}}},
        {{{1, 1, true}}, Pairing{{{1}, {}}}},
    };
    // With an impatient party the gaps are left to bots: two pairs meet with one place free on
    // each side while the third pair goes on waiting, and a lone player may even face an empty
    // team.
    for (const auto& c : cases) {
        EXPECT_EQ(PairTeams(c.seekers), c.pairing) << testing::PrintToString(c.seekers.size());
    }
}

TEST(PartyRules, KnowTheHoursOfPlay) {
    // Each bound belongs to the window it opens, so 20:44 is still closed and 20:45 registers. A
    // closing time of 24:00 keeps 23:59 in play, while minute 0 belongs to the new day and is
    // closed.
    const PartyRules rules{.registers = "20:45", .opens = "21:00", .closes = "24:00"};
    const std::pair<int, PartyStatus::Window> cases[] = {{20 * 60 + 44, PartyStatus::CLOSED},
                                                         {20 * 60 + 45, PartyStatus::REGISTERING},
                                                         {21 * 60, PartyStatus::PLAYING},
                                                         {23 * 60 + 59, PartyStatus::PLAYING},
                                                         {0, PartyStatus::CLOSED}};
    for (const auto& [minute, window] : cases) {
        const DateTime time = DateTime::From(
            {.year = 2026, .month = 3, .day = 4, .hour = minute / 60, .minute = minute % 60},
            ZoneKind::Local);
        EXPECT_EQ(rules.WindowAt(time), window) << minute;
    }
}

class PartyTest : public testing::Test {
protected:
    static PartyStatus NextStatus(TestClient& client) {
        Packet packet = NextOfParty(client, PartyAnswer::STATUS);
        return ReadPartyStatus(packet);
    }
    // Several packets may be waiting, among them older statuses from before the request. All are
    // read and the last is returned, as it is the newest.
    template <class... Fields>
    static PartyStatus Ask(TestClient& client, PartyRequest::Operation operation,
                           const Fields&... fields) {
        client.Send(PARTY, operation, fields...);
        PartyStatus latest;
        while (client.HasReceived(PARTY)) {
            latest = NextStatus(client);
        }
        return latest;
    }
    // The number in an invitation is that of the inviting party. ACCEPT takes it, and it later
    // equals the partyId of whoever joined.
    static int Invitation(TestClient& client) {
        Packet packet = NextOfParty(client, PartyAnswer::INVITATION);
        return ReadLayout<PartyInvitation>(packet).invitePid;
    }
    // Makes first the leader and second the member. Statuses sent before the acceptance still show
    // fewer than two members, so they are read until the party is complete; later checks then
    // don't stumble over them.
    void MakeParty() {
        first.Send(PARTY, PartyRequest::INVITE_ACCOUNT, second.Account());
        second.Send(PARTY, PartyRequest::ACCEPT, Invitation(second));
        while (NextStatus(first).members.size() < 2) {
        }
    }

    /// Where the next snapshot shows a hero.
    static float PlaceOf(int ent, TestClient& viewer) {
        Packet packet = viewer.Receive(ROOM_SNAP);
        ReadOwnState(packet);
        const auto entities = ReadRoomList<RoomEntity>(packet);
        return std::ranges::find(entities, ent, &RoomEntity::ent)->x;
    }

    // The server stands before the players because they connect to it as they are built, and it is
    // destroyed only after them.
    Testing::TestServer server{{.seeds = {"brisk"}}};
    HeroPlayer first{server};
    HeroPlayer second{server};
    HeroPlayer third{server};
};

TEST_F(PartyTest, FormsByInvitationOnlyAndOutlivesItsLeader) {
    const PartyStatus alone = Ask(first, PartyRequest::STATUS, "Giả");
    EXPECT_EQ(alone.partyId, 0);
    EXPECT_EQ(alone.window, PartyStatus::PLAYING);
    EXPECT_TRUE(alone.members.empty());

    MakeParty();
    const PartyStatus joined = Ask(second, PartyRequest::STATUS, "");
    ASSERT_EQ(joined.members.size(), 2U);
    EXPECT_TRUE(joined.members[0].isLeader);
    EXPECT_FALSE(joined.leader);

    // The third player knows the party's number but was never invited. He gets a notice and stays
    // without a party.
    third.Send(PARTY, PartyRequest::ACCEPT, joined.partyId);
    NextOfParty(third, PartyAnswer::NOTICE);
    EXPECT_EQ(Ask(third, PartyRequest::STATUS, "").partyId, 0);

    EXPECT_EQ(Ask(first, PartyRequest::LEAVE).partyId, 0);
    // When the leader leaves, the party goes on with the remaining member as its leader, even if
    // he is the only one.
    const PartyStatus rest = Ask(second, PartyRequest::STATUS, "");
    EXPECT_TRUE(rest.leader);
    EXPECT_EQ(rest.members.size(), 1U);
}

TEST_F(PartyTest, AnInvitationEndsWithItsParty) {
    first.Send(PARTY, PartyRequest::INVITE_ACCOUNT, second.Account());
    const int party = Invitation(second);
    EXPECT_EQ(Ask(second, PartyRequest::STATUS, "").invitation.invitePid, party);
    // Inviting somebody has already given first a party of his own. When he leaves it nobody is
    // left, so the invitation goes too, and second is told without asking.
    first.Send(PARTY, PartyRequest::LEAVE);
    EXPECT_EQ(NextStatus(second).invitation.invitePid, 0);
}

TEST_F(PartyTest, InvitationsStandBesideEachOtherAndARepeatedOneIsNoNews) {
    first.Send(PARTY, PartyRequest::INVITE_ACCOUNT, third.Account());
    const int earlier = Invitation(third);
    second.Send(PARTY, PartyRequest::INVITE_ACCOUNT, third.Account());
    const int later = Invitation(third);
    EXPECT_EQ(Ask(third, PartyRequest::STATUS, "").invitation.invitePid, later);
    second.Send(PARTY, PartyRequest::INVITE_ACCOUNT, third.Account());
    // The notice to the sender shows that the server has dealt with the repeated invitation. Only
    // then does it mean something that third has received nothing.
    NextOfParty(second, PartyAnswer::NOTICE);
    EXPECT_FALSE(third.HasReceived(PARTY));

    // The status shows only the later invitation, yet the earlier one can still be accepted.
    // Joining a party then clears the other.
    third.Send(PARTY, PartyRequest::ACCEPT, earlier);
    while (NextStatus(third).partyId != earlier) {
    }
    EXPECT_EQ(Ask(third, PartyRequest::STATUS, "").invitation.invitePid, 0);

    Ask(third, PartyRequest::LEAVE);
    first.Send(PARTY, PartyRequest::INVITE_ACCOUNT, third.Account());
    // So soon after the first one, a repeated invitation appears only in the status. Once five
    // seconds have passed it is sent as an invitation again.
    EXPECT_EQ(NextStatus(third).invitation.invitePid, earlier) << "he had left by mistake";
    server.SkipSeconds(5);
    first.Send(PARTY, PartyRequest::INVITE_ACCOUNT, third.Account());
    EXPECT_EQ(Invitation(third), earlier) << "he may have skipped it by mistake";
}

TEST_F(PartyTest, AnInvitationEndsWithTheAccountThatHasSentIt) {
    MakeParty();
    first.Send(PARTY, PartyRequest::INVITE_ACCOUNT, third.Account());
    Invitation(third);
    first.Send(PARTY, PartyRequest::LEAVE);
    // The answer shows that the server has handled the departure before the account is deleted
    // directly in the realm. The party lives on with second, so the invitation has to go because
    // of its sender, not because of the party.
    Ask(first, PartyRequest::STATUS, "");
    server.Do([&](Realm& realm) { DeleteAccount(realm, first.Account()); });
    EXPECT_EQ(Ask(third, PartyRequest::STATUS, "").invitation.invitePid, 0);
    EXPECT_EQ(Ask(second, PartyRequest::STATUS, "").members.size(), 1U);
}

TEST_F(PartyTest, TheOthersHearWhoStopsTheSearchOrGoesElsewhere) {
    MakeParty();
    first.Send(QUEUE, QueueRequest::SEARCH);
    for (HeroPlayer* member : {&first, &second}) {
        EXPECT_THAT(NextOfParty(*member, PartyAnswer::NOTICE).ReadString(),
                    testing::HasSubstr("là bạn tự vào"));
    }
    // Any member may stop the search, though only the leader can start it. The others learn who it
    // was.
    second.Send(QUEUE, QueueRequest::CANCEL);
    EXPECT_EQ(NextOfParty(first, PartyAnswer::NOTICE).ReadString(),
              Verbatim("Tester") + " đã dừng tìm trận.");
    // Going into another room is announced to the party even though no search is running at that
    // moment.
    JoinRoom(second, "luyen1@thuai");
    JoinRoom(second, "luyen1@thuai");
    second.Send(QUEUE, QueueRequest::CANCEL);  // there is no search
    second.Send(PARTY, PartyRequest::LEAVE);
    EXPECT_THAT(NextOfParty(first, PartyAnswer::NOTICE).ReadString(),
                testing::HasSubstr("đã vào một trận khác"));
    EXPECT_FALSE(Ask(first, PartyRequest::STATUS, "").queued);
}

TEST_F(PartyTest, FindsAMatchOnOneTeamThatAdmitsNobodyElse) {
    MakeParty();
    second.Send(QUEUE, QueueRequest::SEARCH);  // only the leader may
    first.Send(QUEUE, QueueRequest::SEARCH);
    while (!NextStatus(second).queued) {
    }
    server.SkipSeconds(10);
    const std::string key = NextOfParty(first, PartyAnswer::MATCH_FOUND).ReadString();
    EXPECT_TRUE(key.starts_with('q') && key.ends_with("@thuai")) << key;
    EXPECT_EQ(NextOfParty(second, PartyAnswer::MATCH_FOUND).ReadString(), key);
    // The key is offered for rejoining as long as a player is outside the room: before he has
    // joined, and again after he has left, but not while he plays.
    EXPECT_EQ(Ask(second, PartyRequest::STATUS, "").rejoinKey, key);

    const RoomJoined one = JoinRoom(first, key);
    const RoomJoined two = JoinRoom(second, key);
    EXPECT_GT(one.room, 0);
    EXPECT_EQ(two.room, one.room);
    EXPECT_EQ(two.team, one.team);
    // A stranger who knows the key is not let into the arranged match but ends up in another room.
    EXPECT_NE(JoinRoom(third, key).room, one.room);

    const float start = PlaceOf(two.ent, first);
    // Repeats second's input with a growing sequence number until first sees his hero at least 1.0
    // further along x. This shows that both really share one room.
    for (int seq = 1; PlaceOf(two.ent, first) < start + 1.0f; ++seq) {
        second.Send(ROOM_INPUT, seq, std::uint8_t{127}, std::uint8_t{0}, std::uint8_t{0});
    }

    EXPECT_EQ(Ask(second, PartyRequest::STATUS, "").rejoinKey, "");
    second.Send(ROOM_LEAVE);
    EXPECT_EQ(Ask(second, PartyRequest::STATUS, "").rejoinKey, key);
}

TEST_F(PartyTest, WaitsForAMemberWhoFightsARaid) {
    MakeParty();
    AccountId fighting = second.Account();
    // Makes the realm take second for a fighter as long as the variable holds his account. Setting
    // it to 0 further down ends his fight.
    server.Do([&](Realm& realm) {
        realm.isFighting = [&](AccountId account) { return account == fighting; };
    });
    first.Send(QUEUE, QueueRequest::SEARCH);
    while (!NextStatus(second).queued) {
    }
    server.SkipSeconds(10);
    server.Do([&](Realm& realm) {
        // The search is run by hand after ten seconds, when a match would otherwise have been
        // found. An empty rejoin key proves that none was arranged for the leader either.
        SearchMatches(realm);
        EXPECT_EQ(realm.State<ArrangedMatches>().RejoinKeyOf(realm, first.Account(), "thuai"), "");
        fighting = 0;
    });
    EXPECT_FALSE(NextOfParty(first, PartyAnswer::MATCH_FOUND).ReadString().empty());
}

TEST_F(PartyTest, BotsComeAfterAMinuteAlsoToWhoeverIsAloneOnTheServer) {
    // A server without the fixture's seed. There a lone player is still queued after 55 seconds
    // and has his match after 55 + 10 = 65, while the fixture's server finds one within ten.
    Testing::TestServer quiet;
    HeroPlayer only{quiet};
    only.Send(QUEUE, QueueRequest::SEARCH);
    EXPECT_TRUE(Ask(only, PartyRequest::STATUS, "").queued);
    quiet.SkipSeconds(55);
    quiet.Do(SearchMatches);
    EXPECT_TRUE(Ask(only, PartyRequest::STATUS, "").queued);
    quiet.SkipSeconds(10);
    EXPECT_FALSE(NextOfParty(only, PartyAnswer::MATCH_FOUND).ReadString().empty());
}

TEST_F(PartyTest, RewardsOnlySoManyMatchesADay) {
    const int before = first.State().silver;
    const int most = 5;
    // Six wins against a daily limit of five, so that the last one goes unrewarded.
    for (int match = 1; match <= most + 1; ++match) {
        server.Do([&](Realm& realm) {
            RewardMatch(realm, {.winner = 0, .players = {{first.Account(), 0}}});
        });
    }
    for (int match = 1; match <= most; ++match) {
        Packet packet = NextOfParty(first, PartyAnswer::REWARD);
        const auto reward = ReadLayout<MatchReward>(packet);
        EXPECT_EQ(reward.rewardN, match);
        EXPECT_EQ(reward.rewardCap, most);
    }
    // A rewarded match sends its reward and then a notice. Reading five rewards passed over the
    // first four notices; this one belongs to the fifth match, and the next to the sixth, which
    // has a notice only.
    NextOfParty(first, PartyAnswer::NOTICE);
    EXPECT_EQ(NextOfParty(first, PartyAnswer::NOTICE).ReadString(),
              "THỦ ẢI\nRương phe ta: 0 · Rương phe địch: 0\nTHẮNG TRẬN\nKhông có thưởng. Hôm nay "
              "bạn đã nhận đủ thưởng Thủ Ải.");
    const PartyStatus later = Ask(first, PartyRequest::STATUS, "");
    EXPECT_EQ(later.rewardN, most);
    EXPECT_EQ(later.rewardCap, most);
    const int earned = first.State().silver - before;
    EXPECT_GT(earned, 0);
    // Five equal rewards make a sum divisible by five. A smaller payment for the sixth match would
    // most likely show up here.
    EXPECT_EQ(earned % most, 0);
}

TEST_F(PartyTest, WhoeverMissedTheEndOfAMatchSeesAtOnceThatItIsOver) {
    const RoomTeams players{{first.Account(), 0}};
    std::string key;
    server.Do([&](Realm& realm) {
        key = realm.State<ArrangedMatches>().Arrange(realm, "thuai", players);
    });
    EXPECT_EQ(Ask(first, PartyRequest::STATUS, "").rejoinKey, key);
    server.Do([&](Realm& realm) {
        realm.State<MatchEvents>().ended.Raise(
            realm, {.key = RoomKey::Parse({.mode = "world", .key = key}),
                    .players = players,
                    .away = {first.Account()}});
    });
    // The end of the match pushes a status by itself, so a player who was outside the room does
    // not keep a button for a match that is over.
    EXPECT_EQ(NextStatus(first).rejoinKey, "");
}

TEST_F(PartyTest, TellsWhatOfARewardTheStoragesCouldNotHold) {
    server.Do([&](Realm& realm) {
        constexpr int kPlenty = 10'000'000;
        // Fills both storages far beyond need, so that no gold or elixir of the reward fits. The
        // 300 of each are missing from the reward's text and appear in the notice as lost.
        GrantGoods(realm, first.Account(), {.gold = kPlenty, .elixir = kPlenty});
        // The chests are listed by team. The player is on team 1, so the notice calls 3 his own
        // and 4 the enemy's.
        RewardMatch(realm, {.winner = 0, .chests = {4, 3}, .players = {{first.Account(), 1}}});
    });
    Packet packet = NextOfParty(first, PartyAnswer::REWARD);
    EXPECT_EQ(ReadLayout<MatchReward>(packet).text,
              "Thưởng trận thua: 30 Bạc, 240 KN, 3 Điểm Võ Học");
    EXPECT_EQ(
        NextOfParty(first, PartyAnswer::NOTICE).ReadString(),
        "THỦ ẢI\nRương phe ta: 3 · Rương phe địch: 4\nTHUA TRẬN · NHẬN 30 Bạc, 240 KN, 3 Điểm "
        "Võ Học "
        "(kho đầy, mất 300 Vàng, 300 Lương)");
}

TEST_F(PartyTest, PromisesNoExperienceThatAHeroAtHisCapHasNoRoomFor) {
    // Fills the experience of a hero at his highest level and takes 7 away again. Of the 240 that
    // a lost match brings, the first reward can then promise only 7, and the second doesn't
    // mention experience at all.
    first.ArrangeHero([](Hero& hero) {
        hero.level = Data::ZarnHeroCap(hero.HallLevel());
        GainXp(hero, 1'000'000);
        hero.xp -= 7;
    });
    for (const char* reward : {"30 Bạc, 7 KN, 3 Điểm Võ Học", "30 Bạc, 3 Điểm Võ Học"}) {
        server.Do([&](Realm& realm) {
            RewardMatch(realm, {.winner = 0, .players = {{first.Account(), 1}}});
        });
        Packet packet = NextOfParty(first, PartyAnswer::REWARD);
        EXPECT_THAT(ReadLayout<MatchReward>(packet).text, testing::EndsWith(reward));
    }
}

TEST_F(PartyTest, WhoeverWasAwayFindsALineForEachMatch) {
    server.Do([](Realm& realm) {
        // Nobody is signed in to this account, so the outcomes are kept with the hero instead of
        // being sent. The sixth match is past the daily limit and still gets its line.
        const AccountId away = CreateAccount(realm, "Vắng Mặt");
        constexpr int kPlenty = 10'000'000;
        GrantGoods(realm, away, {.gold = kPlenty, .elixir = kPlenty});
        for (int match = 1; match <= 6; ++match) {
            RewardMatch(realm, {.winner = 0, .players = {{away, 1}}});
        }
        const std::vector<std::string> lines = LoadHero(realm, away).missed;
        ASSERT_EQ(lines.size(), 6u);
        EXPECT_EQ(lines.front(),
                  "THỦ ẢI · Thưởng trận thua: 30 Bạc, 240 KN, 3 Điểm Võ Học "
                  "(kho đầy, mất 300 Vàng, 300 Lương)");
        EXPECT_EQ(lines.back(),
                  "THỦ ẢI: THUA TRẬN, không có thưởng. Hôm nay bạn đã nhận đủ thưởng Thủ Ải.");
    });
}

TEST_F(PartyTest, WhatEndedWithoutThePlayerIsToldInOneNoticeOnceHeIsHome) {
    server.Do([&](Realm& realm) {
        RewardMatch(realm,
                    {.winner = 0, .players = {{first.Account(), 1}}, .away = {first.Account()}});
        KeepForReturn(realm, first.Account(), "Trận bỏ dở: 1 sao");
    });
    // The first request of a player who is back brings everything kept for him in one notice, in
    // the order in which it happened, and empties the list.
    first.Send(PARTY, PartyRequest::STATUS, "");
    EXPECT_EQ(NextOfParty(first, PartyAnswer::NOTICE).ReadString(),
              "Khi bạn vắng mặt:\n"
              "THỦ ẢI: THUA TRẬN. Vắng mặt lúc kết thúc nên không có thưởng.\n"
              "Trận bỏ dở: 1 sao");
    server.Do([&](Realm& realm) {
        EXPECT_TRUE(LoadHero(realm, first.Account()).missed.empty()) << "it is told once";
    });
}

TEST_F(PartyTest, AnOutcomeToldOverADeadLineIsReadAtHomeOverTheNextOne) {
    const auto win = [this] {
        server.Do([this](Realm& realm) {
            RewardMatch(realm, {.winner = 0, .players = {{first.Account(), 0}}});
        });
    };
    // Signs in on a new connection, as a returning player would, and gives the text of the last
    // notice he gets, or nothing if there was none.
    const auto missed = [this] {
        TestClient again(server.Port());
        EXPECT_TRUE(again.SignIn(first.Tables().password));
        again.Send(PARTY, PartyRequest::STATUS, "");
        std::string words;
        while (again.HasReceived(PARTY)) {
            Packet packet = again.Receive(PARTY);
            words = packet.ReadInt() == PartyAnswer::NOTICE ? packet.ReadString() : words;
        }
        return words;
    };
    win();
    // A request that arrives after the outcome shows that the connection was alive to hear it. The
    // second win is followed by no such request, so it is kept and told at the next sign-in.
    Ask(first, PartyRequest::STATUS, "");
    EXPECT_EQ(missed(), "") << "he is home, and has heard it";
    win();
    EXPECT_THAT(missed(), testing::StartsWith("Khi bạn vắng mặt:\nTHỦ ẢI · Thưởng trận thắng: "));
    EXPECT_EQ(missed(), "");
    win();
    server.Restart();
    EXPECT_NE(missed(), "") << "its connections begin again with the same numbers";
}

TEST_F(PartyTest, AMatchThatAllHaveLeftIsPlayedToItsEndAndToldThem) {
    server.Do([](Realm& realm) {
        const AccountId away = CreateAccount(realm, "Vắng Mặt");
        Room room({.mode = std::make_unique<ChestMatch>(RoomKey(), RoomRulesOf(realm).chestMatch,
                                                        ChestMatch::Kind::Arranged)},
                  {.bots = {Testing::RoomBot()}});
        Testing::JoinAbsent(room, away);
        // Lets the room run for at most ten minutes of play, without waiting in real time, and
        // stops as soon as it is abandoned.
        for (int tick = 0; tick < 10 * Testing::kTicksAMinute && !room.IsAbandoned(); ++tick) {
            room.Advance();
            // The room does not touch the realm itself but hands out deeds to be done there.
            // Without running them the line for the absent player would never reach his hero.
            for (const auto& deed : room.TakeDeeds()) {
                deed(realm);
            }
        }
        EXPECT_TRUE(room.IsAbandoned());
        EXPECT_THAT(LoadHero(realm, away).missed,
                    testing::ElementsAre(testing::StartsWith("THỦ ẢI: ")));
    });
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
