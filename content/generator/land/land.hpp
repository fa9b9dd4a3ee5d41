// The pictures that the ground of a town is blended from. All of them repeat without a seam.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateLand(Output& output);

}  // namespace Orvessa::Keepwright::Content
