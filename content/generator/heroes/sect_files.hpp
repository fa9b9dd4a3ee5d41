// The files of the sect models, under "ZARN_3D/SECT/".
#pragma once

#include "content/generator/heroes/sects.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// The model with all its tiers, its appearance table and its textures. Gives its lines of
/// "ZARN_RELEASE_MARKERS": the frame and the second at which each skill strikes.
std::string WriteSect(Output& output, const Sect& sect);

/// The run, the two-handed run and the men's walk, each with its stride, and the women's idle.
void WriteSharedClips(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
