/*
 * Keeps one boss for each clan and week, lets members fight it and pays them when it falls. Open
 * checks WhyNoBoss, builds the camp from the health the clan has left the boss, and offers the
 * fight; when that ends, Settle passes the damage to StrikeBoss and TellResult reports it. The
 * state lives in three tables: the boss, the damage of each account, and the tries of a day. A
 * boss row is written only by a strike, so until the first one BossOfWeek derives level and health
 * from the last earlier week. Blows must be stored before contributors are paid, since the payment
 * reads them back.
 */
#include "server/guildwar/boss.hpp"

#include <algorithm>
#include <cmath>

#include <fmt/format.h>

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/verbatim.hpp"
#include "net/wire/hero.hpp"
#include "server/accounts/account.hpp"
#include "server/battle/bots.hpp"
#include "server/battle/heroes.hpp"
#include "server/frame/wording.hpp"
#include "server/guildwar/activity.hpp"
#include "server/guildwar/news.hpp"
#include "server/guildwar/wars.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/item_view.hpp"
#include "server/hero/receipts.hpp"
#include "server/hero/strongholds.hpp"
#include "server/ledger/purse.hpp"
#include "server/town/goods.hpp"
#include "server/town/storage.hpp"
#include "sim/damage/hits.hpp"

namespace Orvessa::Keepwright::Server {

// ---- What the clan has left of the boss

namespace {

/// server/tables/guild_boss.json.
struct GuildBossRules {
    int triesADay = 0;
    int health = 0;       ///< at level 1
    double growth = 1.0;  ///< of its health and strength, with each level
    Curve damageByHall;   ///< of its blows, by the attacker's hall
    int silver = 0;       ///< for each contributor, at level 1
    int silverPerLevel = 0;
    std::vector<Drop> drops;  ///< for each contributor
    Drop prize;               ///< for the one who did the most
    // A template: BossCampFor copies it and overwrites the health and damage of its master.
    Stronghold camp;
};
RECORD(GuildBossRules, triesADay, health, growth, damageByHall, silver, silverPerLevel, drops,
       prize, camp);

const GuildBossRules& GuildBossRulesOf(Realm& realm) {
    return realm.tables.Get<GuildBossRules>("guild_boss");
}

// Names this reward to RewardOnce, which tells by it whether an account has had its boss silver
// for a week. With another name, players already paid would count as unpaid.
constexpr std::string_view kReward = "boss";

// The tries are keyed by account alone, so a player has one row, and writing another day replaces
// it. The blows are keyed by clan, week and account, which lets StrikeBoss add to a member's sum
// through the conflict.
constexpr Sql kFirstStep = R"(
    CREATE TABLE guild_bosses (
        clan INTEGER PRIMARY KEY REFERENCES clans ON DELETE CASCADE,
        week INTEGER NOT NULL,
        level INTEGER NOT NULL,
        health INTEGER NOT NULL
    );
    CREATE TABLE guild_boss_blows (
        clan INTEGER NOT NULL REFERENCES clans ON DELETE CASCADE,
        week INTEGER NOT NULL,
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        damage INTEGER NOT NULL,
        PRIMARY KEY (clan, week, account)
    );
    CREATE TABLE guild_boss_tries (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        day TEXT NOT NULL,
        used INTEGER NOT NULL
    );
)";

/// A fight can end after the week in which it began, when the next boss may stand already.
constexpr Sql kABossForEachWeek = R"(
    ALTER TABLE guild_bosses RENAME TO last_bosses;
    CREATE TABLE guild_bosses (
        clan INTEGER NOT NULL REFERENCES clans ON DELETE CASCADE,
        week INTEGER NOT NULL,
        level INTEGER NOT NULL,
        health INTEGER NOT NULL,
        PRIMARY KEY (clan, week)
    );
    INSERT INTO guild_bosses SELECT clan, week, level, health FROM last_bosses;
    DROP TABLE last_bosses;
)";

// Level 1 gives the plain amount, as the exponent is then 0. With a growth of 1.5, an amount of
// 1000 becomes 1000 * 1.5 * 1.5 = 2250 at level 3.
int ScaledToLevel(const GuildBossRules& rules, double amount, int level) {
    return RoundToInt(amount * std::pow(rules.growth, level - 1));
}

