// The pictures of the charged crescent's staging, painted from formulas.
#pragma once

#include "engine/render/sprite.hpp"

namespace Orvessa::Keepwright::WowArt {

// Each is made on first use, and is one world unit wide.
const Ref<Sprite>& Seal();
const Ref<Sprite>& Ring();
const Ref<Sprite>& Pool();
/// An eighth as high as it is wide, and fading towards its right end.
const Ref<Sprite>& Crack();
const Ref<Sprite>& Dot();
const Ref<Sprite>& Chip();

/// Makes them all now, rather than in the frame of the release.
void WowBuild();

}  // namespace Orvessa::Keepwright::WowArt
