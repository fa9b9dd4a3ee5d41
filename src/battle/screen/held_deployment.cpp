#include "battle/screen/held_deployment.hpp"

#include "base/camera/camera_controller.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kHoldSeconds = InputActionSet::kTapSeconds + 0.05f;  // or it would tap, too
constexpr float kSecondsBetweenTroops = 0.1f;

}  // namespace

void HeldDeployment::Update(bool troopChosen) {
    CameraController& camera = *CameraController::instanse;
    const Controls::MainActions actions = camera.inputs.Main();
    const Vec2 pointer = actions.PointerPosition().value;
    const bool pans = camera.gestures.IsPanning();
    if (!actions.Move().held) {
        press_ = Press::None;
    } else if (press_ == Press::None) {
        press_ = troopChosen && pans ? Press::Waiting : Press::Other;
        start_ = pointer;
        nextTroop_ = Time::Unscaled() + kHoldSeconds;
    } else if (press_ == Press::Waiting &&
               (!pans || Distance(pointer, start_) > InputActionSet::kTapPixels)) {
        press_ = Press::Other;
    } else if (press_ != Press::Other && troopChosen && Time::Unscaled() >= nextTroop_) {
        press_ = Press::Deploying;
        camera.gestures.Stop();
        camera.ScreenClickedAt(pointer);
        nextTroop_ = Time::Unscaled() + kSecondsBetweenTroops;
    }
}

}  // namespace Orvessa::Keepwright
