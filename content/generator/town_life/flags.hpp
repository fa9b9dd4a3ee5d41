// The flag that flies over halls and barracks, and its two cloths.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Models {

void WriteFlags(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models
