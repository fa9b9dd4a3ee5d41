/*
 * Manages textures that can be drawn into, and a pool that lends them out. Device memory is taken
 * at the first `BindAsTarget`. With multisampling, drawing goes to a second framebuffer, and
 * `unresolved_` records that its samples have yet to reach the texture. `Resolve` copies them;
 * `BindForReading` calls it, but `Bind` does not, so it must come between drawing into the texture
 * and sampling from it.
 */
#include "engine/render/assets/render_texture.hpp"

#include <epoxy/gl.h>

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "engine/render/gl/device.hpp"
#include "engine/render/record/render_jobs.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

/// Few, since a window whose edge is dragged wants other sizes in every frame.
constexpr int kFramesKeptInPool = 3;
/// Of a texture that software still multisamples: clearing and resolving a larger one would take
/// several times as long as drawing in it.
constexpr int kMostSoftwarePixels = 2048 * 2048;

struct Pooled {
    Ref<RenderTexture> texture;
    int lastBorrowed = 0;

    // The pool itself holds one reference, so a count of 1 means that nobody has borrowed the
    // texture.
    bool IsFree() const { return texture.use_count() == 1; }
};

std::vector<Pooled>& Pool() {
    static std::vector<Pooled> pool;
    return pool;
}

/// What a render texture shows before anything is drawn into it.
Texture& ClearTexture() {
    static Texture clear(1, 1);
    return clear;
}

}  // namespace

Ref<RenderTexture> RenderTexture::Temporary(int width, int height,
                                            const RenderTextureOptions& options) {
    // A size of 0, as from a minimised window, still gives a usable texture.
    width = std::max(width, 1);
    height = std::max(height, 1);
    for (Pooled& pooled : Pool()) {
        RenderTexture& texture = *pooled.texture;
        if (pooled.IsFree() && texture.Width() == width && texture.Height() == height &&
            texture.options_ == options) {
            pooled.lastBorrowed = Time::FrameCount();
            // The last borrower may have changed the sampling, which is not among the options
            // compared above.
            texture.sampling = {};
            return pooled.texture;
        }
    }
    Pool().push_back({std::make_shared<RenderTexture>(width, height, options), Time::FrameCount()});
    return Pool().back().texture;
}

void RenderTexture::TrimPool() {
    std::erase_if(Pool(), [](const Pooled& pooled) {
        // Counts from the frame of borrowing, not of return: one borrowed in frame 10 can go from
        // frame 14 on, if it is free by then.
        return pooled.IsFree() && Time::FrameCount() - pooled.lastBorrowed > kFramesKeptInPool;
    });
}

RenderTexture::RenderTexture(int width, int height, const RenderTextureOptions& options)
    : Texture(WithoutPixels{}, Clamp(width, 1, Bitmap::kMaxSide),
              Clamp(height, 1, Bitmap::kMaxSide)),
      options_(options) {
    // Counted from construction, though the device memory comes later. The destructor takes the
    // same sum off again.
    GetRenderCounters().textureBytes += ExtraBytes();
}

RenderTexture::~RenderTexture() {
    GetRenderCounters().textureBytes -= ExtraBytes();
}

std::int64_t RenderTexture::ExtraBytes() const {
    const int color = options_.halfFloat ? 8 : 4;
    const int depth = options_.depth ? 4 : 0;
    const int samples = std::max(options_.samples, 1);
    const int resolved = samples > 1 ? color : 0;
    const int counted = sizeof(Color32);
    // With depth and 4 samples of 8-bit colour, a pixel takes (4 + 4) * 4 + 4 - 4 = 32 extra
    // bytes. Starting from a 64-bit width keeps the product from overflowing an int.
    return std::int64_t{Width()} * Height() * ((color + depth) * samples + resolved - counted);
}

// Without float targets on the device, a half-float texture falls back to 8 bits a channel.
bool RenderTexture::HoldsFloats() const {
    return options_.halfFloat && Gl::DeviceFacts().floatTargets;
}

