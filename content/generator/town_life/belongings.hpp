// The barrow, the stool and the bowl of rice.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Models {

void WriteBelongings(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models
