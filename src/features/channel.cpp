/*
 * Pushes a new premium balance into the town's data and display, or asks for fresh data after a
 * deal; without a player, both do nothing.
 */
#include "features/channel.hpp"

#include <limits>

#include "core/numbers.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {

void ShowPremiumBalance(std::int64_t balance) {
    if (Player::instanse) {
        constexpr int kMost = std::numeric_limits<int>::max();
        Player::instanse->data.gems = static_cast<int>(Clamp(balance, 0, kMost));
        Player::instanse->UpdateResourcesUI();
    }
}

void RefreshBelongings() {
    if (Player::instanse) {
        Player::RushSync();
        ZARN_SliceClient::RequestState();
    }
}

}  // namespace Orvessa::Keepwright
