/*
 * Tests what the app does when it quits and how it logs, with the preferences in a temporary
 * folder and a platform that a test can change.
 */
#include "app/app_shell.hpp"

#include "core/files.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/preferences.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::LaunchWith;

class AppShell : public Testing::SceneTest {
protected:
    AppShell() { Preferences::Open(data / "preferences.json"); }
    // This body runs before the members are destroyed, so the preferences let go of their file
    // while the folder still exists. The platform is reset because a test may have made it
    // Windows.
    ~AppShell() override {
        Preferences::Open({});
        Platform() = {};
    }

    // A missing file and an empty one both read as an empty string.
    std::string Saved() const { return Files::ReadText(data / "preferences.json").value_or(""); }

    Testing::TemporaryFolder data;
};

TEST_F(AppShell, QuittingSavesThePreferencesUnlessItIsToldNotTo) {
    Preferences::SetInt("gold", 5);
    LaunchWith({"-zarnquitkill", "0"});
    ZARN_AppShell::OnQuit();
    // This also shows that SetInt alone writes nothing to the disk.
    EXPECT_EQ(Saved(), "");

    LaunchWith({});
    ZARN_AppShell::OnQuit();
    EXPECT_NE(Saved().find("gold"), std::string::npos);
    EXPECT_TRUE(logs.Has("[APP] thoat:"));
}

TEST_F(AppShell, QuittingOnWindowsEndsTheProcessWithTheCodeAskedFor) {
    LaunchWith({});
    Platform().kind = PlatformKind::Windows;
    // The statement runs in a child process, so the test itself lives on. The comma joins both
    // calls, as OnQuit needs the code that Quit was given.
    EXPECT_EXIT((Application::Quit(3), ZARN_AppShell::OnQuit()), testing::ExitedWithCode(3), "");
}

TEST_F(AppShell, OnlyErrorsCarryAStack) {
    std::vector<bool> stacks;
    const Log::Listener listener([&](const Log::Entry& e) { stacks.push_back(!e.stack.empty()); });
    LaunchWith({});
    ZARN_AppShell::LogStack();
    Log::Warning("plain");
    Log::Error("traced");
    // Exactly two entries also means that LogStack logs nothing itself.
    EXPECT_EQ(stacks, (std::vector{false, true}));
}

}  // namespace
}  // namespace Orvessa::Keepwright
