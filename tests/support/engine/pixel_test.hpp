// Tests that draw off screen and look at the pixels.
#pragma once

#include <ostream>

#include "engine/render/assets/sprite.hpp"
#include "engine/render/camera.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa {

void PrintTo(Color32 color, std::ostream* out);

namespace Testing {

inline constexpr Color kRed{1, 0, 0, 1};
inline constexpr Color kGreen{0, 1, 0, 1};
inline constexpr Color kBlue{0, 0, 1, 1};

/// `EXPECT_TRUE(Shows(picture, 3, 4, kRed))`. The tolerance is in steps of 1/255.
testing::AssertionResult Shows(const Bitmap& picture, int x, int y, Color color, int tolerance = 2);
int CountPixels(const Bitmap& picture, Color color, int tolerance = 2);

/// Leaves build/<preset>/pictures/<name>.png for a person to look at.
void KeepPicture(const Bitmap& picture, std::string_view name);

/// A sprite of one colour, with one pixel to the unit.
Ref<Sprite> PlainSprite(Color color, int width = 1, int height = 1);

/// Has a real device, and draws on demand: frames cost no pixels until `Draw` or a capture.
class PixelTest : public SceneTest {
protected:
    explicit PixelTest(int width = 64, int height = 64);
    ~PixelTest() override;

    /// Runs a frame and gives its picture.
    static Bitmap Draw();

    /// An orthographic main camera, clearing to black, for which world x and y are screen pixels.
    static Handle<Camera> AddPixelCamera();
};

}  // namespace Testing
}  // namespace Orvessa
