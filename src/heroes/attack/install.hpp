#pragma once

namespace Orvessa::Keepwright {

/// Lets the hero hold the numbers of its plain blows back.
void InstallHeroAttacks();

}  // namespace Orvessa::Keepwright
