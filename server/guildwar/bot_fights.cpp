/*
 * Lets computer players use their orders in guild wars and strike at clan bosses, each battle
 * being fought to its end inside the call. A timed turn looks for a war in combat, checks whether
 * one side's computers lag behind schedule, and draws an attacker and a target. The encounter then
 * settles the simulated outcome itself. When a war concludes, the pacing is skipped and the
 * remaining orders are fought in a row.
 */
#include "server/guildwar/bot_fights.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "server/army/troops.hpp"
#include "server/battle/bots.hpp"
#include "server/guildwar/attacks.hpp"
#include "server/guildwar/boss.hpp"
#include "server/guildwar/boss_fight.hpp"
#include "server/guildwar/recruits.hpp"
#include "server/guildwar/rules.hpp"
#include "server/guildwar/wars.hpp"
#include "server/hero/luck.hpp"
#include "server/hero/muster.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// With a part of what a player could carry, as some do better than others. The hero stays at home,
/// as nobody would lead him.
void FightOut(Realm& realm, AccountId bot, const Encounter& encounter) {
    // The share is drawn anew for each fight: a limit of 200 gives a carry between 60 and 180, and
    // a tiny limit still gives 1.
    const int limit = CarryLimit(realm, LoadTown(realm, bot).HallLevel());
    Fight fight(BlankReport(bot, encounter),
                {.troops = TroopsOf(realm, bot),
                 .carry = std::max(1, RoundToInt(limit * LuckOf(realm).Range(0.3f, 0.9f)))});
    StormWithAll(fight);
    Outcome outcome{
        .attacker = bot, .defender = encounter.defender, .fight = fight, .isForGuild = true};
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
    // Runs from 0 at the start of combat to 1 at its end. With 10 computers, 2 orders each and
    // half the time gone, the allowance is 1.15 * 0.5 * 20 = 11.5, so a team with 11 used still
    // attacks and one with 12 waits.
    const double passed = 1.0 - war.left.TotalMinutes() / rules.combatMinutes;
    if (used > kHaste * passed * rules.orders * Count(bots)) {
        return {};
    }
    // Removed only now, since the orders of those who are done belong in the sum above.
    std::erase_if(bots, [&](const GuildPost& post) { return post.ordersUsed >= rules.orders; });
    return bots;
}

/// One about as strong, and rather one that nobody has taken yet.
AccountId PickTarget(Realm& realm, const GuildWar& war, const GuildTeam& own, AccountId attacker,
                     const GuildTeam& enemies) {
    constexpr int kReach = 2;
    // The attacker must have a post in this very list, as his index is a distance between
    // pointers. From place 5, the bases at 3 to 7 are near.
    const int place = static_cast<int>(own.PostOf(attacker) - own.posts.data());
    const std::vector<GuildHit> hits = HitsOf(realm, war.id);
    std::vector<AccountId> near;
    std::vector<AccountId> untouched;
    for (int index = 0; index < Count(enemies.posts); ++index) {
        const AccountId enemy = enemies.posts[index].account;
        if (std::abs(index - place) <= kReach) {
            near.push_back(enemy);
            if (!Includes(hits, enemy, &GuildHit::defender)) {
                untouched.push_back(enemy);
            }
        }
    }
    // Nobody is near when the enemy team is much shorter, say place 19 against 10 posts. Then any
    // post will do, so the list must not be empty.
    return near.empty() ? PickFrom(realm, enemies.posts).account
                        : PickFrom(realm, untouched.empty() ? near : untouched);
}

void Attack(Realm& realm, const GuildWar& war, const GuildTeam& own, AccountId attacker,
            const GuildTeam& enemies) {
    const AccountId target = PickTarget(realm, war, own, attacker, enemies);
    FightOut(realm, attacker, AttackOn(realm, attacker, BaseFor(realm, target)));
}

bool AttackFor(Realm& realm, const GuildWar& war, const GuildTeam& own, const GuildTeam& enemies) {
    const std::vector<GuildPost> attackers = DueToAttack(realm, war, own);
    if (attackers.empty() || enemies.posts.empty()) {
        return false;
    }
    Attack(realm, war, own, PickFrom(realm, attackers).account, enemies);
    return true;
}

}  // namespace

void AttackInWars(Realm& realm) {
    for (const Row& row :
         realm.db.Rows("SELECT min(clan) AS clan FROM guild_teams WHERE war > 0 GROUP BY war")) {
        const GuildWar war = GuildWarOf(realm, row.Long("clan")).value();
        // The second side gets its chance only if the first fought nothing, and a later war only
        // if neither side did.
        if (war.stage == WarStage::Combat &&
            (AttackFor(realm, war, war.us, war.them) || AttackFor(realm, war, war.them, war.us))) {
            return;  // One at a time: players are waiting for answers.
        }
    }
}

void UseUpOrders(Realm& realm, const GuildWar& war) {
    for (const auto& [own, enemies] : {std::pair(&war.us, &war.them), {&war.them, &war.us}}) {
        for (const GuildPost& bot : BotsOf(realm, *own)) {
            // An upper bound, not a remainder: with 3 orders and 1 used, the loop runs for 1 and
            // 2. It is 0 without enemies, which keeps PickTarget from drawing out of an empty
            // list.
            const int left = enemies->posts.empty() ? 0 : GuildWarRulesOf(realm).orders;
            for (int order = bot.ordersUsed; order < left; ++order) {
                Attack(realm, war, *own, bot.account, *enemies);
            }
        }
    }
}

void StrikeABoss(Realm& realm) {
    std::vector<AccountId> fighters;
    for (const ClanId clan : ClansOfPlayers(realm)) {
        std::ranges::copy_if(MembersOf(realm, clan), std::back_inserter(fighters),
                             [&](AccountId member) {
                                 return IsBot(realm, member) && WhyNoBoss(realm, member).empty();
                             });
    }
    if (!fighters.empty()) {
        // All clans share one draw, so a clan with more members able to strike is likelier to
        // provide the fighter.
        const AccountId fighter = PickFrom(realm, fighters);
        FightOut(realm, fighter, BossFightOf(realm, fighter, BossCampFor(realm, fighter)));
    }
}

}  // namespace Orvessa::Keepwright::Server
