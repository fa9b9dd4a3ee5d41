#include "autopilot/recording/camera_moves.hpp"

#include "autopilot/recording/content_recorder.hpp"
#include "autopilot/recording/shot_log.hpp"
#include "base/camera/camera_controller.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

CameraShot Ease(const CameraShot& from, const CameraShot& to, float t) {
    const float share = SmoothStep(0, 1, t);
    return {.point = Lerp(from.point, to.point, share), .zoom = Lerp(from.zoom, to.zoom, share)};
}

void Aim(const CameraShot& shot) {
    CameraController::instanse->FocusCamera(shot.point, shot.zoom);
}

void CutTo(const CameraShot& shot) {
    CameraController::instanse->CutTo(shot.point, shot.zoom);
}

Steps Move(Autopilot& run, std::string file, CameraMove move, std::function<void()> perFrame) {
    const float began = Time::Now();
    ShotLog(run, file, ZARN_ContentRecorder::Seconds(), move.kind,
            (move.from.zoom + move.to.zoom) / 2);
    CutTo(move.from);
    for (float now = 0; now < move.seconds; now = Time::Now() - began) {
        Aim(Ease(move.from, move.to, now / move.seconds));
        if (perFrame) {
            perFrame();
        }
        co_await NextFrame();
    }
}

}  // namespace Orvessa::Keepwright
