// The start of this module.
#pragma once

namespace Orvessa::Keepwright {

/// The market, the forge, the shops, the friends, the guild war and the bandits.
void InstallFeatures();

}  // namespace Orvessa::Keepwright
