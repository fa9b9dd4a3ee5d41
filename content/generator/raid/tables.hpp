#pragma once

#include "content/generator/kit/paint/sprite.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// White sprites that the game tints, and the coloured art of the three ultimates.
SpriteRecipes RaidMarks();
/// The frame sets of the blade skill, the boulder and the bolt.
void WriteRaidFrames(Output& output);

}  // namespace Orvessa::Keepwright::Content::Paint
