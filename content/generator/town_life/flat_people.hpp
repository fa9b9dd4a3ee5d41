// The workers of the flat map, which has no 3D villagers.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

void WriteFlatPeople(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
