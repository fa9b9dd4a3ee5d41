#pragma once

namespace Orvessa::Keepwright {

/// Puts the town into the game scene, and listens for the session's news of it.
void InstallBase();

}  // namespace Orvessa::Keepwright
