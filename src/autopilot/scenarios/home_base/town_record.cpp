// What the town looks like, what it costs to draw, and that a restart keeps it.
#include <algorithm>
#include <numeric>

#include "autopilot/scenarios/home_base/build_mode.hpp"
#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/scenarios/home_base/town_steps.hpp"
#include "autopilot/steps/camera.hpp"
#include "base/home/ui_main.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/ground/home_slice.hpp"
#include "launch/option.hpp"
#include "services/quality/frame_window.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr TextOption PictureTag{"-zarntag", "before"};

std::string CameraText() {
    const Handle<Camera> camera = Camera::Main();
    return fmt::format("ortho {} | {}x{}", Format::Number(camera->orthographicSize),
                       Screen::Width(), Screen::Height());
}

std::string SpritesOf(const Building& building) {
    std::vector<std::string> sprites;
    for (const Handle<SpriteRenderer>& part : building.GetNode()->GetAllInTree<SpriteRenderer>()) {
        if (part->Enabled() && part->sprite) {
            sprites.push_back(part->GetNode()->Name() + ":" + part->sprite->Name());
        }
    }
    return Strings::Join(sprites, ", ");
}

/// The real seconds of each frame, over ten seconds of the game.
StepsOf<std::vector<float>> TimeFrames() {
    constexpr float kWindow = 10;
    const float end = Time::Now() + kWindow;
    std::vector<float> frames;
    do {
        frames.push_back(Time::UnscaledDelta());
        co_await NextFrame();
    } while (Time::Now() < end);
    co_return frames;
}

std::string FramesText(std::vector<float> frames) {
    constexpr float kMs = 1000;
    constexpr std::size_t kPercentile = 95;
    std::ranges::sort(frames);
    const float average = std::accumulate(frames.begin(), frames.end(), 0.0f) / Count(frames);
    return fmt::format("khung {} | trung binh {} ms ({} fps) | p95 {} ms | te nhat {} ms",
                       frames.size(), Format::Number(average * kMs, "0.0"),
                       Format::Number(1 / std::max(average, 0.0001f), "0"),
                       Format::Number(frames[frames.size() * kPercentile / 100] * kMs, "0.0"),
                       Format::Number(frames.back() * kMs, "0.0"));
}

Steps MeasureTown(Autopilot& run, std::string tag) {
    const std::vector<float> frames = co_await TimeFrames();
    const MemoryUse memory = MemoryUse::Now();
    run.L("PERF {} | {} | bo nho cap {} MB | du tru {} MB | SpriteRenderer {} | MeshRenderer {}",
          tag, FramesText(frames), ToInt(memory.allocated), ToInt(memory.reserved),
          FindAll<SpriteRenderer>().size(), FindAll<MeshRenderer>().size());
    const HomeProps* props = ZARN_HomeSlice::Props();
    run.L(
        "HOME SLICE: tat={} | cay/bui/da {} | co/hoa vanh ngoai {} | trong vung xay {} | "
        "dung mat na {} lan, lan cuoi {} ms",
        Format::Bool(ZARN_HomeSlice::Off()), props != nullptr ? props->tallProps : 0,
        props != nullptr ? props->flatRing : 0, props != nullptr ? props->flatInner : 0,
        ZARN_HomeSlice::maskBuilds, Format::Number(ZARN_HomeSlice::lastMaskMs, "0.0"));
}

Steps RecordLayout(Autopilot& run, std::string shot) {
    co_await ArriveHome(run);
    co_await Cam(run, HomeCam(), HOME_ZOOM, /*settle=*/2.5f);
    run.L("BO CUC: {}", Layout());
    run.L("camera {} {} | {} cong trinh", Format::Vector(Camera::Main()->GetNode()->Position()),
          CameraText(), UI_Main::instanse->_grid->buildings.size());
    co_await run.Shot(shot);
}

}  // namespace

Steps ProbeTown(Autopilot& run) {
    co_await ArriveHome(run);
    for (const Handle<Building>& house : Houses()) {
        run.L("CT {} cap {} {} | {}", Data::ToString(house->id), house->data().level,
              PlaceOf(*house), SpritesOf(*house));
    }
    run.L("camera {}", CameraText());
}

Steps RecordTown(Autopilot& run) {
    const std::string tag = Unicode::ToUpper(PictureTag());
    co_await RecordLayout(run, fmt::format("HOME_{}_FULL", tag));
    co_await MeasureTown(run, tag);
    co_await BuildModeTests(run, tag);
}

Steps VerifyTown(Autopilot& run) {
    co_await RecordLayout(run, fmt::format("HOME_{}_RESTART", Unicode::ToUpper(PictureTag())));
}

}  // namespace Orvessa::Keepwright
