/*
 * Sends clan requests as players would and compares the status numbers, notices and letters that
 * come back. One fixture gives a server and three players without a clan, for founding, joining,
 * ranks, leaving and the paged list; the other adds two teams of five for wars. Clans are mostly
 * put straight into the realm, so that a test begins at the rule it is about, and effects are read
 * back through Sync, Open or the realm itself. Letters come in order and are used up by reading,
 * so the order of the checks is part of each test.
 */
#include <gmock/gmock.h>

#include "core/verbatim.hpp"
#include "data/constants.hpp"
#include "data/market_state.hpp"
#include "data/player_text.hpp"
#include "server/accounts/account.hpp"
#include "server/army/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/clan/charter.hpp"
#include "server/clan/clans.hpp"
#include "server/clan/wars.hpp"
#include "server/hero/hero.hpp"
#include "server/mail/messages.hpp"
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
    std::int64_t Arrange(const Data::Clan& form, const std::vector<AccountId>& members) {
        return Testing::ArrangeClan(server, form, members);
    }

    static ClanRank RankOf(Clansman& player) {
        return static_cast<ClanRank>(player.Sync().clanRank);
    }

    // Waits for the next PM notice and uses it up. The number in front of the record has to be
    // read past first, or the record would be read from the wrong place.
    static std::string NextLetter(Clansman& player) {
        Packet notice = player.Receive(PM);
        notice.ReadInt();
        return ReadRecord<ZarnPmState>(notice).notify;
    }

    // Counts in the realm itself, over all threads of the player, so that no request of the test's
    // own comes between an action and its count.
    int Unread(Clansman& player) {
        int unread = 0;
        server.Do([&](Realm& realm) {
            for (const Thread& thread : ThreadsOf(realm, player.Account())) {
                unread += thread.unread;
            }
        });
        return unread;
    }

    // The server has to come first, as each player is built on it. Those without a name of their
    // own appear as "Tester" in the letters below.
    Testing::TestServer server;
    Clansman leader{server, "Bang Chủ"};
    Clansman second{server};
    Clansman third{server};
};

TEST_F(Clans, FoundingNeedsAHallAGoodNameAndTheFee) {
    Arrange(ClanForm("Đã Có"), {third.Account()});
    // The hall is judged before the name: "ab" answers 5 here, and 6 once the town has grown.
    EXPECT_EQ(leader.Submit(CREATECLAN, ClanForm("ab")), 5);
    leader.Grow(3);
    // The names with 6 break the rules of form: too short, with a tag, or 17 characters long. The
    // one with 7 is the name arranged above but for case and spaces. The last is a good name that
    // gets as far as the fee, hence 4.
    const std::pair<std::string, int> names[] = {
        {"ab", 6},      {"<size=900>", 6},  {"Mười Bảy Ký Tự 17", 6},
        {" ĐÃ  có", 7}, {"Bang Đồ Ngu", 9}, {"Rồng Việt", 4}};
    for (const auto& [name, status] : names) {
        EXPECT_EQ(leader.Submit(CREATECLAN, ClanForm(name)), status) << name;
    }

    server.Do([&](Realm& realm) {
        EditHero(realm, leader.Account(), [](Hero& hero) { hero.silver = 1200; });
    });
    // The name and the silver would do here, so the 0 is for the join type alone.
    EXPECT_EQ(leader.Submit(CREATECLAN, ClanForm("Rồng Việt", Data::ClanJoinType{7})), 0);
    EXPECT_EQ(leader.Submit(CREATECLAN, ClanForm("Rồng Việt")), 1);
    EXPECT_EQ(Data::DecodeString(leader.Open().value().name), "Rồng Việt");
    EXPECT_EQ(RankOf(leader), ClanRank::leader);
    EXPECT_EQ(leader.Submit(CREATECLAN, ClanForm("Rồng Hai")), 2);
    // The fee of 500 was taken once, 1200 - 500 = 700. Neither the refused join type nor the
    // second founding cost anything.
    server.Do([&](Realm& realm) { EXPECT_EQ(LoadHero(realm, leader.Account()).silver, 700); });

    const std::int64_t clan = leader.Sync().clanID;
    EXPECT_EQ(leader.Status(LEAVECLAN), 1);
    EXPECT_FALSE(leader.Open(clan)) << "the last member takes the clan along";
    // The 700 silver left would pay for another clan; what stands in the way is having only just
    // left one.
    EXPECT_EQ(leader.Submit(CREATECLAN, ClanForm("Rồng Hai")), 3);
}

