// Frame sets of the 2D view: a sheet, and the description that the game cuts it by.
#pragma once

#include "content/generator/kit/paint/sprite.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// One frame to paint.
struct FrameMoment {
    int pixels = 0;  ///< the sides of the frame
    float turn = 0;  ///< degrees, clockwise, from flying to the right
    float age = 0;   ///< 0 at the first frame, and short of 1 at the last
};

/// The frames are square.
struct FrameSetRecipe {
    std::string path;  ///< of both files, without extension
    std::function<Canvas(const FrameMoment&)> paint;
    int side = 64;  ///< pixels
    int frames = 6;
    int directions = 1;
    int pixelsPerUnit = kUsualPixelsPerUnit;
    int lift = 0;  ///< how far their middle is above the place of the effect, in pixels
};

/// Gives the description, which the timing-only set of the same key shares.
std::string WriteFrameSet(Output& output, const FrameSetRecipe& recipe);

}  // namespace Orvessa::Keepwright::Content::Paint
