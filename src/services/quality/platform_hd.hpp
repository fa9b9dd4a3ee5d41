#pragma once

#include <array>
#include <optional>

#include "engine/render/assets/shader.hpp"
#include "engine/scene/component.hpp"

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

/// Sets the client up for its class of device and keeps a phone within its budget. A desktop has
/// no instance unless statistics are asked for.
class ZARN_PlatformHD : public Component {
public:
    enum class Tier { PC_HD_FULL, ANDROID_HD };

    static inline Tier Current = Tier::PC_HD_FULL;
    static inline Handle<ZARN_PlatformHD> I;
    static inline bool WebMobile = false;

    /// Before the first scene.
    static void Init();
    static std::string_view TierName();
    /// The share of the screen's resolution at which the 3D world should be drawn.
    static float RenderScale();

    static inline int Unloads = 0;
    static inline float LastUnloadMs = 0;
    static inline float WarmupMs = 0;

private:
    void Update() override;
    void ApplyAndroid();
    void SetScale(float wanted);
    void Residency();
    void Warmup();

    bool dynRes = false;
    std::optional<float> fixedScale;
    float scale = 1;
    RenderScaleControl control_;
    bool lastBattle = false;
    std::optional<float> switchAt;  ///< when a battle last began or ended
    bool warmed = false;
    std::vector<Ref<Shader>> warmShaders_;  ///< held, or the next unload would undo the work
};

}  // namespace Orvessa::Keepwright
