// The studio's way to make the preview's picture: oversized and in high range, then brought down
// with bloom onto a graded ground.
#pragma once

#include "engine/render/camera.hpp"
#include "engine/render/material.hpp"
#include "heroes/preview/preview_source.hpp"

namespace Orvessa::Keepwright {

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
