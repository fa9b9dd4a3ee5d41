/*
 * Keeps a row for every raid that is filed and answers from it the list of raids, the replays and
 * the question of who may take revenge. `FileReport` tells a defender who is at home at once and
 * leaves the raid as news for one who is away. `DescribeAbsence` sums up the news in the state and
 * marks it as told, and the next sign-in ends it through `TellUnread`. Apart from this, `seen`
 * records whether the defender has opened the list.
 */
#include "server/battle/reports.hpp"

#include "core/strings.hpp"
#include "core/verbatim.hpp"
#include "data/json.hpp"
#include "data/player_text.hpp"
#include "server/accounts/account.hpp"
#include "server/battle/encounter.hpp"
#include "server/battle/raids.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/state.hpp"
#include "server/town/records.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// The ids rise with every raid, and the lists and the limit on replays take them as the order of
// time. Columns that came later are added by the steps below. Both accounts are declared with a
// cascade, so a report goes with either of them.
constexpr Sql kFirstStep = R"(
    CREATE TABLE IF NOT EXISTS reports (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        attacker INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        defender INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        time INTEGER NOT NULL,
        stars INTEGER NOT NULL,
        trophies INTEGER NOT NULL,  -- the attacker's change
        gold INTEGER NOT NULL,
        elixir INTEGER NOT NULL,
        dark INTEGER NOT NULL,
        seen INTEGER NOT NULL DEFAULT 0,  -- the defender has opened the list
        told INTEGER NOT NULL DEFAULT 0,  -- it was in a state sent to the defender
        news INTEGER NOT NULL DEFAULT 1,  -- until the sign-in after that
        avenged INTEGER NOT NULL DEFAULT 0,
        replay TEXT NOT NULL  -- a BattleReport as JSON
    );
    CREATE INDEX IF NOT EXISTS reports_by_attacker ON reports (attacker);
    CREATE INDEX IF NOT EXISTS reports_by_defender ON reports (defender);
)";

/// Few replays are ever watched, and each is as large as a town. `DropOldReplay` keeps it so.
constexpr Sql kFewReplays = R"(
    ALTER TABLE reports ADD COLUMN has_replay INTEGER NOT NULL DEFAULT 1;
    UPDATE reports SET has_replay = 0, replay = '' WHERE id IN (
        SELECT id FROM (
            SELECT id, row_number() OVER (PARTITION BY attacker ORDER BY id DESC) AS place
            FROM reports)
        WHERE place > 30);
)";

/// Nobody loses more than he has.
constexpr Sql kDefenderTrophies = R"(
    ALTER TABLE reports ADD COLUMN defender_trophies INTEGER NOT NULL DEFAULT 0;
    UPDATE reports SET defender_trophies = -trophies;
)";

void DropOldReplay(Realm& realm, AccountId attacker) {
    // Empties the replay of the attacker's 31st newest report; the row itself stays in the lists.
    // One row is enough because this follows each insert. With 30 reports or fewer the inner query
    // finds nothing, and nothing changes. The 30 must agree with the one in `kFewReplays`.
    realm.db.Run(R"(UPDATE reports SET has_replay = 0, replay = '' WHERE id = (
                        SELECT id FROM reports WHERE attacker = ?
                        ORDER BY id DESC LIMIT 1 OFFSET 30))",
                 attacker);
}

/// The client offers revenge by the age of a raid, and shows no time: an avenged one is too old.
DateTime TimeShown(Realm& realm, const Row& row) {
    // Moves an avenged raid back by the whole time for revenge: if that were 24 hours, a raid one
    // hour old would look 25 hours old.
    const double age = row.Bool("avenged") ? BattleRulesOf(realm).revengeHours * 3600 : 0;
    return row.Time("time").AddSeconds(-age);
}

