// Smooth noise for grain, clouds and ground; the same on every run.
#pragma once

#include "content/generator/kit/paint/shape.hpp"

namespace Orvessa::Keepwright::Content::Paint {

struct NoiseOptions {
    int octaves = 3;
    int period = 0;  ///< the noise repeats after this many units on both axes; 0 for never
    int seed = 0;
};

/// From -1 to 1, with features about one unit across.
float Noise(Point at, NoiseOptions options = {});

}  // namespace Orvessa::Keepwright::Content::Paint
