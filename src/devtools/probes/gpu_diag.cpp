/*
 * Measures what a frame costs and, on request, switches parts of the scene off to show what each
 * of them costs. Frame timings are added to running sums, and about every ten seconds Report
 * averages them, logs them with the current label and starts anew. A second timer runs the
 * experiment: CameraProbe or GroupProbe takes one step and returns the label that the next reports
 * carry. Both probes remember what they changed so that they can put it back, and a label that
 * begins with "DONE" stops the experiment.
 */
#include "devtools/probes/gpu_diag.hpp"

#include <algorithm>
#include <limits>

#include "core/clock.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "devtools/probes/scene_census.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

// A group matches by its full name, and the "veg_" groups match by kind within the vegetation. A
// tree is thus hidden in two steps of a run, "veg_tree" and "vegetation". "ALL_ON" and
// "ALL_ON_END" match no renderer, so these steps hide nothing.
bool IsIn(std::string_view group, const Renderer& renderer) {
    const std::string_view own = RendererGroups::GroupOfFull(renderer);
    return own == group || (group.starts_with("veg_") && own == "vegetation" &&
                            RendererGroups::VegKind(renderer) == group);
}

/// So that a developer sees what the vaguer kinds of vegetation are.
void LogSamples(std::string_view group, const std::vector<Handle<Renderer>>& hidden) {
    constexpr std::size_t kMostSamples = 12;
    std::vector<std::string> samples;
    for (const Handle<Renderer>& renderer : hidden) {
        const std::string shader = RendererGroups::ShaderName(*renderer);
        const std::string sample =
            renderer->GetNode()->Name() + "/" + (shader.empty() ? "-" : shader);
        if (samples.size() < kMostSamples && std::ranges::count(samples, sample) == 0) {
            samples.push_back(sample);
        }
    }
    Log::Info("[GPUDIAG] {} mau: {}", group, Strings::Join(samples, " ; "));
}

/// Where the frame time goes is logged.
constexpr OnWhenOne LogsFrameCosts{"-zarngpudiag"};
/// What is switched off in turn: "cams" or "groups".
constexpr TextOption Probed{"-zarngpuprobe"};

constexpr float kPause = 10;  ///< between reports, and between steps
constexpr float kNever = std::numeric_limits<float>::max();

}  // namespace

std::string GroupProbe::GroupStep() {
    ++gStep;
    // Restore must come before Hide, which passes over disabled renderers: parts still hidden from
    // the last step would be missing from the new count, as with "vegetation" after the single
    // kinds.
    Restore();
    // The 16 groups take steps 0 to 15; the 17th call only restores and ends.
    if (gStep >= static_cast<int>(std::size(GROUPS))) {
        return "DONE";
    }
    const std::string_view group = GROUPS[gStep];
    const std::string label = fmt::format("GROUP_OFF:{} ({})", group, Hide(group));
    if (group == "veg_other" || group == "veg_hs") {
        LogSamples(group, gOff);
    }
    Log::Info("[GPUDIAG] GROUP buoc {} -> {}", gStep, label);
    return label;
}

void GroupProbe::Restore() {
    for (const Handle<Renderer>& renderer : gOff) {
        if (renderer) {
            renderer->SetEnabled(true);
        }
    }
    for (auto& [renderer, materials] : gMats) {
        if (renderer) {
            renderer->materials = std::move(materials);
        }
    }
    gOff.clear();
    gMats.clear();
}

int GroupProbe::Hide(std::string_view group) {
    constexpr int kInterfaceLayer = 5;
    int hidden = 0;
    for (const Handle<Renderer>& renderer : FindAll<Renderer>()) {
        // What was off before the step is left out of gOff, or Restore would switch it on.
        if (!renderer->Enabled() || renderer->GetNode()->Layer() == kInterfaceLayer) {
            continue;
        }
        if (group == "planar_shadow") {
            hidden += TakePlanarShadows(renderer) ? 1 : 0;
        } else if (IsIn(group, *renderer)) {
            renderer->SetEnabled(false);
            gOff.push_back(renderer);
            ++hidden;
        }
    }
    return hidden;
}

bool GroupProbe::TakePlanarShadows(Handle<Renderer> renderer) {
    std::vector<Ref<Material>> others = renderer->materials;
    std::erase_if(others, [](const Ref<Material>& material) {
        return material && Strings::Contains(material->GetShader()->Name(), "PlanarShadow");
    });
    // Left alone are renderers without such a material and those with nothing else, which would be
    // left with no material at all. From {body, shadow} the renderer keeps {body}, and gMats
    // stores the full pair.
    if (others.empty() || others.size() == renderer->materials.size()) {
        return false;
    }
    gMats.emplace_back(renderer, std::exchange(renderer->materials, std::move(others)));
    return true;
}

