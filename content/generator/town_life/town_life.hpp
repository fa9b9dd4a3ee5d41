// The people of the town, and what they use.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateTownLife(Output& output);

}  // namespace Orvessa::Keepwright::Content
