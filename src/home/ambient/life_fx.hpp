// The dust and the sweat of people at work.
#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// Points are in the world, and `h` is the worker's height in metres. One particle system of each
/// kind serves the whole town.
class ZARN_LifeFx {
public:
    /// Where a tool breaks the ground: paler in a field than in a yard.
    static void Dust(Vec3 point, float h, bool field);
    static void Drops(Vec3 head, float h, int n);
};

}  // namespace Orvessa::Keepwright
