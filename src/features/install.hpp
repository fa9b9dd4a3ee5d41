// The start of the market, the forge, the shops, the friends, the guild war and the bandits.
#pragma once

namespace Orvessa::Keepwright {

/// The market, the forge, the shops and the bandits.
void InstallFeatures();

}  // namespace Orvessa::Keepwright
