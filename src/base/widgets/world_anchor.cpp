/*
 * Finds the screen point of a building's corner and works out the pixel size and zoom factor of
 * floating widgets, from the camera and the home grid.
 */
#include "base/widgets/world_anchor.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "engine/platform/screen.hpp"

namespace Orvessa::Keepwright {

Vec2 ScreenAnchorOf(Handle<Building> building) {
    return CameraController::instanse->WorldToScreen(
        UI_Main::instanse->_grid->GetEndPosition(building));
}

Vec2 SizeOnScreen(float height, float aspect) {
    // On a screen 1000 pixels high, height 0.04 and aspect 2.5 give 100 by 40.
    return Vec2(aspect, 1.0f) * height * Screen::Size().y;
}

float TownMagnification() {
    constexpr float kLeastZoomScale = 0.05f;
    // The floor of 0.05 caps the result at 20 and prevents a division by zero.
    return 1 / std::max(CameraController::instanse->zoomScale(), kLeastZoomScale);
}

}  // namespace Orvessa::Keepwright
