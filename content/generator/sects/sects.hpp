// The family of the sects' pictures: an icon for every skill and its manual, and a seal for every
// sect.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateSects(Output& output);

}  // namespace Orvessa::Keepwright::Content
