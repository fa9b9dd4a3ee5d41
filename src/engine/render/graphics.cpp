/*
 * Runs a frame's drawing in two stages, recording and making pixels. `DrawCameras` begins the
 * screen's jobs and records the cameras, `Overlay` takes screen geometry, and `FinishFrame` closes
 * the recording. With `DrawMode::Always` and an open device the pixels are made there, and
 * `CopyToWindow` can then show them; otherwise they wait until something such as `CaptureScreen`
 * asks for the picture. Jobs, settings and the overlay batch are statics shared by all these
 * calls.
 */
#include "engine/render/graphics.hpp"

#include <algorithm>

#include "engine/platform/screen.hpp"
#include "engine/render/gl/device.hpp"
#include "engine/render/light.hpp"
#include "engine/render/record/camera_recorder.hpp"
#include "engine/render/render_counters.hpp"

namespace Orvessa::Graphics {
namespace {

ScreenJobs& Jobs() {
    static ScreenJobs jobs;
    return jobs;
}

bool DrawsAlways() {
    return Settings().drawMode == DrawMode::Always && Gl::IsDeviceOpen();
}

RenderTexture& ScreenPicture() {
    const bool affordable = !(Gl::DeviceFacts().software && DrawsAlways());
    return *Jobs().Picture(affordable ? Settings().screenSamples : 1);
}

/// Cameras of equal depth stay in creation order.
const std::vector<Handle<Camera>>& CamerasByDepth() {
    static std::vector<Handle<Camera>> cameras;
    cameras.clear();
    Camera::ForEachActive([](Camera& camera) {
        const auto depthOf = [](const Handle<Camera>& other) { return other->depth; };
        // `upper_bound` inserts behind cameras of the same depth: depths 1, 0, 1 come out as the
        // second, the first, the third.
        cameras.insert(std::ranges::upper_bound(cameras, camera.depth, {}, depthOf), &camera);
    });
    return cameras;
}

void Record(const Camera& camera) {
    if (!camera.target) {
        RenderJob& job = Jobs().Add();
        RecordCamera(camera, job);
        // Scaled only after recording, so `RecordCamera` works with the camera's unscaled
        // viewport.
        job.pass.viewport = Jobs().Scaled(job.pass.viewport);
        return;
    }
    // A camera that does not clear to a colour, or that fills only part of its target, may leave
    // earlier pixels showing and so does not count as covering it.
    const bool coversAll =
        camera.clear == CameraClear::Color && camera.PixelArea() == camera.TargetArea();
    RecordCamera(camera, TextureJobs().Add(camera.target, coversAll));
    if (DrawsAlways()) {
        TextureJobs().Run();
    }
}

void TimeDevice() {
    std::optional<double>& time = GetRenderCounters().gpuMilliseconds;
    if (!Settings().timeDevice) {
        time.reset();
    } else if (const std::optional<double> measured = Gl::TimeFrame()) {
        time = measured;
    }
}

}  // namespace

GraphicsSettings& Settings() {
    static GraphicsSettings settings;
    return settings;
}

void DrawCameras() {
    Jobs().Begin(Screen::Width(), Screen::Height(), Settings().renderScale);
    for (const Handle<Camera>& camera : CamerasByDepth()) {
        // Checked again here because the signals raised for an earlier camera can destroy or
        // disable a later one.
        if (camera && camera->IsActive()) {
            DrawCamera(*camera);
        }
    }
}

void DrawCamera(Camera& camera) {
    Camera::preCull.Raise(camera);
    // A handler of `preCull` may have destroyed the camera.
    if (camera.IsAlive()) {
        Record(camera);
        Camera::postRender.Raise(camera);
    }
}

ScreenBatch& Overlay() {
    // The batch is built once and goes on writing into this same overlay pass, which therefore has
    // to stay in place from frame to frame.
    static ScreenBatch batch(Jobs().Overlay());
    return batch;
}

void FinishFrame() {
    // Taken at the end of the frame, so the whole overlay is drawn with the globals as they were
    // last set.
    Jobs().Overlay().globals = ShaderGlobals();
    Jobs().Overlay().AddToCounters();
    Jobs().Invalidate();
    if (DrawsAlways()) {
        // Called for its effect: it has the picture made now. The flush and the timing belong
        // after that work.
        ScreenPicture();
        Gl::Flush();
        TimeDevice();
    }
    TextureJobs().DropUnwanted();
    RenderTexture::TrimPool();
    Texture::TrimDevice();
    RenderCounters& counters = GetRenderCounters();
    // Comes last, so that what the steps above count still belongs to this frame; the new frame
    // starts from empty counters.
    counters.lastFrame = std::exchange(counters.thisFrame, {});
}

void CopyToWindow() {
    if (DrawsAlways()) {
        Gl::CopyToWindow(ScreenPicture());
    }
}

Bitmap CaptureScreen() {
    if (!Gl::IsDeviceOpen()) {
        return {};
    }
    Bitmap picture = ScreenPicture().ReadBack();
    for (Color32& pixel : picture.Pixels()) {
        pixel.a = 255;
    }
    return picture;
}

void CopyScreen(RenderTexture& copy) {
    if (Gl::IsDeviceOpen()) {
        Gl::CopyPicture(ScreenPicture(), copy);
    }
}

void Blit(const Ref<Texture>& source, const Ref<RenderTexture>& destination,
          const Ref<Material>& material, int shaderPass) {
    if (!destination || !Gl::IsDeviceOpen()) {
        return;
    }
    // Waiting texture jobs go first, since `source` may be a texture that one of them has yet to
    // fill.
    TextureJobs().Run();
    static const auto copy = std::make_shared<Material>(Shader::BuiltIn("Engine/Copy"));
    // Reused from call to call, hence the reset before use and again at the end, which keeps this
    // blit's draw from lingering.
    static RenderPass pass;
    pass.ResetFlat(destination->Width(), destination->Height());
    const Rect whole = Rect::Between({0, 0}, {destination->Width(), destination->Height()});
    ScreenBatch(pass).AddRect({.material = material ? material : copy, .texture = source}, whole,
                              kWhite);
    // `AddRect` has just added this draw. The caller's pass number applies only to the caller's
    // material; the built-in copy uses pass 0.
    pass.draws.back().shaderPass = material ? shaderPass : 0;
    pass.AddToCounters();
    Gl::Draw(pass, *destination);
    destination->Resolve();
    pass.Reset();
}

void BlitWhenWanted(const Ref<RenderTexture>& destination,
                    std::function<void(const Ref<RenderTexture>&)> blits) {
    TextureJobs().Add(destination, /*coversAll=*/true).blits = std::move(blits);
    // With `DrawMode::Always` nothing is left waiting: the blits run before this call returns.
    if (DrawsAlways()) {
        TextureJobs().Run();
    }
}

void Reset() {
    // Assigned in place, so references that `Settings()` gave out earlier remain valid.
    Settings() = {};
    ShaderGlobals().Clear();
    Ambient() = {};
    GetRenderCounters().thisFrame = {};
    TextureJobs().Clear();
    Jobs().Begin(Screen::Width(), Screen::Height());
}

}  // namespace Orvessa::Graphics
