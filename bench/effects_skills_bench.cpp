/*
 * Times frames that carry a constant load of skill effects and floating numbers. Before each frame
 * the load is topped up to the two benchmark arguments, with casts and hits passed round a fixed
 * set of figures. Long warm-up frames go through the same path untimed, so the timed ones start
 * from a running mix.
 */
#include <benchmark/benchmark.h>

#include "effects/numbers/damage_feedback.hpp"
#include "effects/vfx.hpp"
#include "engine/frame.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kFigures = 40;
constexpr int kWarmUpFrames = 1200;

std::vector<Handle<ZARN_VfxHost>> AddFigures() {
    std::vector<Handle<ZARN_VfxHost>> figures;
    for (int i = 0; i < kFigures; ++i) {
        const Handle<Node> figure = Node::Create("figure");
        // Eight figures in a row and five rows: figure 10 stands at x 6, y 2.
        figure->SetPosition({i % 8 * 3, i / 8 * 2, 0});
        figure->Add<SpriteRenderer>();
        figures.push_back(ZARN_VfxHost::Of(figure));
    }
    return figures;
}

/// Whole frames without the driver, while every profile in turn keeps that many modules playing,
/// under that many floating numbers.
void LiveEffects(benchmark::State& state) {
    const std::vector<VfxProfile> profiles = ZARN_VfxDB::All();
    // The casts pick a profile by remainder, which an empty list would turn into a division by
    // zero.
    if (profiles.empty()) {
        state.SkipWithError("build the content first");
        return;
    }
    Graphics::Settings().drawMode = DrawMode::OnDemand;
    Time::SetCaptureStep(1.0f / 60);
    const Handle<Camera> camera = Node::Create("camera")->Add<Camera>();
    camera->orthographic = true;
    camera->orthographicSize = 30;
    camera->GetNode()->SetPosition({0, 0, -10});
    const std::vector<Handle<ZARN_VfxHost>> figures = AddFigures();

    std::size_t casts = 0;
    int hits = 0;
    const auto runFrame = [&] {
        // Ends only because playing skills raises the active count. Cast 39 goes from figure 39 to
        // figure 0, so no figure ever targets itself. The count of casts runs on over the frames,
        // which brings every profile its turn.
        for (; ZARN_Vfx::active < state.range(0); ++casts) {
            const Handle<ZARN_VfxHost> target = figures[(casts + 1) % kFigures];
            ZARN_Vfx::PlaySkill(
                profiles[casts % profiles.size()]->id,
                {.caster = figures[casts % kFigures], .target = target, .at = target->Feet()});
        }
        // With a second argument of 0 this adds no numbers at all. The amounts run from 0 to 899
        // and then start again.
        for (; ZARN_FloatText::Live < state.range(1); ++hits) {
            const Handle<Node> struck = figures[hits % kFigures];
            const auto kind = static_cast<ZARN_FloatText::Kind>(hits % ZARN_FloatText::kKindCount);
            ZARN_DamageFeedback::Hit(kind, struck->Position(), hits % 900, "", struck);
        }
        Frame::Run();
    };
    // At a sixtieth of a second each, these frames make twenty seconds of effects.
    for (int i = 0; i < kWarmUpFrames; ++i) {
        runFrame();
    }
    for (auto _ : state) {
        runFrame();
    }
    state.counters["modules"] = ZARN_Vfx::active;
    state.counters["draws"] = GetRenderCounters().lastFrame.draws;
    // The step and the scene are global and the library may call this function several times, so
    // each call must put both back.
    Time::SetCaptureStep(0);
    Scenes::DestroyEverything();
}
BENCHMARK(LiveEffects)
    ->Name("effects/skills")
    ->Args({50, 0})
    ->Args({50, 100})
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
