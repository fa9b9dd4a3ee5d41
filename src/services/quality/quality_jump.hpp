#pragma once

#include <optional>

#include "engine/render/assets/material.hpp"
#include "engine/render/camera.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// A cinematic look, on a camera: bloom, a soft focus around the hero, haze, cloud shade, a
/// vignette and a three-tone grade.
class ZARN_QualityJump : public PostEffect {
public:
    static constexpr OnWhenOne On{"-zarnqj"};
    /// The farthest zoom in a battle; none without the look, or outside battles.
    static std::optional<float> BattleZoom();
    /// After the first scene: starts the driver when the look is on.
    static void Boot();

    void Apply(const Ref<RenderTexture>& source, const Ref<RenderTexture>& destination) override;

private:
    void OnCreated() override;
    void SetParameters();

    Ref<Material> mat;  ///< none without the shader
};

}  // namespace Orvessa::Keepwright
