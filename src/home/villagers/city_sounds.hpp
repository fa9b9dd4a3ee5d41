// The town's own noises: the gong, the anvil, a cry.
#pragma once

#include <string>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// Plays a sound from a cell. It is loudest in the middle of the picture, and beyond the edge only
/// the gong is heard. The town makes one noise at a time. `name` is a clip's, or its whole path.
void Sfx(const std::string& name, Vec2 cell, float vol);

/// A door is heard as well from anywhere, and keeps no other noise waiting.
void DoorSfx(const std::string& name, float vol);

}  // namespace Orvessa::Keepwright
