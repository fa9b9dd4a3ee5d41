/*
 * Pairs clans that want a war and answers the players' requests about wars. StartWarSearch checks
 * the officer and the team, then compares the team with those already waiting. A fitting rival
 * leads straight to DeclareWar, otherwise the team is stored in war_searches and war_volunteers
 * until a later clan finds it, an officer cancels or a volunteer leaves. InstallWarSearch must run
 * first, as it adds these tables, the reaction to leaving members and the routes to the handlers.
 */
#include "server/clan/war_search.hpp"

#include <set>

#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "net/wire/battle.hpp"
#include "net/wire/clan.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum Data::BuildingID;

// A search is one row for each clan, with its team in the second table. Deleting the search takes
// its volunteers along through the cascade, which the deletions in this code and in DeclareWar
// count on. The key on account lets a player volunteer for one clan at a time.
constexpr Sql kFirstStep = R"(
    CREATE TABLE IF NOT EXISTS war_searches (
        clan INTEGER PRIMARY KEY REFERENCES clans ON DELETE CASCADE,
        starter TEXT NOT NULL,
        time INTEGER NOT NULL
    );
    CREATE TABLE IF NOT EXISTS war_volunteers (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        clan INTEGER NOT NULL REFERENCES war_searches ON DELETE CASCADE
    );
)";

/// Teams are compared by the levels of these, and by the room in the camps.
constexpr struct {
    Data::BuildingID kind;
    double weight;
} kMeasures[] = {{townhall, Data::clanWarMatchTownHallEffectPercentage},
                 {spellfactory, Data::clanWarMatchSpellFactoryEffectPercentage},
                 {darkspellfactory, Data::clanWarMatchDarkSpellFactoryEffectPercentage},
                 {barracks, Data::clanWarMatchBarracksEffectPercentage},
                 {darkbarracks, Data::clanWarMatchDarkBarracksEffectPercentage},
                 {armycamp, Data::clanWarMatchCampsEffectPercentage}};

using Strength = std::array<int, std::size(kMeasures)>;

// Sums each measure over the whole team, in the order of kMeasures. Only the totals are compared
// later: halls of level 3 and 7 count the same as two of level 5. Camps add their housing room
// instead of a level.
Strength StrengthOf(Realm& realm, const WarTeam& team) {
    Strength strength{};
    for (const AccountId member : team.members) {
        const Town town = LoadTown(realm, member);
        for (std::size_t index = 0; index < strength.size(); ++index) {
            const Data::BuildingID kind = kMeasures[index].kind;
            strength[index] += kind == armycamp ? town.Housing(kind) : town.LevelOf(kind);
        }
    }
    return strength;
}

/// 1 for equals.
double Likeness(const Strength& first, const Strength& second) {
    double likeness = 0.0;
    for (std::size_t index = 0; index < first.size(); ++index) {
        const auto [less, more] = std::minmax(first[index], second[index]);
        // Each measure adds its weight times the smaller total divided by the larger, so totals of
        // 20 and 25 give 0.8 of the weight. The cast keeps the fraction, which integer division
        // would cut to 0. Where both teams have nothing they count as equal, and no division by 0
        // takes place.
        likeness += kMeasures[index].weight * (more == 0 ? 1.0 : static_cast<double>(less) / more);
    }
    return likeness;
}

// Empty when the clan is not searching. The order of the members has no meaning, since Post sorts
// them by strength.
WarTeam WaitingTeam(Realm& realm, ClanId clan) {
    WarTeam team{.clan = clan};
    for (const Row& row :
         realm.db.Rows("SELECT account FROM war_volunteers WHERE clan = ?", clan)) {
        team.members.push_back(row.Long("account"));
    }
    return team;
}

/// Of those that fit, the one that has waited longest.
std::optional<WarTeam> FindRival(Realm& realm, const WarTeam& team) {
    const Strength own = StrengthOf(realm, team);
    for (const Row& row : realm.db.Rows("SELECT clan FROM war_searches ORDER BY time")) {
        const WarTeam rival = WaitingTeam(realm, row.Long("clan"));
        // The size is compared first, so that the towns of a rival are loaded only when the
        // numbers match. The first hit in order of time ends the search, even if a later clan
        // would be more alike.
        if (rival.members.size() == team.members.size() &&
            Likeness(own, StrengthOf(realm, rival)) >= Data::clanWarMatchMinPercentage) {
            return rival;
        }
    }
    return std::nullopt;
}

bool IsTeamValid(Realm& realm, const WarTeam& team) {
    const auto belongs = [&](AccountId member) {
        return MembershipOf(realm, member).value_or(Membership()).clan == team.clan;
    };
    // The size must be one of the offered ones, and no account may be named twice. The set drops
    // duplicates, so members 4, 4 and 9 leave two entries against three and the team is refused.
    return std::ranges::count(Data::clanWarAvailableCounts, std::ssize(team.members)) > 0 &&
           std::set(team.members.begin(), team.members.end()).size() == team.members.size() &&
           std::ranges::all_of(team.members, belongs);
}

// ---- Requests

bool CancelWarSearch(Realm& realm, AccountId officer) {
    // True only if a row was deleted, so a second cancel reports failure.
    return realm.db.Run("DELETE FROM war_searches WHERE clan = ?",
                        ClanLedBy(realm, officer, Data::clanRanksWithWarPermission)) > 0;
}

