/*
 * Reads one page of the players' ranking from the database, after holding the requested page to
 * those that exist.
 */
#include "server/town/ranking.hpp"

#include <algorithm>

#include "data/player_text.hpp"
#include "server/town/rules.hpp"

namespace Orvessa::Keepwright::Server {

Data::PlayersRanking RankingPage(Realm& realm, int page) {
    const int perPage = TownRulesOf(realm).playersPerPage;
    const int players =
        realm.db.FirstRow("SELECT count(*) AS n FROM accounts WHERE NOT banned")->Int("n");
    // Rounds up: 41 players at 20 a page make 3 pages. With no players there is still 1 page,
    // which keeps the range of the clamp below valid.
    Data::PlayersRanking ranking{.pagesCount = std::max(1, (players + perPage - 1) / perPage)};
    ranking.page = std::clamp(page, 1, ranking.pagesCount);

    // Serves as the OFFSET first and then counts up: page 3 at 20 a page skips 40 rows and starts
    // at rank 41.
    int rank = (ranking.page - 1) * perPage;
    const std::vector<Row> rows = realm.db.Rows(R"(
        SELECT id, name, trophies, xp, level FROM towns JOIN accounts ON id = account
        WHERE NOT banned ORDER BY trophies DESC, level DESC, account LIMIT ? OFFSET ?)",
                                                perPage, rank);
    for (const Row& row : rows) {
        ranking.players.push_back({.id = row.Long("id"),
                                   .rank = ++rank,
                                   .name = Data::EncodeString(row.Text("name")),
                                   .trophies = row.Int("trophies"),
                                   .xp = row.Int("xp"),
                                   .level = row.Int("level")});
    }
    return ranking;
}

}  // namespace Orvessa::Keepwright::Server
