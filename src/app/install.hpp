#pragma once

namespace Orvessa::Keepwright {

/// Installs every module, lowest first. It runs once, before the first scene.
void InstallGame();

}  // namespace Orvessa::Keepwright
