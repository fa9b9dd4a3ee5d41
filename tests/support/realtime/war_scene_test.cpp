/*
 * Sets up a lit scene with a camera for pictures of the war map. The constructor only loads the
 * ground; `ShowGround` builds it into the scene, `LookFrom` places the camera, and `Photograph`
 * draws, in that order.
 */
#include "tests/support/realtime/war_scene_test.hpp"

#include "core/files.hpp"
#include "engine/assets/resources.hpp"
#include "engine/render/light.hpp"
#include "realtime/war/land/kv_ground.hpp"
#include "sprites/look.hpp"
#include "tests/support/core/folders.hpp"
#include "world3d/city/kit_library.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

WarSceneTest::WarSceneTest() : PixelTest(1280, 720) {
    Resources::SetFolder(ContentFolder());
    ground =
        ZARN_KvGround::Load(Files::Read(ContentFolder() / "ZARN_World3D/kv_map_7.bytes").value());
    root = Node::Create("war");

    // As in the town.
    ZARN_Look::Ambient();
    AddDirectionalLight("sun", root,
                        {.color = {1, 0.95f, 0.86f}, .intensity = 1.05f, .angles = {48, 30, 0}});

    camera = Node::Create("camera", root)->Add<Camera>();
    // A colour to stand out from the land: where nothing is drawn, red shows through, and
    // `Photograph` counts it.
    camera->background = kRed;
    camera->farPlane = 2600;
    camera->fieldOfView = 40;
}

void WarSceneTest::ShowGround() {
    ground->Build(root, WarTerrainMaterial(true), WarWaterMaterial(), KitLibrary::Layer);
}

void WarSceneTest::LookFrom(Vec3 from, Vec3 at) {
    // The position goes first, since the direction to `at` depends on it.
    camera->GetNode()->SetPosition(from);
    camera->GetNode()->LookAt(at);
}

Bitmap WarSceneTest::Photograph(std::string_view name) {
    const Bitmap picture = Draw();
    // Kept before the check, so that a failed test leaves its picture to look at.
    KeepPicture(picture, name);
    EXPECT_EQ(CountPixels(picture, kRed, /*tolerance=*/40), 0) << name << " has holes";
    return picture;
}

}  // namespace Orvessa::Testing
