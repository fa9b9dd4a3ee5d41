/*
 * Carries a guild war from its declaration to its result. Only the start of a war is stored; its
 * stage is worked out from the clock whenever `GuildWarOf` is asked, and that function also
 * decides which side is `us`. `Assess` turns a battle into merit, `RecordHit` stores it, and every
 * total is summed again from the stored hits. A job looks for wars whose time is up and hands them
 * to `ConcludeGuildWar`, which pays, files and announces the result and deletes the teams and the
 * war. A clan that disbands takes the same way out early.
 */
#include "server/guildwar/wars.hpp"

#include <algorithm>
#include <map>
#include <ranges>
#include <set>

#include <fmt/format.h>

#include "core/log.hpp"
#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "core/verbatim.hpp"
#include "data/constants.hpp"
#include "server/accounts/account.hpp"
#include "server/battle/encounter.hpp"
#include "server/clan/charter.hpp"
#include "server/clan/wars.hpp"
#include "server/guildwar/activity.hpp"
#include "server/guildwar/news.hpp"
#include "server/guildwar/rules.hpp"
#include "server/ledger/purse.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// The hits of a war go with its row, so whoever needs them must read them before the war is
// deleted. The index serves `HitsOf`, which picks by war and sorts by id. `guild_last_wars` has
// one row for each clan, and a new result replaces it.
constexpr Sql kFirstStep = R"(
    CREATE TABLE guild_wars (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        start INTEGER NOT NULL
    );
    CREATE TABLE guild_hits (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        war INTEGER NOT NULL REFERENCES guild_wars ON DELETE CASCADE,
        clan INTEGER NOT NULL,  -- no references: the log outlasts who leaves the game
        attacker INTEGER NOT NULL,
        defender INTEGER NOT NULL,
        time INTEGER NOT NULL,
        merit INTEGER NOT NULL,
        percentage INTEGER NOT NULL,
        took_hall INTEGER NOT NULL
    );
    CREATE INDEX guild_hits_by_war ON guild_hits (war, id);
    CREATE TABLE guild_last_wars (
        clan INTEGER PRIMARY KEY REFERENCES clans ON DELETE CASCADE,
        ended INTEGER NOT NULL,
        line TEXT NOT NULL
    );
)";

TimeSpan Minutes(double minutes) {
    return TimeSpan::FromSeconds(minutes * 60.0);
}

/// The stage that a war of this age is in, and how much of it is left.
std::pair<WarStage, TimeSpan> StageAt(const GuildWarRules& rules, TimeSpan age) {
    // In the order in which they are played, as the loop adds up their lengths.
    const std::pair<WarStage, double> stages[] = {{WarStage::Gathering, rules.gatherMinutes},
                                                  {WarStage::Scouting, rules.scoutMinutes},
                                                  {WarStage::Combat, rules.combatMinutes}};
    TimeSpan end;
    for (const auto& [stage, minutes] : stages) {
        end = end + Minutes(minutes);
        // With stages of 10, 20 and 30 minutes, an age of 15 is past the first end at 10 but
        // before the second at 30: scouting, with 15 minutes left. An age of exactly 10 already
        // belongs to scouting, as the end of a stage is not part of it.
        if (age < end) {
            return {stage, end - age};
        }
    }
    return {WarStage::Over, {}};
}

// The other team with the same war number. Where there is none, the result is an empty team that
// carries only that number, so callers get no posts to go through.
GuildTeam RivalIn(Realm& realm, std::int64_t war, ClanId clan) {
    const auto row =
        realm.db.FirstRow("SELECT clan FROM guild_teams WHERE war = ? AND clan != ?", war, clan);
    return row ? GuildTeamOf(realm, row->Long("clan")).value() : GuildTeam{.war = war};
}

