#pragma once

namespace Orvessa::Keepwright {

/// Lists the hooks of the effect layer, and fills those of the modules below it.
void InstallEffects();

}  // namespace Orvessa::Keepwright
