#pragma once

namespace Orvessa::Keepwright {

/// Defines the start scene, the game scene and the benchmarks, and asks for the first.
void InstallScenes();

/// The session, the town and every screen.
void BuildGameScene();

/// Loads what the town's first frames need while the start scene's bar only marks time. Nothing
/// depends on it: whatever it has not reached when the bar ends is loaded at first use.
void InstallLoadAhead();

}  // namespace Orvessa::Keepwright
