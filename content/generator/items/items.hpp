// The family of item icons: every piece of gear in every tier, and the supplies.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateItems(Output& output);

}  // namespace Orvessa::Keepwright::Content
