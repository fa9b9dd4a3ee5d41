// Sounds that go on for as long as their cause does.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Sound {

void WriteLoops(Output& output);

}  // namespace Orvessa::Keepwright::Content::Sound
