// A texture that cameras and blits draw into.
#pragma once

#include "engine/render/assets/texture.hpp"

namespace Orvessa {

struct RenderTextureOptions {
    bool depth = true;  ///< a depth and stencil buffer
    int samples = 1;    ///< anti-aliasing; lowered to what the device can afford
    bool halfFloat = false;

    bool operator==(const RenderTextureOptions&) const = default;
};

/// Starts clear. It takes device memory only once something is really drawn into it.
class RenderTexture : public Texture {
public:
    /// Borrows a texture from a pool, with whatever it last held. Dropping the reference gives
    /// it back.
    static Ref<RenderTexture> Temporary(int width, int height,
                                        const RenderTextureOptions& options = {.depth = false});
    /// Frees the pooled textures that nobody has borrowed for a while.
    static void TrimPool();

    RenderTexture(int width, int height, const RenderTextureOptions& options = {});
    ~RenderTexture() override;

    const RenderTextureOptions& Options() const { return options_; }
    /// Its pixels, after everything asked for so far has been drawn. Clear without a device.
    Bitmap ReadBack();

    void Bind() override;
    /// For the device: directs drawing into it.
    void BindAsTarget();
    /// For the device: turns the samples that were drawn into the texture's pixels.
    void Resolve();
    /// For the device: makes its resolved pixels the source of reads and copies.
    void BindForReading();

private:
    void Allocate();
    bool HoldsFloats() const;
    /// Beyond the four to a pixel that every texture is counted with.
    std::int64_t ExtraBytes() const;

    RenderTextureOptions options_;
    Gl::Object framebuffer_;
    Gl::Object depthBuffer_;
    Gl::Object multisampleFramebuffer_;
    Gl::Object multisampleColor_;
    bool unresolved_ = false;
};

}  // namespace Orvessa