// A row from another day does not match, so the count starts again at 0 each day without any
// cleaning up.
int TriesUsed(Realm& realm, AccountId player, const std::string& day) {
    const auto row = realm.db.FirstRow(
        "SELECT used FROM guild_boss_tries WHERE account = ? AND day = ?", player, day);
    return row ? row->Int("used") : 0;
}

int TriesLeft(Realm& realm, AccountId player) {
    // The floor matters when the table is changed to allow fewer tries than a player has used
    // today; WhyNoBoss compares the result with exactly 0.
    return std::max(0, GuildBossRulesOf(realm).triesADay - TriesUsed(realm, player, Today(realm)));
}

struct Contributor {
    AccountId account = 0;
    int damage = 0;
};

/// Who has fought that week's boss, the strongest first. Some did it no harm.
std::vector<Contributor> ContributorsOf(Realm& realm, ClanId clan, int week) {
    std::vector<Contributor> contributors;
    // Equal damage is ordered by account, so the list, and with it the holder of the prize, does
    // not depend on the order of the rows.
    for (const Row& row : realm.db.Rows(R"(
             SELECT account, damage FROM guild_boss_blows WHERE clan = ? AND week = ?
             ORDER BY damage DESC, account)",
                                        clan, week)) {
        contributors.push_back({.account = row.Long("account"), .damage = row.Int("damage")});
    }
    return contributors;
}

std::vector<Receipt> GiveItems(Realm& realm, AccountId player, const std::vector<Drop>& drops) {
    std::vector<Receipt> items;
    const Hero hero = LoadHero(realm, player);
    // A hero without a sect goes through an empty list and gets no items. His silver is not
    // affected, as RewardOnce has dealt with it before this call.
    for (const Drop& drop : hero.HasSect() ? drops : std::vector<Drop>()) {
        // A drop may yield nothing, so there can be fewer receipts than drops.
        if (const std::optional<std::string> key = RollDrop(hero, drop)) {
            items.push_back(GiveNew(realm, player, *key, Cause::guild));
        }
    }
    return items;
}

/// For whoever is not in the fight that ends the boss.
std::string WordsOnShare(Realm& realm, int silver, const std::vector<Receipt>& items) {
    return fmt::format("BOSS BANG ĐÃ BỊ HẠ! Bạn nhận {} Bạc{}.{}", Written(silver),
                       items.empty() ? "" : fmt::format(", {} món đồ", items.size()),
                       NoteOnWaiting(realm, items));
}

/// A try that did the boss no harm earns nothing. Whoever was still fighting when it fell is paid
/// after his fight, and the prize has been drawn by then. Fills in the player's own share of it.
void PayContributors(Realm& realm, ClanId clan, int week, bool hasJustFallen, AccountId player,
                     BossTry& result) {
    const GuildBossRules& rules = GuildBossRulesOf(realm);
    const int silver = result.boss.silver;
    // Only the strike that fells the boss draws the prize. Later calls for the same week pay those
    // who finish afterwards, without it.
    bool drawsPrize = hasJustFallen;
    for (const Contributor& contributor : ContributorsOf(realm, clan, week)) {
        std::vector<Drop> drops = rules.drops;
        // The exchange clears the flag on the first pass, so the prize goes to the head of the
        // list, which is sorted by damage. It is not handed on to the next if that contributor is
        // skipped below.
        if (std::exchange(drawsPrize, false)) {
            drops.push_back(rules.prize);
        }
        // The damage is tested first on purpose: RewardOnce would otherwise pay a member who did
        // no harm. It also makes repeated calls harmless, because whoever has had this week's
        // reward is passed over, items included.
        if (contributor.damage == 0 ||
            !RewardOnce(realm, contributor.account, week, kReward, silver)) {
            continue;
        }
        std::vector<Receipt> items = GiveItems(realm, contributor.account, drops);
        // The striking player reads his share in the result of his own fight; the others get a
        // message.
        if (contributor.account == player) {
            result.silver = silver;
            result.items = std::move(items);
        } else {
            TellMember(realm, contributor.account, WordsOnShare(realm, silver, items));
        }
    }
}

