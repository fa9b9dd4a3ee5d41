#include "server/guildwar/recruits.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "server/accounts/account.hpp"
#include "server/battle/bots.hpp"
#include "server/clan/entry.hpp"
#include "server/hero/luck.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// server/tables/guild_recruits.json.
struct RecruitRules {
    int mostInAClan = 0;          ///< with its players; enough for the largest team
    int mostApplicants = 0;       ///< who wait at one time, or were declined lately
    double refusalMinutes = 0.0;  ///< before one who was declined applies again
    // A name is one of each.
    std::vector<std::string> family;
    std::vector<std::string> given;
};
RECORD(RecruitRules, mostInAClan, mostApplicants, refusalMinutes, family, given);

const RecruitRules& RecruitRulesOf(Realm& realm) {
    return realm.tables.Get<RecruitRules>("guild_recruits");
}

std::string NewName(Realm& realm) {
    const RecruitRules& rules = RecruitRulesOf(realm);
    Random& dice = LuckOf(realm);
    const auto pick = [&dice](const std::vector<std::string>& from) {
        return from.at(dice.Range(0, Count(from)));
    };
    constexpr int kTries = 20;
    std::string name;
    for (int attempt = 0; attempt < kTries; ++attempt) {
        name = pick(rules.family) + " " + pick(rules.given);
        if (!IsNameTaken(realm, name)) {
            return name;
        }
    }
    return name;  // Players may share a name.
}

/// A refusal since then still counts.
DateTime OldestRefusal(Realm& realm) {
    return realm.clock.Now() - TimeSpan::FromSeconds(RecruitRulesOf(realm).refusalMinutes * 60.0);
}

/// Those who have left a clan lately may not join another, and some still fight for theirs.
std::optional<AccountId> FreeBot(Realm& realm, int hallLevel) {
    const auto row = realm.db.FirstRow(R"(
        SELECT account FROM bots JOIN towns USING (account)
        WHERE hall_level = ? AND account NOT IN (SELECT account FROM clan_members)
            AND account NOT IN (SELECT account FROM join_requests)
            AND account NOT IN (SELECT account FROM guild_posts)
            AND account NOT IN (SELECT account FROM clan_waits WHERE until > ?)
            AND account NOT IN (SELECT account FROM clan_refusals WHERE time > ?)
        ORDER BY account LIMIT 1)",
                                       hallLevel, realm.clock.Now(), OldestRefusal(realm));
    return row ? std::optional(row->Long("account")) : std::nullopt;
}

int CountIn(Realm& realm, ClanId clan) {
    return Count(MembersOf(realm, clan));
}

/// With those who were declined lately, or others would take their place without end.
int CountApplicants(Realm& realm, ClanId clan) {
    return realm.db
        .FirstRow(R"(
            SELECT count(*) AS count FROM (
                SELECT account FROM join_requests WHERE clan = ?1
                UNION SELECT account FROM clan_refusals WHERE clan = ?1 AND time > ?2))",
                  clan, OldestRefusal(realm))
        .value()
        .Int("count");
}

/// The highest hall of a clan's players.
int HallOfPlayersIn(Realm& realm, ClanId clan) {
    return realm.db
        .FirstRow(R"(SELECT max(hall_level) AS level FROM towns JOIN clan_members USING (account)
                     WHERE clan = ? AND account NOT IN (SELECT account FROM bots))",
                  clan)
        .value()
        .Int("level");
}

}  // namespace

AccountId RecruitOf(Realm& realm, int hallLevel) {
    if (const std::optional<AccountId> bot = FreeBot(realm, hallLevel)) {
        return *bot;
    }
    // As the towns of the seed "bots", or raids would become harder with every recruit.
    const double maturity = LuckOf(realm).Range(0.3f, 1.0f);
    return CreateBot(realm, NewName(realm), {.hallLevel = hallLevel, .maturity = maturity});
}

std::vector<ClanId> ClansOfPlayers(Realm& realm) {
    std::vector<ClanId> clans;
    for (const Row& row : realm.db.Rows("SELECT DISTINCT clan FROM clan_members WHERE account NOT "
                                        "IN (SELECT account FROM bots) ORDER BY clan")) {
        clans.push_back(row.Long("clan"));
    }
    return clans;
}

bool IsLedByBot(Realm& realm, ClanId clan) {
    const std::vector<AccountId> members = MembersOf(realm, clan);
    return !members.empty() && IsBot(realm, members.front());
}

void SendRecruits(Realm& realm) {
    const RecruitRules& rules = RecruitRulesOf(realm);
    for (const ClanId clan : ClansOfPlayers(realm)) {
        const int applicants = CountApplicants(realm, clan);
        if (CountIn(realm, clan) + applicants < rules.mostInAClan &&
            applicants < rules.mostApplicants) {
            const int hall = HallOfPlayersIn(realm, clan) - LuckOf(realm).Range(0, 2);
            JoinClan(realm, RecruitOf(realm, std::max(1, hall)), clan);
        }
    }
}

void AdmitApplicants(Realm& realm) {
    for (const Row& row : realm.db.Rows("SELECT id, clan FROM join_requests ORDER BY id")) {
        const ClanId clan = row.Long("clan");
        if (IsLedByBot(realm, clan)) {
            DecideOnApplicant(realm, MembersOf(realm, clan).front(), row.Long("id"), true);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