/// A battle that began in time counts. One that never ends does not hold up a war for long.
bool MayStillChange(Realm& realm, const GuildWar& war, TimeSpan sinceEnd) {
    // The time limit is checked first, so the posts are not asked about once the longest possible
    // battle, preparation included, must be over. Within the limit, one base under attack on
    // either side is enough to wait.
    const auto isUnderAttack = [&](const GuildPost& post) {
        return IsUnderAttack(realm, post.account);
    };
    return sinceEnd.TotalSeconds() < Data::battlePrepDuration + Data::battleDuration &&
           (std::ranges::any_of(war.us.posts, isUnderAttack) ||
            std::ranges::any_of(war.them.posts, isUnderAttack));
}

/// The clan as the history shows it, with its attacks in this war.
Data::Clan FighterRecord(Realm& realm, const std::vector<GuildHit>& hits, ClanId clan) {
    Data::Clan record = ClanRecord(realm, clan).value();
    record.war = {};
    // The best merit on each base has to be known before the second loop can tell which hit
    // counts.
    std::map<AccountId, int> best;
    for (const GuildHit& hit : hits) {
        best[hit.defender] = std::max(best[hit.defender], hit.merit);
    }
    std::set<AccountId> counted;
    // `hits` runs from newest to oldest, so this goes through them in the order of the attacks.
    for (const GuildHit& hit : hits | std::views::reverse) {
        if (hit.clan == clan) {
            // Of several hits that reach the best, the earliest counts. After 40, 70 and 70 on one
            // base, only the second is marked: the first falls short, and the third finds the
            // defender in `counted`. The comparison must stay in front, or a weak first hit would
            // use up the base's place in the set.
            const bool counts =
                hit.merit == best[hit.defender] && counted.insert(hit.defender).second;
            record.war.attacks.push_back({.start = hit.time,
                                          .attacker = hit.attacker,
                                          .defender = hit.defender,
                                          .stars = hit.merit,
                                          .starsCounted = counts});
        }
    }
    return record;
}

/// Both clans gain by their merit as by the stars of the older war.
WarVerdict KeepInHistory(Realm& realm, const GuildWar& war, const std::vector<GuildHit>& hits) {
    // Sets the scale for `maxStars`: a war of 10 a side is filed with 1000 at most.
    constexpr int kMostMeritABase = 100;
    // Reads the start from the war's row, so this has to run before `ConcludeGuildWar` deletes it.
    const Row row = realm.db.FirstRow("SELECT start FROM guild_wars WHERE id = ?", war.id).value();
    return FileWar(realm, {.clan1ID = war.us.clan,
                           .clan2ID = war.them.clan,
                           .size = war.us.size,
                           .clan1Stars = MeritOfSide(hits, war.us.clan),
                           .clan2Stars = MeritOfSide(hits, war.them.clan),
                           .maxStars = war.us.size * kMostMeritABase,
                           .startTime = row.Time("start"),
                           .clan1 = FighterRecord(realm, hits, war.us.clan),
                           .clan2 = FighterRecord(realm, hits, war.them.clan)});
}

// Being in the team is not enough: only those with at least one recorded attack are paid, once
// each, however many attacks they made. The merit of the attack does not matter.
void PayFighters(Realm& realm, const GuildTeam& team, const std::vector<GuildHit>& hits) {
    for (const GuildPost& post : team.posts) {
        if (Includes(hits, post.account, &GuildHit::attacker)) {
            Give(realm, post.account, {Currency::bac, GuildWarRulesOf(realm).winnerSilver},
                 Cause::guild);
        }
    }
}

const char* VerdictOn(int merit, int theirs) {
    return merit > theirs ? "THẮNG" : merit < theirs ? "THUA" : "HÒA";
}

