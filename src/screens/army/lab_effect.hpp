// The embers and smoke over the academy while a troop's research runs.
#pragma once

namespace Orvessa::Keepwright::LabEffect {

/// Makes, moves or ends the effect.
void Update(bool researching);
void Clear();

}  // namespace Orvessa::Keepwright::LabEffect
