/*
 * Sends a bot off in a random direction for 15 calls if it came less than 0.5 forward in the last
 * 45. Both counters count calls of Way, not time.
 */
#include "server/rooms/detour.hpp"

#include <utility>

#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::Server {

std::optional<MpPoint> Detour::Way(Random& random, MpPoint place) {
    constexpr int kCheckTicks = 45;
    constexpr int kTicks = 15;
    constexpr float kLeastProgress = 0.5f;
    if (++checkTicks_ >= kCheckTicks) {
        checkTicks_ = 0;
        if (Distance(std::exchange(checkedPlace_, place), place) < kLeastProgress) {
            way_ = ZarnMpCore::DirectionOf(random.Range(0, 360));
            ticks_ = kTicks;
        }
    }
    if (ticks_ == 0) {
        return std::nullopt;
    }
    --ticks_;
    return way_;
}

}  // namespace Orvessa::Keepwright::Server
