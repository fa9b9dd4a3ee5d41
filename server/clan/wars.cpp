/*
 * Runs a clan war from its declaration to its verdict, with all state in the tables wars,
 * war_posts and war_attacks. DeclareWar creates the war and gives each fighter a post,
 * SettleWarAttack adds attacks, and ConcludeDueWars hands wars whose time is up to Conclude, which
 * pays the clans and stores the report. A war without a report is running, and the queries here
 * rely on that. The stage is not stored but worked out from the start time and the clock.
 * InstallWars must add the tables before the other functions are used.
 */
#include "server/clan/wars.hpp"

#include <map>

#include "data/constants.hpp"
#include "data/economy.hpp"
#include "data/json.hpp"
#include "server/clan/charter.hpp"
#include "server/clan/clans.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kPreparation = 1;
constexpr int kBattleDay = 2;
constexpr int kStarsATown = 3;
// Both spans count from the start of the war, so the second includes the preparation.
constexpr TimeSpan kUntilBattle{Data::clanWarPrepHours * TimeSpan::kTicksPerHour};
constexpr TimeSpan kUntilEnd{(Data::clanWarPrepHours + Data::clanWarBattleHours) *
                             TimeSpan::kTicksPerHour};

// The key on account in war_posts allows a player one running war at a time, which is why the
// posts go when a war ends. Attacks stay until the war itself is deleted.
constexpr Sql kFirstStep = R"(
    CREATE TABLE IF NOT EXISTS wars (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        clan1 INTEGER NOT NULL,  -- no reference: a report outlasts the other clan
        clan2 INTEGER NOT NULL,
        size INTEGER NOT NULL,
        start INTEGER NOT NULL,
        report TEXT  -- a ClanWarData as JSON, once the war has ended
    );
    CREATE TABLE IF NOT EXISTS war_posts (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        war INTEGER NOT NULL REFERENCES wars ON DELETE CASCADE,
        clan INTEGER NOT NULL,
        position INTEGER NOT NULL
    );
    CREATE TABLE IF NOT EXISTS war_attacks (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        war INTEGER NOT NULL REFERENCES wars ON DELETE CASCADE,
        clan INTEGER NOT NULL,
        attacker INTEGER NOT NULL,
        defender INTEGER NOT NULL,
        time INTEGER NOT NULL,
        stars INTEGER NOT NULL,
        gold INTEGER NOT NULL,
        elixir INTEGER NOT NULL,
        dark INTEGER NOT NULL
    );
)";

/// Of the attacks on one town, the first with the most stars counts.
std::vector<Data::ClanWarAttack> AttacksOf(Realm& realm, std::int64_t war, ClanId clan) {
    std::vector<Data::ClanWarAttack> attacks;
    // The attacks come oldest first, which RewardClan needs to find the clan's first one. Ranking
    // is done for each defender by stars and then by id: of attacks with 1, 3 and 3 stars on one
    // town, the second gets place 1 and counts.
    for (const Row& row : realm.db.Rows(R"(
             SELECT *, row_number() OVER (PARTITION BY defender ORDER BY stars DESC, id) AS place
             FROM war_attacks WHERE war = ? AND clan = ? ORDER BY id)",
                                        war, clan)) {
        attacks.push_back({.id = row.Long("id"),
                           .start = row.Time("time"),
                           .attacker = row.Long("attacker"),
                           .defender = row.Long("defender"),
                           .stars = row.Int("stars"),
                           .gold = row.Int("gold"),
                           .elixir = row.Int("elixir"),
                           .dark = row.Int("dark"),
                           .starsCounted = row.Int("place") == 1});
    }
    return attacks;
}

int StarsOf(const Data::ClanWar& war) {
    int stars = 0;
    for (const Data::ClanWarAttack& attack : war.attacks) {
        // Only counted attacks add up, so three attacks with 1, 3 and 3 stars on the same town
        // give 3 stars and not 7.
        stars += attack.starsCounted ? attack.stars : 0;
    }
    return stars;
}

