// The dragon that skills send flying.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

/// The full model, and a simpler one for crowds of them. Both have bones, and a clip of flight.
void WriteDragons(Output& output);

}  // namespace Orvessa::Keepwright::Content
