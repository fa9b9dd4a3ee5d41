// Figures of another stature.
#pragma once

#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// Troops and townspeople against heroes: any taller, and an army would hide the houses.
inline constexpr float kCommonStature = 0.8f;

/// The whole figure times `scale`: its bones, its gear and its strides.
Figure Resized(Figure figure, float scale);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
