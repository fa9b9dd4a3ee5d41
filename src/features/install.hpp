#pragma once

namespace Orvessa::Keepwright {

/// The market, the forge, the shops and the bandits.
void InstallFeatures();

}  // namespace Orvessa::Keepwright