Data::BattleReportItem ItemFor(Realm& realm, AccountId reader, const Row& row) {
    const bool attacked = row.Long("attacker") == reader;
    // The trophies are those of the reader's own side, as a defender can lose fewer than the
    // attacker wins. An attacker has nothing unread, so his raids count as seen.
    return {.id = row.Long("id"),
            .attacker = row.Long("attacker"),
            .defender = row.Long("defender"),
            .username = Data::EncodeString(row.Text("name")),
            .time = TimeShown(realm, row),
            .stars = row.Int("stars"),
            .trophies = row.Int(attacked ? "trophies" : "defender_trophies"),
            .gold = row.Int("gold"),
            .elixir = row.Int("elixir"),
            .dark = row.Int("dark"),
            .seen = attacked || row.Bool("seen"),
            .hasReply = row.Bool("has_replay")};
}

void HandleList(Request& request) {
    Realm& realm = request.realm;
    // The join takes whichever side the reader is not on, so `name` is his opponent's. The newest
    // raids come first.
    const std::vector<Row> rows =
        realm.db.Rows(R"(
        SELECT reports.id, attacker, defender, name, time, stars, trophies, defender_trophies, gold,
            elixir, dark, seen, has_replay, avenged
        FROM reports JOIN accounts ON accounts.id = iif(attacker = ?1, defender, attacker)
        WHERE (attacker = ?1 OR defender = ?1) ORDER BY reports.id DESC LIMIT ?2)",
                      request.account, BattleRulesOf(realm).reportsListed);
    std::vector<Data::BattleReportItem> items;
    for (const Row& row : rows) {
        items.push_back(ItemFor(realm, request.account, row));
    }
    // Runs after the rows are read, so this answer still shows new raids as unseen. It also marks
    // raids beyond the limit of the list, and the unread count falls to zero.
    realm.db.Run("UPDATE reports SET seen = 1 WHERE defender = ? AND NOT seen", request.account);
    request.Answer(1, items);
}

void HandleReplay(Request& request) {
    // Only the two sides of a raid get its replay. An unknown id, somebody else's raid and a
    // dropped replay all end in the same answer of 0.
    const std::optional<Row> row = request.realm.db.FirstRow(
        "SELECT replay FROM reports WHERE id = ? AND ? IN (attacker, defender) AND has_replay",
        request.packet.ReadLong(), request.account);
    if (!row) {
        return request.Answer(0);
    }
    const auto report = Data::FromJson<Data::BattleReport>(row->Text("replay"));
    // The defender is loaded as he is now, while the battle comes from the stored report.
    request.Answer(1, report, LoadPlayerForOthers(request.realm, report.defender));
}

void TellUnread(Realm& realm, AccountId account, Initialization& initialization) {
    // Ends just the news that was in a state already sent. Raids not yet told stay news, so they
    // are not lost when a sign-in passes without a state.
    realm.db.Run("UPDATE reports SET news = 0 WHERE defender = ? AND told AND news", account);
    // A bare `count(*)` yields a row even when nothing matches, so the result can be read without
    // a check.
    initialization.unreadReports =
        realm.db
            .FirstRow("SELECT count(*) AS n FROM reports WHERE defender = ? AND NOT seen", account)
            ->Int("n");
}

/// "Hùng vừa cướp của bạn: 4.513 Vàng, 200 Lương."
std::string NewsOf(Realm& realm, const Outcome& outcome) {
    const std::string raider = Verbatim(NameOf(realm, outcome.attacker));
    const Goods& loot = outcome.loot;
    std::vector<std::string> taken;
    for (const auto& [amount, good] :
         {std::pair(loot.gold, "Vàng"), std::pair(loot.elixir, "Lương"),
          std::pair(loot.dark, "Hắc lương")}) {
        if (amount > 0) {
            taken.push_back(fmt::format("{} {}", Written(amount), good));
        }
    }
    // Loot decides before the stars do: a raid without a star that still took something is told as
    // a robbery.
    if (!taken.empty()) {
        return fmt::format("{} vừa cướp của bạn: {}.", raider, Strings::Join(taken, ", "));
    }
    return raider + (outcome.fight.Field().stars() > 0
                         ? " vừa phá thành của bạn, nhưng không cướp được gì."
                         : " vừa đánh thành của bạn và đã bị đẩy lui.");
}

