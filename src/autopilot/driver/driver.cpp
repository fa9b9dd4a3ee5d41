/*
 * Plays one phase as a coroutine, from opening its log to quitting the program. `PlayToVerdict`
 * has `PlayGuarded` open the log and play the phase, and then calls `Finish`, unless the phase
 * keeps the verdict to itself or has already given one. `Abort` throws `Stop` from any depth of
 * the phase and is caught in `PlayGuarded`, while `failed` carries the outcome on to the line that
 * `Finish` writes.
 */
#include "autopilot/driver/driver.hpp"

#include <algorithm>

#include "base/home/ui_main.hpp"
#include "core/files.hpp"
#include "core/log.hpp"
#include "core/parse.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/folders.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {

std::string Driver::ChosenPhase() {
    return ZARN_Device::TestMode() ? TestRun::Phase() : "";
}

bool Driver::InGame() {
    return UI_Main::instanse && Player::instanse && !Player::instanse->data.buildings.empty();
}

// The rate counts as at least 1, so a slow or stopped clock never shortens a limit: 30 seconds
// become 120 at rate 4, and stay 30 at rate 0.5.
float Driver::Patience(float seconds) {
    return seconds * static_cast<float>(std::max(1.0, Clock::Rate()));
}

float Driver::NumberOption(std::string_view key, float fallback) {
    const std::string word = ZARN_Device::Arg(key);
    // An absent or empty option takes the fallback, which has to be finite as well.
    const std::optional<float> number = word.empty() ? fallback : Parse::Float(word);
    if (!number || !std::isfinite(*number)) {
        Abort("SAI: {} phai la so, khong phai '{}'", key, word);
    }
    return *number;
}

std::filesystem::path Driver::PathFor(std::string_view name) const {
    return outDir / Files::SafeName(name);
}

void Driver::Capture(const std::filesystem::path& file) {
    const SlowedClock stopped(0);  // or a picture would cost the game whole seconds
    if (!Graphics::CaptureScreen().Save(file)) {
        Abort("SAI: khong ghi duoc {}", file.string());
    }
}

void Driver::Capture(FrameSeries& series) {
    Capture(series, Graphics::CaptureScreen);
}

void Driver::Capture(FrameSeries& series, const std::function<Bitmap()>& makePicture) {
    const SlowedClock stopped(0);
    if (!series.Add(makePicture)) {
        Abort("SAI: khong ghi duoc {}", series.Folder().string());
    }
}

void Driver::Save(const std::filesystem::path& file, std::string_view text) {
    if (!Files::WriteText(file, text)) {
        Abort("SAI: khong ghi duoc {}", file.string());
    }
}

void Driver::OpenLog() {
    outDir = TestRun::OutputFolder.Or(Folders::Data().string());
    // The error is not looked at here: without a folder the log cannot be opened, and that is what
    // gets reported.
    std::error_code error;
    std::filesystem::create_directories(outDir, error);
    const std::filesystem::path file = PathFor(fmt::format("autopilot_{}.log", phase));
    log.open(file);
    if (!log) {
        Abort("SAI: khong ghi duoc {}", file.string());
    }
}

void Driver::Write(std::string_view text) {
    const std::string stamped = fmt::format("{}  {}", Clock::Now().Format("HH:mm:ss.fff"), text);
    Log::Info("{}", Echo(text, stamped));
    // The file is not open when `OpenLog` itself aborts, so that line reaches the program's log
    // alone. Flushing each line keeps it even if the process dies right after.
    if (log.is_open()) {
        log << stamped << '\n' << std::flush;
    }
}

Steps Driver::PlayToVerdict() {
    // A phase may have called `Finish` itself, and a second call would log another verdict and
    // start quitting twice.
    if (co_await PlayGuarded() && !finished_) {
        Finish();
    }
}

StepsOf<bool> Driver::PlayGuarded() {
    // A phase that is cut short may leave the clock stopped, or on a step of its own.
    const FixedStep found(Time::CaptureStep());
    try {
        OpenLog();
        if (!co_await Play()) {
            co_return false;
        }
    } catch (const Stop&) {
        // Whoever stopped has logged why.
    } catch (...) {
        // Any other exception ends here as a failed run, so that a verdict is still logged and the
        // program still quits.
        Log::CurrentException();
        failed = true;
    }
    Time::SetScale(1);
    co_return true;
}

void Driver::Finish() {
    finished_ = true;
    Write(failed ? "RESULT: FAIL" : "RESULT: DONE");
    Run(QuitSoon());
}

Steps Driver::QuitSoon() {
    co_await Linger();
    // Closed only after `Linger`, so that lines written meanwhile still reach the run log.
    log.close();
    Application::Quit();
}

}  // namespace Orvessa::Keepwright
