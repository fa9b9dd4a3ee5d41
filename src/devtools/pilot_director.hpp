#pragma once

namespace Orvessa::Keepwright {

/// The benchmark scenes, which nothing in the game leads to: whoever loads the first gets them all.
/// They have the indices from `first` on.
void DefinePilotScenes(int first);

}  // namespace Orvessa::Keepwright
