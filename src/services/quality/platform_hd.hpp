#pragma once

#include "engine/render/shader.hpp"
#include "engine/scene/component.hpp"
#include "services/quality/render_scale_control.hpp"

namespace Orvessa::Keepwright {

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