// Written from the view of `clan`: `merit` is its own and `theirs` the rival's, so the caller
// swaps them for the other side. The time stored here is what `RestSinceWar` counts from.
void KeepResult(Realm& realm, ClanId clan, const std::string& rival, int merit, int theirs,
                const ClanReward& reward) {
    // Only the winner's line names the silver, in step with `PayFighters`, which is not called on
    // a draw.
    const std::string pay = merit > theirs ? fmt::format(" · mỗi người đã đánh +{} Bạc",
                                                         GuildWarRulesOf(realm).winnerSilver)
                                           : "";
    const std::string line = fmt::format(
        "{} — Chiến Công {} : {} — {}{} · Bang: {:+} KN, {:+} Uy Danh", VerdictOn(merit, theirs),
        merit, theirs, Verbatim(rival), pay, reward.xp, reward.trophies);
    realm.db.Run("REPLACE INTO guild_last_wars VALUES (?, ?, ?)", clan, realm.clock.Now(),
                 "Trận trước: " + line);
    NoteActivity(realm, clan, line);  // where it is not the last war for long
}

/// Whoever has missed the whole war reads of it in the clan's history.
void TellResult(Realm& realm, const GuildTeam& team, const std::vector<GuildHit>& hits, int merit,
                int theirs) {
    const std::string result = fmt::format("BANG CHIẾN kết thúc: {}, Chiến Công {}\u00A0:\u00A0{}.",
                                           VerdictOn(merit, theirs), merit, theirs);
    const std::string pay = fmt::format(" Bạn nhận {} Bạc.", GuildWarRulesOf(realm).winnerSilver);
    for (const GuildPost& post : team.posts) {
        const bool hasFought = Includes(hits, post.account, &GuildHit::attacker);
        // Those who attacked are told by `TellMember`, the rest only if they are online.
        const auto tell = hasFought ? TellMember : TellIfOnline;
        // The reward is named only to a fighter of the winning side. A draw, a defeat or a war
        // without an attack of one's own all get the other sentence.
        tell(realm, post.account,
             result + (hasFought && merit > theirs ? pay : " Bạn không có thưởng."));
    }
}

/// The clan is about to be deleted, and its merit is void.
void GiveUp(Realm& realm, ClanId clan) {
    if (const std::optional<GuildWar> war = GuildWarOf(realm, clan)) {
        // Must come before the war is concluded, because that reads the hits anew. With them gone
        // this clan stands at 0: a rival with any merit wins, and one without ends in a draw.
        realm.db.Run("DELETE FROM guild_hits WHERE war = ? AND clan = ?", war->id, clan);
        ConcludeGuildWar(realm, *war);
    }
}

/// While it waits, a team that loses a member is no team.
void LoseMember(Realm& realm, AccountId member) {
    // The condition on `war` leaves a team alone once it is fighting. For a member without a post
    // the inner query gives NULL, which equals no clan, so nothing is deleted.
    realm.db.Run(R"(DELETE FROM guild_teams WHERE war = 0
                    AND clan = (SELECT clan FROM guild_posts WHERE account = ?))",
                 member);
}

}  // namespace

// Empty for a clan without a team and for one whose team still waits. A war whose minutes have run
// out is still returned, as `Over`, until it is concluded.
std::optional<GuildWar> GuildWarOf(Realm& realm, ClanId clan) {
    std::optional<GuildTeam> team = GuildTeamOf(realm, clan);
    if (!team || team->war == 0) {
        return std::nullopt;
    }
    const DateTime start = realm.db.FirstRow("SELECT start FROM guild_wars WHERE id = ?", team->war)
                               .value()
                               .Time("start");
    const auto [stage, left] = StageAt(GuildWarRulesOf(realm), realm.clock.Now() - start);
    // Fetched before `team` is moved into the result below.
    GuildTeam rival = RivalIn(realm, team->war, clan);
    return GuildWar{.id = team->war,
                    .stage = stage,
                    .left = left,
                    .us = std::move(*team),
                    .them = std::move(rival)};
}

// Newest first, by id rather than by time, so hits of the same moment keep their order.
// `FighterRecord` relies on this when it walks backwards.
std::vector<GuildHit> HitsOf(Realm& realm, std::int64_t war) {
    std::vector<GuildHit> hits;
    for (const Row& row :
         realm.db.Rows("SELECT * FROM guild_hits WHERE war = ? ORDER BY id DESC", war)) {
        hits.push_back({.clan = row.Long("clan"),
                        .attacker = row.Long("attacker"),
                        .defender = row.Long("defender"),
                        .time = row.Time("time"),
                        .merit = row.Int("merit"),
                        .percentage = row.Int("percentage"),
                        .tookHall = row.Bool("took_hall")});
    }
    return hits;
}

