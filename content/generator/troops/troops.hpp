// The family of troop models and portraits.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateTroops(Output& output);

}  // namespace Orvessa::Keepwright::Content