// Works out the boss of a week without writing anything. A row of that same week is taken as it
// stands. Otherwise the latest earlier row sets the level: a fallen boss of level 4 is followed by
// level 5, a surviving one by level 3, and level 1 is the floor. Weeks without a strike leave no
// row, so a long pause still moves the level by a single step. A clan without any row starts at
// level 1.
GuildBoss BossOfWeek(Realm& realm, ClanId clan, int week) {
    const GuildBossRules& rules = GuildBossRulesOf(realm);
    // Later weeks are shut out because a fight is settled against the week in which it began, and
    // the next boss may have a row by then.
    const auto row = realm.db.FirstRow(
        "SELECT * FROM guild_bosses WHERE clan = ? AND week <= ? ORDER BY week DESC", clan, week);
    GuildBoss boss{.level = row ? row->Int("level") : 1};
    const bool wasStruck = row && row->Int("week") == week;
    if (row && !wasStruck) {
        const bool hasFallen = row->Int("health") == 0;
        boss.level = std::max(1, boss.level + (hasFallen ? 1 : -1));
    }
    boss.fullHealth = ScaledToLevel(rules, rules.health, boss.level);
    // The stored health is capped in case the table has since lowered the full health for this
    // level.
    boss.health = wasStruck ? std::min(row->Int("health"), boss.fullHealth) : boss.fullHealth;
    // With 100 silver at level 1 and 20 for each further level, a boss of level 3 pays 100 + 20 *
    // 2 = 140.
    boss.silver = rules.silver + rules.silverPerLevel * (boss.level - 1);
    return boss;
}

}  // namespace

GuildBoss GuildBossOf(Realm& realm, ClanId clan) {
    return BossOfWeek(realm, clan, ThisWeek(realm));
}

// Asked by Open and again through the encounter's whyNot, since a clan mate may have felled the
// boss or a try been used in between. The membership test has to stay first, as the boss is looked
// up by its clan.
std::string WhyNoBoss(Realm& realm, AccountId player) {
    const std::optional<Membership> membership = MembershipOf(realm, player);
    if (!membership) {
        return "Bạn chưa vào bang.";
    }
    if (!LoadHero(realm, player).HasSect()) {
        return "Hãy gia nhập một môn phái trước.";
    }
    if (GuildBossOf(realm, membership->clan).HasFallen()) {
        return "Boss Bang tuần này đã bị hạ.";
    }
    return TriesLeft(realm, player) == 0 ? "Hôm nay bạn đã hết lượt đánh Boss Bang." : "";
}

int LeftForBots(Realm& realm, ClanId clan) {
    constexpr int kShare = 3;
    // A sum without GROUP BY gives one row even when no bot has struck, so value() holds; coalesce
    // turns its null into 0.
    const int done = realm.db
                         .FirstRow(R"(SELECT coalesce(sum(damage), 0) AS sum FROM guild_boss_blows
                                      WHERE clan = ? AND week = ?
                                      AND account IN (SELECT account FROM bots))",
                                   clan, ThisWeek(realm))
                         .value()
                         .Int("sum");
    // With a full health of 9000 the bots' share is 3000, and after 2500 done by them 500 are
    // left. The division rounds down, and the floor of 0 covers a share already passed.
    return std::max(0, GuildBossOf(realm, clan).fullHealth / kShare - done);
}

// Everything is booked on the week and day on which the fight began, so a fight that runs past
// midnight on Sunday still hits the old boss. Damage of 0 is stored as well: it uses a try and
// puts the player on the list, but earns him nothing.
BossTry StrikeBoss(Realm& realm, ClanId clan, AccountId player, int damage, DateTime began) {
    const int week = WeekOf(began);
    const std::string day = DayOf(began);
    GuildBoss boss = BossOfWeek(realm, clan, week);
    if (IsBot(realm, player)) {
        damage = std::min(damage, LeftForBots(realm, clan));
    }
    // Has to be noted before the health is lowered. It tells the felling strike from later ones,
    // which find the boss already at 0.
    const bool stoodBefore = !boss.HasFallen();
    // Only the health stops at 0; the blow is stored in full. A blow of 200 against 50 health left
    // fells the boss and counts as 200 for the player.
    boss.health = std::max(0, boss.health - damage);
    realm.db.Run("REPLACE INTO guild_boss_tries VALUES (?, ?, ?)", player, day,
                 TriesUsed(realm, player, day) + 1);
    realm.db.Run("REPLACE INTO guild_bosses VALUES (?, ?, ?, ?)", clan, week, boss.level,
                 boss.health);
    // ?4 is used twice, once for the new row and once for the sum, so a second fight in the week
    // adds to the first.
    realm.db.Run(R"(INSERT INTO guild_boss_blows VALUES (?, ?, ?, ?4)
                    ON CONFLICT DO UPDATE SET damage = damage + ?4)",
                 clan, week, player, damage);

    BossTry result{.damage = damage, .boss = boss};
    const bool hasJustFallen = boss.HasFallen() && stoodBefore;
    // Also true for a strike on a boss that fell earlier, which is how a player who was still
    // fighting gets his share.
    if (boss.HasFallen()) {
        PayContributors(realm, clan, week, hasJustFallen, player, result);
    }
    if (hasJustFallen) {
        NoteActivity(realm, clan, fmt::format("Boss Bang cấp {} đã bị hạ.", boss.level));
    }
    Log::Info("[GWAR] account {} takes {} off the boss of clan {}, which has {} left", player,
              damage, clan, boss.health);
    return result;
}

