#pragma once

namespace Orvessa::Keepwright {

/// Defines the start scene and the game scene, and asks for the first.
void InstallScenes();

}  // namespace Orvessa::Keepwright
