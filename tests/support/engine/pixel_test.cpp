/*
 * Lets tests draw a picture off screen and compare its pixels with expected colours. The
 * constructor prepares the window and graphics, `Draw` runs a frame and captures it, and the
 * comparisons share one measure of difference. The destructor puts the default screen size back
 * for the tests that follow.
 */
#include "tests/support/engine/pixel_test.hpp"

#include "engine/platform/window.hpp"
#include "engine/render/graphics.hpp"
#include "tests/support/core/folders.hpp"

namespace Orvessa {

// Sits in the namespace of `Color32`, where GoogleTest finds it by argument-dependent lookup.
void PrintTo(Color32 color, std::ostream* out) {
    *out << fmt::format("({}, {}, {}, {})", color.r, color.g, color.b, color.a);
}

namespace Testing {
namespace {

// The worst channel decides, alpha included: (10, 20, 30, 255) against (12, 20, 25, 255) differs
// by 5. A tolerance is therefore a limit for each channel, not for their sum.
int Difference(Color32 a, Color32 b) {
    return std::max(
        {std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b), std::abs(a.a - b.a)});
}

}  // namespace

testing::AssertionResult Shows(const Bitmap& picture, int x, int y, Color color, int tolerance) {
    const Color32 found = picture.At(x, y);
    const Color32 wanted = Color32::From(color);
    // The text is attached to a success as well, so that an `EXPECT_FALSE` can also print both
    // colours.
    return testing::AssertionResult(Difference(found, wanted) <= tolerance)
           << fmt::format("pixel ({}, {}) is {}, compared with {}", x, y,
                          testing::PrintToString(found), testing::PrintToString(wanted));
}

int CountPixels(const Bitmap& picture, Color color, int tolerance) {
    const Color32 wanted = Color32::From(color);
    return static_cast<int>(std::ranges::count_if(
        picture.Pixels(), [&](Color32 pixel) { return Difference(pixel, wanted) <= tolerance; }));
}

void KeepPicture(const Bitmap& picture, std::string_view name) {
    EXPECT_TRUE(picture.Save(BuildFolder() / "pictures" / fmt::format("{}.png", name)));
}

// At one pixel per unit, a picture of 40 by 20 covers 40 by 20 world units, and so as many pixels
// under the camera of `AddPixelCamera`.
Ref<Sprite> PlainSprite(Color color, int width, int height) {
    return std::make_shared<Sprite>(
        std::make_shared<Texture>(Bitmap(width, height, Color32::From(color))),
        SpriteOptions{.pixelsPerUnit = 1});
}

PixelTest::PixelTest(int width, int height) {
    // The window comes first, since the graphics calls below need a device to work with.
    Window::EnsureOffScreen();
    Screen::SetSize(width, height);
    Graphics::Reset();
    Graphics::Settings().drawMode = DrawMode::OnDemand;
}

PixelTest::~PixelTest() {
    Screen::SetSize(Screen::kDefaultWidth, Screen::kDefaultHeight);
    Graphics::Reset();
    // The device stays open, and later tests of this process should not pay for pixels.
    Graphics::Settings().drawMode = DrawMode::OnDemand;
}

Bitmap PixelTest::Draw() {
    RunFrames();
    return Graphics::CaptureScreen();
}

Handle<Camera> PixelTest::AddPixelCamera() {
    const Handle<Camera> camera = Node::Create("Camera")->Add<Camera>();
    camera->isMain = true;
    camera->orthographic = true;
    // An orthographic size is half the height, so one unit is one pixel. On a screen of 200 by 100
    // the size is 50 and the centre (100, 50), which shows x from 0 to 200 and y from 0 to 100.
    camera->orthographicSize = Screen::Size().y / 2;
    camera->GetNode()->SetPosition({Screen::Size() / 2.0f, -100});
    return camera;
}

}  // namespace Testing
}  // namespace Orvessa