void DescribeBoss(Realm& realm, ClanId clan, AccountId viewer, ZarnGwarState& state) {
    const GuildBossRules& rules = GuildBossRulesOf(realm);
    const GuildBoss boss = GuildBossOf(realm, clan);
    state.bossLevel = boss.level;
    state.bossHp = boss.health;
    state.bossHpMax = boss.fullHealth;
    state.bossTries = TriesLeft(realm, viewer);
    state.bossDaily = rules.triesADay;
    state.bossSilver = boss.silver;
    state.bossDefeated = boss.HasFallen();
    // Members who have struck without doing harm are listed too, with 0.
    for (const Contributor& contributor : ContributorsOf(realm, clan, ThisWeek(realm))) {
        state.bossTop.push_back(fmt::format("{}  ·  {} sát thương",
                                            Verbatim(NameOf(realm, contributor.account)),
                                            Written(contributor.damage)));
    }
}

// ---- A fight against the boss

namespace {

/// Whoever is sent in does not come back.
int CountTroopsSpent(const Data::BattleReport& report) {
    int troops = 0;
    for (const Data::BattleFrame& frame : report.frames) {
        // Adds up the units placed in each frame and leaves out the hero, who is placed like a
        // unit but is not a troop. Three troops and the hero in one frame and two troops in
        // another make 5.
        troops += static_cast<int>(
            std::ranges::count_if(frame.units, [](const Data::BattleFrameUnit& placed) {
                return placed.id != Data::zarnHeroDatabaseID;
            }));
    }
    return troops;
}

/// Beside items it has a single line.
std::string NoteOnFallen(const BossTry& result, int troops) {
    std::string note = "BOSS BANG ĐÃ BỊ HẠ!";
    // The silver is 0 when the player did no harm or has had this week's reward already, though
    // the boss lies fallen.
    if (result.silver > 0) {
        note += fmt::format(" Bạn nhận {} Bạc.", Written(result.silver));
    }
    return troops > 0 ? note + fmt::format(" Quân đã dùng: {}.", troops) : note;
}

std::string NoteOn(const BossTry& result, const Fight& fight) {
    const int troops = CountTroopsSpent(fight.Report());
    const GuildBoss& boss = result.boss;
    if (boss.HasFallen()) {
        return NoteOnFallen(result, troops);
    }
    std::string note = fmt::format("Boss Bang mất {} máu, còn {} / {}.", Written(result.damage),
                                   Written(boss.health), Written(boss.fullHealth));
    if (troops > 0) {
        note += fmt::format("\nQuân đã dùng: {}.", troops);
    }
    return note +
           fmt::format("\nKhi boss ngã, mỗi người góp sức nhận {} Bạc.", Written(boss.silver));
}

/// His share of the reward depends on the damage, which counts even while the boss stands.
std::vector<std::string> GainsOf(const BossTry& result, const std::vector<ZarnItem>& items) {
    std::vector<std::string> gains = RewardsInWords(result.silver, items);
    if (result.damage > 0) {
        gains.insert(gains.begin(), fmt::format("{} sát thương", Written(result.damage)));
    }
    return gains;
}

// Runs after the strike, so the hero and town loaded here reflect what it has paid out. The
// rewards go into the outcome in any case; the message is pushed only to a player who has not left
// the fight.
void TellResult(Realm& realm, Outcome& outcome, const BossTry& result) {
    const AccountId player = outcome.attacker;
    const Fight& fight = outcome.fight;
    const Hero hero = LoadHero(realm, player);
    ZarnBattleResult told = ResultOf(hero, GuildBossRulesOf(realm).camp, fight.Field());
    // Victory here means that the boss was harmed, not that it fell.
    told.victory = result.damage > 0;
    told.note = NoteOn(result, fight);
    const Town town = LoadTown(realm, player);
    for (const Receipt& item : result.items) {
        told.items.push_back(ItemView(hero, town, item));
    }
    if (!told.items.empty()) {
        told.item = told.items.front();
    }
    outcome.rewards = GainsOf(result, told.items);
    if (!outcome.wasLeft) {
        realm.peers.Push(player, MakeMessage(RequestsID::PVERESULT, told));
    }
}

/// A clan that the player has left meanwhile gets nothing of it.
void Settle(Realm& realm, Outcome& outcome, ClanId clan) {
    const std::optional<Membership> membership = MembershipOf(realm, outcome.attacker);
    // Returning here also skips StrikeBoss, so neither a try nor any damage is booked.
    if (!membership || membership->clan != clan) {
        return;
    }
    const int damage = RoundToInt(Sim::LostByMaster(outcome.fight.Field()));
    // Someone who has only looked gets an empty result with the current boss: no try is used, and
    // the damage of 0 makes it no victory.
    TellResult(realm, outcome,
               outcome.HasOnlyLooked()
                   ? BossTry{.boss = GuildBossOf(realm, clan)}
                   : StrikeBoss(realm, clan, outcome.attacker, damage, outcome.began));
}

void Open(Request& request) {
    Realm& realm = request.realm;
    const AccountId player = request.account;
    SettleLeftBattle(realm, player);  // It may have used the last try.
    if (const std::string reason = WhyNoBoss(realm, player); !reason.empty()) {
        return request.Answer(StrongholdAnswer{.refusal = reason});
    }
    const Data::OpponentData camp = BossCampFor(realm, player);
    // The same camp is offered and sent in the answer, so the fight on record and the one the
    // player sees agree.
    OfferBattle(realm, player, BossFightOf(realm, player, camp));
    request.Answer(StrongholdAnswer{
        .status = PlainStatus::Done, .stronghold = camp, .hero = UnitOf(LoadHero(realm, player))});
}

}  // namespace

