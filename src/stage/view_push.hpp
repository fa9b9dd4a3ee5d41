// Where the player sees things while blows and skills push the view.
#pragma once

#include "engine/math/vectors.hpp"
#include "engine/platform/screen.hpp"

namespace Orvessa::Keepwright::Stage {

/// How a picture differed from the view at rest. The main camera is pushed only while it draws, so
/// whoever asks it between two pictures hears of the view at rest. Points are pixels.
struct ViewPush {
    float size = 1;  ///< of the view, against the one at rest
    Vec2 shift{0};   ///< of its middle, in pixels of the view at rest

    /// Where the view at rest has what the player sees at that point.
    Vec2 AtRest(Vec2 seen) const {
        const Vec2 middle = Screen::Size() / 2.0f;
        return middle + (seen - middle) * size + shift;
    }
    /// The way back.
    Vec2 AsSeen(Vec2 atRest) const {
        const Vec2 middle = Screen::Size() / 2.0f;
        return middle + (atRest - middle - shift) / size;
    }
};

/// The last picture's. None once the camera itself stands as it will draw the next.
inline ViewPush viewPush;

/// Where the player sees by now what lay under his pointer when he pressed: it is that which he
/// means, and the view can leap while he does.
inline Vec2 SeenNow(Vec2 point, const ViewPush& atPress) {
    return viewPush.AsSeen(atPress.AtRest(point));
}

}  // namespace Orvessa::Keepwright::Stage
