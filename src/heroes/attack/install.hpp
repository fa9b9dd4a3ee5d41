#pragma once

namespace Orvessa::Keepwright {

/// Lets the hero hold damage numbers back, for no longer than their battle lasts.
void InstallHeroAttacks();

}  // namespace Orvessa::Keepwright
