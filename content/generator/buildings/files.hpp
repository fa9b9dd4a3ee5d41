// What the family of buildings is made of, beside the 3D kit.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// "Buildings/": the sprites of the 2D town, the icons, and the index of both.
void WriteSprites(Output& output);
/// The frame sets of the walls.
void WriteWallFamilies(Output& output);
/// Which frame set each building and wall has at each level.
void WriteTierMap(Output& output);
/// The plants and stones that the flat ground is strewn with.
void WritePropAtlas(Output& output);
/// What stands about in the rooms of the real-time modes.
void WriteRoomProps(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models
