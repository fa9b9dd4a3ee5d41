#include "server/guildwar/bots.hpp"

#include <algorithm>
#include <functional>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "server/accounts/account.hpp"
#include "server/army/troops.hpp"
#include "server/battle/bots.hpp"
#include "server/clan/members.hpp"
#include "server/clan/wars.hpp"
#include "server/guildwar/attacks.hpp"
#include "server/guildwar/boss.hpp"
#include "server/guildwar/rules.hpp"
#include "server/guildwar/teams.hpp"
#include "server/hero/luck.hpp"
#include "server/hero/muster.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {

// ---- Joining the clans of players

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
    return FreeName(realm, name);
}

/// A refusal since then still counts.
DateTime OldestRefusal(Realm& realm) {
    return realm.clock.Now() - TimeSpan::FromSeconds(RecruitRulesOf(realm).refusalMinutes * 60.0);
}

/// Those who have left a clan lately may not join another, and some still fight for theirs.
std::vector<AccountId> FreeBots(Realm& realm, int hallLevel) {
    std::vector<AccountId> bots;
    for (const Row& row : realm.db.Rows(R"(
        SELECT account FROM bots JOIN towns USING (account)
        WHERE hall_level = ? AND account NOT IN (SELECT account FROM clan_members)
            AND account NOT IN (SELECT account FROM join_requests)
            AND account NOT IN (SELECT account FROM guild_posts)
            AND account NOT IN (SELECT account FROM clan_waits WHERE until > ?)
            AND account NOT IN (SELECT account FROM clan_refusals WHERE time > ?)
        ORDER BY account)",
                                        hallLevel, realm.clock.Now(), OldestRefusal(realm))) {
        bots.push_back(row.Long("account"));
    }
    return bots;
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
    if (const std::vector<AccountId> free = FreeBots(realm, hallLevel); !free.empty()) {
        return free.front();
    }
    // As the towns of the seed "bots", or raids would become harder with every recruit.
    const double maturity = LuckOf(realm).Range(0.3f, 1.0f);
    return CreateBot(realm, NewName(realm), {.hallLevel = hallLevel, .maturity = maturity});
}

