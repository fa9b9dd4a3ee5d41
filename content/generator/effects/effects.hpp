// The pictures of skill effects, in "ZARN_VFX/".
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateEffects(Output& output);

}  // namespace Orvessa::Keepwright::Content
