// Recorded passes that wait for their pixels to be wanted.
#pragma once

#include <deque>
#include <functional>

#include "engine/render/camera.hpp"
#include "engine/render/record/render_pass.hpp"

namespace Orvessa {

/// What one camera recorded.
struct RenderJob {
    /// Lets go of what it refers to, and keeps its memory.
    void Reset();
    /// Draws into `picture` and applies the effects. Gives the texture that holds the result.
    Ref<RenderTexture> Run(Ref<RenderTexture> picture) const;

    RenderPass pass;
    RenderPass shadowCasters;  ///< without draws unless a light of the pass casts shadows
    std::vector<Handle<PostEffect>> effects;
    /// Fills the picture in place of a camera.
    std::function<void(const Ref<RenderTexture>&)> blits;
};

/// The jobs that draw into render textures, oldest first.
class TextureJobQueue {
public:
    /// A job to record into. If it `coversAll` of the target, earlier ones for it are dropped.
    RenderJob& Add(const Ref<RenderTexture>& target, bool coversAll);
    /// Makes the pixels of every waiting job.
    void Run();
    /// Drops the jobs whose targets nothing else holds.
    void DropUnwanted();
    void Clear();

private:
    struct Entry {
        Ref<RenderTexture> target;
        std::unique_ptr<RenderJob> job;
    };

    void DropIf(const std::function<bool(const Entry&)>& unwanted);

    std::vector<Entry> waiting_;
    std::vector<std::unique_ptr<RenderJob>> spare_;
    bool running_ = false;
};

TextureJobQueue& TextureJobs();

/// The jobs that make one frame's picture of the screen.
class ScreenJobs {
public:
    /// Forgets the last frame's. The cameras draw at `scale` times that size.
    void Begin(int width, int height, float scale = 1);
    /// Where an area of the screen lies in the cameras' picture.
    PixelRect Scaled(const PixelRect& area) const;
    RenderJob& Add();
    RenderPass& Overlay() { return overlay_; }
    /// Says that more was recorded, so a picture made before is out of date.
    void Invalidate() { picture_.reset(); }

    /// Makes the pixels unless they have been made. It needs a device.
    const Ref<RenderTexture>& Picture(int samples);

private:
    /// Whether the first camera leaves nothing of what the target held.
    bool StartsClean() const;

    std::deque<RenderJob> jobs_;  ///< the first `used_` are this frame's
    std::size_t used_ = 0;
    float scale_ = 1;
    RenderPass overlay_;
    Ref<RenderTexture> target_;
    Ref<RenderTexture> picture_;
};

}  // namespace Orvessa
