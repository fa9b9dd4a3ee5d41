/*
 * Checks how the weather is chosen, what it puts into the scene and how it drives the wind. The
 * choice tests call functions of a date or of the launch options, while the town tests sign in
 * with a given weather and count nodes by name. Frames run between a change of weather and the
 * count, so that arrivals and departures are both seen. The wind tests work on the globals
 * worldWeather and wind, which their fixture clears afterwards.
 */
#include "home/weather/weather.hpp"

#include <gtest/gtest.h>

#include "engine/render/assets/properties.hpp"
#include "home/ambient/wind.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/home/home_test.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

using enum WeatherKind;

TEST(WeatherChoice, FollowsTheHourAtHomeAndNeverTurnsToNight) {
    constexpr int kDays = 200;
    // The hours sit at the borders: 16 is still CLEAR, 17 is DUSK, and 18 is already MORNING again
    // instead of night.
    const std::map<int, WeatherKind> hours = {{0, MORNING}, {5, MORNING}, {6, MORNING}, {8, CLEAR},
                                              {16, CLEAR},  {17, DUSK},   {18, MORNING}};
    for (const auto& [hour, usual] : hours) {
        int rainy = 0;
        for (int day = 0; day < kDays; ++day) {
            // Spreads the 200 days over distinct valid dates: day 199 becomes month 8, day 17, and
            // no day of the month goes past 17.
            const CalendarDate now{
                .year = 2031, .month = 1 + day % 12, .day = 1 + day / 12, .hour = hour};
            const WeatherKind kind = HomeWeather(now);
            EXPECT_EQ(kind, HomeWeather(now));
            EXPECT_TRUE(kind == usual || kind == RAIN) << hour;
            rainy += kind == RAIN ? 1 : 0;
        }
        // Expects 30 rainy days of 200 and accepts 10 to 50.
        EXPECT_NEAR(rainy, 0.15 * kDays, 0.1 * kDays) << hour;
    }
}

TEST(WeatherChoice, TakesTheOptionInAnyCase) {
    // An empty kind means that the word forces no weather. Both "hail" and "off" give that, but
    // "off" alone also sets the off flag.
    const std::map<std::string, std::optional<WeatherKind>> words = {
        {"NIGHT", NIGHT}, {"noon", CLEAR}, {"snow", SNOW}, {"auto", {}}, {"hail", {}}, {"off", {}}};
    for (const auto& [word, kind] : words) {
        LaunchWith({"-zarnweather", word});
        EXPECT_EQ(WeatherWish::Read().kind, kind) << word;
        EXPECT_EQ(WeatherWish::Read().off, word == "off");
    }
}

class WeatherTest : public HomeTest {
protected:
    // Counts active nodes with exactly this name under every root, so a leftover in another tree
    // counts too.
    static int CountOf(std::string_view name) {
        int count = 0;
        for (const Handle<Node>& root : Node::Roots()) {
            for (const Handle<Node>& node : root->Tree(Inactive::Skip)) {
                count += node->Name() == name ? 1 : 0;
            }
        }
        return count;
    }
};

TEST_F(WeatherTest, EachBringsItsOwnToTheTownAndTakesItAway) {
    SignIn({.options = {"-zarnweather", "night"}});
    const struct {
        WeatherKind kind;
        std::string_view name;
        int count;
    } cases[] = {{NIGHT, "~LIFE_fireflies", 1}, {RAIN, "~ZARN_Rain3D", 1},
                 {DUSK, "~LIFE_leaves", 1},     {MORNING, "~LIFE_shaft", 14},
                 {SNOW, "~LIFE_snow", 1},       {CLEAR, "~LIFE_smith_ember", 1}};
    for (const auto& one : cases) {
        ZARN_Weather::Force(one.kind);
        RunFor(0.3f);
        for (const auto& other : cases) {
            const bool isShared = other.kind == CLEAR;  // the smithy always glows
            // Under RAIN, for example, this wants one rain node, no shafts instead of 14, and
            // still one ember.
            EXPECT_EQ(CountOf(other.name), one.kind == other.kind || isShared ? other.count : 0)
                << Data::ToString(one.kind) << other.name;
        }
        EXPECT_EQ(worldWeather.Raining, one.kind == RAIN);
        Photograph("weather_" + std::string(Data::ToString(one.kind)));
    }
    // Rain gives End() something to take away. The ember must go as well, although it outlives
    // every change of kind above.
    ZARN_Weather::Force(RAIN);
    RunFrames(2);
    ZARN_Weather::End();
    RunFrames(2);
    EXPECT_FALSE(worldWeather.Active);
    EXPECT_EQ(CountOf("~ZARN_Rain3D") + CountOf("~LIFE_smith_ember"), 0);
    EXPECT_EQ(logs.Errors(), std::vector<std::string>{});
}

