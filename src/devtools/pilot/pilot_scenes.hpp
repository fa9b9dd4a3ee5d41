// The benchmark scenes, which nothing in the game leads to. Whoever loads the first gets them all.
#pragma once

namespace Orvessa::Keepwright {

/// Gives them the indices from `first` on.
void DefinePilotScenes(int first);

}  // namespace Orvessa::Keepwright
