/*
 * Checks how a launch profile is chosen, what it adds to the given words and how it is reported.
 * Words come from three places, asked in this order: the command line, then the platform (a page
 * address or a file), then the profile. The tests set the first through LaunchWith and the second
 * through the global Platform(), and read the outcome through ZARN_Profile and ZARN_Device. The
 * last test draws the label of a test profile and looks for it in the picture.
 */
#include "launch/profile.hpp"

#include <gmock/gmock.h>

#include "core/files.hpp"
#include "engine/platform/folders.hpp"
#include "engine/scene/node.hpp"
#include "launch/device.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::LaunchWith;

class Profile : public Testing::SceneTest {
protected:
    // Platform() is global, so a kind set by one test would otherwise reach the next.
    ~Profile() override { Platform() = {}; }
};

TEST_F(Profile, IsChosenByTheLastOptionThatHasAValue) {
    // A missing or empty value falls back to PRODUCTION_V1. Names are matched by case, so
    // "production_v1" counts as unknown, adds nothing and is reported as missing.
    const struct {
        Words given;
        std::string name;
        std::size_t added;
        bool missing = false;
    } cases[] = {
        {{}, "PRODUCTION_V1", 75},
        {{"-zarnprofile"}, "PRODUCTION_V1", 75},
        {{"-zarnprofile", ""}, "PRODUCTION_V1", 75},
        {{"-zarnprofile", "NONE"}, "NONE", 0},
        {{"-zarnprofile", "production_v1"}, "production_v1", 0, true},
        {{"-zarnprofile", "NONE", "-zarnprofile", "LEGACY_2D"}, "LEGACY_2D", 2},
        {{"-zarnprofile", "SKILL_WOW_TEST"}, "SKILL_WOW_TEST", 81},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.given));
        LaunchWith(c.given);
        EXPECT_EQ(ZARN_Profile::Name(), c.name);
        // There is one word besides the given and the added ones: for SKILL_WOW_TEST that makes 1
        // + 2 + 81 = 84.
        EXPECT_EQ(ZARN_Profile::Args().size(), 1 + c.given.size() + c.added);
        EXPECT_EQ(ZARN_Profile::Missing(), c.missing);
    }
    EXPECT_THAT(ZARN_Profile::Names(),
                testing::ElementsAre("PRODUCTION_V1", "LEGACY_2D", "WORLD_TEST", "HOME_TEST",
                                     "VFX_TEST", "SKILL_WOW_TEST"));
}

TEST_F(Profile, LineShowsTheLayersAndAGivenOptionBeatsTheProfile) {
    LaunchWith({"-zarnworld3d", "0"});
    EXPECT_EQ(ZARN_Profile::Line(),
              "[PROFILE] PROFILE=PRODUCTION_V1 SECT3D=1 WORLD3D=0 HOME3D=1 CITYLIFE=1 NPC3D=1 "
              "VFX3D=1 DIRECT_CONTROL=1 LEGACY_FALLBACK=0");
    // KHONG TON TAI is Vietnamese for "does not exist". Under such a name the line shows the
    // layers as 0 and the fallback as 1.
    LaunchWith({"-zarnprofile", "x", "-zarnagency"});
    EXPECT_EQ(ZARN_Profile::Line(),
              "[PROFILE] PROFILE=x(KHONG TON TAI) SECT3D=0 WORLD3D=0 HOME3D=0 CITYLIFE=0 NPC3D=0 "
              "VFX3D=0 DIRECT_CONTROL=0 LEGACY_FALLBACK=1");
}