Data::OpponentData BossCampFor(Realm& realm, AccountId player) {
    const GuildBossRules& rules = GuildBossRulesOf(realm);
    // value() throws for a player without a clan, so WhyNoBoss has to be asked first.
    const GuildBoss boss = GuildBossOf(realm, MembershipOf(realm, player).value().clan);
    const double damage = ValueAt(rules.damageByHall, LoadTown(realm, player).HallLevel());
    // A copy, because the rules are shared by all requests and each fight needs its own health and
    // damage.
    Stronghold camp = rules.camp;
    camp.master.health = boss.health;
    // The attacker's hall sets the base value and the boss level then raises it. A base of 40 with
    // a growth of 1.5 gives 60 at level 2.
    camp.master.damage = static_cast<float>(ScaledToLevel(rules, damage, boss.level));
    return OpponentOf(realm, camp);
}

Encounter BossFightOf(Realm& realm, AccountId player, const Data::OpponentData& camp) {
    // The clan is fixed when the fight is offered, and Settle compares it with the clan the player
    // is in at the end.
    const ClanId clan = MembershipOf(realm, player).value().clan;
    return {.defender = camp.id,
            .type = Data::BattleType::quest,
            .buildings = camp.buildings.value(),
            .elementProfile = camp.zarnElemProfile,
            .isForGuild = true,
            .whyNot = [player](Realm& now) { return WhyNoBoss(now, player); },
            .settle = [clan](Realm& now, Outcome& outcome) { Settle(now, outcome, clan); }};
}

void InstallGuildBoss(Realm& realm) {
    GuildBossRulesOf(realm);  // a damaged table stops the start
    // The order is fixed: the second step renames and copies the table that the first one creates.
    realm.schema.Add("guild_bosses", {kFirstStep, kABossForEachWeek});
    realm.State<SpecialStages>().openers[GBOSS_STAGE] = Open;
}

}  // namespace Orvessa::Keepwright::Server