// Takes one step per call. With three cameras, step 0 has all on, 1 to 3 each switch one off, 4
// blanks the screen, 5 hides the interface as well, 6 also drops the anti-aliasing, and 7 gives
// everything back.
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
        // Only cameras active at this moment are taken, so the later steps do not enable one that
        // was off at the start.
        if (camera->IsActive()) {
            probeCams.push_back(camera);
        }
    }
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
    Blank();
    if (step == cameras + 1) {
        return "BLANK_CLEAR_ONLY";
    }
    // From here on the steps add up: the canvases hidden now stay hidden in the next step, and
    // only Restore brings them back.
    if (step == cameras + 2) {
        HideInterface();
        return fmt::format("BLANK_NO_UI ({} canvas)", offCanvas.size());
    }
    // One sample per pixel means no multisampling. The old count goes to aa0, which also tells
    // Restore that there is something to undo.
    aa0 = std::exchange(Graphics::Settings().screenSamples, 1);
    return "BLANK_NO_UI_NO_AA";
}

void CameraProbe::Blank() {
    for (const Handle<Camera>& camera : probeCams) {
        if (camera) {
            camera->SetEnabled(false);
        }
    }
    // Made once and used again by the later blank steps. With an empty layer mask it has no
    // objects to draw.
    if (!blankCam) {
        blankCam = CreatePersistent<Camera>("~GPUDIAG_blank");
        blankCam->layers = 0;
    }
    blankCam->SetEnabled(true);
}

void CameraProbe::HideInterface() {
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
        if (canvas->IsActive() && canvas->IsRoot()) {
            canvas->SetEnabled(false);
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
        Graphics::Settings().screenSamples = *std::exchange(aa0, std::nullopt);
    }
}

void ZARN_GpuDiag::Boot() {
    if (LogsFrameCosts()) {
        Graphics::Settings().timeDevice = true;
        CreatePersistent<ZARN_GpuDiag>("~ZARN_GpuDiag");
    }
}

void ZARN_GpuDiag::Start() {
    constexpr float kSettling = 25;
    t0 = Time::Unscaled();
    // The first step waits 25 s, so about two reports come before it and serve as a base to
    // compare with.
    probeT = t0 + kSettling;
    Log::Info("[GPUDIAG] bat | probe {}", Probed.Or("-"));
}

void ZARN_GpuDiag::Update() {
    AddFrame();
    if (Time::Unscaled() >= probeT) {
        probeT = Time::Unscaled() + kPause;
        Experiment();
    }
    if (Time::Unscaled() - t0 >= kPause) {
        Report();
        t0 = Time::Unscaled();
    }
}

void ZARN_GpuDiag::AddFrame() {
    const double now = Clock::MachineSeconds();
    if (const double before = std::exchange(lastFrame_, now); before > 0) {
        const FrameCounters& last = GetRenderCounters().lastFrame;
        const double frame = (now - before) * 1000;
        timings_.sMain += last.workMilliseconds;
        timings_.sRender += last.deviceMilliseconds;
        // A frame of 16 ms with 6 ms of work adds 10 ms of waiting. The two come from separate
        // measurements, so the difference is kept from falling below 0.
        timings_.sPresent += std::max(0.0, frame - last.workMilliseconds);
        timings_.sGpu += GetRenderCounters().gpuMilliseconds.value_or(0);
        timings_.sCpu += frame;
        ++timings_.n;
    }
}

void ZARN_GpuDiag::Experiment() {
    const std::string probed = Probed();
    if (probed == "cams") {
        probeLabel = cameras_.ProbeStep();
    } else if (probed == "groups") {
        probeLabel = groups_.GroupStep();
    }
    // Both "DONE" and "DONE_ALL_ON" match. With probeT out of reach no further step comes, while
    // the reports go on under this label.
    if (probeLabel.starts_with("DONE")) {
        probeT = kNever;
    }
}

void ZARN_GpuDiag::Report() {
    const Timings sums = std::exchange(timings_, {});
    const auto average = [&](double sum) {
        return Format::Number(sums.n > 0 ? sum / sums.n : 0, "0.0");
    };
    const GraphicsSettings& settings = Graphics::Settings();
    const auto side = [&](int pixels) {
        // Cut to whole pixels: 1080 at a scale of 0.75 gives 810.
        return static_cast<int>(static_cast<float>(pixels) * settings.renderScale);
    };
    const int vsync = Application::verticalSync ? 1 : 0;
    Log::Info(
        "[GPUDIAG] {} | ms main {} render {} PRESENT_WAIT {} gpu {} frame {} sync {} | screen "
        "{}x{} render {}x{} dynres {} | fps cap {} vsync {} hz {} | AA {} pxl {}",
        probeLabel.empty() ? "-" : probeLabel, average(sums.sMain), average(sums.sRender),
        average(sums.sPresent), average(sums.sGpu), average(sums.sCpu), vsync, Screen::Width(),
        Screen::Height(), side(Screen::Width()), side(Screen::Height()),
        Format::Number(settings.renderScale, "0.00"), Application::targetFrameRate, vsync,
        Platform().displayRate, settings.screenSamples, settings.pointLights);
    Log::Info("[GPUDIAG] {}", SceneCensus::DescribeCameras());
    Log::Info("[GPUDIAG] {}", SceneCensus::DescribeRenderTextures());
    Log::Info("[GPUDIAG] {}", SceneCensus::DescribeVisible());
}

}  // namespace Orvessa::Keepwright
