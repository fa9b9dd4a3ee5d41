#pragma once

namespace Orvessa::Keepwright {

// The benchmark scenes, which nothing in the game leads to. Whoever loads the first gets them all.

/// Gives them the indices from `first` on.
void DefinePilotScenes(int first);

}  // namespace Orvessa::Keepwright
