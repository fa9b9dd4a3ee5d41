/*
 * Times whole engine frames over scenes of one kind each: sprites, tinted meshes, skinned figures,
 * particles and trails. Each benchmark first fills the scene and then hands over to RunFrames,
 * which adds the sun and the camera, warms up, measures and reports. RunFrames destroys everything
 * at its end, so it must come last and no node may be used after it.
 */
#include <benchmark/benchmark.h>

#include "bench/allocation_count.hpp"
#include "engine/frame.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/light.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

constexpr int kColumns = 60;
constexpr int kWarmUpFrames = 120;

/// The nodes fill a square that the camera sees whole.
Handle<Node> AddNodeInGrid(int index) {
    const Handle<Node> node = Node::Create("thing");
    // Node 125 goes to column 5, row 2 and depth 6. The depths run from 0 to 6. 2000 nodes fill 34
    // rows, the last only in part, and 3600 fill all 60.
    node->SetPosition({index % kColumns, index / kColumns, index % 7});
    return node;
}

/// Whole frames without the driver: culling, sorting and batching.
void RunFrames(benchmark::State& state) {
    Graphics::Settings().drawMode = DrawMode::OnDemand;
    // Every frame advances time by the same step, however long it really takes, so the 120 warm-up
    // frames make two seconds.
    Time::SetCaptureStep(1.0f / 60);
    Node::Create("sun")->Add<Light>();
    const Handle<Camera> camera = Node::Create("camera")->Add<Camera>();
    camera->orthographic = true;
    camera->orthographicSize = kColumns;
    camera->GetNode()->SetPosition({0, 0, -10});
    for (int i = 0; i < kWarmUpFrames; ++i) {
        Frame::Run();
    }

    std::int64_t allocations = 0;
    for (auto _ : state) {
        // Only what is allocated within the frame enters the sum; the benchmark's own work between
        // iterations stays out.
        allocations -= AllocationCount();
        Frame::Run();
        allocations += AllocationCount();
    }
    state.counters["allocations"] = static_cast<double>(allocations);
    // These two come from the last frame alone, unlike the allocations, which are summed over all
    // timed frames.
    state.counters["draws"] = GetRenderCounters().lastFrame.draws;
    state.counters["visible"] = GetRenderCounters().lastFrame.visibleRenderers;
    Time::SetCaptureStep(0);
    Scenes::DestroyEverything();
}

void SpritesOfOneAtlas(benchmark::State& state) {
    const auto atlas = std::make_shared<Texture>(Bitmap(256, 256, {255, 255, 255, 255}));
    for (int i = 0; i < state.range(0); ++i) {
        // Eight cells side by side in one row of the atlas, so sprite 9 shows the same cell as
        // sprite 1.
        const SpriteOptions cell{.rect = Rect{static_cast<float>(i % 8) * 32, 0, 32, 32}};
        const auto sprite = std::make_shared<Sprite>(atlas, cell);
        // 37 and 1000 have no common factor, so the first thousand sprites get a thousand
        // different orders, and with 2000 each order occurs twice. Neighbours lie far apart in the
        // order: 0, 37, 74. Sorting therefore has real work to do.
        AddNodeInGrid(i)->Add<SpriteRenderer>(sprite)->sortingOrder = i * 37 % 1000;
    }
    RunFrames(state);
}
BENCHMARK(SpritesOfOneAtlas)->Name("render/sprites")->Arg(2000)->Unit(benchmark::kMillisecond);

void TintedPlants(benchmark::State& state) {
    std::vector<std::pair<Ref<Mesh>, Ref<Material>>> kinds(12);
    for (auto& [mesh, material] : kinds) {
        // The twelve meshes hold the same cylinder but are separate objects, each with its own
        // material. 3600 plants make 300 of each kind, in shades that step from 0 to 0.99.
        mesh = std::make_shared<Mesh>(Primitives::Cylinder()->Data());
        material = std::make_shared<Material>(Shader::Lit());
    }
    for (int i = 0; i < state.range(0); ++i) {
        const auto& [mesh, material] = kinds[i % kinds.size()];
        const Color tint = kWhite.Shaded(static_cast<float>(i % 100) / 100);
        AddNodeInGrid(i)->Add<MeshRenderer>(mesh, material)->color = tint;
    }
    RunFrames(state);
}
BENCHMARK(TintedPlants)->Name("render/plants")->Arg(3600)->Unit(benchmark::kMillisecond);

