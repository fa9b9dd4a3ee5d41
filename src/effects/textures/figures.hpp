// The motifs that are built from signed distances. All of them point to the right.
#pragma once

#include "effects/textures/vfx_tex.hpp"

namespace Orvessa::Keepwright::VfxFigures {

/// Four times as wide as high, with a dark outline.
ZARN_VfxTex::Texel Sword(float u, float v);
/// The glowing outline of an open hand.
ZARN_VfxTex::Texel Palm(float u, float v);
ZARN_VfxTex::Texel DragonHead(float u, float v);

}  // namespace Orvessa::Keepwright::VfxFigures