void Post(Realm& realm, std::int64_t war, const WarTeam& team) {
    // Sorts by hall level and then by trophies, highest first. Towns with (9, 1200), (9, 800) and
    // (8, 2000) get positions 0, 1 and 2. Equal towns are possible, and a plain map would drop one
    // of them.
    std::multimap<std::pair<int, int>, AccountId, std::greater<>> byStrength;
    for (const AccountId member : team.members) {
        const Town town = LoadTown(realm, member);
        byStrength.emplace(std::pair(town.HallLevel(), town.trophies), member);
    }
    int position = 0;
    for (const auto& [strength, member] : byStrength) {
        realm.db.Run("INSERT INTO war_posts VALUES (?, ?, ?, ?)", member, war, team.clan,
                     position++);
    }
    // The whole clan is told, not just the members who fight.
    for (const AccountId member : MembersOf(realm, team.clan)) {
        realm.peers.Push(member, MakeMessage(RequestsID::WARSTARTED, static_cast<int>(war)));
    }
}

ClanReward RewardClan(Realm& realm, const Data::Clan& clan, int enemyStars, int maxStars,
                      int trophies) {
    // Looks at the clan's first attack in time, whether or not its stars count in the end.
    const bool wonFirst = !clan.war.attacks.empty() && clan.war.attacks.front().stars > 0;
    const int gained = Data::GetClanWarGainedXP(StarsOf(clan.war), enemyStars, maxStars, wonFirst);
    int xp = clan.xp + gained;
    int level = clan.level;
    // One war can raise a clan by several levels. If the next two levels cost 500 and 800, then
    // 1400 points leave 100 after two rises. The cost is taken for the old level before the level
    // goes up, and the loop ends once nothing is left.
    while (xp > 0 && xp >= Data::GetClanNexLevelRequiredXp(level)) {
        xp -= Data::GetClanNexLevelRequiredXp(level++);
    }
    realm.db.Run("UPDATE clans SET level = ?, xp = ?, trophies = max(0, trophies + ?) WHERE id = ?",
                 level, xp, trophies, clan.id);
    // Reports the loss that really took place, as stored trophies stop at 0. A clan with 10
    // trophies that should lose 25 ends at 0, and the verdict says -10.
    return {.xp = gained, .trophies = std::max(trophies, -clan.trophies)};
}

/// Those that no clan lists any more.
void DeleteOldReports(Realm& realm) {
    // Uses the same limit as PastWars. A report stays while at least one of its clans still lists
    // it: eleventh for one clan but third for the other is kept with a limit of ten. If neither
    // clan exists any more, the join finds nothing and the report goes.
    realm.db.Run(R"(
        DELETE FROM wars WHERE report IS NOT NULL AND id NOT IN (
            SELECT war FROM (
                SELECT wars.id AS war,
                    row_number() OVER (PARTITION BY clans.id ORDER BY wars.id DESC) AS place
                FROM wars JOIN clans ON clans.id IN (clan1, clan2) WHERE report IS NOT NULL)
            WHERE place <= ?))",
                 ClanRulesOf(realm).warsListed);
}

/// Pays both clans, and keeps the war as it stood.
WarVerdict Conclude(Realm& realm, Data::ClanWarData war) {
    // Worked out for both sides before either clan is paid, from the trophies in the two records.
    // RewardClan changes only the database, so the report shows the clans as they were before the
    // payment.
    const Data::WarTrophies trophies = Data::GetWarTrophies(
        war.clan1->trophies, war.clan2->trophies, war.clan1Stars, war.clan2Stars, war.maxStars);
    const WarVerdict verdict = {
        .clan1 = RewardClan(realm, *war.clan1, war.clan2Stars, war.maxStars, trophies.clan1),
        .clan2 = RewardClan(realm, *war.clan2, war.clan1Stars, war.maxStars, trophies.clan2)};

    // Equal stars set no winner.
    if (war.clan1Stars != war.clan2Stars) {
        war.winnerID = war.clan1Stars > war.clan2Stars ? war.clan1ID : war.clan2ID;
    }
    war.clan1->war.stage = war.clan2->war.stage = 0;
    // Storing the report is what ends the war for WarOf. It has to come before the old reports are
    // deleted, so that this war takes its place in the ranking.
    realm.db.Run("UPDATE wars SET report = ? WHERE id = ?", Data::ToJson(war), war.id);
    realm.db.Run("DELETE FROM war_posts WHERE war = ?", war.id);
    DeleteOldReports(realm);
    return verdict;
}

}  // namespace

