// The family of hero models, their shared clips and their portraits.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateHeroes(Output& output);

}  // namespace Orvessa::Keepwright::Content
