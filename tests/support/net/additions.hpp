#pragma once

#include "core/bytes.hpp"

namespace Orvessa::Testing {

/// Makes a message as it would be between peers of another make: without what only our client and
/// our server have added to it. Those of rooms stay as they are. Hand it to a `SlowRelay`.
void LeaveOutAdditions(Bytes& frame, bool toServer);

}  // namespace Orvessa::Testing
