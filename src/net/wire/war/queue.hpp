// `PARTY` for the war's queue. It is that of the battlefield, with numbers of its own.
#pragma once

#include "net/wire/battlefield/queue.hpp"

namespace Orvessa::Keepwright {

/// Nothing follows the operation.
struct WarQueueRequest {
    enum Operation : std::int32_t { STATUS = 24, REGISTER = 25, CANCEL = 26, PRACTICE = 27 };
};

/// What a `PartyAnswer::WAR` tells.
struct WarQueueStatus {
    BfQueueStatus queue;
    std::string slots;  ///< when the day's wars begin, as "12:00,20:00"

    static auto Fields(auto& status) {
        return std::tuple_cat(BfQueueStatus::Fields(status.queue), std::tie(status.slots));
    }
};

}  // namespace Orvessa::Keepwright
