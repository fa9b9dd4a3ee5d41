/*
 * Goes through a fixed series of steps, one a call, so that timings taken between the calls can be
 * compared. A call first turns the cameras it found at the start back on and then applies its own
 * step. With 3 cameras, step 0 leaves all on, 1 to 3 switch off one each, 4 blanks the screen, 5
 * hides the canvases too, 6 drops the anti-aliasing as well, and 7 restores everything.
 */
#include "devtools/probes/camera_probe.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/registry.hpp"

namespace Orvessa::Keepwright {

std::string CameraProbe::ProbeStep() {
    if (probeStep < 0) {
        Begin();
    }
    ++probeStep;
    for (const Handle<Camera>& camera : probeCams) {
        if (camera) {
            camera->SetEnabled(true);
        }
    }
    if (blankCam) {
        blankCam->SetEnabled(false);
    }
    probeLabel = SwitchOff(probeStep);
    Log::Info("[GPUDIAG] PROBE buoc {} -> {}", probeStep, probeLabel);
    return probeLabel;
}

void CameraProbe::Begin() {
    for (const Handle<Camera>& camera : FindAll<Camera>()) {
        if (camera->IsActive()) {
            probeCams.push_back(camera);
        }
    }
    // A stable sort keeps cameras of equal depth in the order in which they were found.
    std::ranges::stable_sort(probeCams, {}, [](const Handle<Camera>& c) { return c->depth; });
    Log::Info("[GPUDIAG] PROBE bat dau: {} camera, moi buoc 10 s (buoc 0 = tat ca bat)",
              probeCams.size());
}

std::string CameraProbe::SwitchOff(int step) {
    const int cameras = Count(probeCams);
    if (step == 0) {
        return "ALL_ON";
    }
    if (step <= cameras) {
        const Handle<Camera> camera = probeCams[step - 1];
        if (!camera) {
            return probeLabel;
        }
        camera->SetEnabled(false);
        return "OFF:" + camera->GetNode()->Name();
    }
    if (step > cameras + 3) {
        Restore();
        return "DONE_ALL_ON";
    }
    // Needed at each of these steps, since ProbeStep has just switched the cameras back on.
    Blank();
    if (step == cameras + 1) {
        return "BLANK_CLEAR_ONLY";
    }
    if (step == cameras + 2) {
        HideInterface();
        return fmt::format("BLANK_NO_UI ({} canvas)", offCanvas.size());
    }
    aa0 = std::exchange(Graphics::Settings().screenSamples, 1);
    return "BLANK_NO_UI_NO_AA";
}

void CameraProbe::Blank() {
    for (const Handle<Camera>& camera : probeCams) {
        if (camera) {
            camera->SetEnabled(false);
        }
    }
    if (!blankCam) {
        blankCam = CreatePersistent<Camera>("~GPUDIAG_blank");
        // With no layers it draws no objects and only clears the screen.
        blankCam->layers = 0;
    }
    blankCam->SetEnabled(true);
}

void CameraProbe::HideInterface() {
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
        if (canvas->IsActive() && canvas->IsRoot()) {
            canvas->SetEnabled(false);
            // Remembered, so that Restore does not switch on canvases that were off before.
            offCanvas.push_back(canvas);
        }
    }
}

void CameraProbe::Restore() {
    for (const Handle<Canvas>& canvas : offCanvas) {
        if (canvas) {
            canvas->SetEnabled(true);
        }
    }
    offCanvas.clear();
    if (aa0) {
        // Empties aa0, so that further calls after the end leave the setting alone.
        Graphics::Settings().screenSamples = *std::exchange(aa0, std::nullopt);
    }
}

}  // namespace Orvessa::Keepwright
