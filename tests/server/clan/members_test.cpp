/*
 * Plays through the life of clans with the requests of several clansmen, from founding and joining
 * to ranks and succession. A request is answered with a status number, and many refusals have a
 * number of their own, so the order of the checks shows in which one comes back. What changed is
 * then read from a fresh Sync, from the hero's silver or from the letters the players receive.
 */
#include <gtest/gtest.h>

#include "core/verbatim.hpp"
#include "data/constants.hpp"
#include "data/market_state.hpp"
#include "data/player_text.hpp"
#include "server/accounts/account.hpp"
#include "server/clan/clans.hpp"
#include "server/hero/hero.hpp"
#include "tests/support/server/clansman.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum RequestsID;
using enum Data::ClanJoinType;
using Data::ClanRank;
using Testing::ClanForm;
using Testing::Clansman;

constexpr double kDay = 24 * 3600;

class Clans : public testing::Test {
protected:
    // The first member listed becomes the leader and the others plain members.
    std::int64_t Arrange(const Data::Clan& form, const std::vector<AccountId>& members) {
        return Testing::ArrangeClan(server, form, members);
    }

    static ClanRank RankOf(Clansman& player) {
        return static_cast<ClanRank>(player.Sync().clanRank);
    }

    // The int ahead of the state has to be read off first.
    static std::string NextLetter(Clansman& player) {
        Packet notice = player.Receive(PM);
        notice.ReadInt();
        return ReadRecord<ZarnPmState>(notice).notify;
    }

    Testing::TestServer server;
    Clansman leader{server, "Bang Chủ"};
    Clansman second{server};
    Clansman third{server};
};

TEST_F(Clans, FoundingNeedsAHallAGoodNameAndTheFee) {
    Arrange(ClanForm("Đã Có"), {third.Account()});
    // The hall is checked before the name: the same "ab" gives 5 here and 6 once the hall has
    // grown.
    EXPECT_EQ(leader.Submit(CREATECLAN, ClanForm("ab")), 5);
    leader.Grow(3);
    // 6 is a bad form, here too short, with a tag or 17 characters long; 7 is a name already
    // taken, compared without regard to case and extra spaces; 4 is a good name without the silver
    // to pay.
    const std::pair<std::string, int> names[] = {
        {"ab", 6},      {"<size=900>", 6},  {"Mười Bảy Ký Tự 17", 6},
        {" ĐÃ  có", 7}, {"Bang Đồ Ngu", 9}, {"Rồng Việt", 4}};
    for (const auto& [name, status] : names) {
        EXPECT_EQ(leader.Submit(CREATECLAN, ClanForm(name)), status) << name;
    }

    server.Do([&](Realm& realm) {
        EditHero(realm, leader.Account(), [](Hero& hero) { hero.silver = 1200; });
    });
    // An unknown way of joining is refused before anything is paid: of 1200 silver 700 are left
    // after one founding at 500.
    EXPECT_EQ(leader.Submit(CREATECLAN, ClanForm("Rồng Việt", Data::ClanJoinType{7})), 0);
    EXPECT_EQ(leader.Submit(CREATECLAN, ClanForm("Rồng Việt")), 1);
    EXPECT_EQ(Data::DecodeString(leader.Open().value().name), "Rồng Việt");
    EXPECT_EQ(RankOf(leader), ClanRank::leader);
    EXPECT_EQ(leader.Submit(CREATECLAN, ClanForm("Rồng Hai")), 2);
    server.Do([&](Realm& realm) { EXPECT_EQ(LoadHero(realm, leader.Account()).silver, 700); });

    const std::int64_t clan = leader.Sync().clanID;
    EXPECT_EQ(leader.Status(LEAVECLAN), 1);
    EXPECT_FALSE(leader.Open(clan)) << "the last member takes the clan along";
    // Having just left a clan bars founding a new one for now.
    EXPECT_EQ(leader.Submit(CREATECLAN, ClanForm("Rồng Hai")), 3);
}

TEST_F(Clans, JoiningFollowsTheEntryRules) {
    const std::int64_t clan = Arrange(ClanForm("Rồng", NotAcceptingNewMembers), {leader.Account()});
    EXPECT_EQ(second.Status(JOINCLAN, clan + 1), 5);
    EXPECT_EQ(second.Status(JOINCLAN, clan), 7);
    Data::Clan choosy = ClanForm("Rồng");
    choosy.minTrophies = 100;
    EXPECT_EQ(leader.Submit(EDITCLAN, choosy), 1);
    EXPECT_EQ(second.Status(JOINCLAN, clan), 4);
    second.Grow(2);
    EXPECT_EQ(second.Status(JOINCLAN, clan), 1);
    EXPECT_EQ(second.Status(JOINCLAN, clan), 2);
    EXPECT_EQ(second.Status(LEAVECLAN), 1);
    // The wait after leaving, which is over a day later, when only the full clan stands in the
    // way.
    EXPECT_EQ(second.Status(JOINCLAN, clan), 3);

    server.SkipSeconds(kDay);
    server.Do([&](Realm& realm) {
        // Starts at 1 because the leader already fills a place.
        for (int count = 1; count < Data::clanMaxMembers; ++count) {
            AddMember(realm, clan, CreateAccount(realm, "Lính"), ClanRank::member);
        }
    });
    EXPECT_EQ(second.Status(JOINCLAN, clan), 6);
}

