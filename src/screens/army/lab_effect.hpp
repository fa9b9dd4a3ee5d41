// The embers and smoke over the academy while a troop's research runs.
#pragma once

#include "core/hook.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::LabEffect {

/// The model of the first finished academy in the 3D town, on the town's layer.
inline Hook<Handle<Node>()> academy{"screens.academy"};

/// Makes, moves or ends the effect. "-zarnlabfx 0" keeps it off.
void Update(bool researching);
void Clear();

}  // namespace Orvessa::Keepwright::LabEffect