std::optional<WarPost> WarPostOf(Realm& realm, AccountId account) {
    const auto row = realm.db.FirstRow("SELECT * FROM war_posts WHERE account = ?", account);
    if (!row) {
        return std::nullopt;
    }
    return WarPost{
        .war = row->Long("war"), .clan = row->Long("clan"), .position = row->Int("position")};
}

Data::ClanWar WarOf(Realm& realm, ClanId clan) {
    const auto row =
        realm.db.FirstRow("SELECT * FROM wars WHERE report IS NULL AND ? IN (clan1, clan2)", clan);
    if (!row) {
        return {};
    }
    const DateTime start = row->Time("start");
    // Exactly at the end of the preparation the battle day has begun. The stage stays there even
    // after the war's time is up, until the war is concluded, so a caller who needs the end must
    // conclude due wars first.
    return {.id = row->Long("id"),
            .clan1 = row->Long("clan1"),
            .clan2 = row->Long("clan2"),
            .stage = realm.clock.Now() - start < kUntilBattle ? kPreparation : kBattleDay,
            .start = start,
            .attacks = AttacksOf(realm, row->Long("id"), clan)};
}

Data::ClanWarData WarView(Realm& realm, ClanId clan) {
    const Data::ClanWar war = WarOf(realm, clan);
    if (war.id == 0) {
        return {};
    }
    // The asking clan is put first whichever column it has in the table. The enemy's stars need a
    // second WarOf, because each call brings the attacks of one clan only.
    const ClanId enemy = war.clan1 == clan ? war.clan2 : war.clan1;
    const int size = realm.db.FirstRow("SELECT size FROM wars WHERE id = ?", war.id)->Int("size");
    return {.id = war.id,
            .clan1ID = clan,
            .clan2ID = enemy,
            .size = size,
            .clan1Stars = StarsOf(war),
            .clan2Stars = StarsOf(WarOf(realm, enemy)),
            .maxStars = size * kStarsATown,
            .startTime = war.start,
            .clan1 = ClanRecord(realm, clan),
            .clan2 = ClanRecord(realm, enemy)};
}

std::vector<Data::ClanWarData> PastWars(Realm& realm, ClanId clan) {
    std::vector<Data::ClanWarData> wars;
    for (const Row& row : realm.db.Rows(R"(
             SELECT report FROM wars WHERE report IS NOT NULL AND ? IN (clan1, clan2)
             ORDER BY id DESC LIMIT ?)",
                                        clan, ClanRulesOf(realm).warsListed)) {
        auto& war = wars.emplace_back(Data::FromJson<Data::ClanWarData>(row.Text("report")));
        // The report is stored from one side. For the other clan its ids, stars and records change
        // places together. The winner is kept as a clan id and not as a side, so it needs no swap.
        if (war.clan1ID != clan) {
            std::swap(war.clan1ID, war.clan2ID);
            std::swap(war.clan1Stars, war.clan2Stars);
            std::swap(war.clan1, war.clan2);
        }
    }
    return wars;
}

bool HasLostLastWar(Realm& realm, ClanId clan) {
    const auto last = realm.db.FirstRow(R"(
        SELECT report ->> '$.winnerID' AS winner FROM wars
        WHERE report IS NOT NULL AND ? IN (clan1, clan2) ORDER BY id DESC LIMIT 1)",
                                        clan);
    const ClanId winner = last ? last->Long("winner") : 0;
    // No past war and a war without a winner both give 0 here, and neither is a loss.
    return winner != 0 && winner != clan;
}