TEST_F(WeatherTest, MovesIntoTheNextTownAndBeforeTheCameraOfTheFlatView) {
    SignIn({.options = {"-zarnweather", "rain"}});
    EXPECT_EQ(CountOf("~ZARN_Rain3D"), 1);
    EXPECT_EQ(CountOf("~ZARN_Rain"), 0);
    // The flat view has its own rain node, so the rain must change over instead of showing twice
    // or vanishing.
    ZARN_World3D::SetShow(false);
    RunFrames(2);
    EXPECT_EQ(CountOf("~ZARN_Rain3D"), 0);
    EXPECT_EQ(CountOf("~ZARN_Rain"), 1);

    ZARN_World3D::SetShow(true);
    // A second town is built while it rains; a count of 1 shows that the rain was neither lost nor
    // doubled.
    ZARN_W3DCity::Build({.parent = ZARN_W3DCity::Root(), .home = true});
    RunFrames(2);
    EXPECT_EQ(CountOf("~ZARN_Rain3D"), 1);
    EXPECT_EQ(CountOf("~ZARN_RainSplash"), 1);
    EXPECT_EQ(CountOf("~ZARN_Rain"), 0);
}

TEST_F(WeatherTest, TheBeamsOfTheSunLeanAsItShinesInTheNextTownToo) {
    SignIn({.options = {"-zarnweather", "morning", "-zarnshadow", "1"}});
    for (const bool isNext : {false, true}) {
        if (isNext) {
            // The second pass destroys the whole 3D root, so the nodes must be looked up afresh
            // below; the handles of the first pass are of no use.
            Node::FindActive("~ZARN_W3D_root")->Destroy();
            RunFrames(3);
        }
        const Handle<Node> scene = Node::FindActive("~ZARN_W3D_root");
        ASSERT_TRUE(scene && scene->FindDeep("~LIFE_shaft"));
        const Vec3 ray = scene->FindDeep("~ZARN_W3D_sun")->Forward();
        // A shaft points back along the light. Above 0.999 means less than about 2.6 degrees
        // between the two.
        EXPECT_GT(Dot(scene->FindDeep("~LIFE_shaft")->Up(), -ray), 0.999f) << isNext;
    }
}

TEST(Wind, SwingsAndGustsWithinBoundsWhateverTheMoment) {
    // Of length 1, so that the dot product below is the cosine of the swing.
    const Vec2 base(0.8f, 0.6f);
    for (float second = 0; second < 3600; second += 0.7f) {
        const Wind blowing = Wind::At(second, base, 2.1f);
        EXPECT_NEAR(Length(blowing.WindDir), 1, 1e-4f);
        EXPECT_GT(Dot(blowing.WindDir, base), std::cos(33.1f * kDegToRad)) << second;
        EXPECT_GE(blowing.Strength, 1.05f);
        EXPECT_LE(blowing.Strength, 3.3601f);
    }
}

class WindTest : public SceneTest {
protected:
    ~WindTest() override {
        worldWeather = {};
        wind = {};
    }
};

// The two ticks run without a frame between them, so the factor of 2.1 shows the effect of the
// rain alone.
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

    LaunchWith({"-zarnlife", "0"});
    EXPECT_EQ(SwayAmp(1), 1);
}

}  // namespace
}  // namespace Orvessa::Testing
