// A scripted client that attacks.
#pragma once

#include <optional>

#include "data/battle_report.hpp"
#include "tests/support/server/town_player.hpp"

namespace Orvessa::Testing {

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
