/*
 * Holds one call for 2.8 seconds; meanwhile only one of equal or higher priority replaces it,
 * restarting the time.
 */
#include "realtime/battlefield/calls.hpp"

namespace Orvessa::Keepwright {

bool BfCallBanner::BfCall(BfNews call, float now) {
    constexpr float kSeconds = 2.8f;
    if (now < bfCallUntil && call.prio < call_.prio) {
        return false;
    }
    call_ = std::move(call);
    bfCallUntil = now + kSeconds;
    return true;
}

}  // namespace Orvessa::Keepwright
