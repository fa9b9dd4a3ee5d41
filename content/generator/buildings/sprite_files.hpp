#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// Writes "Buildings/": the sprites of the 2D town, the icons, and the index of both.
void WriteSprites(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models
