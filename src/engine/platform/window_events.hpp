#pragma once

#include "engine/platform/window.hpp"

namespace Orvessa {

/// Hands what the system has queued for the window to `Input`, `Screen` and `Application`.
void PumpWindowEvents(Window& window);

}  // namespace Orvessa
