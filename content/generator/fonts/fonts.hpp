// The game's fonts, made of the Noto faces that are installed on the building machine.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateFonts(Output& output);

}  // namespace Orvessa::Keepwright::Content
