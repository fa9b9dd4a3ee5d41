/*
 * Holds three separate tours of the town and the camera that films a moving thing from its side.
 * RunPanEdge and ZoomLabelsV1 put the player's camera in a row of positions and take a picture at
 * each, while RunWallWalk watches shared counters to see whether villagers step on walls.
 * SideCamera draws into an image of its own when Film is called, with WayAlongGround supplying the
 * direction to film along.
 */
#include "autopilot/scenarios/town_life/camera_tours.hpp"

#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/steps/login.hpp"
#include "base/camera/camera_controller.hpp"
#include "engine/platform/application.hpp"
#include "home/villagers/city_life.hpp"
#include "home/villagers/path_search.hpp"
#include "world3d/zoom/zoom_read.hpp"

namespace Orvessa::Keepwright {

Steps RunPanEdge(Autopilot& run) {
    constexpr Int2 kDirections[] = {{0, 0}, {-1, 1}, {1, 1},  {-1, -1}, {1, -1},
                                    {0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Seconds(3);
    const Handle<CameraController> camera = CameraController::instanse;
    const float zoom = camera->ZarnZoomMax();
    int shots = 0;
    for (const Int2 direction : kDirections) {
        // Back to the middle first, so that a pan does not start from the corner reached by the
        // one before. The first direction, 0,0, shows the middle itself.
        camera->ZarnRecenter();
        camera->ZarnPanEdge(static_cast<float>(direction.x), static_cast<float>(direction.y), zoom);
        co_await Seconds(2.5f);
        co_await run.Shot(fmt::format("PAN_{}", shots++));
        run.L("goc {},{} cam {} zoom {}", direction.x, direction.y,
              Format::Vector(Camera::Main()->GetNode()->Position()), zoom);
    }
    run.L("RESULT: DONE | chup {} goc", shots);
}

Steps ZoomLabelsV1(Autopilot& run) {
    constexpr float kZooms[] = {3.2f, 4.5f, 5.5f, 9};
    co_await ArriveInTown(run, 3);
    const Handle<CameraController> camera = CameraController::instanse;
    const float before = camera->ZarnZoom();
    for (const float zoom : kZooms) {
        camera->ZarnSetZoom(zoom);
        co_await Seconds(1.5f);
        co_await run.Shot("zoomlabel_" + Format::Number(zoom, "0.0"));
        run.L("zoom {} K {}", Format::Number(zoom), Format::Number(ZARN_ZoomRead::K, "0.00"));
    }
    camera->ZarnSetZoom(before);
    run.L("RESULT: PASS");
    co_await Seconds(0.5f);
    Application::Quit();
}

SideCamera::SideCamera(Int2 pixels, LayerMask layers)
    : camera_(Node::Create("~TEST_sidecam")->Add<Camera>()) {
    // Switched off, it draws nothing by itself; Film renders it by hand at the moment wanted.
    camera_->SetEnabled(false);
    camera_->target = std::make_shared<RenderTexture>(pixels.x, pixels.y);
    camera_->layers = layers;
    camera_->background = {0.62f, 0.74f, 0.86f, 1};
    camera_->orthographic = true;
}

SideCamera::~SideCamera() {
    // The constructor made the node for this camera alone, so the whole node goes, not just the
    // component.
    Destroy(camera_->GetNode());
}

void SideCamera::Film(Autopilot& run, Vec3 middle, Vec3 way, float size,
                      const std::filesystem::path& file) const {
    constexpr float kDistance = 25;
    // Expects a level direction of length 1. For up (0,1,0) and way (0,0,1) this is (1,0,0), and
    // the camera stands 25 m away on the negative x side, looking along positive x.
    const Vec3 right = Cross(kUp, way);
    camera_->GetNode()->SetPosition(middle - right * kDistance);
    camera_->GetNode()->SetRotation(LookRotation(right));
    // With an orthographic camera this alone sets the scale; the distance does not.
    camera_->orthographicSize = size;
    camera_->Render();
    if (!camera_->target->ReadBack().Save(file)) {
        run.Abort("FAIL khong ghi duoc {}", file.string());
    }
}

Vec3 WayAlongGround(Vec3 move, Vec3 otherwise) {
    // Compared with a squared length, so it means a move of one millimetre. A purely vertical move
    // counts as standing still too.
    constexpr float kStandsStill = 0.000001f;
    const Vec3 along(move.x, 0, move.z);
    return Normalized(LengthSquared(along) < kStandsStill ? otherwise : along);
}

Steps RunWallWalk(Autopilot& run) {
    constexpr int kLooks = 10;
    constexpr int kSecondsBetween = 15;
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Seconds(5);
    // Reset after the first five seconds, so that samples from the start of the town do not count.
    walkCounts.WallSamples = 0;
    walkCounts.WallHits = 0;
    for (int look = 1; look <= kLooks; ++look) {
        co_await Seconds(kSecondsBetween);
        run.L("t={}s tren o tuong {} / {} mau | dan {} | khong duong {}", look * kSecondsBetween,
              walkCounts.WallHits, walkCounts.WallSamples, ZARN_CityLife::Count(),
              walkCounts.NoPath);
    }
    // One hit on a wall is enough to fail, and so is a run of 150 seconds that took no samples.
    run.failed = run.failed || walkCounts.WallSamples == 0 || walkCounts.WallHits > 0;
    run.L("RESULT: {} | tren o tuong {} / {}{}", run.failed ? "FAIL" : "DONE", walkCounts.WallHits,
          walkCounts.WallSamples, SamplesSight() ? " (THUAT TOAN CU)" : "");
}

}  // namespace Orvessa::Keepwright
