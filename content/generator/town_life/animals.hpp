// The wild animals that come near the town. They face -z.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Models {

void WriteAnimals(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models
