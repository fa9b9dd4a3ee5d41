#pragma once

#include "engine/render/assets/material.hpp"
#include "engine/render/camera.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Grades the picture while the 3D view is shown: bloom, colour, haze, vignette, flashes, the bars
/// of a punch-in and, if asked for, the look of an ink painting.
class ZARN_Post : public PostEffect {
public:
    /// The 3D world's picture is graded.
    static constexpr OnWhenOne Flag{"-zarnpost"};
    /// Switches it on for that camera.
    static void Ensure(Handle<Camera> main);
    static void Disable();
    /// Fades over `seconds` of real time. A new flash replaces a running one.
    static void Flash(Color color, float seconds);

    /// A grade that ignores the weather, for the war mode.
    static inline bool Neutral = false;

    void Apply(const Ref<RenderTexture>& source, const Ref<RenderTexture>& destination) override;

private:
    static inline Handle<ZARN_Post> inst;

    void Update() override;
    void SetLook(bool cheapBloom) const;
    Ref<RenderTexture> Bloom(const Ref<RenderTexture>& source, bool cheap) const;
    void Composite(const Ref<RenderTexture>& source, const Ref<RenderTexture>& destination,
                   int pass);

    Ref<Material> material_;
    Ref<Material> ink_;
};

}  // namespace Orvessa::Keepwright
