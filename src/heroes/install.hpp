#pragma once

namespace Orvessa::Keepwright {

/// Connects the 3D figures of heroes and troops.
void InstallHeroes();

}  // namespace Orvessa::Keepwright