TEST_F(Clans, ANameFromBeforeTheRulesStaysUntilItChanges) {
    Data::Clan form = ClanForm("Рồng  Việt☆");
    // Arranged straight in the realm, where the name does not pass the check that a request has to
    // pass.
    Arrange(form, {leader.Account()});
    form.minTrophies = 100;
    // The name is sent along unchanged, so only the new trophy limit is at stake and the edit goes
    // through.
    EXPECT_EQ(leader.Submit(EDITCLAN, form), 1);
    const Data::Clan clan = leader.Open().value();
    EXPECT_EQ(clan.minTrophies, 100);
    EXPECT_EQ(Data::DecodeString(clan.name), form.name);
    // One more star makes it a different name, which is now judged like that of a new clan and
    // answers 6.
    form.name += "☆";
    EXPECT_EQ(leader.Submit(EDITCLAN, form), 6);
}

TEST_F(Clans, JoiningFollowsTheEntryRules) {
    const std::int64_t clan = Arrange(ClanForm("Rồng", NotAcceptingNewMembers), {leader.Account()});
    // No clan has this id yet, which answers 5, unlike the closed clan below with 7.
    EXPECT_EQ(second.Status(JOINCLAN, clan + 1), 5);
    EXPECT_EQ(second.Status(JOINCLAN, clan), 7);
    Data::Clan choosy = ClanForm("Rồng");
    choosy.minTrophies = 100;
    EXPECT_EQ(leader.Submit(EDITCLAN, choosy), 1);
    EXPECT_EQ(second.Status(JOINCLAN, clan), 4);
    // Growing the account also brings the trophies that the limit of 100 asks for.
    second.Grow(2);
    EXPECT_EQ(second.Status(JOINCLAN, clan), 1);
    EXPECT_EQ(second.Status(JOINCLAN, clan), 2);
    EXPECT_EQ(second.Status(LEAVECLAN), 1);
    EXPECT_EQ(second.Status(JOINCLAN, clan), 3);

    // Without the day's wait the answer would still be the 3 for having just left, and the full
    // clan would never be reached.
    server.SkipSeconds(kDay);
    server.Do([&](Realm& realm) {
        // Counts from 1 because the leader is already in, so the clan ends up with exactly
        // clanMaxMembers.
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
    const auto other = Arrange(ClanForm("Hổ", TakingJoinRequests), {stranger.Account()});

    // An 8 means that the request is filed, a 9 that one is already waiting at this clan.
    EXPECT_EQ(second.Status(JOINCLAN, clan), 8);
    EXPECT_EQ(second.Status(JOINCLAN, clan), 9);
    EXPECT_TRUE(stranger.Applicants().empty());
    EXPECT_EQ(NextLetter(leader), Verbatim("Tester") + ": Xin vào bang " + Verbatim("Rồng") +
                                      ". Duyệt ở Bang Hội · Đơn xin gia nhập.");
    EXPECT_FALSE(third.HasReceived(PM)) << "he may not decide";
    // A plain member may see the request, so the refusals below are tried with an id that really
    // exists.
    const std::int64_t request = third.Applicants().at(0).id;
    // The applicant himself, a member without office and the leader of another clan: none of them
    // may decide.
    for (Clansman* player : {&second, &third, &stranger}) {
        EXPECT_EQ(player->Status(JOINRESPONSE, request, true), 0);
    }
    EXPECT_EQ(leader.Status(JOINRESPONSE, request, false), 1);
    EXPECT_EQ(NextLetter(second),
              Verbatim("Bang Chủ") + ": Đã từ chối đơn xin vào bang " + Verbatim("Rồng") + ".");
    EXPECT_EQ(second.Sync().clanID, 0);

    // A refusal does not bar a new request, and requests to two clans may wait side by side.
    EXPECT_EQ(second.Status(JOINCLAN, clan), 8);
    EXPECT_EQ(second.Status(JOINCLAN, other), 8);
    EXPECT_EQ(Unread(stranger), 1);
    // Letters are settled under whatever name the clan has by then.
    leader.Submit(EDITCLAN, ClanForm("Rồng Mây", TakingJoinRequests));
    EXPECT_EQ(leader.Status(JOINRESPONSE, leader.Applicants().at(0).id, true), 1);
    EXPECT_EQ(NextLetter(second),
              Verbatim("Bang Chủ") + ": Đã nhận vào bang " + Verbatim("Rồng Mây") + ".");
    // The name changes once more between the acceptance and the new member's first look at his
    // clan, and his unread letters still drop from 2 to 1 below.
    leader.Submit(EDITCLAN, ClanForm("Rồng", TakingJoinRequests));
    EXPECT_EQ(second.Sync().clanID, clan);
    EXPECT_TRUE(leader.Applicants().empty());

    EXPECT_EQ(Unread(leader), 0) << "both requests are settled";
    EXPECT_EQ(Unread(stranger), 0) << "he is in another clan";
    // The refusal and the acceptance. Opening the clan settles the acceptance, so the refusal is
    // the one left.
    EXPECT_EQ(Unread(second), 2);
    second.Open();
    EXPECT_EQ(Unread(second), 1) << "he has seen that he is in";
}

TEST_F(Clans, OfficersActOnlyOnThoseBelowThemInTheirOwnClan) {
    Arrange(ClanForm("Rồng"), {leader.Account(), second.Account(), third.Account()});
    Clansman stranger(server);
    Arrange(ClanForm("Hổ"), {stranger.Account()});
    // For pairs that should be refused: an act that is allowed is really carried out, and the
    // chain stops at the first that does not answer 0.
    const auto isPowerless = [](Clansman& actor, Clansman& member) {
        return actor.ActOn(KICKMEMBER, member) == 0 && actor.ActOn(PROMOTEMEMBER, member) == 0 &&
               actor.ActOn(DEMOTEMEMBER, member) == 0;
    };
    // Three reasons for the same refusal: equal rank, another clan, and the leader himself as the
    // target.
    EXPECT_TRUE(isPowerless(second, third));
    EXPECT_TRUE(isPowerless(stranger, third));
    EXPECT_TRUE(isPowerless(leader, leader));
    // Even the leader cannot demote here, as a plain member already has the lowest rank.
    EXPECT_EQ(leader.ActOn(DEMOTEMEMBER, third), 0);

    EXPECT_EQ(leader.ActOn(PROMOTEMEMBER, second), 1);
    Packet notice = second.Receive(PROMOTEMEMBER);
    EXPECT_EQ(notice.ReadLong(), second.Account());
    EXPECT_EQ(notice.ReadInt(), -1);
    EXPECT_EQ(notice.ReadString(), "Bang Chủ");
    EXPECT_EQ(NextLetter(second), Verbatim("Bang Chủ") + ": Chức của bạn trong bang " +
                                      Verbatim("Rồng") + " nay là: Trưởng Lão.");
    EXPECT_EQ(RankOf(second), ClanRank::elder);
    // The first step up, to elder, gives no power over members and none over the clan's form
    // either.
    EXPECT_TRUE(isPowerless(second, third));
    EXPECT_EQ(second.Submit(EDITCLAN, ClanForm("Của Ta")), 2);

    // The second step brings the right to remove a member, though still nothing against the
    // leader.
    EXPECT_EQ(leader.ActOn(PROMOTEMEMBER, second), 1);
    EXPECT_TRUE(isPowerless(second, leader));
    EXPECT_EQ(second.ActOn(KICKMEMBER, third), 1);
    EXPECT_TRUE(third.HasReceived(KICKMEMBER));
    EXPECT_EQ(NextLetter(third),
              Verbatim("Tester") + ": Bạn không còn ở trong bang " + Verbatim("Rồng") + ".");
    EXPECT_EQ(third.Sync().clanID, 0);

    // The third step hands over the clan. The old leader drops to the rank just below, which is
    // why a single demotion then makes him an elder.
    EXPECT_EQ(leader.ActOn(PROMOTEMEMBER, second), 1);
    EXPECT_EQ(RankOf(second), ClanRank::leader);
    EXPECT_EQ(second.ActOn(DEMOTEMEMBER, leader), 1);
    EXPECT_EQ(RankOf(leader), ClanRank::elder);
}

TEST_F(Clans, TheLeaderHearsWhoHasLeftAndNobodyGetsAListUnasked) {
    const std::int64_t clan = Arrange(ClanForm("Rồng", TakingJoinRequests),
                                      {leader.Account(), second.Account(), third.Account()});
    Clansman applicant(server);
    EXPECT_EQ(second.Status(LEAVECLAN), 1);
    EXPECT_EQ(NextLetter(leader), Verbatim("Tester") + ": Đã rời bang " + Verbatim("Rồng") + ".");
    EXPECT_EQ(applicant.Status(JOINCLAN, clan), 8);
    leader.ActOn(PROMOTEMEMBER, third);
    // A request came in and a rank changed, yet neither of the two is sent the list of requests
    // without asking for it.
    EXPECT_FALSE(leader.HasReceived(JOINREQUESTS) || third.HasReceived(JOINREQUESTS));
    // This letter has to be taken out first. That nothing follows shows that neither the departure
    // nor the request was reported to him.
    NextLetter(third);  // on his new rank
    EXPECT_FALSE(third.HasReceived(PM));
    EXPECT_EQ(leader.Status(LEAVECLAN), 1);
    EXPECT_EQ(NextLetter(third), Verbatim("Bang Chủ") + ": Đã rời bang " + Verbatim("Rồng") +
                                     ". Nay bạn là Bang Chủ.");
}

TEST_F(Clans, ALeaderWhoIsGoneIsFollowedByTheHighestRank) {
    const std::int64_t clan =
        Arrange(ClanForm("Rồng"), {leader.Account(), second.Account(), third.Account()});
    // He stands behind the second player in the arranged list, so the succession below can only
    // come from his rank.
    leader.ActOn(PROMOTEMEMBER, third);
    // The account goes without any request to leave, and the clan must still not be left without a
    // leader.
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
    // Pages count from 1, and numbers outside are brought to the nearest page: 0 gives the first,
    // 99 the last.
    const Data::ClansList first = page(0);
    EXPECT_EQ(first.page, 1);
    EXPECT_EQ(std::ssize(first.clans), Data::clansPerPage);
    EXPECT_TRUE(std::ranges::is_sorted(first.clans, std::greater(), &Data::Clan::trophies));
    const Data::ClansList last = page(99);
    EXPECT_EQ(last.page, 2);
    // Ranks run on over the pages, so the second page begins one after the full first one.
    EXPECT_EQ(last.clans.at(0).rank, Data::clansPerPage + 1);
}

class Wars : public testing::Test {
protected:
    // Fills the list up to five with fresh accounts behind the given ones, and returns it because
    // the tests pick attackers and targets by their place in it.
    std::vector<AccountId> Team(const std::string& name, std::vector<AccountId> members) {
        server.Do([&](Realm& realm) {
            while (members.size() < 5) {
                members.push_back(CreateAccount(realm, "Lính"));
            }
        });
        Testing::ArrangeClan(server, Testing::ClanForm(name), members);
        return members;
    }

    static int Search(Clansman& starter, const std::vector<AccountId>& team) {
        return starter.Status(STARTWAR, Data::Serialize(team));
    }

    static Data::ClanWarData View(Clansman& player) {
        Packet answer = player.Ask(OPENWAR);
        return ReadRecord<Data::ClanWarData>(answer);
    }

    /// The stars, or nothing when the server refuses.
    std::optional<int> Attack(Clansman& attacker, AccountId defender) {
        // Every try gets new troops, so that a refusal cannot come from an empty army.
        server.Do([&](Realm& realm) {
            GiveTroops(realm, attacker.Account(), Data::UnitID::barbarian, 30);
        });
        // The server repeats the defender's id when it agrees. Any other number ends the try
        // before a battle is begun.
        if (attacker.Ask(WARATTACK, defender).ReadLong() != defender) {
            return std::nullopt;
        }
        EXPECT_TRUE(attacker.Start(defender, Data::BattleType::war, ""));
        attacker.DeployAll();
        return attacker.End().stars;
    }

    // Later members use earlier ones: players take the server, and the teams take the players'
    // accounts.
    Testing::TestServer server;
    Clansman leader{server};
    Clansman member{server};
    Clansman rival{server};
    std::vector<AccountId> ours = Team("Rồng", {leader.Account(), member.Account()});
    std::vector<AccountId> theirs = Team("Hổ Vằn", {rival.Account()});
};

TEST_F(Wars, ASearchNeedsAnOfficerAndAProperTeam) {
    EXPECT_EQ(Search(member, ours), 0);
    EXPECT_EQ(Search(leader, {ours[0], ours[1], ours[2], ours[3]}), 0);
    // Five entries but four people, as the last is named twice. The next team fails on a member of
    // the other clan.
    EXPECT_EQ(Search(leader, {ours[0], ours[1], ours[2], ours[3], ours[3]}), 0);
    EXPECT_EQ(Search(leader, {ours[0], ours[1], ours[2], ours[3], theirs[1]}), 0);

    EXPECT_EQ(Search(leader, ours), 1);
    EXPECT_EQ(Search(leader, ours), 0);
    EXPECT_EQ(View(member).count, 5);
    EXPECT_EQ(member.Status(CANCELWAR), 0);
    EXPECT_EQ(leader.Status(CANCELWAR), 1);

    EXPECT_EQ(Search(leader, ours), 1);
    EXPECT_EQ(member.Status(LEAVECLAN), 1);
    EXPECT_FALSE(View(leader).searching);
}

TEST_F(Wars, UnequalTeamsAreNotMatched) {
    // One member grown to 9 is enough to set the teams apart, so the second search finds no match
    // and stays open.
    server.Do([&](Realm& realm) { GrowAccount(realm, rival.Account(), 9); });
    Search(rival, theirs);
    Search(leader, ours);
    EXPECT_TRUE(View(leader).searching);
}

TEST_F(Wars, AWarRunsFromItsMatchToItsReport) {
    Search(rival, theirs);
    Search(leader, ours);
    const int war = member.Receive(WARSTARTED).ReadInt();
    EXPECT_EQ(rival.Sync().warID, war);
    EXPECT_EQ(View(leader).clan1->id, leader.Sync().clanID);
    EXPECT_EQ(View(leader).clan1->war.stage, 1);
    // The first day is for preparing: nobody may attack yet, and the teams are held together, so
    // leaving and removing are both refused.
    EXPECT_FALSE(Attack(leader, theirs[1]));
    EXPECT_EQ(member.Status(LEAVECLAN), 2);
    EXPECT_EQ(leader.ActOn(KICKMEMBER, member), 0);

    server.SkipSeconds(kDay);
    // Taken before the first attack, to show at the end of the day that a war costs the defender
    // no goods.
    const Goods stock = rival.Stock();
    EXPECT_FALSE(Attack(leader, ours[1]));
    EXPECT_EQ(Attack(leader, theirs[0]), 3) << "a town without a war layout fights as at home";
    EXPECT_EQ(Attack(leader, theirs[0]), 3);
    EXPECT_FALSE(Attack(leader, theirs[1]));
    // With the gold filled to the town's capacity there is no room for what the attack brings,
    // which the text of the last battle has to mention.
    member.Arrange([](Town& town) { town.stock.gold = town.Capacity().gold; });
    EXPECT_EQ(Attack(member, theirs[1]), 3);
    server.Do([this](Realm& realm) {
        EXPECT_THAT(LoadHero(realm, member.Account()).lastBattle,
                    testing::HasSubstr(" (kho đầy, mất "))
            << "in case that the result is lost";
    });
    // Each side sees itself as the first clan, so the rival finds the attackers under clan2. The
    // leader's second win over theirs[0] adds nothing: 3 + 3 = 6.
    EXPECT_EQ(View(rival).clan2Stars, 6);
    EXPECT_EQ(rival.Stock(), stock);

    server.SkipSeconds(kDay);
    EXPECT_FALSE(Attack(member, theirs[2]));
    // An id of 0 stands for no war: it is over and now found among the reports.
    EXPECT_EQ(View(leader).id, 0);
    EXPECT_EQ(leader.Open()->trophies, 8);
    EXPECT_EQ(leader.Open()->xp, 95);
    Packet answer = leader.Ask(WARREPORTLIST);
    const Data::ClanWarData past = ReadPlainRecord<std::vector<Data::ClanWarData>>(answer).at(0);
    EXPECT_EQ(past.winnerID, leader.Sync().clanID);
    EXPECT_EQ(past.clan1Stars, 6);

    EXPECT_EQ(member.Status(LEAVECLAN), 1);
    // Reports belong to the clan, so one who has left can no longer open the one he fought in.
    EXPECT_FALSE(member.Ask(WARREPORT, past.id).ReadBool());
    answer = leader.Ask(WARREPORT, past.id);
    ASSERT_TRUE(answer.ReadBool());
    const auto report = ReadRecord<Data::ClanWarData>(answer);
    EXPECT_EQ(std::ranges::count(report.clan1->members, war, &Data::ClanMember::warID), 5);
}

TEST_F(Wars, AReportLastsWhileAClanListsIt) {
    // A third clan made of new accounts alone, which will fight just one war.
    Team("Cọp", {});
    server.Do([&](Realm& realm) {
        std::map<std::string, ClanId> clans;
        for (const Row& row : realm.db.Rows("SELECT id, name FROM clans")) {
            clans[row.Text("name")] = row.Long("id");
        }
        // Files a finished war without playing it. The 15 stars are five defenders with three
        // each.
        const auto fight = [&](const std::string& first, const std::string& second) {
            FileWar(realm, {.clan1ID = clans.at(first),
                            .clan2ID = clans.at(second),
                            .maxStars = 15,
                            .clan1 = ClanRecord(realm, clans.at(first)),
                            .clan2 = ClanRecord(realm, clans.at(second))});
        };
        const int listed = ClanRulesOf(realm).warsListed;
        fight("Rồng", "Cọp");
        // With a limit of 10, for example, the first clan has now filed 16 wars: one against the
        // third clan, then 15 against the second.
        for (int war = 0; war < listed + 5; ++war) {
            fight("Rồng", "Hổ Vằn");
        }
        EXPECT_EQ(Count(PastWars(realm, clans["Rồng"])), listed);
        EXPECT_EQ(Count(PastWars(realm, clans["Cọp"])), 1);
        // With that limit 11 rows stay: the 10 that the first two clans still list, and the very
        // first war, which only the third clan lists. The other 5 are gone.
        EXPECT_EQ(Count(realm.db.Rows("SELECT id FROM wars")), listed + 1);
    });
}

TEST(WarSeeds, ThePlayerCanAttackOnTheSeededDayOfBattle) {
    Testing::TestServer server({.seeds = {"midgame", "clanbattle"}});
    server.Do([](Realm& realm) {
        const AccountId player = PlantPlayer(realm);
        // The view is taken from the player's own clan, so clan2 is the enemy and its first member
        // a proper target.
        const Data::ClanWarData war = WarView(realm, MembershipOf(realm, player).value().clan);
        EXPECT_TRUE(MayAttackInWar(realm, player, war.clan2.value().members.at(0).id));
    });
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
