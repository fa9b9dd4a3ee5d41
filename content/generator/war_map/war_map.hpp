// The ground of the ten-against-ten war, baked so that client and server stand on the same one.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateWarMap(Output& output);

}  // namespace Orvessa::Keepwright::Content
