// Tests that look at the war map: its ground, a sun and a camera are there.
#pragma once

#include "realtime/war/land/kv_ground.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {

class WarSceneTest : public PixelTest {
protected:
    WarSceneTest();

    /// Shows the ground and the water.
    void ShowGround();
    /// Metres on the map, standing on its ground.
    Vec3 OnGround(float x, float z) const { return {x, ground->HeightAt(x, z), z}; }
    void LookFrom(Vec3 from, Vec3 at);
    /// Draws a frame and keeps its picture. No pixel may show the bare background.
    Bitmap Photograph(std::string_view name);

    std::unique_ptr<Keepwright::ZARN_KvGround> ground;
    Handle<Node> root;
    Handle<Camera> camera;
};

}  // namespace Orvessa::Testing
