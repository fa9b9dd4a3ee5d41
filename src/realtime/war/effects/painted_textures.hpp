// Pictures that the effects of a war are drawn with, painted when they are first needed.
#pragma once

#include "engine/render/assets/texture.hpp"

namespace Orvessa::Keepwright::WarTextures {

/// A soft dot. The higher `power`, the smaller its core; the higher `grain`, the finer its noise.
Ref<Texture> Radial(int side, float power, Color color = kWhite, float grain = 0.15f);
/// The dot of dust.
Ref<Texture> SoftTex();
/// A mottled puff that fades out softly.
Ref<Texture> PuffTex();
/// A ragged splinter.
Ref<Texture> ChunkTex();
/// A lumpy puff.
Ref<Texture> SmokeTex();
/// The pit of a blast, its rim, and earth thrown about it.
Ref<Texture> CraterTex();
/// A ring on water.
Ref<Texture> RippleTex();
/// A star of branching cracks, another at each call.
Ref<Texture> CrackTex();

}  // namespace Orvessa::Keepwright::WarTextures
