/*
 * Turns the camera's view into numbered PNG pictures, counting frames instead of watching a clock.
 * Rec opens a recording and waits until Capture has counted enough frames, so Capture has to run
 * in each frame meanwhile or Rec never ends.
 */
#include "devtools/effect_lab/lab_recorder.hpp"

#include "engine/render/graphics.hpp"

namespace Orvessa::Keepwright {

LabRecorder::LabRecorder(Handle<Camera> cam, std::filesystem::path folder, LabLog& log)
    : cam_(cam), folder_(std::move(folder)), log_(log) {}

void LabRecorder::BeginRec(const std::string& tag, Int2 size) {
    recName = tag;
    recFrame = 0;
    if (!rt || Int2(rt->Width(), rt->Height()) != size) {
        rt = std::make_shared<RenderTexture>(size.x, size.y);
    }
    recording = true;
}

void LabRecorder::EndRec() {
    recording = false;
    log_.L("rec {} frames={}", recName, recFrame);
}

Steps LabRecorder::Rec(std::string tag, float seconds) {
    // Figures that were placed just now turn in the next frame.
    co_await NextFrame();
    BeginRec(tag, {1440, 720});
    const int frames = RoundToInt(seconds / kFrameSeconds);
    co_await Until([this, frames] { return recFrame >= frames; });
    EndRec();
}

bool LabRecorder::Capture() {
    if (!recording) {
        return true;
    }
    const int number = recFrame++;
    // Skipped frames are counted too, so file numbers have gaps: with seriesEvery at 5 come 0000,
    // 0005 and 0010.
    if (number % Graphics::Settings().seriesEvery != 0) {
        return true;
    }
    return Grab().Save(folder_ / recName / fmt::format("{:04}.png", number));
}

Bitmap LabRecorder::Grab() {
    // The camera's former target goes back after the render, so it draws there again.
    const Ref<RenderTexture> screen = std::exchange(cam_->target, rt);
    cam_->Render();
    cam_->target = screen;
    Bitmap grab = rt->ReadBack();
    for (Color32& pixel : grab.Pixels()) {
        pixel.a = 255;
    }
    return grab;
}

}  // namespace Orvessa::Keepwright
