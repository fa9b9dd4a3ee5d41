/*
 * Sends waves of soldiers down the lanes on a timer. Advance counts ticks and waves, and Send
 * builds one team's column for one lane and enlists it at the start of the route. Both work on
 * wave_ and elites_.
 */
#include <algorithm>

#include "server/battlefield/soldiers.hpp"

namespace Orvessa::Keepwright::Server {

void BfWaves::Advance(Battleground& ground, Field& field) {
    // The wait starts at 0, so the first call already sends a wave.
    if (--waitTicks_ > 0) {
        return;
    }
    waitTicks_ = ToTicks(ground.rules.waves.everySeconds);
    ++wave_;
    for (const int team : {0, 1}) {
        for (int lane = 0; lane < kBfLanes; ++lane) {
            Send(ground, field, team, lane);
        }
        // Cleared after the lane loop, so that each lane gets the added elites.
        elites_.at(team) = 0;
    }
}

void BfWaves::Send(Battleground& ground, Field& field, int team, int lane) {
    constexpr float kGap = 0.7f;    ///< between ranks
    constexpr float kAside = 1.7f;  ///< a gateway is not much wider
    const BfWaveRules& rules = ground.rules.waves;
    const bool hasSiege = wave_ % rules.siegeEvery == 0;
    std::vector<int> kinds(elites_.at(team), BfCodes::BK_ELITE);
    kinds.insert(kinds.end(), rules.melee, BfCodes::BK_MELEE);
    kinds.insert(kinds.end(), hasSiege ? 1 : 0, BfCodes::BK_SIEGE);
    kinds.insert(kinds.end(), rules.archers, BfCodes::BK_ARCHER);

    const auto inLane = std::ranges::count_if(ground.soldiers, [&](const BfSoldier& soldier) {
        return soldier.team == team && soldier.lane == lane && soldier.kind < BfCodes::BK_CART;
    });
    // Cuts from the back, so archers drop out first and elites last. With 10 allowed and 8 in the
    // lane, the first two stay; a full lane gets none.
    kinds.resize(std::min<std::size_t>(kinds.size(), std::max<long>(rules.mostInLane - inLane, 0)));

    const BfRoute& route = ground.map.bfLanes.at(BfMap::LaneOf(team, lane));
    const MpPoint back = Direction(route.at(0) - route.at(1)) * kGap;
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        // Two to a rank: 0 and 1 stand at the start, 2 and 3 one gap behind.
        const std::size_t rank = i / 2;
        const MpPoint place = route.front() + back * static_cast<float>(rank);
        BfSoldier& soldier = ground.Enlist(kinds[i], team, lane, place);
        soldier.next = 1;
        soldier.aside = field.random.Range(-kAside, kAside);
    }
}

}  // namespace Orvessa::Keepwright::Server
