// The coloured trail behind a dart thrown with an enhanced weapon, in the 2D view.
#pragma once

#include "engine/particles/trail_renderer.hpp"

namespace Orvessa::Keepwright {

class ZARN_Char3D;

/// Empty unless the figure shows an enhancement. The caller moves the trail's node with the dart.
Handle<TrailRenderer> PlusProjStart(Handle<ZARN_Char3D> figure, Vec3 from);
/// Lets it fade, and then destroys it. An empty one is passed over.
void PlusProjEnd(Handle<TrailRenderer> trail);

}  // namespace Orvessa::Keepwright
