// Gets a test past the sect choice, which covers the town of every player without a sect.
#pragma once

#include <stdexcept>

#include "session/slice_client.hpp"
#include "tests/support/net/network.hpp"

namespace Orvessa::Testing {

/// Waits for the hero's first state, and joins the first sect unless the account has one.
inline void PassSectChoice() {
    using Held = Keepwright::ZARN_SliceClient;
    if (PumpUntil([] { return Held::state != nullptr; }) && !Held::state->sectChosen) {
        Held::ChooseSect("SECT_01");
    }
    if (!PumpUntil([] { return Held::state && Held::state->sectChosen; })) {
        throw std::runtime_error("the account could not join a sect");
    }
}

}  // namespace Orvessa::Testing
