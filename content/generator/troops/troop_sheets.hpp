// Troops for the 2D view.
#pragma once

#include "content/generator/troops/catalogue.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// Its sheets, and the timing-only sets that its 3D figure follows.
void WriteTroopSheets(Output& output, const Troop& troop);

/// The drawn frames and the 3D template of the general on a hero mark.
void WriteGeneral(Output& output, const Figure& figure);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
