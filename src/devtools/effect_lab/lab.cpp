/*
 * Films a camera into numbered pictures. BeginRec opens the series, Capture adds one picture a
 * frame, and EndRec logs the count and closes it. Rec waits for that count, so it ends only if
 * Capture is called meanwhile.
 */
#include "devtools/effect_lab/lab.hpp"

#include "core/clock.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

LabRecorder::LabRecorder(Handle<Camera> cam, std::filesystem::path folder, LabLog& log)
    : cam_(cam), folder_(std::move(folder)), log_(log) {}

void LabRecorder::BeginRec(const std::string& tag, Int2 size) {
    // The texture is kept for the next recording of the same size.
    if (!rt || Int2(rt->Width(), rt->Height()) != size) {
        rt = std::make_shared<RenderTexture>(size.x, size.y);
    }
    recName = tag;
    film_.emplace(folder_ / tag, FrameSeries::Style{.prefix = "", .digits = 4, .ending = ".png"});
}

void LabRecorder::EndRec() {
    log_.L("rec {} frames={}", recName, film_->Count());
    film_.reset();
}

Steps LabRecorder::Rec(std::string tag, float seconds) {
    // Figures that were placed just now turn in the next frame.
    co_await NextFrame();
    BeginRec(tag, {1440, 720});
    // Two seconds make 50 pictures.
    const int frames = RoundToInt(seconds / kFrameSeconds);
    co_await Until([this, frames] { return film_->Count() >= frames; });
    EndRec();
}

bool LabRecorder::Capture() {
    return !film_ || film_->Add([this] { return Grab(); });
}

Bitmap LabRecorder::Grab() {
    // The camera borrows the texture for one extra rendering and then gets its own target back.
    const Ref<RenderTexture> screen = std::exchange(cam_->target, rt);
    cam_->Render();
    cam_->target = screen;
    Bitmap grab = rt->ReadBack();
    // Makes the picture opaque, whatever alpha the effects left behind.
    for (Color32& pixel : grab.Pixels()) {
        pixel.a = 255;
    }
    return grab;
}

}  // namespace Orvessa::Keepwright
