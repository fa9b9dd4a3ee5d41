/*
 * Times each frame from `BeginFrame` to `EndFrame`, with the drawing bracketed in between, and
 * adds the results to running sums. The frame rate has its own sums, which start again each
 * second.
 */
#include "realtime/log/statistics.hpp"

#include <algorithm>

#include "core/clock.hpp"
#include "core/numbers.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr double kMs = 1000.0;

}  // namespace

void MpStatistics::BeginFrame() {
    frameStart_ = Clock::MachineSeconds();
}

void MpStatistics::BeginDrawing() {
    drawingStart_ = Clock::MachineSeconds();
}

void MpStatistics::EndDrawing() {
    perfRenderMs += (Clock::MachineSeconds() - drawingStart_) * kMs;
}

void MpStatistics::StartSumsAgain() {
    perfScriptMs = perfRenderMs = perfFrameMs = 0.0;
    perfFrames = 0;
}

std::optional<MpStatistics::Second> MpStatistics::EndFrame(float frameSeconds) {
    perfScriptMs += (Clock::MachineSeconds() - frameStart_) * kMs;
    perfFrameMs += frameSeconds * kMs;
    ++perfFrames;
    fpsAcc_ += frameSeconds;
    frameMs_.push_back(frameSeconds * static_cast<float>(kMs));
    if (fpsAcc_ < 1.0f) {
        return std::nullopt;
    }
    // Divides by the time that really passed: 20 frames of 52 ms make 1.04 s and so 19.2 frames a
    // second.
    fpsLast = static_cast<float>(frameMs_.size()) / fpsAcc_;
    const Second second{.fps = fpsLast, .slowFrameMs = Percentile(frameMs_, 0.95f)};
    fpsAcc_ = 0.0f;
    frameMs_.clear();
    return second;
}

float Percentile(std::vector<float> values, float share) {
    if (values.empty()) {
        return 0.0f;
    }
    std::ranges::sort(values);
    const int index = ToInt(share * static_cast<float>(values.size()));
    // A share of 1 would point past the end: of 4 values, index 4 is held to 3.
    return values[std::min(index, Count(values) - 1)];
}

}  // namespace Orvessa::Keepwright