// The start may lie in the past: a war that started as long ago as the preparation lasts is at
// once on its day of battle.
void DeclareWar(Realm& realm, const WarTeam& first, const WarTeam& second, DateTime start) {
    const std::int64_t war =
        realm.db.Insert("INSERT INTO wars (clan1, clan2, size, start) VALUES (?, ?, ?, ?)",
                        first.clan, second.clan, first.members.size(), start);
    // Takes both clans out of the search, so that no third clan can be matched with either of
    // them.
    realm.db.Run("DELETE FROM war_searches WHERE clan IN (?, ?)", first.clan, second.clan);
    Post(realm, war, first);
    Post(realm, war, second);
}

bool MayAttackInWar(Realm& realm, AccountId attacker, AccountId defender) {
    // Without this a war past its end would still look like its battle day. Concluding it deletes
    // the posts, so the checks below then fail.
    ConcludeDueWars(realm);
    const std::optional<WarPost> own = WarPostOf(realm, attacker);
    const std::optional<WarPost> target = WarPostOf(realm, defender);
    // Both need a post in the same war, on different sides.
    if (!own || !target || own->war != target->war || own->clan == target->clan) {
        return false;
    }
    const Data::ClanWar war = WarOf(realm, own->clan);
    return war.stage == kBattleDay &&
           std::ranges::count(war.attacks, attacker, &Data::ClanWarAttack::attacker) <
               Data::clanWarAttacksPerPlayer;
}

void SettleWarAttack(Realm& realm, Outcome& outcome) {
    const Battle& field = outcome.fight.Field();
    const Goods loot = outcome.fight.Looted();
    outcome.loot = GrantGoods(realm, outcome.attacker, loot);
    // What was looted but not granted: of 500 gold with 300 granted, 200 are missed. The attack
    // below still records the full 500.
    outcome.missed = loot - outcome.loot;
    // The war may have ended during the attack.
    if (!outcome.HasOnlyLooked() && MayAttackInWar(realm, outcome.attacker, outcome.defender)) {
        const WarPost post = WarPostOf(realm, outcome.attacker).value();
        realm.db.Run("INSERT INTO war_attacks VALUES (NULL, ?, ?, ?, ?, ?, ?, ?, ?, ?)", post.war,
                     post.clan, outcome.attacker, outcome.defender, realm.clock.Now(),
                     field.stars(), loot.gold, loot.elixir, loot.dark);
    }
}

void ConcludeDueWars(Realm& realm) {
    for (const Row& row :
         realm.db.Rows("SELECT clan1 FROM wars WHERE report IS NULL AND start <= ?",
                       realm.clock.Now() - kUntilEnd)) {
        // Seen from the first clan, so the report keeps the sides of the table. The flag is set
        // before Conclude, which writes it into the report.
        Data::ClanWarData war = WarView(realm, row.Long("clan1"));
        war.hasReport = true;
        Conclude(realm, std::move(war));
    }
}

WarVerdict FileWar(Realm& realm, Data::ClanWarData war) {
    // A row without a report would be a running war.
    war.id = realm.db.Insert(
        "INSERT INTO wars (clan1, clan2, size, start, report) VALUES (?, ?, ?, ?, '')", war.clan1ID,
        war.clan2ID, war.size, war.startTime);
    // The new id must be in the record by now, since Conclude stores the report under it. Stars,
    // sides and trophies are taken from the given record, not from war_attacks.
    return Conclude(realm, std::move(war));
}

void InstallWars(Realm& realm) {
    constexpr double kCheckSeconds = 5.0;
    realm.schema.Add("wars", {kFirstStep});
    realm.jobs.Every(kCheckSeconds, ConcludeDueWars);
    // When a clan disbands, its running war is dropped without a verdict or payment, and the
    // cascade frees the fighters of both sides. Ended wars stay for the other clan's history.
    realm.State<ClanEvents>().disbanding.Add([](Realm& now, ClanId clan) {
        now.db.Run("DELETE FROM wars WHERE report IS NULL AND ? IN (clan1, clan2)", clan);
    });
}

}  // namespace Orvessa::Keepwright::Server