TEST_F(Clans, OnlyTheClansOwnOfficersDecideOnAJoinRequest) {
    const auto clan =
        Arrange(ClanForm("Rồng", TakingJoinRequests), {leader.Account(), third.Account()});
    Clansman stranger(server);
    Arrange(ClanForm("Hổ"), {stranger.Account()});
    const auto waiting = [](Clansman& reader) {
        Packet answer = reader.Ask(JOINREQUESTS);
        return ReadRecord<std::vector<Data::JoinRequest>>(answer);
    };

    // The first request is filed and the repeated one is refused as still waiting.
    EXPECT_EQ(second.Status(JOINCLAN, clan), 8);
    EXPECT_EQ(second.Status(JOINCLAN, clan), 9);
    EXPECT_TRUE(waiting(stranger).empty());
    EXPECT_EQ(NextLetter(leader), Verbatim("Tester") + ": Xin vào bang " + Verbatim("Rồng") +
                                      ". Duyệt ở Bang Hội · Đơn xin gia nhập.");
    EXPECT_FALSE(third.HasReceived(PM)) << "he may not decide";
    // A plain member may read the requests, though not decide on them.
    const std::int64_t request = waiting(third).at(0).id;
    for (Clansman* player : {&second, &third, &stranger}) {
        EXPECT_EQ(player->Status(JOINRESPONSE, request, true), 0);
    }
    EXPECT_EQ(leader.Status(JOINRESPONSE, request, false), 1);
    EXPECT_EQ(NextLetter(second),
              Verbatim("Bang Chủ") + ": Đã từ chối đơn xin vào bang " + Verbatim("Rồng") + ".");
    EXPECT_EQ(second.Sync().clanID, 0);

    // A refusal doesn't keep him from asking again.
    EXPECT_EQ(second.Status(JOINCLAN, clan), 8);
    EXPECT_EQ(leader.Status(JOINRESPONSE, waiting(leader).at(0).id, true), 1);
    EXPECT_EQ(NextLetter(second),
              Verbatim("Bang Chủ") + ": Đã nhận vào bang " + Verbatim("Rồng") + ".");
    EXPECT_EQ(second.Sync().clanID, clan);
    EXPECT_TRUE(waiting(leader).empty());
}

TEST_F(Clans, OfficersActOnlyOnThoseBelowThemInTheirOwnClan) {
    Arrange(ClanForm("Rồng"), {leader.Account(), second.Account(), third.Account()});
    Clansman stranger(server);
    Arrange(ClanForm("Hổ"), {stranger.Account()});
    // Holds only if all three requests are refused; one that went through would also change the
    // rank or membership the next checks rely on.
    const auto isPowerless = [](Clansman& actor, Clansman& member) {
        return actor.ActOn(KICKMEMBER, member) == 0 && actor.ActOn(PROMOTEMEMBER, member) == 0 &&
               actor.ActOn(DEMOTEMEMBER, member) == 0;
    };
    EXPECT_TRUE(isPowerless(second, third));
    EXPECT_TRUE(isPowerless(stranger, third));
    EXPECT_TRUE(isPowerless(leader, leader));
    EXPECT_EQ(leader.ActOn(DEMOTEMEMBER, third), 0);

    EXPECT_EQ(leader.ActOn(PROMOTEMEMBER, second), 1);
    Packet notice = second.Receive(PROMOTEMEMBER);
    EXPECT_EQ(notice.ReadLong(), second.Account());
    EXPECT_EQ(notice.ReadInt(), -1);
    EXPECT_EQ(notice.ReadString(), "Bang Chủ");
    EXPECT_EQ(RankOf(second), ClanRank::elder);
    // An elder still has no power over a member; that comes with the next rank.
    EXPECT_TRUE(isPowerless(second, third));
    EXPECT_EQ(second.Submit(EDITCLAN, ClanForm("Của Ta")), 2);

    EXPECT_EQ(leader.ActOn(PROMOTEMEMBER, second), 1);
    EXPECT_TRUE(isPowerless(second, leader));
    EXPECT_EQ(second.ActOn(KICKMEMBER, third), 1);
    EXPECT_TRUE(third.HasReceived(KICKMEMBER));
    EXPECT_EQ(third.Sync().clanID, 0);

    // The third promotion hands over the lead, and the former leader falls below his successor,
    // who can now demote him to elder.
    EXPECT_EQ(leader.ActOn(PROMOTEMEMBER, second), 1);
    EXPECT_EQ(RankOf(second), ClanRank::leader);
    EXPECT_EQ(second.ActOn(DEMOTEMEMBER, leader), 1);
    EXPECT_EQ(RankOf(leader), ClanRank::elder);
}

TEST_F(Clans, ALeaderWhoIsGoneIsFollowedByTheHighestRank) {
    const std::int64_t clan =
        Arrange(ClanForm("Rồng"), {leader.Account(), second.Account(), third.Account()});
    // Third is promoted so that rank decides and not the order of joining, in which second comes
    // first.
    leader.ActOn(PROMOTEMEMBER, third);
    server.Do([&](Realm& realm) { DeleteAccount(realm, leader.Account()); });
    EXPECT_EQ(RankOf(third), ClanRank::leader);
    EXPECT_EQ(second.Open(clan).value().members.size(), 2U);
}

TEST_F(Clans, TheSeededListPagesByTrophies) {
    server.Do([](Realm& realm) { realm.seeds.Plant("clans"); });
    const auto page = [&](int number) {
        Packet answer = leader.Ask(GETCLANS, number);
        return ReadRecord<Data::ClansList>(answer);
    };
    // Pages count from 1 and a number out of range is moved to the nearest: 0 gives page 1, and 99
    // gives 2, the last.
    const Data::ClansList first = page(0);
    EXPECT_EQ(first.page, 1);
    EXPECT_EQ(std::ssize(first.clans), Data::clansPerPage);
    EXPECT_TRUE(std::ranges::is_sorted(first.clans, std::greater(), &Data::Clan::trophies));
    const Data::ClansList last = page(99);
    EXPECT_EQ(last.page, 2);
    EXPECT_EQ(last.clans.at(0).rank, Data::clansPerPage + 1);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