// Adds up the best hit on each base, so a second attack on the same base helps only by as much as
// it beats the first. Hits of 40 and 70 on one base and 30 on another make 100, not 140. A side
// without hits has 0.
int MeritOfSide(const std::vector<GuildHit>& hits, ClanId clan) {
    std::map<AccountId, int> best;
    for (const GuildHit& hit : hits) {
        if (hit.clan == clan) {
            best[hit.defender] = std::max(best[hit.defender], hit.merit);
        }
    }
    int merit = 0;
    for (const auto& [defender, points] : best) {
        merit += points;
    }
    return merit;
}

void DeclareGuildWar(Realm& realm, const GuildTeam& one, const GuildTeam& other) {
    // With this minute: players are told when a stage begins in hours and minutes.
    DateTime start = realm.clock.Now();
    // Cuts off the seconds: a war declared at 20:15:42 starts at 20:15:00, and its first stage is
    // 42 seconds shorter for it.
    start.ticks -= start.ticks % TimeSpan::kTicksPerMinute;
    const std::int64_t war = realm.db.Insert("INSERT INTO guild_wars (start) VALUES (?)", start);
    // Has to precede the loop, where `GuildWarOf` finds a war only through the number in the
    // team's row.
    realm.db.Run("UPDATE guild_teams SET war = ? WHERE clan IN (?, ?)", war, one.clan, other.clan);
    for (const auto& [clan, rival] : {std::pair(one.clan, other.clan), {other.clan, one.clan}}) {
        NoteActivity(
            realm, clan,
            fmt::format("Vào trận {0} vs {0} — {1}", one.size, Verbatim(NameOfClan(realm, rival))));
        CallToWar(realm, GuildWarOf(realm, clan).value());
    }
    Log::Info("[GWAR] war {} of clans {} and {}, {} a side", war, one.clan, other.clan, one.size);
}

// Scores the battle and nothing else: clan, attacker, defender and time are left for others to
// fill in. If the rules gave 50 for the hall, 40 for destruction and 10 for speed, a battle that
// takes the hall and 60% of the town would earn 50 + 24 + 0 = 74.
GuildHit Assess(Realm& realm, const Battle& field) {
    const GuildWarRules& rules = GuildWarRulesOf(realm);
    const double destroyed = std::clamp(field.percentage, 0.0, 1.0);
    // Full marks for a town that is razed in half of the time.
    const double spare = field.completelyDestroyed ? 1.0 - field.Time() / field.duration : 0.0;
    return {.merit = (field.townhallDestroyed ? rules.hallMerit : 0) +
                     RoundToInt(rules.destructionMerit * destroyed) +
                     RoundToInt(rules.speedMerit * std::min(1.0, 2.0 * spare)),
            .percentage = RoundToInt(destroyed * 100.0),
            .tookHall = field.townhallDestroyed};
}

// Stores the hit under `war.us` and with the present time, whatever `hit.clan` and `hit.time` say.
// So `war` must be the one that `GuildWarOf` gives for the attacker's clan. The values follow the
// order of the columns in `guild_hits`, with NULL for the id that the database assigns.
void RecordHit(Realm& realm, const GuildWar& war, const GuildHit& hit) {
    realm.db.Run("INSERT INTO guild_hits VALUES (NULL, ?, ?, ?, ?, ?, ?, ?, ?)", war.id,
                 war.us.clan, hit.attacker, hit.defender, realm.clock.Now(), hit.merit,
                 hit.percentage, hit.tookHall);
    // Counted up in the database, not from `war`, whose posts are a copy that may be older.
    realm.db.Run("UPDATE guild_posts SET orders_used = orders_used + 1 WHERE account = ?",
                 hit.attacker);
    CountParticipant(realm, war.us.clan, hit.attacker);
    TellIfOnline(realm, hit.defender,
                 fmt::format("BANG CHIẾN: {} đánh nhà bạn, phá {}%. Ở nhà không mất gì.",
                             Verbatim(NameOf(realm, hit.attacker)), hit.percentage));
}

