/*
 * Turns recorded passes into pixels, either for render textures or for the screen. Texture jobs
 * wait in a queue until Run draws them in order, after which their memory is kept for reuse.
 * ScreenJobs chains one frame's jobs, each drawing into the result of the one before, then adds
 * the overlay and keeps the picture until Begin or Invalidate drops it.
 */
#include "engine/render/record/render_jobs.hpp"

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "engine/render/gl/device.hpp"
#include "engine/render/graphics.hpp"

namespace Orvessa {
namespace {

/// With more waiting they are drawn, so that a camera which never clears cannot pile jobs up.
constexpr std::size_t kMaxWaitingJobs = 256;

}  // namespace

void RenderJob::Reset() {
    pass.Reset();
    shadowCasters.Reset();
    effects.clear();
    blits = nullptr;
}

Ref<RenderTexture> RenderJob::Run(Ref<RenderTexture> picture) const {
    // A job with blits ignores its passes and effects.
    if (blits) {
        Guarded([&] { blits(picture); });
        return picture;
    }
    if (!shadowCasters.draws.empty()) {
        Gl::DrawShadowMap(shadowCasters);
    }
    Gl::Draw(pass, *picture);
    for (const Handle<PostEffect>& effect : effects) {
        // With depth, since later cameras go on drawing into the result.
        const Ref<RenderTexture> result = RenderTexture::Temporary(
            picture->Width(), picture->Height(), {.halfFloat = picture->Options().halfFloat});
        picture->Resolve();
        // An effect that is gone or does not succeed is skipped, and the next one starts from the
        // last good picture.
        if (effect && Guarded([&] { effect->Apply(picture, result); })) {
            picture = result;
        }
    }
    return picture;
}

RenderJob& TextureJobQueue::Add(const Ref<RenderTexture>& target, bool coversAll) {
    if (coversAll) {
        DropIf([&](const Entry& entry) { return entry.target == target; });
    }
    // During a run this call returns at once, so the new job joins the list that is being drawn.
    if (waiting_.size() >= kMaxWaitingJobs) {
        Run();
    }
    if (spare_.empty()) {
        spare_.push_back(std::make_unique<RenderJob>());
    }
    waiting_.push_back({target, std::move(spare_.back())});
    spare_.pop_back();
    // The job lives on the heap, so this reference survives growth of the list; once the job is
    // run or dropped, it may be handed out for another target.
    return *waiting_.back().job;
}

void TextureJobQueue::Run() {
    // A post effect's blits come back here.
    if (std::exchange(running_, true)) {
        return;
    }
    // Running a job may add others and move the entries, so the loop goes by index, checks the
    // size each time and copies the target.
    for (std::size_t i = 0; i < waiting_.size() && Gl::IsDeviceOpen(); ++i) {
        const Ref<RenderTexture> target = waiting_[i].target;
        const Ref<RenderTexture> result = waiting_[i].job->Run(target);
        // Effects may leave the result in another texture, which then has to be copied back.
        if (result != target) {
            Graphics::Blit(result, target);
        }
        target->Resolve();
    }
    // Must come before Clear, since DropIf does nothing while this is set.
    running_ = false;
    Clear();
}

void TextureJobQueue::DropUnwanted() {
    DropIf([](const Entry& entry) { return entry.target.use_count() == 1; });
}

void TextureJobQueue::Clear() {
    DropIf([](const Entry&) { return true; });
}

void TextureJobQueue::DropIf(const std::function<bool(const Entry&)>& unwanted) {
    if (running_) {
        return;
    }
    for (Entry& entry : waiting_) {
        if (unwanted(entry)) {
            entry.job->Reset();
            spare_.push_back(std::move(entry.job));
        }
    }
    // An entry whose job was moved to the spares is left with a null pointer, which marks it for
    // removal.
    std::erase_if(waiting_, [](const Entry& entry) { return !entry.job; });
}

TextureJobQueue& TextureJobs() {
    static TextureJobQueue jobs;
    return jobs;
}

void ScreenJobs::Begin(int width, int height, float scale) {
    for (std::size_t i = 0; i < used_; ++i) {
        jobs_[i].Reset();
    }
    used_ = 0;
    scale_ = scale;
    overlay_.ResetFlat(width, height);
    Invalidate();
}

PixelRect ScreenJobs::Scaled(const PixelRect& area) const {
    const auto scaled = [this](int at) {
        return ToInt(std::ceil(static_cast<float>(at) * scale_));
    };
    // The size is the difference of the rounded edges, so that neighbours meet exactly. At scale
    // 0.5, areas from 0 to 3 and from 3 to 6 become 0 to 2 and 2 to 3.
    return {.x = scaled(area.x),
            .y = scaled(area.y),
            .width = scaled(area.x + area.width) - scaled(area.x),
            .height = scaled(area.y + area.height) - scaled(area.y)};
}

RenderJob& ScreenJobs::Add() {
    if (used_ == jobs_.size()) {
        jobs_.emplace_back();
    }
    // A deque that grows at its end leaves earlier references to its jobs valid.
    return jobs_[used_++];
}

bool ScreenJobs::StartsClean() const {
    return used_ > 0 && jobs_[0].pass.clearColor &&
           jobs_[0].pass.viewport == Scaled(overlay_.viewport);
}

const Ref<RenderTexture>& ScreenJobs::Picture(int samples) {
    if (picture_) {
        return picture_;
    }
    // Screen cameras may read render textures, so those need their pixels first.
    TextureJobs().Run();
    const PixelRect& screen = overlay_.viewport;
    const PixelRect area = Scaled(screen);
    if (!target_ || target_->Width() != area.width || target_->Height() != area.height ||
        target_->Options().samples != samples) {
        target_ = std::make_shared<RenderTexture>(area.width, area.height,
                                                  RenderTextureOptions{.samples = samples});
        target_->SetName("Screen");
    }
    // The target is reused between frames and would otherwise show the last one wherever no camera
    // draws.
    if (!StartsClean()) {
        target_->BindAsTarget();
        Gl::Clear(Color{0, 0, 0, 1}, true);
    }

    Ref<RenderTexture> picture = target_;
    for (std::size_t i = 0; i < used_; ++i) {
        picture = jobs_[i].Run(picture);
    }
    // Enlarging comes before the overlay, which is therefore drawn at the screen's full size
    // whatever the scale.
    if (area != screen) {
        const Ref<RenderTexture> enlarged = RenderTexture::Temporary(screen.width, screen.height);
        picture->Resolve();
        Graphics::Blit(picture, enlarged);
        picture = enlarged;
    }
    Gl::Draw(overlay_, *picture);
    picture_ = picture;
    return picture_;
}

}  // namespace Orvessa
