// A scripted client with a new account, for tests of the town, and one that attacks.
#pragma once

#include <optional>

#include "data/battle_report.hpp"
#include "data/player.hpp"
#include "server/town/town.hpp"
#include "tests/support/server/test_client.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Testing {

/// Has the starter town.
class TownPlayer : public TestClient {
public:
    explicit TownPlayer(TestServer& server, std::string_view name = "Tester");

    /// What the sign-in handed out.
    const Keepwright::Data::InitializationData& Tables() const { return tables_; }
    Keepwright::Server::AccountId Account() const { return tables_.accountID; }
    const Keepwright::Data::ServerBuilding& Row(Keepwright::Data::BuildingID kind, int level) const;

    Keepwright::Data::Player Sync();
    /// The first of its kind in a new sync. Throws when there is none.
    Keepwright::Data::Building First(Keepwright::Data::BuildingID kind);
    /// As the client adds it up from a new sync.
    Keepwright::Server::Goods Stock();

    /// The status that begins the answer.
    template <class... Fields>
    int Status(RequestsID id, const Fields&... fields) {
        return Ask(id, fields...).ReadInt();
    }

    /// Changes the town behind the rules' back.
    void Arrange(const std::function<void(Keepwright::Server::Town&)>& change);
    /// See `GrowAccount`.
    void Grow(int hallLevel);
    /// The server ends the connection, and has dealt with its end when this returns.
    void GoAway();

private:
    TestServer& server_;
    Keepwright::Data::InitializationData tables_;
};

/// Searches, attacks and reads the reports.
class Raider : public TownPlayer {
public:
    using TownPlayer::TownPlayer;

    struct Found {
        std::optional<Keepwright::Data::OpponentData> opponent;
        int status = 0;
        int charged = 0;
        std::string matchId;
    };
    struct Result {
        int stars = 0;
        int deployed = 0;
        Keepwright::Server::Goods loot;
        int trophies = 0;
        int frames = 0;
        int percentage = 0;
    };

    static Found ReadFound(Packet answer);
    Found Find(std::int64_t excluded = 0);
    /// Whether the server confirms. The town that it uploads is empty.
    bool Start(std::int64_t defender, Keepwright::Data::BattleType type, std::string_view matchId);
    bool Start(const Found& found);
    /// Every troop, along the middle of one edge.
    void DeployAll();
    /// Without a frame of surrender, the battle is fought out.
    Result End(std::optional<int> surrenderFrame = std::nullopt);
    std::vector<Keepwright::Data::BattleReportItem> Reports();
};

}  // namespace Orvessa::Testing
