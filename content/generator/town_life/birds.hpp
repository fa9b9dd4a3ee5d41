// The birds that cross the town's sky. They face -z.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Models {

void WriteBirds(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models
