// The atlas of plants and stones that the flat grounds are strewn with.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Models {

void WritePropAtlas(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models
