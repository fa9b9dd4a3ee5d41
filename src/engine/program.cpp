/*
 * Runs the client from its command line to its exit code. `RunProgram` parses the options, answers
 * help and version without opening anything, and turns exceptions into a message and a code.
 * `RunWith` does the rest in a fixed order: folders and log, clock, window, sound, the caller's
 * `install`, the first scene, the frame loop and the shutdown. A signal only sets `toldToEnd`,
 * which the loop reads after each frame.
 */
#include "engine/program.hpp"

#include <csignal>
#include <cstdio>
#include <optional>

#include "core/clock.hpp"
#include "engine/assets/resources.hpp"
#include "engine/audio/sound_device.hpp"
#include "engine/frame.hpp"
#include "engine/frame_pacer.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/browser.hpp"
#include "engine/platform/folders.hpp"
#include "engine/platform/memory.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/platform_options.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/platform/window.hpp"
#include "engine/platform/window_events.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

namespace fs = std::filesystem;

constexpr int kExitFailure = 1;
constexpr int kExitBadOption = 2;

// A signal handler may interrupt any instruction, so it writes just this one flag, of the type the
// language allows for that.
volatile std::sig_atomic_t toldToEnd = 0;

/// The first signal ends the program in good order; a second one ends it at once.
void HearSystemSignals() {
    const auto hear = [](int signal) {
        toldToEnd = 1;
        // Only the signal that came gets its default action back, so it is the same signal sent
        // twice that ends the program at once.
        std::signal(signal, SIG_DFL);
    };
    std::signal(SIGTERM, hear);
    std::signal(SIGINT, hear);
    // Writing to a closed pipe or socket then fails with an error instead of killing the process.
    std::signal(SIGPIPE, SIG_IGN);
}

void OpenContentFolder(const fs::path& chosen) {
    if (chosen.empty()) {
        return;
    }
    if (std::error_code error; !fs::is_directory(chosen, error)) {
        throw OptionError(fmt::format("--content-dir: {} is not a folder", chosen.string()));
    }
    // Made absolute, so a later change of the working directory does not move it.
    Resources::SetFolder(fs::absolute(chosen));
}

void OpenDataFolder(const fs::path& chosen) {
    if (!chosen.empty()) {
        Folders::SetData(chosen);
    }
    const fs::path& folder = Folders::Data();
    std::error_code error;
    // The error is not looked at here: if the folder could not be made, opening the log in it
    // fails next and gives the player a message.
    fs::create_directories(folder, error);
    if (!Log::OpenFile(folder / "keepwright.log")) {
        throw OptionError(
            fmt::format("cannot write in {}; choose another with --data-dir", folder.string()));
    }
    Preferences::Open(folder / "preferences.json");
    DescribeMachine(Platform(), folder);
}

void KeepBrowserClosed() {
    Browser::SetOpener([](const std::string& url) {
        Log::Info("[URL] headless, so not opened: {}", url);
        return false;
    });
}

void StartFirstScene() {
    Application::starting.Raise();
    Scenes::ApplyChange();
    Application::started.Raise();
}

// The loop tests at its end, so at least one frame runs, even with a `quitAfter` of 0. With 2.5,
// it stops after the first frame that finishes 2.5 seconds or more after `began`.
void RunFrames(Window& window, std::optional<double> quitAfter) {
    FramePacer pacer(window);
    const double began = Clock::Seconds();
    do {
        pacer.Wait();
        // Events come before the frame, so that it works with the latest input and window size.
        PumpWindowEvents(window);
        Frame::Run();
        if (!window.IsHeadless()) {
            Graphics::CopyToWindow();
        }
        window.Present();
        if (toldToEnd != 0 || (quitAfter && Clock::Seconds() - began >= *quitAfter)) {
            Application::Quit();
        }
    } while (!Application::IsQuitting());
}

// Needs the window still open, as its OpenGL context is current only while it lives. Listeners to
// `quitting` run before the scenes are destroyed, and preferences are saved last, so changes made
// on the way down are kept.
void ShutDown() {
    Application::quitting.Raise();
    Scenes::DestroyEverything();
    Graphics::Reset();
    Resources::UnloadUnused();
    Preferences::Save();
}

int RunWith(const PlatformOptions& options, const std::function<void()>& install) {
    HearSystemSignals();
    ReturnLargeBlocksWhenFreed();
    OpenContentFolder(options.contentFolder);
    OpenDataFolder(options.dataFolder);
    Clock::SetRate(options.clockRate);
    Time::SetCaptureStep(options.frameStep);

    Window window({.title = std::string(Application::kName),
                   .width = options.width,
                   .height = options.height,
                   .headless = options.headless,
                   .fitsScreen = !options.hasSize});
    // Declared after the window, so it is destroyed before it. It stays empty in a headless run.
    std::optional<SoundDevice> sound;
    if (options.headless) {
        KeepBrowserClosed();
    } else {
        sound.emplace();
    }

    Graphics::Settings().drawMode = options.drawOnDemand ? DrawMode::OnDemand : DrawMode::Always;
    Graphics::Settings().seriesEvery = options.seriesEvery;

    install();
    StartFirstScene();
    RunFrames(window, options.quitAfter);
    // Taken after the last frame and before `ShutDown` resets the graphics. A failed save changes
    // the exit code that is read below.
    if (!options.screenshot.empty() && !Graphics::CaptureScreen().Save(options.screenshot)) {
        Application::Quit(kExitFailure);
    }
    ShutDown();
    return Application::ExitCode();
}

int Refuse(const std::exception& error, int exitCode) {
    fmt::print(stderr, "keepwright: {}\n", error.what());
    return exitCode;
}

}  // namespace

int RunProgram(std::vector<std::string> arguments, const std::function<void()>& install) {
    Application::SetArguments(std::move(arguments));
    try {
        const PlatformOptions options = PlatformOptions::Parse(Application::Arguments());
        if (options.help) {
            fmt::print("{}", PlatformOptions::Usage());
            return 0;
        }
        if (options.version) {
            fmt::print("{} {}\n", Application::kName, Application::Version());
            return 0;
        }
        return RunWith(options, install);
    } catch (const OptionError& error) {
        // This handler must stand first: `OptionError` is a `std::exception` too, and the handler
        // below would give it the wrong code.
        return Refuse(error, kExitBadOption);
    } catch (const std::exception& error) {
        return Refuse(error, kExitFailure);
    }
}

}  // namespace Orvessa
