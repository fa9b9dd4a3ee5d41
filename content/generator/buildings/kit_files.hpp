#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// Writes "ZARN_W3DKIT/": the models of the 3D town and their textures.
void WriteKit(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models
