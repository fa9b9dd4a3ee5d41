/*
 * Gathers GPU times until a second has passed and ten samples are in, then weighs their mean
 * against the frame budget to move at most one place along `STEPS`.
 */
#include "services/quality/render_scale_control.hpp"

#include <algorithm>
#include <utility>

namespace Orvessa::Keepwright {
namespace {

constexpr int kFewestSamples = 10;
constexpr int kMostBudgetedFps = 45;
constexpr int kHeavySeconds = 3;
constexpr float kLightSeconds = 3;
constexpr float kLightShare = 0.75f;

}  // namespace

float RenderScaleControl::Adapt(float now, float gpuMs, int targetFps) {
    gpuAcc += gpuMs;
    gpuN += gpuMs > 0 ? 1 : 0;
    if (now - tScale >= 1 && gpuN >= kFewestSamples) {
        gpuAvg1s = std::exchange(gpuAcc, 0) / static_cast<float>(std::exchange(gpuN, 0));
        tScale = now;
        // Targets above 45 are budgeted as 45: 60 gives 1000 / 45 = 22.2 ms, and a mean below 16.7
        // ms is light.
        Decide(now, 1000.0f / static_cast<float>(std::min(targetFps, kMostBudgetedFps)));
    }
    return STEPS[step];
}

void RenderScaleControl::Decide(float now, float budgetMs) {
    overN = gpuAvg1s > budgetMs ? overN + 1 : 0;
    if (overN >= kHeavySeconds && step + 1 < STEPS.size()) {
        ++step;
        overN = 0;
    }
    // From 75% to 100% of the budget both streaks are cleared, so the step holds.
    if (gpuAvg1s >= kLightShare * budgetMs) {
        lightSince.reset();
    } else if (!lightSince) {
        lightSince = now;
    } else if (now - *lightSince > kLightSeconds && step > 0) {
        --step;
        lightSince.reset();
    }
}

}  // namespace Orvessa::Keepwright