Bitmap RenderTexture::ReadBack() {
    // Must come before the check below, since these jobs may be the first to draw into the texture
    // and so allocate it.
    TextureJobs().Run();
    Bitmap bitmap(Width(), Height());
    if (!framebuffer_) {
        return bitmap;
    }
    BindForReading();
    if (HoldsFloats()) {
        std::vector<Color> floats(bitmap.Pixels().size());
        // The pixels are written straight into the array, so `Color` must stay four packed floats
        // in the order r, g, b, a.
        glReadPixels(0, 0, Width(), Height(), GL_RGBA, GL_FLOAT, floats.data());
        std::ranges::transform(floats, bitmap.Pixels().begin(), Color32::From);
    } else {
        glReadPixels(0, 0, Width(), Height(), GL_RGBA, GL_UNSIGNED_BYTE, bitmap.Pixels().data());
    }
    return bitmap;
}

void RenderTexture::Bind() {
    // Nothing has been drawn yet, so there is no device texture to bind.
    if (!texture_) {
        ClearTexture().Bind();
        return;
    }
    glBindTexture(GL_TEXTURE_2D, texture_.Name());
    ApplySampling();
}

void RenderTexture::BindAsTarget() {
    if (!framebuffer_) {
        Allocate();
    }
    // Set at each bind, since any drawing that follows makes the resolved pixels out of date.
    unresolved_ = static_cast<bool>(multisampleFramebuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER,
                      (unresolved_ ? multisampleFramebuffer_ : framebuffer_).Name());
}

void RenderTexture::Resolve() {
    // Clearing the flag makes further calls do nothing until the next `BindAsTarget`.
    if (std::exchange(unresolved_, false)) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, multisampleFramebuffer_.Name());
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer_.Name());
        // OpenGL wants equal rectangles when it resolves samples. Only colour is copied; depth
        // stays behind in its own buffer.
        glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
        Gl::EndPass();
    }
}

void RenderTexture::BindForReading() {
    Resolve();
    // Needed even after `Resolve`, which binds nothing when there was nothing to resolve.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer_.Name());
}

void RenderTexture::Allocate() {
    const GLenum format = HoldsFloats() ? GL_RGBA16F : GL_RGBA8;
    // On a software device 2560x1440, with 3686400 pixels, keeps its samples, while 3840x2160,
    // with 8294400, loses them.
    const bool tooDear = Gl::DeviceFacts().software && Width() * Height() > kMostSoftwarePixels;
    const int allowed = tooDear ? 1 : std::min(options_.samples, Gl::DeviceFacts().maxSamples);
    // A count of 0 asks OpenGL for plain storage, so 0 and 1 mean the same here. Wanting 8 where
    // the device allows 4 gives 4.
    const int samples = allowed > 1 ? allowed : 0;
    // Attaches to whichever framebuffer is bound at the time, so the order of the steps below
    // matters.
    const auto attach = [&](Gl::Object& buffer, GLenum bufferFormat, GLenum attachment) {
        glBindRenderbuffer(GL_RENDERBUFFER, buffer.Create(Gl::Kind::Renderbuffer));
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, bufferFormat, Width(), Height());
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer.Name());
    };

    glBindTexture(GL_TEXTURE_2D, texture_.Create(Gl::Kind::Texture));
    glTexStorage2D(GL_TEXTURE_2D, 1, format, Width(), Height());
    // A new texture object has OpenGL's own sampling parameters, so whatever was applied before no
    // longer counts.
    appliedSampling_.reset();
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Create(Gl::Kind::Framebuffer));
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_.Name(), 0);
    if (samples > 0) {
        glBindFramebuffer(GL_FRAMEBUFFER, multisampleFramebuffer_.Create(Gl::Kind::Framebuffer));
        attach(multisampleColor_, format, GL_COLOR_ATTACHMENT0);
    }
    // The depth buffer joins the multisampled framebuffer if there is one, because all attachments
    // of a framebuffer must have the same number of samples.
    if (options_.depth) {
        attach(depthBuffer_, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
    }
    // Checks the framebuffer that was bound last. A failure is logged and the objects are kept, so
    // the message does not repeat at each bind.
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        Log::Error("The device cannot draw into \"{}\" of {}x{}", Name(), Width(), Height());
    }
    // New storage has undefined contents. With samples, this clears the multisampled framebuffer,
    // and the texture itself follows at `Resolve`.
    Gl::Clear(Color{0, 0, 0, 0}, true);
}

}  // namespace Orvessa
