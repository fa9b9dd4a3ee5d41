#pragma once

namespace Orvessa::Keepwright {

/// Defines the start scene, the game scene and the benchmarks, and asks for the first.
void InstallScenes();

/// The session, the town and every screen.
void BuildGameScene();

}  // namespace Orvessa::Keepwright
