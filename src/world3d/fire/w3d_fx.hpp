// Fire, smoke, steam and dust in the 3D world. See docs/home.md.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Each call makes one particle system, which removes itself, or goes with the city if there is
/// one. Positions and widths are in metres; `life` is the seconds that it emits for.
class ZARN_W3DFx {
public:
    /// With its own smoke. Gives the flames, for whoever wants them to end before; null when these
    /// effects are off.
    static Handle<Node> Fire(Vec3 position, float width, float life);
    static void Smoke(Vec3 position, float life);
    static void Steam(Vec3 position, float width);
    static void Dust(Vec3 position, float width);

    /// The effects made since the start.
    static inline int Live = 0;
};

}  // namespace Orvessa::Keepwright
