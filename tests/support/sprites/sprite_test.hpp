// Tests of figures in the 2D view, on the generated content.
#pragma once

#include "engine/assets/resources.hpp"
#include "engine/render/camera.hpp"
#include "session/slice_client.hpp"
#include "sprites/temp_art.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Testing {

inline constexpr Color kMeadow{0.45f, 0.56f, 0.3f};

/// Starts in the default profile, with nothing loaded.
class SpriteTest : public PixelTest {
protected:
    SpriteTest() : PixelTest(1280, 720) {
        Resources::SetFolder(ContentFolder());
        Launch({});
    }
    ~SpriteTest() override { Keepwright::ZARN_SliceClient::Forget(); }

    static void Launch(std::vector<std::string> words) {
        LaunchWith(std::move(words));
        Keepwright::ZARN_TempArt::Forget();
    }

    /// A main camera on a meadow, with the world's origin in the middle.
    static Handle<Camera> LookAtMeadow(float halfHeight) {
        const Handle<Camera> camera = Node::Create("Camera")->Add<Camera>();
        camera->isMain = true;
        camera->orthographic = true;
        camera->orthographicSize = halfHeight;
        camera->background = kMeadow;
        camera->GetNode()->SetPosition({0, 0, -10});
        return camera;
    }

    static Handle<Node> NodeAt(Vec2 place) {
        const Handle<Node> node = Node::Create("Unit");
        node->SetPosition({place, 0});
        return node;
    }

    /// Moves a node at a steady pace, frame by frame.
    static void Walk(Handle<Node> node, Vec2 velocity, float seconds) {
        for (int left = RoundToInt(seconds / kFrameSeconds); left > 0; --left) {
            node->SetPosition(node->Position() + Vec3(velocity * kFrameSeconds, 0));
            RunFrames();
        }
    }

    /// Whether a good part of the pixels around a world point shows something other than meadow.
    static bool ShowsFigure(const Bitmap& picture, Vec2 place) {
        constexpr int kSide = 12;
        const Int2 corner = Int2(Camera::Main()->WorldToScreen({place, 0})) - kSide / 2;
        const Bitmap patch = picture.Cropped({corner.x, corner.y, kSide, kSide});
        return CountPixels(patch, kMeadow) < kSide * kSide / 2;
    }
};

}  // namespace Orvessa::Testing
