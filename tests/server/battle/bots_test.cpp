/*
 * Prints how a player's whole army fares against the seeded bots, without a single expectation, so
 * a poor balance shows only in the output. The bots' towns come first, as JSON. Then a new account
 * is made for hall 0 to 11 in turn, and its troops storm the towns of similar level, one printed
 * line for one hall.
 */
#include "server/battle/bots.hpp"

#include <gtest/gtest.h>

#include "data/json.hpp"
#include "server/accounts/account.hpp"
#include "server/army/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/battle/raids.hpp"
#include "server/town/layout.hpp"
#include "server/town/storage.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

TEST(Bots, Table) {
    Testing::TestServer server({.seeds = {"bots", "siegetarget"}});
    server.Do([](Realm& realm) {
        std::vector<AccountId> bots;
        for (const Row& row : realm.db.Rows("SELECT account FROM bots")) bots.push_back(row.Long("account"));
        for (AccountId bot : bots) fmt::print("TOWN {}\n", Data::ToJson(*OpponentFor(realm, bot, Data::BattleType::normal).buildings));
        for (int hall = 0; hall <= 11; ++hall) {
            const AccountId player = CreateAccount(realm, "x");
            if (hall) GrowAccount(realm, player, hall);
            fmt::print("hall {} ({} troops):", hall, TroopsOf(realm, player).size());
            for (AccountId bot : bots) {
                const int theirs = LoadTown(realm, bot).HallLevel();
                // Towns within one level are fought: hall 5 meets 4 to 6, and hall 0 counts as 1.
                if (std::abs(theirs - std::max(1, hall)) > 1) continue;
                const Encounter raid = RaidOn(realm, player, OpponentFor(realm, bot, Data::BattleType::normal));
                Fight fight(BlankReport(player, raid), {.troops = TroopsOf(realm, player)});
                StormWithAll(fight);
                // Whole seconds at 20 frames each: 250 frames print as 12s.
                fmt::print(" | h{} {}* {:.0f}% {}s", theirs, fight.Field().stars(), fight.Field().percentage * 100, fight.Field().frameCount / 20);
            }
            fmt::print("\n");
        }
    });
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
