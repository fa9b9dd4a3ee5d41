// Lightning, and the signs that call it.
#pragma once

#include "content/generator/effects/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint::Lights {

/// A bolt from the top of the cell to the ground, which is well above the cell's lower edge: a
/// picture that faces the camera is seen from above.
struct Bolt {
    int seed = 0;
    float reach = 1;  ///< how far down it has come
    float light = 1;

    float operator()(Point at) const;
};

/// A short jagged spark from the left to the right.
float Spark(Point at);
/// The eight trigrams around a wheel of light and shade.
float Trigrams(Point at);
/// A small whirlwind.
float Funnel(Point at);

}  // namespace Orvessa::Keepwright::Content::Paint::Lights
