// Figures of another stature.
#pragma once

#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// The whole figure times `scale`: its bones, its gear and its strides.
Figure Resized(Figure figure, float scale);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
