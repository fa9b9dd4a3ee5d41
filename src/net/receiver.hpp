// Turns a received frame, by its kind, into one event of `Tidewire`.
#pragma once

#include "core/bytes.hpp"

namespace Orvessa::Tidewire::Client::Receiver {

enum class Handshake { Accept, Ignore };

/// Takes a frame without its length, on the main thread. Throws for an unknown kind, and for a
/// frame that is too short for its kind.
void Dispatch(Bytes frame, Handshake handshake);

}  // namespace Orvessa::Tidewire::Client::Receiver
