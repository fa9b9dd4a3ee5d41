// What raids draw over their figures: skills, siege shots, and the strikes of bosses.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateRaid(Output& output);

}  // namespace Orvessa::Keepwright::Content
