// What stands about in the town: tools, furniture, stores.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Models {

void WriteBelongings(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models
