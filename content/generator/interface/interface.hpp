// The interface family: plates, bars, icons, the logo and the painted pictures.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateInterface(Output& output);

}  // namespace Orvessa::Keepwright::Content