TEST_F(Profile, BootReportsAnUnknownNameAndLabelsOnlyTheTestProfiles) {
    LaunchWith({"-zarnprofile", "x"});
    ZARN_Profile::Boot();
    // The failure is logged under the name in force, even though no such profile exists.
    ZARN_Profile::RequiredFail("WORLD3D", "no shader");
    EXPECT_TRUE(logs.Has("[PROFILE] profile 'x' KHONG TON TAI"));
    EXPECT_TRUE(logs.Has("[PROFILE][LOI] x can WORLD3D nhung: no shader"));
    EXPECT_FALSE(Node::FindActive("~ZARN_ProfileOverlay"));

    LaunchWith({"-zarnprofile", "HOME_TEST"});
    ZARN_Profile::Boot();
    EXPECT_TRUE(Node::FindActive("~ZARN_ProfileOverlay")->IsKeptAcrossScenes());
    // The option was not given, so this 16 comes from the profile.
    EXPECT_EQ(ZARN_Profile::Val("-zarncityn"), "16");
}

TEST(LaunchWords, ComeFromTheAddressParameter) {
    // A plus sign or %20 parts words, and a run of them parts only once, whereas %2B is a real
    // plus. Broken escapes such as %zz and %4 stay as they are, and %C4%90 is decoded as UTF-8.
    const std::pair<const char*, Words> cases[] = {
        {"https://h/?a=1&zarn=-zarnnpc3d+0&b=2", {"-zarnnpc3d", "0"}},
        {"https://h/?zarn=a%2Bb++c%20d", {"a+b", "c", "d"}},
        {"https://h/?zarn=%C4%90+100%+%zz+%4", {"Đ", "100%", "%zz", "%4"}},
        {"https://h/?zarn=", {}},
        {"https://h/?a=1", {}},
    };
    for (const auto& [address, words] : cases) {
        EXPECT_EQ(WordsOfPageAddress(address), words) << address;
    }
}

TEST_F(Profile, PlatformWordsStandBetweenTheCommandLineAndTheProfile) {
    const Testing::TemporaryFolder data;
    Folders::SetData(data.Path());
    // A space or a line break parts words in the file but a tab does not, so the first value is
    // "a\tb", without the carriage return.
    ASSERT_TRUE(Files::WriteText(data / "zarn_args.txt", "-zarncityn a\tb\r\n-zarnpost file"));
    const struct {
        PlatformKind kind;
        const char* app;
        // The value 10 is the profile's own, seen where the platform adds nothing: on Linux, and
        // on Android unless the app is game.bftest.
        const char* crowd;
    } cases[] = {
        {PlatformKind::Web, "game.bftest", "web"},
        {PlatformKind::Android, "game.bftest", "a\tb"},
        {PlatformKind::Android, "game", "10"},
        {PlatformKind::Linux, "game.bftest", "10"},
    };
    for (const auto& c : cases) {
        // The page address and the file are there in every case, so the kind and the app alone
        // decide which is read.
        Platform() = {.kind = c.kind,
                      .appIdentifier = c.app,
                      .pageAddress = "?zarn=-zarncityn+web+-zarnpost+web"};
        LaunchWith({"-zarnpost", "given"});
        EXPECT_EQ(ZARN_Device::Arg("-zarncityn"), c.crowd);
        // Both platform sources also name -zarnpost, and the command line beats them.
        EXPECT_EQ(ZARN_Device::Arg("-zarnpost"), "given");
    }
}

class ProfileOverlay : public Testing::PixelTest {
protected:
    ProfileOverlay() : PixelTest(640, 1080) {}
};

TEST_F(ProfileOverlay, WritesInGoldAtTheTopLeft) {
    Testing::LaunchWith({"-zarnprofile", "HOME_TEST"});
    ZARN_Profile::Boot();
    const Bitmap picture = Draw();
    const Color gold{1, 0.85f, 0.3f, 1};
    // Starts 8 pixels from the left and spans heights 1036 to 1076, counted from the bottom.
    const Bitmap corner = picture.Cropped({.x = 8, .y = 1080 - 44, .width = 320, .height = 40});
    EXPECT_GT(Testing::CountPixels(corner, gold), 100);
    EXPECT_EQ(Testing::CountPixels(corner, gold), Testing::CountPixels(picture, gold));
}

}  // namespace

}  // namespace Orvessa::Keepwright
