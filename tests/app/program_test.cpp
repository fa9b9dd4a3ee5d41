/*
 * Starts the built client as a child process and judges it by nothing but its exit code, its
 * printed text and the files it leaves. Run builds a shell command, reads the pipe until the
 * client closes it, and only then takes the exit status, so a test looks at a process that has
 * ended. Relative paths such as last.png and data lie in the test's temporary folder, where the
 * client is started.
 */
#include <array>
#include <csignal>
#include <cstdio>

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sys/wait.h>

#include "core/files.hpp"
#include "engine/render/assets/bitmap.hpp"
#include "tests/support/core/folders.hpp"

namespace Orvessa {
namespace {

using testing::HasSubstr;

/// Runs the real client, in a folder of its own.
class Program : public testing::Test {
protected:
    struct End {
        int exitCode = -1;  ///< stays -1 when a signal killed it
        std::string output;
    };

    /// With `terminateAt`, sends SIGTERM when a line that begins so has been printed.
    End Run(std::string_view options, std::string_view environment = "",
            std::string_view terminateAt = "") const {
        // The shell prints its own process ID and then replaces itself by `exec`, first with env
        // and then with the client. The ID therefore stays right, and the signal hits the client
        // itself.
        const std::string command = fmt::format(
            "cd '{}' && echo $$ && exec env {} '{}/bin/keepwright' --data-dir data {} 2>&1",
            folder.Path().string(), environment, Testing::BuildFolder().string(), options);
        FILE* pipe = popen(command.c_str(), "r");
        std::array<char, 512> line{};
        const pid_t process = std::stoi(std::fgets(line.data(), line.size(), pipe));
        End end;
        while (std::fgets(line.data(), line.size(), pipe) != nullptr) {
            end.output += line.data();
            // Reading goes on after the signal, because what the client prints on its way out is
            // still to come.
            if (!terminateAt.empty() && std::string_view(line.data()).starts_with(terminateAt)) {
                kill(process, SIGTERM);
            }
        }
        // After death by a signal WIFEXITED is false and -1 stays, so a test that expects 0 also
        // proves an orderly end.
        if (const int status = pclose(pipe); WIFEXITED(status)) {
            end.exitCode = WEXITSTATUS(status);
        }
        return end;
    }

    Testing::TemporaryFolder folder;
};

TEST_F(Program, RunsHeadlessAndLeavesItsLastFrameAndItsLog) {
    const End end =
        Run("--headless --size 640x360 --draw on-demand --quit-after 0.1 --screenshot last.png");
    ASSERT_EQ(end.exitCode, 0) << end.output;
    const Bitmap picture = Bitmap::Decode(Files::ReadText(folder / "last.png").value());
    EXPECT_EQ(std::pair(picture.Width(), picture.Height()), std::pair(640, 360));
    const std::string log = Files::ReadText(folder / "data/keepwright.log").value();
    EXPECT_THAT(log, HasSubstr("[PROFILE] PROFILE=PRODUCTION_V1"));
    EXPECT_THAT(log, HasSubstr("man hinh 640x360"));
}

TEST_F(Program, EndsInGoodOrderWhenTheSystemAsks) {
    const End end = Run("--headless --draw on-demand", "", "[APP] chat luong");
    EXPECT_EQ(end.exitCode, 0);
    EXPECT_THAT(end.output, HasSubstr("[APP] thoat:"));
}

TEST_F(Program, SaysWhyItCannotDoWhatWasAsked) {
    const struct {
        const char* options;
        const char* environment;
        int exitCode;
        const char* says;
    } cases[] = {
        {"--windowed", "", 2, "unknown option --windowed"},
        {"--content-dir absent", "", 2, "absent is not a folder"},
        {"", "SDL_VIDEODRIVER=dummy", 1, "--headless"},
        {"--headless", "SDL_VIDEO_EGL_DRIVER=absent.so", 1, "OpenGL ES 3.0 is not available"},
        {"--headless --screenshot data/device-id/x.png", "", 1, "x.png"},
    };
    for (const auto& c : cases) {
        // With 0, a client that starts against expectation soon quits instead of blocking the
        // test.
        const End end = Run(fmt::format("--quit-after 0 {}", c.options), c.environment);
        EXPECT_EQ(end.exitCode, c.exitCode) << c.options;
        EXPECT_THAT(end.output, HasSubstr(c.says));
    }
}

}  // namespace
}  // namespace Orvessa
