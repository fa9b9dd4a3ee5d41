#include "engine/platform/frame_pacer.hpp"

#include <algorithm>
#include <chrono>
#include <thread>

#include <SDL.h>

#include "core/clock.hpp"
#include "engine/platform/application.hpp"

namespace Orvessa {
namespace {

constexpr int kPausedRate = 30;
constexpr int kRateWithoutDisplay = 60;
/// Some drivers agree to wait for the display and then do not, as for a window that is covered.
constexpr int kHighestRate = 240;

}  // namespace

void FramePacer::Wait() {
    FollowDisplayWishes();
    const double now = Clock::MachineSeconds();
    // A late frame is not made up for by a burst of early ones.
    due_ = std::max(now, due_ + 1 / FramesPerSecond());
    std::this_thread::sleep_for(std::chrono::duration<double>(due_ - now));
}

void FramePacer::FollowDisplayWishes() {
    if (syncAsked_ != Application::verticalSync) {
        syncAsked_ = Application::verticalSync;
        displayPaces_ = window_.SetVerticalSync(*syncAsked_);
    }
    if (screenKeptAwake_ != Application::keepScreenAwake) {
        screenKeptAwake_ = Application::keepScreenAwake;
        screenKeptAwake_ ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    }
}

double FramePacer::FramesPerSecond() const {
    int rate = Application::targetFrameRate;
    if (rate <= 0) {
        rate = displayPaces_ ? kHighestRate : kRateWithoutDisplay;
    }
    if (Application::IsPaused()) {
        rate = std::min(rate, kPausedRate);
    }
    // The rate is per second of the game's clock: a faster clock gets more frames, not longer ones.
    return rate * std::max(1.0, Clock::Rate());
}

}  // namespace Orvessa
