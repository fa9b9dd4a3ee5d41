/*
 * Converts between the 2D view and the figure's own metres and yaw, and decides whether phones go
 * without the cast.
 */
#include "heroes/figure_view.hpp"

#include "engine/platform/platform_facts.hpp"
#include "launch/device.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright::FigureView {

float WorldPerMetre(float scaleMul) {
    return scaleMul * ZARN_TempArt::WorldPerPx() * PX_PER_M * ZARN_TempArt::CHAR_SCALE;
}

float YawOf(Vec2 screenDirection) {
    // Doubling y undoes the flattened ground: (1, 0.5) on the screen gives 45 degrees, and
    // straight up gives 0.
    return std::atan2(screenDirection.x, 2 * screenDirection.y) * kRadToDeg;
}

bool MobileNoCast() {
    // Phones need an explicit "1" to have it.
    return Platform().IsMobile() && ZARN_Device::Arg("-zarnherocast", "0") != "1";
}

}  // namespace Orvessa::Keepwright::FigureView
