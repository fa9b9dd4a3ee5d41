/*
 * Checks the bounds of the wind over an hour, and that rain strengthens it without bending plants
 * further.
 */
#include "home/ambient/wind.hpp"

#include <gtest/gtest.h>

#include "engine/render/properties.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

TEST(Wind, SwingsAndGustsWithinBoundsWhateverTheMoment) {
    const Vec2 base(0.8f, 0.6f);
    for (float second = 0; second < 3600; second += 0.7f) {
        const Wind blowing = Wind::At(second, base, 2.1f);
        EXPECT_NEAR(Length(blowing.WindDir), 1, 1e-4f);
        EXPECT_GT(Dot(blowing.WindDir, base), std::cos(33.1f * kDegToRad)) << second;
        // The bounds are half and 1.6 times the given strength of 2.1, that is 1.05 and 3.36, with
        // a little room for rounding.
        EXPECT_GE(blowing.Strength, 1.05f);
        EXPECT_LE(blowing.Strength, 3.3601f);
    }
}

class WindTest : public SceneTest {
protected:
    // Both are globals, so rain set by one test would otherwise blow in the next.
    ~WindTest() override {
        worldWeather = {};
        wind = {};
    }
};

TEST_F(WindTest, BlowsHarderInRainButSwaysPlantsNoFurther) {
    TickWind();
    const float clear = wind.Strength;
    const float sway = SwayAmp(1);
    worldWeather.Active = true;
    worldWeather.Now = WeatherKind::RAIN;
    TickWind();
    EXPECT_FLOAT_EQ(wind.Strength, 2.1f * clear);
    EXPECT_FLOAT_EQ(SwayAmp(1), sway);
    EXPECT_GT(ShaderGlobals().GetVector("_W3DFlag").x, 0);

    // It still rains here, yet with this option at 0 the sway is exactly 1.
    LaunchWith({"-zarnlife", "0"});
    EXPECT_EQ(SwayAmp(1), 1);
}

}  // namespace
}  // namespace Orvessa::Testing
