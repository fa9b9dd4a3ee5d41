/*
 * Checks how command words become options, how preferences outlive a reopening, a damaged file and
 * a failed save, how a data folder fixes a device id, and which addresses reach the browser
 * opener. Preferences and the opener are static state that outlasts one test, so the fixture's
 * destructor and the end of the browser test put them back.
 */
#include <gmock/gmock.h>

#include "core/files.hpp"
#include "core/strings.hpp"
#include "engine/platform/browser.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/platform_options.hpp"
#include "engine/platform/preferences.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/core/log_capture.hpp"

namespace Orvessa {
namespace {

namespace fs = std::filesystem;

PlatformOptions OptionsOf(std::string_view line) {
    return PlatformOptions::Parse(Strings::Words(line));
}

TEST(PlatformOptions, AreReadFromAmongTheGamesWords) {
    // The two literals join into one line, so the space that ends the first keeps "on-demand" and
    // "--clock-rate" apart. The single-dash words and the loose -1 must be passed over without an
    // error.
    const PlatformOptions options = OptionsOf(
        "game -zarnx -1 --size 800x600 --headless -zarnslice --draw on-demand "
        "--clock-rate 2.5 --quit-after 0");
    EXPECT_TRUE(options.headless && options.drawOnDemand);
    EXPECT_EQ(std::pair(options.width, options.height), std::pair(800, 600));
    EXPECT_EQ(options.clockRate, 2.5);
    EXPECT_EQ(options.quitAfter, 0.0);
}

TEST(PlatformOptions, RefuseWhatIsUnknownMissingOrOutOfRange) {
    // "--data-dir --headless" shows that an option is not taken as the value of the one before it.
    for (const char* line :
         {"--fullscreen", "--size", "--data-dir --headless", "--size 800", "--size 0x600",
          "--size 99999x1", "--size 1x1x1", "--draw never", "--frame-step 0", "--series-every 0",
          "--clock-rate 0", "--clock-rate NaN", "--quit-after -1", "--quit-after soon"}) {
        EXPECT_THROW(OptionsOf(line), OptionError) << line;
    }
}

class PreferenceFile : public testing::Test {
protected:
    // This body runs before the members are destroyed, so the preferences have let go of the file
    // while its folder still exists.
    ~PreferenceFile() override { Preferences::Open({}); }

    Testing::TemporaryFolder folder;
    fs::path file = folder / "preferences.json";
    Testing::LogCapture logs;
};

TEST_F(PreferenceFile, KeepsValuesByKindWhereOnlyTheOwnerCanRead) {
    Preferences::Open(file);
    Preferences::SetString("name", "Trần \"Hưng\"\n");
    // The byte 0xFF is not valid UTF-8, and it must not make the save below fail.
    Preferences::SetString("not text", "\xFF");
    Preferences::SetInt("fps", -30);
    Preferences::SetFloat("volume", 1);
    Preferences::SetInt("gone", 1);
    Preferences::Delete("gone");
    ASSERT_TRUE(Preferences::Save());
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);

    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetString("name"), "Trần \"Hưng\"\n");
    EXPECT_EQ(Preferences::GetInt("fps"), -30);
    EXPECT_EQ(Preferences::GetFloat("volume"), 1);
    // The 1 was stored as a float, so asking for an integer gives the fallback 7 although the
    // number is whole.
    EXPECT_EQ(Preferences::GetInt("volume", 7), 7);
    EXPECT_FALSE(Preferences::Has("gone"));
}

TEST_F(PreferenceFile, EveryDamagedFileIsSetAside) {
    for (const char* damage : {"{\"token\": \"ab", "[1]"}) {
        ASSERT_TRUE(Files::WriteText(file, damage));
        Preferences::Open(file);
        Preferences::SetInt("fps", 30);
        EXPECT_TRUE(Preferences::Save());
    }
    // The second round finds the first name taken, so its file gets a 2 at the end and the earlier
    // evidence is kept.
    EXPECT_EQ(Files::ReadText(folder / "preferences.json.damaged"), "{\"token\": \"ab");
    EXPECT_EQ(Files::ReadText(folder / "preferences.json.damaged2"), "[1]");
    EXPECT_EQ(logs.Count("is damaged"), 2);
}

TEST_F(PreferenceFile, AFailedSaveSaysSoAndIsTriedAgain) {
    Preferences::Open(file);
    Preferences::SetInt("fps", 30);
    // A folder in the file's place makes the save fail. Nothing is set again afterwards, so the
    // second save must still know that fps is unsaved.
    fs::create_directory(file);
    EXPECT_FALSE(Preferences::Save());
    fs::remove(file);
    EXPECT_TRUE(Preferences::Save());
    EXPECT_TRUE(fs::exists(file));
}

TEST(Machine, EachDataFolderIsOneLastingDevice) {
    const auto idIn = [](const fs::path& folder) {
        PlatformFacts facts;
        DescribeMachine(facts, folder);
        return facts.deviceId;
    };
    const Testing::TemporaryFolder folder;
    EXPECT_EQ(idIn(folder / "a"), idIn(folder / "a"));
    EXPECT_NE(idIn(folder / "a"), idIn(folder / "b"));
}

TEST(Browser, OpensOnlyWebAddresses) {
    std::vector<std::string> opened;
    Browser::SetOpener([&](const std::string& url) {
        opened.push_back(url);
        return true;
    });
    for (const char* url : {"file:///etc/passwd", "--help", "http://h/\nx", "https://h/a?b=1&c"}) {
        Browser::Open(url);
    }
    // The opener holds a reference to the local list and must be gone before the list is.
    Browser::SetOpener(nullptr);
    EXPECT_THAT(opened, testing::ElementsAre("https://h/a?b=1&c"));
}

}  // namespace
}  // namespace Orvessa
