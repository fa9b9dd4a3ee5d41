/*
 * Measures what the frames of a war cost and writes it to the run's log. KvPerf samples every
 * frame for a given time, logs the first spikes as they come, and sums up draws, stages, skinned
 * meshes and frame rate at the end. KvSpikeWatch only looks for slow frames, over minutes.
 * KvVehDump takes a single look at the siege engines and their renderers. Stage times come from
 * StageTimer::LastFrame, so the loops must await a new frame each turn or they would count one
 * twice.
 */
#include "autopilot/scenarios/war/frame_costs.hpp"

#include <map>
#include <ranges>

#include "autopilot/recording/perf_probe.hpp"
#include "core/clock.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/stage_timer.hpp"
#include "figures/troops/npc_3d.hpp"
#include "realtime/war/fights/fight_probes.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;

#ifdef NDEBUG
// NDEBUG, the macro that turns assert off, decides this; with it set, KvSpikeWatch leaves out the
// list of stage names.
constexpr bool kIsDevelopment = false;
#else
constexpr bool kIsDevelopment = true;
#endif

/// " Update=12 Camera.Render=9": the dearest stages of the last frame.
std::string Dearest(std::size_t count, std::string_view pattern) {
    const std::span<const FrameStage> last = StageTimer::LastFrame();
    // Sorted in a copy, as the span is a read-only view of the timer's own stages. Equal costs
    // keep the order of the frame, and fewer stages than count are simply all listed.
    std::vector<FrameStage> stages(last.begin(), last.end());
    std::ranges::stable_sort(stages, std::greater(), &FrameStage::milliseconds);
    std::string text;
    for (const FrameStage& stage : stages | std::views::take(count)) {
        text += fmt::format(" {}={}", stage.name, Number(stage.milliseconds, pattern));
    }
    return text;
}

void LogDraws(Autopilot& run, std::string_view tag) {
    const FrameCounters& drawn = GetRenderCounters().lastFrame;
    run.L("KVDRAW {} Batches={} SetPass={} Draw={} Triangles={} Vertices={} Shadow={} Visible={}",
          tag, drawn.draws, drawn.materialChanges, drawn.draws, drawn.triangles, drawn.vertices,
          drawn.shadowCasters, drawn.visibleSkinnedMeshes);
}

/// All renderers of one skinned mesh.
struct SkinGroup {
    std::string mesh;
    int renderers = 0;
    int vertices = 0;  ///< of the mesh
    int visible = 0;
    // Widened before the product, which could overflow an int with many large meshes. Of 5
    // renderers with 2000 vertices each, 3 visible ones give 6000.
    std::int64_t Posed() const { return std::int64_t{visible} * vertices; }
};

// Groups by mesh name, so different meshes of one name are counted together, with the vertex count
// of the last one seen. Inactive renderers and those without a mesh are left out. The map yields
// names in order and the sort is stable, so groups of equal cost stay alphabetical.
std::vector<SkinGroup> CountSkins() {
    std::map<std::string, SkinGroup> groups;
    for (const Handle<SkinnedMeshRenderer>& renderer : FindAll<SkinnedMeshRenderer>()) {
        if (renderer->IsActive() && renderer->mesh) {
            SkinGroup& group = groups[renderer->mesh->Name()];
            group.mesh = renderer->mesh->Name();
            group.vertices = renderer->mesh->VertexCount();
            ++group.renderers;
            group.visible += renderer->IsVisible() ? 1 : 0;
        }
    }
    std::vector<SkinGroup> sorted;
    for (const auto& [name, group] : groups) {
        sorted.push_back(group);
    }
    std::ranges::stable_sort(sorted, std::greater(), &SkinGroup::Posed);
    return sorted;
}

/// Nothing is posed off screen, which "off0" says.
void LogSkins(Autopilot& run, std::string_view tag) {
    constexpr int kListed = 14;
    const std::vector<SkinGroup> groups = CountSkins();
    std::int64_t posed = 0;
    std::string text;
    // The total covers every group, while the text below lists just the 14 dearest.
    for (const SkinGroup& group : groups) {
        posed += group.Posed();
    }
    for (const SkinGroup& group : groups | std::views::take(kListed)) {
        text += fmt::format(" {}|off0 n={} dinh={} hien={} tong={}", group.mesh, group.renderers,
                            group.vertices, group.visible, group.Posed());
    }
    run.L("KVSKIN {} tong_dinh_tinh_da={}{}", tag, posed, text);
}

/// The milliseconds of each stage, summed over frames.
class StageSums {
public:
    void Add() {
        ++frames_;
        for (const FrameStage& stage : StageTimer::LastFrame()) {
            // Stages are matched by name, not by position, so a frame may have other stages than
            // the one before.
            const auto known = std::ranges::find(sums_, stage.name, &FrameStage::name);
            if (known == sums_.end()) {
                sums_.push_back(stage);
            } else {
                known->milliseconds += stage.milliseconds;
            }
        }
    }

    void LogMeans(Autopilot& run, std::string_view tag) const {
        std::string text;
        for (const FrameStage& stage : sums_) {
            // Divides by all frames, not by those in which the stage ran: 30 ms in one of 10
            // frames shows as 3.0. The max guards against a division by zero before the first Add.
            text += fmt::format(" {}={}", stage.name,
                                Number(stage.milliseconds / std::max(frames_, 1), "0.0"));
        }
        run.L("KVMARK {} hs={}{}", tag, sums_.size(), text);
    }

private:
    std::vector<FrameStage> sums_;
    int frames_ = 0;
};

