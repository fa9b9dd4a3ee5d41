/*
 * Keeps a camera from hopping between fights: it refreshes a crowd within 15 metres, but leaves
 * for a distant one only if that has over 4 more fighters.
 */
#include "autopilot/scenarios/trailers/followed_fight.hpp"

namespace Orvessa::Keepwright {

void FollowedFight::Update(const std::optional<BfProbes::Crowd>& densest) {
    constexpr float kSameFight = 15;  // metres
    constexpr int kWorthLeaving = 4;  // more fighters
    if (!densest) {
        cur = 0;
        return;
    }
    if (cur == 0 || glm::distance(densest->middle, aim) < kSameFight ||
        densest->count > cur + kWorthLeaving) {
        aim = densest->middle;
        cur = densest->count;
    }
}

}  // namespace Orvessa::Keepwright
