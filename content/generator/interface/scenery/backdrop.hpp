// The picture behind the start scene.
#pragma once

#include "content/generator/kit/paint/canvas.hpp"

namespace Orvessa::Keepwright::Content::Paint::Scenery {

/// A delta village at dusk, 1920 by 1080. The top is left quiet for the logo, and the bottom
/// dark for the loading bar.
Canvas Backdrop();

}  // namespace Orvessa::Keepwright::Content::Paint::Scenery
