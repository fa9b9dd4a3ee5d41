#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// The six swords of the meridians have dived into the ground together.
void MeridianBurst(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
