#pragma once

namespace Orvessa::Keepwright {

/// The client of the real-time rooms, and the list of its layers.
void InstallRealtime();

}  // namespace Orvessa::Keepwright
