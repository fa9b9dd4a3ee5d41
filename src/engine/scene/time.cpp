/*
 * Keeps one set of frame times, which `BeginFrame` moves on once a frame and the getters read.
 * Values therefore hold still within a frame, except `Real`, which asks the clock at each call.
 * Sums are kept as doubles and narrowed on reading, so that rounding does not pile up.
 */
#include "engine/scene/time.hpp"

#include <algorithm>

#include "core/clock.hpp"

namespace Orvessa {

namespace Time {

namespace {

/// After a stall, game time takes one step of at most this many machine seconds.
constexpr double kLongestStep = 1.0 / 3.0;

struct FrameTimes {
    double clock = 0.0;
    double scaled = 0.0;
    double unscaled = 0.0;
    float delta = 0.0f;
    float unscaledDelta = 0.0f;
    float scale = 1.0f;
    float captureStep = 0.0f;
    int frameCount = 0;
};

constinit FrameTimes times;

}  // namespace

float Now() {
    return static_cast<float>(times.scaled);
}

float Delta() {
    return times.delta;
}

float Unscaled() {
    return static_cast<float>(times.unscaled);
}

float UnscaledDelta() {
    return times.unscaledDelta;
}

float Real() {
    return static_cast<float>(Clock::Seconds());
}

int FrameCount() {
    return times.frameCount;
}

float Scale() {
    return times.scale;
}

void SetScale(float scale) {
    // A negative scale becomes 0, so game time can't run backwards.
    times.scale = std::max(0.0f, scale);
}

float CaptureStep() {
    return times.captureStep;
}

void SetCaptureStep(float seconds) {
    times.captureStep = std::max(0.0f, seconds);
}

void BeginFrame() {
    const double clock = Clock::Seconds();
    double elapsed = clock - times.clock;
    // At rate 1, a stall of 2 seconds moves game time by 1/3 and unscaled time by the full 2. At
    // rate 4 the limit grows to 4/3, so a fast clock is not held back.
    double step = std::min(elapsed, kLongestStep * std::max(1.0, Clock::Rate()));
    if (times.captureStep > 0.0f) {
        elapsed = times.captureStep;
        step = times.captureStep;
    }
    times.clock = clock;
    times.unscaled += elapsed;
    times.unscaledDelta = static_cast<float>(elapsed);
    times.scaled += step * times.scale;
    times.delta = static_cast<float>(step * times.scale);
    ++times.frameCount;
}

}  // namespace Time

}  // namespace Orvessa