/// Not `searching` when the clan is not.
Data::ClanWarData WarSearchView(Realm& realm, ClanId clan) {
    const auto row = realm.db.FirstRow("SELECT starter FROM war_searches WHERE clan = ?", clan);
    if (!row) {
        return {};
    }
    return {.searching = true,
            .count = static_cast<int>(WaitingTeam(realm, clan).members.size()),
            .starter = Data::EncodeString(row->Text("starter"))};
}

/// 0 outside a clan, which has no war and no history.
ClanId OwnClan(const Request& request) {
    return MembershipOf(request.realm, request.account).value_or(Membership()).clan;
}

void HandleView(Request& request) {
    // A running war comes before a search. Without a war the answer keeps id 0, and its searching
    // flag tells whether the clan is waiting.
    const Data::ClanWarData war = WarView(request.realm, OwnClan(request));
    request.Answer(war.id != 0 ? war : WarSearchView(request.realm, OwnClan(request)));
}

void HandleStart(Request& request) {
    const auto members = ReadPlainRecord<std::vector<AccountId>>(request.packet);
    request.Answer(PlainStatusOf(StartWarSearch(request.realm, request.account, members)));
}

void HandleCancel(Request& request) {
    request.Answer(PlainStatusOf(CancelWarSearch(request.realm, request.account)));
}

void HandleAttack(Request& request) {
    const AccountId defender = request.packet.ReadLong();
    // Turns the yes or no of MayAttackInWar into a reason, kTooLateToAttack, for any refusal, be
    // it a missing post or a spent attack.
    const auto whyNot = [attacker = request.account, defender](Realm& realm) {
        return std::string(MayAttackInWar(realm, attacker, defender) ? "" : kTooLateToAttack);
    };
    if (!whyNot(request.realm).empty()) {
        return request.Answer(TargetAnswer());
    }
    const Data::OpponentData opponent = OpponentFor(request.realm, defender, Data::BattleType::war);
    OfferBattle(request.realm, request.account,
                {.defender = defender,
                 .type = Data::BattleType::war,
                 .buildings = opponent.buildings.value(),
                 .elementProfile = opponent.zarnElemProfile,
                 .whyNot = whyNot,
                 .settle = SettleWarAttack});
    request.Answer(TargetAnswer{.target = defender, .opponent = opponent});
}

/// It travels uncompressed, so the clans come without their members.
void HandleHistory(Request& request) {
    std::vector<Data::ClanWarData> wars = PastWars(request.realm, OwnClan(request));
    for (Data::ClanWarData& war : wars) {
        war.clan1->members.clear();
        war.clan2->members.clear();
    }
    request.Answer(Data::Serialize(wars));
}

void HandleReport(Request& request) {
    const std::vector<Data::ClanWarData> wars = PastWars(request.realm, OwnClan(request));
    const auto war = std::ranges::find(wars, request.packet.ReadLong(), &Data::ClanWarData::id);
    if (war == wars.end()) {
        return request.Answer(WarReportAnswer());
    }
    request.Answer(WarReportAnswer{.found = true, .war = *war});
}

}  // namespace

bool StartWarSearch(Realm& realm, AccountId starter, const std::vector<AccountId>& members) {
    const std::optional<ClanId> clan = ClanLedBy(realm, starter, Data::clanRanksWithWarPermission);
    // A clan has one war or one search at a time. As a searching clan stops here, FindRival cannot
    // meet the clan itself among those waiting.
    if (!clan || WarOf(realm, *clan).id != 0 || WarSearchView(realm, *clan).searching) {
        return false;
    }
    const WarTeam team{.clan = *clan, .members = members};
    if (!IsTeamValid(realm, team)) {
        return false;
    }
    if (const std::optional<WarTeam> rival = FindRival(realm, team)) {
        // The clan that waited becomes the first of the war. The new team was never stored, so
        // only the rival's search is there for DeclareWar to remove.
        DeclareWar(realm, *rival, team, realm.clock.Now());
        return true;
    }
    // The search must be stored before its volunteers, whose rows refer to it. The starter's name
    // is copied as it is now, and WarSearchView shows that copy.
    realm.db.Run("INSERT INTO war_searches SELECT ?, name, ? FROM accounts WHERE id = ?", *clan,
                 realm.clock.Now(), starter);
    for (const AccountId member : members) {
        realm.db.Run("INSERT INTO war_volunteers VALUES (?, ?)", member, *clan);
    }
    return true;
}

void InstallWarSearch(Realm& realm) {
    realm.schema.Add("war_searches", {kFirstStep});
    // A team that loses a member is no team.
    realm.State<ClanEvents>().leaving.Add([](Realm& now, AccountId member) {
        // A member who did not volunteer matches no search, so the clan goes on waiting when such
        // a member leaves.
        now.db.Run(R"(DELETE FROM war_searches
                      WHERE clan = (SELECT clan FROM war_volunteers WHERE account = ?))",
                   member);
    });

    const std::pair<RequestsID, void (*)(Request&)> routes[] = {
        {RequestsID::OPENWAR, HandleView},          {RequestsID::STARTWAR, HandleStart},
        {RequestsID::CANCELWAR, HandleCancel},      {RequestsID::WARATTACK, HandleAttack},
        {RequestsID::WARREPORTLIST, HandleHistory}, {RequestsID::WARREPORT, HandleReport}};
    for (const auto& [id, handler] : routes) {
        // Wars that are due end before the handler runs, so a clan whose war has just run out can
        // start a new search with this very request. The handler is captured by value, as the
        // table of routes is gone after installation.
        realm.router.On(id, [handler](Request& request) {
            ConcludeDueWars(request.realm);
            handler(request);
        });
    }
}

}  // namespace Orvessa::Keepwright::Server
