// The streak of light where the blade lands.
#pragma once

#include "engine/render/camera.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

struct FlashLook {
    Vec2 size{0};  ///< along and across the swing
    float life = 0;
};

/// Before `Setup` it does nothing.
class SliceFlash {
public:
    void Setup(Handle<Node> room);

    /// Facing the camera and a little toward it, lying along the swing. Without a texture it keeps
    /// the one that it has.
    void Show(const Camera& camera, Vec3 at, Vec3 swingDir, const FlashLook& look,
              Ref<Texture> texture = nullptr);
    void Fade(float seconds);

    void LogState() const;

private:
    static constexpr float kIdle = 99;

    Handle<MeshRenderer> slFlash_;
    float slFlashAge_ = kIdle;
    float slFlashLife_ = 0.06f;
};

}  // namespace Orvessa::Keepwright
