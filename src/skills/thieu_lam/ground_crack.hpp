#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// A crack that a blow leaves for a while.
inline void GroundCrack(Seq& fx, const Picture& crack, Vec3 at, float life, const Sizes& size) {
    fx.Ground(crack, {.at = Gd(at, 0.045f),
                      .life = life,
                      .size = size,
                      .color = kWhite.WithAlpha(0.9f),
                      .alpha = true,
                      .fin = 0.03f,
                      .hold = 0.5f,
                      .rot = kAnyAngle});
}

}  // namespace Orvessa::Keepwright::Skills
