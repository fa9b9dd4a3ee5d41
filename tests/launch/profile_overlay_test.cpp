/*
 * Draws the label of a test profile and finds its place by counting gold pixels.
 */
#include "launch/profile.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright {
namespace {

class ProfileOverlay : public Testing::PixelTest {
protected:
    ProfileOverlay() : PixelTest(640, 1080) {}
};

TEST_F(ProfileOverlay, WritesInGoldAtTheTopLeft) {
    Testing::LaunchWith({"-zarnprofile", "HOME_TEST"});
    ZARN_Profile::Boot();
    const Bitmap picture = Draw();
    const Color gold{1, 0.85f, 0.3f, 1};
    // Heights count from the bottom, so this strip ends 4 pixels below the top edge.
    const Bitmap corner = picture.Cropped({.x = 8, .y = 1080 - 44, .width = 320, .height = 40});
    EXPECT_GT(Testing::CountPixels(corner, gold), 100);
    // Equal counts mean that no gold lies outside the corner.
    EXPECT_EQ(Testing::CountPixels(corner, gold), Testing::CountPixels(picture, gold));
}

}  // namespace
}  // namespace Orvessa::Keepwright
