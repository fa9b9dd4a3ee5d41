#pragma once

#include <vector>

#include "engine/render/sprite.hpp"
#include "sprites/general/general_motion.hpp"

/// The drawn frames of the general, loaded once for every figure.
namespace Orvessa::Keepwright::GeneralClips {

/// A state without frames borrows: the skill from the attack, and all else from the idle clip.
const std::vector<Ref<Sprite>>& Clip(GeneralState state);

/// Seconds for which a frame stays. Walking goes by distance instead.
float Hold(GeneralState state, int frame);

/// For tests: they are loaded again.
void Forget();

}  // namespace Orvessa::Keepwright::GeneralClips
