// Heroes for the 2D view.
#pragma once

#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// The first sect's own sheets, the timing-only sets of all heroes, and a layered man and woman.
void WriteHeroSheets(Output& output, const Figure& monk, const Figure& woman);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
