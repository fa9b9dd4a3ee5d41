#pragma once

#include <array>
#include <optional>

namespace Orvessa::Keepwright {

/// Picks the 3D render scale from the GPU's load. It steps down after three heavy seconds in a row
/// and up after more than three light ones, so that the picture does not flicker.
class RenderScaleControl {
public:
    static constexpr std::array STEPS{1.0f, 0.95f};

    /// Takes one frame, at unscaled time `now`, and gives the scale. A `gpuMs` of 0 is no sample.
    float Adapt(float now, float gpuMs, int targetFps);

    float gpuAvg1s = 0;  ///< what the last decision was based on

private:
    void Decide(float now, float budgetMs);

    std::size_t step = 0;
    int overN = 0;  ///< heavy seconds in a row
    std::optional<float> lightSince;
    float tScale = 0;  ///< when the last decision was made
    float gpuAcc = 0;
    int gpuN = 0;
};

}  // namespace Orvessa::Keepwright
