/*
 * Eases the view towards a goal frame by frame, and gives up for good once the view is found
 * elsewhere than it was left.
 */
#include "base/camera/view_glide.hpp"

#include <cmath>

#include "base/camera/camera_controller.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

void ViewGlide::Toward(std::optional<Vec2> goal) {
    constexpr float kGlideSeconds = 0.8f;
    constexpr float kSamePlace = 0.01f;
    CameraController& camera = *CameraController::instanse;
    const Vec2 shown = camera._root->Position();
    isPlayers_ = isPlayers_ || (left_ && glm::distance(shown, *left_) > kSamePlace);
    if (isPlayers_ || camera.gestures.IsPanning()) {
        return;
    }
    if (goal) {
        // The exponential makes the pace independent of the frame rate: about 63% of the way in
        // 0.8 seconds.
        const float share = 1 - std::exp(-Time::Delta() / kGlideSeconds);
        camera.FocusCamera(Vec3(glm::mix(shown, *goal, share), 0), camera.ZarnZoom());
        camera.AdjustBounds();
    }
    // Read after AdjustBounds, whose correction would otherwise pass for the player's move.
    left_ = camera._root->Position();
}

}  // namespace Orvessa::Keepwright