void DescribeAbsence(const Town& town, ZarnState& state) {
    Database& db = town.realm.db;
    const std::vector<Row> raids = db.Rows(R"(
        SELECT reports.id, attacker, name, stars, gold, elixir FROM reports
        JOIN accounts ON accounts.id = attacker
        WHERE defender = ? AND news ORDER BY gold + elixir, stars)",
                                           town.account);
    // Every raid adds to the sums, but the foe is overwritten each time. With hauls of 0, 300 and
    // 500 the last decides, and if its raider cannot be struck, the foe is cleared even if the one
    // before could be.
    for (const Row& raid : raids) {
        ++state.awayAtk;
        state.awayGold += raid.Long("gold");
        state.awayElixir += raid.Long("elixir");
        // A win is meant from the defender's side: the raider got no star.
        const bool isRepelled = raid.Int("stars") == 0;
        state.awayWin += isRepelled ? 1 : 0;
        // A repelled raid without loot leaves the foe as he was. One that took goods counts as a
        // win and can still name its raider.
        if (!isRepelled || raid.Long("gold") + raid.Long("elixir") > 0) {
            // The heaviest raid comes last. The client calls for revenge at once, so it names
            // nobody while its raider cannot be struck.
            const bool canStrike = RaiderToAvenge(town.realm, town.account, raid.Long("id")) &&
                                   IsOpenToRaid(town.realm, town.account, raid.Long("attacker"));
            state.awayFoeBattle = canStrike ? raid.Long("id") : 0;
            state.awayFoe = canStrike ? Data::EncodeString(raid.Text("name")) : "";
        }
    }
    // Leaves `news` alone, so further states before the next sign-in describe the same raids
    // again.
    db.Run("UPDATE reports SET told = 1 WHERE defender = ? AND NOT told", town.account);
}

}  // namespace

void FileReport(Realm& realm, const Outcome& outcome) {
    // He came home during the raid, and hears of it now. To others it is news when they return.
    const bool isHome = realm.peers.IsOnline(outcome.defender);
    // The outcome must hold its trophies and its full loot by now. A defender at home gets `news`
    // 0, so the raid does not count as one he missed, though it stays unread until he opens the
    // list.
    realm.db.Run(R"(
        INSERT INTO reports
            (attacker, defender, time, stars, trophies, defender_trophies, gold, elixir, dark,
            replay, news)
        VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?))",
                 outcome.attacker, outcome.defender, realm.clock.Now(),
                 outcome.fight.Field().stars(), outcome.trophies, outcome.defenderTrophies,
                 outcome.loot.gold, outcome.loot.elixir, outcome.loot.dark,
                 Data::ToJson(outcome.fight.Report()), !isHome);
    // Has to follow the insert, which is what pushes an older report to the 31st place.
    DropOldReplay(realm, outcome.attacker);
    if (isHome) {
        TellWithState(realm, outcome.defender, NewsOf(realm, outcome));
    }
}

std::optional<AccountId> RaiderToAvenge(Realm& realm, AccountId victim, std::int64_t report) {
    const DateTime oldest = realm.clock.Now().AddSeconds(-BattleRulesOf(realm).revengeHours * 3600);
    // The raid must lie strictly within the last `revengeHours`, must have struck this victim and
    // must not be avenged. A report id from the client is therefore of no use to anybody but its
    // defender.
    const std::optional<Row> row = realm.db.FirstRow(
        "SELECT attacker FROM reports WHERE id = ? AND defender = ? AND time > ? AND NOT avenged",
        report, victim, oldest);
    return row ? std::optional(row->Long("attacker")) : std::nullopt;
}

void MarkAvenged(Realm& realm, std::int64_t report) {
    realm.db.Run("UPDATE reports SET avenged = 1 WHERE id = ?", report);
}

void InstallReports(Realm& realm) {
    // The order matters: the second and third steps alter the table that the first one creates.
    realm.schema.Add("reports", {kFirstStep, kFewReplays, kDefenderTrophies});
    realm.router.On(RequestsID::BATTLEREPORTS, HandleList);
    realm.router.On(RequestsID::BATTLEREPORT, HandleReplay);
    realm.State<AccountEvents>().signingIn.Add(TellUnread);
    realm.State<StateEvents>().describing.Add(DescribeAbsence);
}

}  // namespace Orvessa::Keepwright::Server
