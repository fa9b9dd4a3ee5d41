#pragma once

namespace Orvessa::Keepwright {

/// Defines the start scene and the game scene, and asks for the first.
void InstallScenes();

/// The session, the town and every screen.
void BuildGameScene();

}  // namespace Orvessa::Keepwright
