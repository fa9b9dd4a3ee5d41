// The sound family: every sound set, and the music.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateSound(Output& output);

}  // namespace Orvessa::Keepwright::Content