void ConcludeDueGuildWars(Realm& realm) {
    const GuildWarRules& rules = GuildWarRulesOf(realm);
    // A war that started at this moment or before has used up all its minutes. If a war takes 60
    // minutes and it is 21:05, this is 20:05; one that began at 20:00 is due, and the difference
    // below says that it ended 5 minutes ago.
    const DateTime latestStart = realm.clock.Now() - Minutes(rules.MinutesInAll());
    for (const Row& row : realm.db.Rows(R"(
             SELECT min(clan) AS clan, start FROM guild_wars JOIN guild_teams ON war = guild_wars.id
             WHERE start <= ? GROUP BY guild_wars.id)",
                                        latestStart)) {
        const GuildWar war = GuildWarOf(realm, row.Long("clan")).value();
        // A war held up here is simply found again at the next check.
        if (!MayStillChange(realm, war, latestStart - row.Time("start"))) {
            // Raised while the war, its teams and its hits are still stored. `ConcludeGuildWar`
            // reads the hits afterwards, so one recorded by a listener still counts.
            realm.State<GuildWarEvents>().concluding.Raise(realm, war);
            ConcludeGuildWar(realm, war);
        }
    }
}

// Works on the copies in `war` and `hits`, which is why members can still be told after the rows
// are gone. Everything that reads the war from the database has to come before the two deletions.
void ConcludeGuildWar(Realm& realm, const GuildWar& war) {
    const std::vector<GuildHit> hits = HitsOf(realm, war.id);
    const int ours = MeritOfSide(hits, war.us.clan);
    const int theirs = MeritOfSide(hits, war.them.clan);
    if (ours != theirs) {
        PayFighters(realm, ours > theirs ? war.us : war.them, hits);
    }
    const WarVerdict verdict = KeepInHistory(realm, war, hits);
    // Each clan gets its own line, with merit, rival and reward swapped for the second.
    KeepResult(realm, war.us.clan, NameOfClan(realm, war.them.clan), ours, theirs, verdict.clan1);
    KeepResult(realm, war.them.clan, NameOfClan(realm, war.us.clan), theirs, ours, verdict.clan2);
    realm.db.Run("DELETE FROM guild_teams WHERE war = ?", war.id);
    realm.db.Run("DELETE FROM guild_wars WHERE id = ?", war.id);
    TellResult(realm, war.us, hits, ours, theirs);
    TellResult(realm, war.them, hits, theirs, ours);
    Log::Info("[GWAR] war {} ends {} to {}", war.id, ours, theirs);
}

std::string LastWarOf(Realm& realm, ClanId clan) {
    const auto row = realm.db.FirstRow("SELECT line FROM guild_last_wars WHERE clan = ?", clan);
    return row ? row->Text("line") : "";
}

// Empty for a clan that has no result kept, which differs from a rest of zero.
std::optional<TimeSpan> RestSinceWar(Realm& realm, ClanId clan) {
    const auto row = realm.db.FirstRow("SELECT ended FROM guild_last_wars WHERE clan = ?", clan);
    return row ? std::optional(realm.clock.Now() - row->Time("ended")) : std::nullopt;
}

void InstallGuildWars(Realm& realm) {
    constexpr double kCheckSeconds = 2.0;
    realm.schema.Add("guild_wars", {kFirstStep});
    // The end of a war is noticed by this check, not at the exact moment, so a result can come
    // about two seconds late, or more if a battle is still being fought.
    realm.jobs.Every(kCheckSeconds, ConcludeDueGuildWars);
    realm.State<ClanEvents>().leaving.Add(LoseMember);
    realm.State<ClanEvents>().disbanding.Add(GiveUp);
}

}  // namespace Orvessa::Keepwright::Server
