/*
 * Draws the 3D layers with a second camera, `cam3`, beneath an orthographic main camera.
 * `TakeMain` and `ReleaseMain` bracket the time in which the main camera clears depth only,
 * `SyncCamera` copies its framing, and the render callbacks set the global culling state around
 * `cam3` alone.
 */
#include "world3d/view/world_camera.hpp"

#include "engine/render/graphics.hpp"
#include "engine/scene/node.hpp"
#include "sprites/look.hpp"
#include "stage/world_camera.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr LayerMask kWorldLayers = LayerBit(ZARN_World3D::LAYER) | LayerBit(ZARN_Look::CHAR_LAYER);
constexpr Color kBackground{0.33f, 0.38f, 0.30f};
constexpr float kNearPlane = 1;
constexpr float kFarPlane = 20000;

}  // namespace

void WorldCamera::OnCreated() {
    cam3 = GetNode()->Add<Camera>();
    cam3->orthographic = true;
    cam3->layers = kWorldLayers;
    cam3->background = kBackground;
    Stage::worldCamera = cam3;
    Camera::preCull.Connect(this, &WorldCamera::PreR);
    Camera::postRender.Connect(this, &WorldCamera::PostR);
}

void WorldCamera::TakeMain() {
    taken_ = Camera::Main();
    if (!taken_) {
        return;
    }
    // A second call in a row finds depth-only clearing already set, and so does not overwrite the
    // saved mode.
    if (taken_->clear != CameraClear::DepthOnly) {
        mainClear = std::exchange(taken_->clear, CameraClear::DepthOnly);
    }
    taken_->layers &= ~kWorldLayers;
}

void WorldCamera::ReleaseMain() {
    if (const Handle<Camera> main = std::exchange(taken_, nullptr)) {
        main->clear = mainClear;
    }
}

bool WorldCamera::SyncCamera(const WorldMapping& mapping) const {
    const Handle<Camera> main = Camera::Main();
    if (!main) {
        return true;
    }
    if (!main->orthographic) {
        return false;
    }
    // Half extents: a size of 5 at an aspect of 2 spans -10 to 10 across.
    const float height = main->orthographicSize;
    const float width = height * main->Aspect();
    cam3->explicitProjection =
        OrthographicProjection(-width, width, -height, height, kNearPlane, kFarPlane);
    // Reads from the right: `mapping.T` takes a 3D point into the 2D world, then the main camera
    // views it.
    cam3->explicitView = main->ViewMatrix() * mapping.T;
    cam3->viewport = main->viewport;
    cam3->depth = main->depth - 1;
    GetNode()->SetPosition(main->GetNode()->Position());
    return true;
}

void WorldCamera::PreR(Camera& camera) {
    if (&camera == cam3.Get()) {
        Graphics::Settings().invertCulling = glm::determinant(camera.ViewMatrix()) > 0;
    }
}

void WorldCamera::PostR(Camera& camera) {
    if (&camera == cam3.Get()) {
        // The setting is global, so cameras drawn later would inherit it.
        Graphics::Settings().invertCulling = false;
    }
}

}  // namespace Orvessa::Keepwright
