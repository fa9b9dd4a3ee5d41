// The real server is killed again and again while players deal, and nothing is lost or doubled.
#include <gtest/gtest.h>

#include "core/numbers.hpp"
#include "core/random.hpp"
#include "data/market_state.hpp"
#include "server/frame/game_server.hpp"
#include "server/market/deals.hpp"
#include "server/topics.hpp"
#include "server/town/storage.hpp"
#include "tests/support/server/books.hpp"
#include "tests/support/server/server_process.hpp"
#include "tests/support/server/test_client.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::Books;
using Testing::ServerProcess;
using Testing::TestClient;

constexpr int kRuns = 4;  // side by side
constexpr int kKills = 5;
constexpr int kOrdersAtOnce = 60;

// What a player needs to sign in again after each restart: the same device and the token from
// signing up.
struct Player {
    std::string device;
    std::string token;
    AccountId account = 0;
};

/// By the seed of the orders.
class MarketKills : public testing::TestWithParam<int> {
protected:
    /// Looks into the database while its server is dead.
    void Open(const std::function<void(Realm&)>& work) {
        // A second server, in this process, on the same database file. The other one must be
        // stopped or killed before, and this one is gone when the call returns, so that the
        // process can start again.
        GameServer server({.port = 0,
                           .database = process.DatabaseFile(),
                           .tables = Testing::ServerTablesFolder()},
                          AllTopics());
        server.TheRealm().Transact([&] { work(server.TheRealm()); });
    }

    void Join(Player& player) {
        TestClient client(process.Port());
        const Data::InitializationData signedUp = client.SignUp("Lì Đòn");
        player = {client.Device(), signedUp.password, signedUp.accountID};
    }

    void Furnish(Realm& realm, AccountId account) {
        EditTown(realm, account, [](Town& town) { town.Add(Data::BuildingID::cho, 9, {27, 14}); });
        EditHero(realm, account, [&](Hero& hero) {
            hero.silver = 100'000;
            for (int item = 0; item < 10; ++item) {
                // Both players' items go into one list, so an order may name an item of the other
                // player.
                items.push_back(hero.Give("ITEM_RING_T1").id);
            }
        });
    }

    /// Sends all at once, some of it again, and kills the server after a part of the answers.
    void Deal(const Player& player) {
        TestClient client(process.Port(), player.device);
        ASSERT_TRUE(client.SignIn(player.token));
        for (int order = 0; order < kOrdersAtOnce; ++order) {
            const std::string item = std::to_string(items.at(dice.Range(0, Count(items))));
            const std::string listing = std::to_string(listings.at(dice.Range(0, Count(listings))));
            // Drawn and not counted, so an id can come again, in the same round or after a
            // restart.
            const std::string clientId = std::to_string(dice.Range(0, 2000));
            // Gives operations 2 to 4.
            const auto operation = static_cast<MarketOperation>(dice.Range(2, 5));
            client.Send(RequestsID::MARKET, operation,
                        operation == MarketOperation::List ? item : listing, "bac", "100",
                        clientId);
        }
        // Reads 1 to 59 answers to 60 orders, so at least one answer is still unread when the
        // server dies.
        for (int answers = dice.Range(1, kOrdersAtOnce); answers > 0; --answers) {
            client.Receive(RequestsID::MARKET);
        }
        process.Kill();
    }

    Random dice{static_cast<std::uint64_t>(GetParam())};
    ServerProcess process;
    Player players[2];
    std::vector<std::int64_t> items;        ///< of both
    // Starts with 0 so that there is something to draw before the first listing. Old entries stay,
    // so listings long ended are tried as well.
    std::vector<std::int64_t> listings{0};  ///< that were open after the last kill
};

INSTANTIATE_TEST_SUITE_P(Runs, MarketKills, testing::Range(0, kRuns));

TEST_P(MarketKills, EverythingIsWhereTheJournalSaysAfterEach) {
    for (Player& player : players) {
        Join(player);
    }
    // The database can be opened only once the process has let go of it.
    process.Stop();
    std::optional<Books> books;
    Open([&](Realm& realm) {
        for (const Player& player : players) {
            Furnish(realm, player.account);
        }
        books.emplace(realm);
    });
    std::size_t orders = 0;
    for (int kill = 0; kill < kKills; ++kill) {
        process.Start();
        // The players take turns: 0, 1, 0, 1, 0.
        Deal(players[kill % 2]);
        Open([&](Realm& realm) {
            // Each opening brings another Realm, while the books last through all kills, so they
            // must be given the new one before they read.
            books->Reopen(realm);
            ASSERT_EQ(books->Found(), books->Expected()) << "after kill " << kill;
            // Deal lists everything at 100.
            for (const Row& row : realm.db.Rows("SELECT hold FROM listings WHERE price = 100")) {
                listings.push_back(row.Long("hold"));
            }
            // Set and not added up, since the table still holds the orders of the earlier rounds.
            orders = realm.db.Rows("SELECT 1 FROM orders_done WHERE result LIKE '%true%'").size();
        });
    }
    // With every order refused, the books would agree for no good reason.
    EXPECT_GT(orders, 0u) << "none was carried out";
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
