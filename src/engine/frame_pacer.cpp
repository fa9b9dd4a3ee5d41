#include "engine/frame_pacer.hpp"

#include <algorithm>
#include <chrono>
#include <limits>
#include <thread>

#include <SDL.h>

#include "core/clock.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/window.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

constexpr double kPausedRate = 30;
constexpr double kRateWithoutDisplay = 60;

/// For some drivers agree to wait for the display and then do not, as for a window that is covered.
/// It stays clear of the display's own rate, or the two would beat.
double HighestRateWithDisplay() {
    constexpr double kUsual = 240;
    constexpr double kOverDisplay = 1.1;
    return std::max(kUsual, kOverDisplay * Platform().displayRate);
}

/// On a fixed step, game time would outrun the server's answers.
bool MayRunFreely() {
    return !Application::verticalSync && Time::CaptureStep() == 0;
}

double WantedRate(bool displayPaces) {
    if (Application::targetFrameRate > 0) {
        return Application::targetFrameRate;
    }
    if (Application::targetFrameRate < 0 && MayRunFreely()) {
        return std::numeric_limits<double>::infinity();
    }
    return displayPaces ? HighestRateWithDisplay() : kRateWithoutDisplay;
}

}  // namespace

double HighestFrameRate(bool displayPaces) {
    const double rate = WantedRate(displayPaces);
    // The rate is per second of the game's clock: a faster clock gets more frames, not longer ones.
    return (Application::IsPaused() ? std::min(rate, kPausedRate) : rate) *
           std::max(1.0, Clock::Rate());
}

void FramePacer::Wait() {
    FollowDisplayWishes();
    const double now = Clock::MachineSeconds();
    // A late frame is not made up for by a burst of early ones.
    due_ = std::max(now, due_ + 1 / HighestFrameRate(displayPaces_));
    std::this_thread::sleep_for(std::chrono::duration<double>(due_ - now));
}

void FramePacer::FollowDisplayWishes() {
    // A desktop shows a window that nobody sees once a second, and would hold up the game.
    const bool sync = Application::verticalSync && Application::HasFocus();
    if (syncAsked_ != sync) {
        syncAsked_ = sync;
        displayPaces_ = window_.SetVerticalSync(sync);
    }
    if (screenKeptAwake_ != Application::keepScreenAwake) {
        screenKeptAwake_ = Application::keepScreenAwake;
        screenKeptAwake_ ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    }
}

}  // namespace Orvessa
