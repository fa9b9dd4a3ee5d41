#pragma once

#include "core/signal.hpp"

namespace Orvessa::Frame {

/// Raised once a frame, when its input is in and no widget has heard of it yet.
inline Signal<> inputRead;

/// Raised once a frame, after input and before any start or update: the moment at which other
/// threads' work, such as received packets, is handed to the main thread.
inline Signal<> receiving;

/// Runs one frame.
void Run();

/// True in the last stage of a frame, in which it frees what was destroyed.
bool IsFreeing();

}  // namespace Orvessa::Frame
