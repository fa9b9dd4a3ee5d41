#include "autopilot/driver/driver.hpp"

#include <algorithm>

#include "autopilot/driver/slowed_clock.hpp"
#include "base/home/ui_main.hpp"
#include "core/clock.hpp"
#include "core/log.hpp"
#include "core/parse.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/folders.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {

std::string Driver::ChosenPhase() {
    return ZARN_Device::TestMode() ? ZARN_Device::Arg("-zarnphase") : "";
}

bool Driver::InGame() {
    return UI_Main::instanse && Player::instanse && !Player::instanse->data.buildings.empty();
}

float Driver::Patience(float seconds) {
    return seconds * static_cast<float>(std::max(1.0, Clock::Rate()));
}

float Driver::NumberOption(std::string_view key, float fallback) {
    const std::string word = ZARN_Device::Arg(key);
    const std::optional<float> number = word.empty() ? fallback : Parse::Float(word);
    if (!number || !std::isfinite(*number)) {
        Abort("SAI: {} phai la so, khong phai '{}'", key, word);
    }
    return *number;
}

std::filesystem::path Driver::PathFor(std::string_view name) const {
    std::string safe(name);
    std::ranges::replace_if(
        safe, [](char letter) { return letter == '/' || letter == '\\' || letter == '\0'; }, '_');
    return outDir / (safe == "." || safe == ".." ? "_" + safe : safe);
}

void Driver::Capture(const std::filesystem::path& file) {
    constexpr int kJpegQuality = 80;
    const SlowedClock stopped(0);  // or a picture would cost the game whole seconds
    if (!Graphics::CaptureScreen().Save(file, kJpegQuality)) {
        Abort("SAI: khong ghi duoc {}", file.string());
    }
}

void Driver::OpenLog() {
    outDir = ZARN_Device::Arg("-zarnout", Folders::Data().string());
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
    if (log.is_open()) {
        log << stamped << '\n' << std::flush;
    }
}

Steps Driver::PlayToVerdict() {
    try {
        OpenLog();
        if (!co_await Play()) {
            co_return;
        }
    } catch (const Stop&) {
        // Whoever stopped has logged why.
    } catch (...) {
        Log::CurrentException();
        failed = true;
    }
    // A phase that was cut short may have left the clock stopped, or on a fixed step.
    Time::SetCaptureStep(0);
    Time::SetScale(1);
    if (!finished_) {
        Finish();
    }
}

void Driver::Finish() {
    finished_ = true;
    Write(failed ? "RESULT: FAIL" : "RESULT: DONE");
    Run(QuitSoon());
}

Steps Driver::QuitSoon() {
    co_await Linger();
    log.close();
    Application::Quit();
}

}  // namespace Orvessa::Keepwright
