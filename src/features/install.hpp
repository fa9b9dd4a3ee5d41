#pragma once

namespace Orvessa::Keepwright {

/// The market, the forge and the shops.
void InstallFeatures();

}  // namespace Orvessa::Keepwright