AccountId RecruitLike(Realm& realm, const TownSketch& town) {
    for (const AccountId bot : FreeBots(realm, town.hallLevel)) {
        if (IsCounterpart(SketchOf(realm, bot), town)) {
            return bot;
        }
    }
    return CreateBot(realm, NewName(realm), town);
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

// ---- Fighting for them

namespace {

/// The housing of the troops that a bot takes along: a part of his army, as some do better than
/// others. Whoever lost the last war makes an effort, so that no clan wins for ever.
int DrawCarry(Realm& realm, AccountId bot, const std::vector<Data::Unit>& troops) {
    int army = 0;
    for (const Data::Unit& troop : troops) {
        army += troop.hosing;
    }
    army = std::min(army, CarryLimit(realm, LoadTown(realm, bot).HallLevel()));
    const bool isKeen = HasLostLastWar(realm, MembershipOf(realm, bot).value().clan);
    const float part = isKeen ? LuckOf(realm).Range(0.6f, 1.0f) : LuckOf(realm).Range(0.3f, 0.7f);
    return std::max(1, RoundToInt(part * static_cast<float>(army)));
}

/// The hero stays at home, as nobody would lead him.
void FightOut(Realm& realm, AccountId bot, const Encounter& encounter) {
    const std::vector<Data::Unit> troops = TroopsOf(realm, bot);
    Fight fight(BlankReport(bot, encounter),
                {.troops = troops, .carry = DrawCarry(realm, bot, troops)});
    StormWithAll(fight);
    Outcome outcome{.attacker = bot,
                    .defender = encounter.defender,
                    .fight = fight,
                    .began = realm.clock.Now(),
                    .isForGuild = true};
    encounter.settle(realm, outcome);
}

/// Who has left the clan keeps his base on the map, but fights no more.
bool FightsFor(Realm& realm, ClanId clan, const GuildPost& post) {
    return IsBot(realm, post.account) &&
           MembershipOf(realm, post.account).value_or(Membership()).clan == clan;
}

std::vector<GuildPost> BotsOf(Realm& realm, const GuildTeam& team) {
    std::vector<GuildPost> bots = team.posts;
    std::erase_if(bots, [&](const GuildPost& post) { return !FightsFor(realm, team.clan, post); });
    return bots;
}

/// Those of a team who are computers and still have an order. Empty while the team is ahead of an
/// even spread over the time.
std::vector<GuildPost> DueToAttack(Realm& realm, const GuildWar& war, const GuildTeam& team) {
    constexpr double kHaste = 1.15;  // All are done a little before the end.
    const GuildWarRules& rules = GuildWarRulesOf(realm);
    std::vector<GuildPost> bots = BotsOf(realm, team);
    int used = 0;
    for (const GuildPost& post : bots) {
        used += post.ordersUsed;
    }
    const double passed = 1.0 - war.left.TotalMinutes() / rules.combatMinutes;
    if (used > kHaste * passed * rules.orders * Count(bots)) {
        return {};
    }
    std::erase_if(bots, [&](const GuildPost& post) { return post.ordersUsed >= rules.orders; });
    return bots;
}

/// One about as strong, and rather one that nobody has taken yet. Nothing when `isFree` leaves
/// none.
std::optional<AccountId> PickTarget(Realm& realm, const GuildWar& war, const GuildTeam& own,
                                    AccountId attacker, const GuildTeam& enemies,
                                    const std::function<bool(AccountId)>& isFree) {
    constexpr int kReach = 2;
    const int place = static_cast<int>(own.PostOf(attacker) - own.posts.data());
    const std::vector<GuildHit> hits = HitsOf(realm, war.id);
    std::vector<AccountId> all;
    std::vector<AccountId> near;
    std::vector<AccountId> untouched;
    for (int index = 0; index < Count(enemies.posts); ++index) {
        const AccountId enemy = enemies.posts[index].account;
        if (!isFree(enemy)) {
            continue;
        }
        all.push_back(enemy);
        if (std::abs(index - place) <= kReach) {
            near.push_back(enemy);
            if (!Includes(hits, enemy, &GuildHit::defender)) {
                untouched.push_back(enemy);
            }
        }
    }
    for (const auto* choice : {&untouched, &near, &all}) {
        if (!choice->empty()) {
            return PickFrom(realm, *choice);
        }
    }
    return std::nullopt;
}

void Attack(Realm& realm, AccountId attacker, AccountId target) {
    FightOut(realm, attacker, AttackOn(realm, attacker, BaseFor(realm, target)));
}

bool AttackFor(Realm& realm, const GuildWar& war, const GuildTeam& own, const GuildTeam& enemies) {
    const std::vector<GuildPost> attackers = DueToAttack(realm, war, own);
    if (attackers.empty() || enemies.posts.empty()) {
        return false;
    }
    const AccountId attacker = PickFrom(realm, attackers).account;
    const auto isFree = [&realm](AccountId base) {
        return !IsUnderAttack(realm, base) && !IsOffered(realm, base);
    };
    const std::optional<AccountId> target = PickTarget(realm, war, own, attacker, enemies, isFree);
    if (target) {
        Attack(realm, attacker, *target);
    }
    return target.has_value();
}

/// Fights out at once what the computers have not got round to, as while the server was off.
void UseUpOrders(Realm& realm, const GuildWar& war) {
    for (const auto& [own, enemies] : {std::pair(&war.us, &war.them), {&war.them, &war.us}}) {
        for (const GuildPost& bot : BotsOf(realm, *own)) {
            const int left = enemies->posts.empty() ? 0 : GuildWarRulesOf(realm).orders;
            for (int order = bot.ordersUsed; order < left; ++order) {
                const auto any = [](AccountId) { return true; };
                Attack(realm, bot.account,
                       PickTarget(realm, war, *own, bot.account, *enemies, any).value());
            }
        }
    }
}

}  // namespace

void AttackInWars(Realm& realm) {
    for (const Row& row :
         realm.db.Rows("SELECT min(clan) AS clan FROM guild_teams WHERE war > 0 GROUP BY war")) {
        const GuildWar war = GuildWarOf(realm, row.Long("clan")).value();
        if (war.stage == WarStage::Combat &&
            (AttackFor(realm, war, war.us, war.them) || AttackFor(realm, war, war.them, war.us))) {
            return;  // One at a time: players are waiting for answers.
        }
    }
}

void StrikeABoss(Realm& realm) {
    std::vector<AccountId> fighters;
    for (const ClanId clan : ClansOfPlayers(realm)) {
        if (LeftForBots(realm, clan) == 0) {
            continue;
        }
        std::ranges::copy_if(MembersOf(realm, clan), std::back_inserter(fighters),
                             [&](AccountId member) {
                                 return IsBot(realm, member) && WhyNoBoss(realm, member).empty();
                             });
    }
    if (!fighters.empty()) {
        const AccountId fighter = PickFrom(realm, fighters);
        FightOut(realm, fighter, BossFightOf(realm, fighter, BossCampFor(realm, fighter)));
    }
}

// ---- When they do it

namespace {

struct Duty {
    double seconds;  ///< between two turns
    void (*work)(Realm&);
};

constexpr Duty kDuties[] = {{7.0, SendRecruits}, {5.0, AdmitApplicants}, {5.0, RegisterBotTeams},
                            {1.0, MusterRivals}, {1.0, AttackInWars},    {1800.0, StrikeABoss}};

bool IsLively(const Realm& realm) {
    return realm.seeds.IsPlanted("clans") && !realm.seeds.IsPlanted("quiet");
}

}  // namespace

void InstallGuildCompany(Realm& realm) {
    for (const Duty& duty : kDuties) {
        realm.jobs.Every(duty.seconds, [work = duty.work](Realm& now) {
            if (IsLively(now)) {
                work(now);
            }
        });
    }
    realm.State<GuildWarEvents>().concluding.Add([](Realm& now, const GuildWar& war) {
        if (IsLively(now)) {
            UseUpOrders(now, war);
        }
    });
}

}  // namespace Orvessa::Keepwright::Server