/// The bones' matrices of figures that stand still; posing them is the animation's work.
void SkinnedFigures(benchmark::State& state) {
    constexpr int kBones = 24;
    MeshData body = Primitives::Capsule()->Data();
    // One bind pose for each bone, all the identity. The vertices are dealt out to the bones in
    // turn, so vertex 25 belongs to bone 1.
    body.bindPoses.assign(kBones, Mat4(1));
    for (std::size_t i = 0; i < body.positions.size(); ++i) {
        body.skin.push_back({.bones = {static_cast<std::uint8_t>(i % kBones)}});
    }
    const auto mesh = std::make_shared<Mesh>(body);
    const auto material = std::make_shared<Material>(Shader::Lit());
    for (int i = 0; i < state.range(0); ++i) {
        const Handle<SkinnedMeshRenderer> figure = AddNodeInGrid(i)->Add<SkinnedMeshRenderer>();
        figure->mesh = mesh;
        figure->SetMaterial(material);
        for (int bone = 0; bone < kBones; ++bone) {
            // Bone 0 hangs from the figure's node, bone 1 from bone 0, bones 2 and 3 from bone 1.
            // Half of a bone's number is always smaller than the number itself, so the parent is
            // already in the list.
            const Handle<Node> parent = bone == 0 ? figure->GetNode() : figure->bones[bone / 2];
            figure->bones.push_back(Node::Create("bone", parent));
        }
    }
    RunFrames(state);
}
BENCHMARK(SkinnedFigures)->Name("render/skinned")->Arg(200)->Unit(benchmark::kMillisecond);

/// Fifty fires in a steady state, each particle with everything that one can have.
void SteppedParticles(benchmark::State& state) {
    constexpr int kSystems = 50;
    // The argument is the rate of all systems together: 5000 a second make 100 for each of the
    // fifty.
    const ParticleEffect fire{
        .loops = true,
        .prewarm = true,
        .emission = {.perSecond = static_cast<float>(state.range(0)) / kSystems},
        .shape = {.kind = ShapeKind::Cone},
        .start = {.speed = {1, 2}, .size = {0.2f, 0.5f}, .rotation = {0, 360}},
        .motion = {.gravity = -0.1f, .drag = 0.5f, .noise = {.strength = 0.3f}, .spin = {-90, 90}},
        .overLife = {.color = {.colors = {{0, kWhite}, {1, kBlack}},
                               .alpha = {{0, 0}, {0.2f, 1}, {1, 0}}},
                     .size = Curve::Linear(1, 2)},
        .sheet = {.columns = 6, .rows = 6, .cycles = 1}};
    for (int i = 0; i < kSystems; ++i) {
        AddNodeInGrid(i)->Add<ParticleSystem>(fire)->Play();
    }
    RunFrames(state);
}
BENCHMARK(SteppedParticles)->Name("render/particles")->Arg(5000)->Unit(benchmark::kMillisecond);

void SweepingTrails(benchmark::State& state) {
    class Circling : public Component {
        // One full turn for each second of engine time, which is 6 degrees a frame at this step. A
        // trail of 0.3 seconds therefore reaches back over 108 degrees.
        void Update() override { GetNode()->SetRotation(Euler(0, 0, Time::Now() * 360)); }
    };
    for (int i = 0; i < state.range(0); ++i) {
        // The blade is a child of the turning node and sits off its centre, so it travels in a
        // circle without a script of its own.
        const Handle<Node> blade = Node::Create("blade", AddNodeInGrid(i)->Add<Circling>());
        blade->SetLocalPosition(kUp);
        blade->Add<TrailRenderer>(TrailLook{.time = 0.3f, .widthAlong = Curve::Linear(1, 0)});
    }
    RunFrames(state);
}
BENCHMARK(SweepingTrails)->Name("render/trails")->Arg(50)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa
