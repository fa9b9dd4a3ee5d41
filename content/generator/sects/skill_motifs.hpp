// The motifs that only skills need, in the same square as the others.
#pragma once

#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint::Motif {

// Weapons, pointing to the upper right.
Shape Sabre();
Shape Blade();
Shape Lance();
Shape Staff();
Shape Mace();
Shape Dart();
Shape Arrow();

Shape Palm();
Shape Finger();
Shape Bell();
Shape WarDrum();
Shape Sun();
Shape Snake();
Shape Net();
Shape TwoForces();
Shape Steps();
Shape Rings();
Shape Wheel();       ///< of the law
Shape SevenStars();  ///< the Plough
Shape Bone();
Shape Jaws();

/// Three of a weapon, fanned out from the lower left.
Shape Volley(const Shape& weapon);

}  // namespace Orvessa::Keepwright::Content::Paint::Motif
