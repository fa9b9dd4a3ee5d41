#pragma once

#include "engine/render/camera.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Testing {

/// Runs a frame; gives the screen point at which the main camera draws the world point in it. Blows
/// and skills push that camera only while it draws.
inline Vec2 DrawnAt(Vec3 point) {
    const Handle<Camera> camera = Camera::Main();
    const Subscriber spy;
    Vec2 drawn{0};
    Camera::preCull.Connect(&spy, [&](const Camera& drawing) {
        if (&drawing == &*camera) {
            drawn = Vec2(camera->WorldToScreen(point));
        }
    });
    SceneTest::RunFrames();
    return drawn;
}

}  // namespace Orvessa::Testing
