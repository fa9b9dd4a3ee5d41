// `PARTY` for the battlefield's queue: registration, practice and the way back into a match.
#pragma once

#include "net/wire/message.hpp"

namespace Orvessa::Keepwright {

/// Nothing follows the operation.
struct BfQueueRequest {
    enum Operation : std::int32_t { STATUS = 20, REGISTER = 21, CANCEL = 22, PRACTICE = 23 };
};

struct BfQueueStatus {
    enum Stage : std::int32_t { CLOSED = 0, REGISTERING = 1, PLAYING = 2 };

    std::int32_t window = CLOSED;
    std::string reg;  ///< as "HH:mm": registration begins
    std::string opn;  ///< the match begins
    std::string cls;  ///< it ends
    bool registered = false;
    std::int32_t count = 0;  ///< registered players
    std::string rejoinKey;   ///< of a running match that the player has left; else empty
    std::int32_t secs = 0;   ///< left of the stage
    bool practice = false;   ///< whether practice is offered

    /// An older server ends here.
    static auto FirstFields(auto& status) {
        return std::tie(status.window, status.reg, status.opn, status.cls, status.registered,
                        status.count, status.rejoinKey, status.secs);
    }
    static auto Fields(auto& status) {
        return std::tuple_cat(FirstFields(status), std::tie(status.practice));
    }
};

}  // namespace Orvessa::Keepwright
