// The order to strike back at a raider.
#pragma once

#include <cstdint>

#include "net/sender.hpp"
#include "session/input_lock.hpp"

namespace Orvessa::Keepwright {

/// The raider's town comes as the answer to a search, and costs nothing.
struct Revenge {
    /// On while the order is unanswered.
    static inline InputLock lock;

    static void Take(std::int64_t reportID) {
        constexpr int kFindAttacker = 1;
        lock.Take();
        SendRequest(RequestsID::REVENGE, kFindAttacker, reportID);
    }
};

}  // namespace Orvessa::Keepwright