/// One mesh of a siege engine, and whether it is drawn.
std::string Describe(Renderer& renderer) {
    // The cast gives null for another kind of renderer. That, or a missing mesh, is logged as -1
    // vertices, so that it differs from a mesh that is empty.
    const auto* shown = dynamic_cast<const MeshRenderer*>(&renderer);
    const Ref<Material> material = renderer.GetMaterial();
    return fmt::format(" [{} on={} act={} vis={} lop={} b={} dinh={} sh={}]",
                       renderer.GetNode()->Name(), Format::Bool(renderer.Enabled()),
                       Format::Bool(renderer.GetNode()->ActiveInHierarchy()),
                       Format::Bool(renderer.IsVisible()), renderer.GetNode()->Layer(),
                       Format::Vector(renderer.WorldBounds().Size(), "0.0"),
                       shown != nullptr && shown->mesh ? shown->mesh->VertexCount() : -1,
                       material && material->GetShader() ? material->GetShader()->Name() : "null");
}

}  // namespace

Steps KvPerf(Autopilot& run, std::string tag, float seconds) {
    constexpr float kSpike = 0.07f;
    constexpr int kSpikesLogged = 14;
    constexpr std::size_t kStagesLogged = 6;
    std::vector<float> frames;  // milliseconds
    StageSums stages;
    int spikes = 0;
    float total = 0;
    co_await NextFrame();
    // Time is the sum of the frame lengths, so the last frame may run past the limit. With zero
    // seconds no frame is sampled.
    while (total < seconds) {
        const float duration = Time::UnscaledDelta();
        total += duration;
        frames.push_back(duration * 1000);
        stages.Add();
        // Caps only the log lines; later spikes still count in the means and in the frame rate.
        if (duration > kSpike && spikes < kSpikesLogged) {
            ++spikes;
            run.L("KVSPIKE {} {} ms |{}", tag, Number(duration * 1000, "0"),
                  Dearest(kStagesLogged, "0.0"));
        }
        co_await NextFrame();
    }
    // Logged after the loop, so that the search through all renderers does not burden the frames
    // being measured.
    LogDraws(run, tag);
    stages.LogMeans(run, tag);
    LogSkins(run, tag);
    // Frames over time, not a mean of single rates: 300 frames in 5 seconds give 60. The floor
    // keeps an empty run from dividing by zero, and the rate is then 0.
    const float rate = static_cast<float>(frames.size()) / std::max(total, 0.0001f);
    run.L("KVPERF {} avg={} low1={} frames={} npc={}", tag, Number(rate, "0.0"),
          Number(LowFps(frames), "0.0"), frames.size(), KvProbes::KvStats());
}

Steps KvSpikeWatch(Autopilot& run) {
    constexpr double kWatched = 240;  // seconds
    constexpr float kSpike = 0.1f;
    constexpr int kSpikesLogged = 70;
    constexpr std::size_t kStagesLogged = 7;
    const std::size_t stages = StageTimer::LastFrame().size();
    run.L("KVWATCH moc {}/{} | Development={}", stages, stages, Format::Bool(kIsDevelopment));
    if (kIsDevelopment) {
        std::string names;
        for (const FrameStage& stage : StageTimer::LastFrame()) {
            names += fmt::format("{};", stage.name);
        }
        run.L("KVNAMES {}", names);
    }
    const double began = Clock::MachineSeconds();
    int spikes = 0;
    // Ends after 70 spikes or 240 seconds, whichever comes first. The time is checked before the
    // spike, so a slow frame that crosses the limit is not logged.
    while (spikes < kSpikesLogged) {
        co_await NextFrame();
        const double since = Clock::MachineSeconds() - began;
        if (since >= kWatched) {
            break;
        }
        if (Time::UnscaledDelta() >= kSpike) {
            ++spikes;
            run.L("KVFRAME t={} {} ms |{}", Number(since, "0.0"),
                  Number(Time::UnscaledDelta() * 1000, "0"), Dearest(kStagesLogged, "0"));
        }
    }
}

void KvVehDump(Autopilot& run, std::string_view tag) {
    constexpr int kListed = 8;
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    int vehicles = 0;
    int drawn = 0;
    for (const Handle<ZARN_Npc3D>& figure : ZARN_Npc3D::All()) {
        // The order of the tests matters: empty handles and other figures are skipped before the
        // count goes up, and vehicles past the eighth are counted but not described. With 12
        // vehicles there are 8 lines and a total of 12.
        if (!figure || !figure->IsVehicle() || ++vehicles > kListed) {
            continue;
        }
        std::string meshes;
        for (const Handle<Renderer>& renderer : figure->BodyRenderers()) {
            meshes += Describe(*renderer);
            // Adds up visible renderers, not vehicles, and only those of the vehicles listed.
            drawn += renderer->IsVisible() ? 1 : 0;
        }
        const Vec3 place = figure->WorldPos();
        // Without a camera the viewport place is logged as zeros, and the last line says whether
        // there was one.
        run.L("KVVEH {} #{} side={} inWorld={} khung={} pos={}{}", tag, vehicles, figure->side,
              Format::Bool(figure->InWorld()),
              Format::Vector(camera ? camera->WorldToViewport(place) : Vec3(0.0f)),
              Format::Vector(place, "0.0"), meshes);
    }
    run.L("KVVEH {} tong xe {} | dang ve {} | cam3 {} mask {}", tag, vehicles, drawn,
          Format::Bool(bool(camera)), camera ? camera->layers : 0);
}

}  // namespace Orvessa::Keepwright
