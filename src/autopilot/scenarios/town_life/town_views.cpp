// The town in the widest view, and its name tags from near and far.
#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/steps/login.hpp"
#include "base/camera/camera_controller.hpp"
#include "engine/platform/application.hpp"
#include "world3d/zoom/zoom_read.hpp"

namespace Orvessa::Keepwright {

// Starts with the centred view, then pushes to the four corners and the four sides, giving PAN_0
// to PAN_8. All are taken at the largest zoom the camera reports.
Steps RunPanEdge(Autopilot& run) {
    constexpr Int2 kDirections[] = {{0, 0}, {-1, 1}, {1, 1},  {-1, -1}, {1, -1},
                                    {0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Seconds(3);
    const Handle<CameraController> camera = CameraController::instanse;
    const float zoom = camera->ZarnZoomMax();
    int shots = 0;
    for (const Int2 direction : kDirections) {
        // Each push starts from the centre again, so no picture depends on the direction before
        // it.
        camera->ZarnRecenter();
        camera->ZarnPanEdge(static_cast<float>(direction.x), static_cast<float>(direction.y), zoom);
        co_await Seconds(2.5f);
        co_await run.Shot(fmt::format("PAN_{}", shots++));
        run.L("goc {},{} cam {} zoom {}", direction.x, direction.y,
              Format::Vector(Camera::Main()->GetNode()->Position()), zoom);
    }
    run.L("RESULT: DONE | chup {} goc", shots);
}

// Steps through fixed zooms and logs K beside each picture, so that the size of the tags can be
// compared with it.
Steps ZoomLabelsV1(Autopilot& run) {
    constexpr float kZooms[] = {3.2f, 4.5f, 5.5f, 9};
    co_await ArriveInTown(run, 3);
    const Handle<CameraController> camera = CameraController::instanse;
    // Kept so that the zoom can be put back after the last picture.
    const float before = camera->ZarnZoom();
    for (const float zoom : kZooms) {
        camera->ZarnSetZoom(zoom);
        co_await Seconds(1.5f);
        co_await run.Shot("zoomlabel_" + Format::Number(zoom, "0.0"));
        run.L("zoom {} K {}", Format::Number(zoom), Format::Number(ZARN_ZoomRead::K, "0.00"));
    }
    camera->ZarnSetZoom(before);
    run.L("RESULT: PASS");
    // The verdict is logged before this wait, because Quit ends the application and nothing may
    // follow it.
    co_await Seconds(0.5f);
    Application::Quit();
}

}  // namespace Orvessa::Keepwright
