// How the bandits' feature talks with the server.
#pragma once

#include <optional>
#include <string_view>

#include "data/bandit_state.hpp"
#include "data/battle_report.hpp"
#include "net/wire/packet.hpp"

namespace Orvessa::Keepwright::BanditChannel {

struct Answer {
    ZarnBanditStatus status;
    std::optional<ZarnBanditResult> result;  ///< only of a fight
    std::optional<Data::BattleReport> report;
};

void Send(BanditOperation operation, std::string_view uid, int tactic);

/// Throws when any part cannot be read.
Answer Read(Packet& packet);

/// For tests that watch the log.
void LogAnswer(const Answer& answer);

}  // namespace Orvessa::Keepwright::BanditChannel
