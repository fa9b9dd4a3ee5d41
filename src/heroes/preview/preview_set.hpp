// The camera, the lights and the scenery of the preview's room.
#pragma once

#include "engine/render/assets/material.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/light.hpp"
#include "heroes/preview/preview_source.hpp"

namespace Orvessa::Keepwright {

/// It has no target yet. In the studio it is disabled, since it is rendered by hand.
Handle<Camera> AddPreviewCamera(Handle<Node> room, const PreviewSource& source);

/// Lights the room, and keeps the scene's lights and main camera out of it.
void LightPreviewRoom(Handle<Node> room, Handle<Camera> camera, const PreviewSource& source);

/// A point light that shines on the preview alone.
Handle<Light> AddPreviewLamp(std::string name, Handle<Node> parent);

/// The studio's way to make the preview's picture: oversized and in high range, then brought down
/// with bloom onto a graded ground.
class StudioRenderer {
public:
    static inline float SS = 2;  ///< the oversized picture's side, over the target's

    explicit StudioRenderer(const PreviewSource& source);

    /// Fills the camera's target. Without the shader it does nothing.
    void StudioRender(Camera& camera);
    /// A picture in high range, graded but without bloom.
    void Develop(const Ref<Texture>& picture, const Ref<RenderTexture>& target);

private:
    void Expose(Camera& camera);

    Ref<Material> tonemap_;
    Ref<RenderTexture> hdr_;
};

}  // namespace Orvessa::Keepwright
