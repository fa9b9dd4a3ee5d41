// The monk with the great sabre: one model that carries every piece of gear.
#pragma once

#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// As he starts out, with all his clips.
Figure ModularFigure();

/// The model, its appearance file, and the two clips that are loaded from files of their own.
void WriteModularHero(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
