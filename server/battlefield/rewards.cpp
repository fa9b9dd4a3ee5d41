/*
 * Gives each listed account the reward for its team's outcome, then tells it so in a Vietnamese
 * notice that spells out the same reward.
 */
#include "server/battlefield/rewards.hpp"

#include <fmt/format.h>

#include "server/battlefield/queue_rules.hpp"
#include "server/party/messages.hpp"

namespace Orvessa::Keepwright::Server {

void RewardBfMatch(Realm& realm, const BfResult& result, const RoomTeams& players) {
    const auto& rules = realm.tables.Get<BfQueueRules>("battlefield_queue");
    for (const auto& [account, team] : players) {
        const bool isDraw = result.winner == BfCodes::DRAW;
        const bool hasWon = result.winner == team;
        // A draw is asked for first, since `hasWon` is false for both teams then and would pay
        // them as losers.
        const Reward& reward = isDraw ? rules.draw : hasWon ? rules.win : rules.loss;
        EditHero(realm, account, [&](Hero& hero) { GrantReward(hero, reward); });
        SendNotice(realm, account,
                   fmt::format("{} Trận Địa: {}",
                               isDraw   ? "Hòa"
                               : hasWon ? "Thắng"
                                        : "Thua",
                               TextOf(reward)));
    }
}

}  // namespace Orvessa::Keepwright::Server
