/*
 * Times the posing of many figures by blended clips and counts what that takes from the heap.
 * Seven clips are made once, each from a skeleton of its own, and shared by all figures; each
 * figure has its own mixer, graph and skeleton. The clips fit every skeleton because all are built
 * alike and tracks name bones by paths relative to the model.
 */
#include <benchmark/benchmark.h>

#include "bench/allocation_count.hpp"
#include "engine/animation/animation_graph.hpp"
#include "engine/scene/scenes.hpp"

namespace Orvessa {
namespace {

constexpr int kBones = 24;
constexpr int kKeys = 25;
constexpr int kClips = 7;

Handle<Node> AddSkeleton() {
    std::vector nodes{Node::Create("model")};
    for (int bone = 0; bone < kBones; ++bone) {
        // The model sits at index 0, so bone n is at n + 1. Bone 0 hangs from the model, bones 1
        // and 2 from bone 0, bones 3 and 4 from bone 1. The model thus has a single child, on
        // which ClipFor relies to reach all bones.
        nodes.push_back(Node::Create(fmt::format("bone{}", bone), nodes[(bone + 1) / 2]));
    }
    return nodes.front();
}

/// One second in which every bone moves and turns.
Ref<AnimationClip> ClipFor(const Node& model) {
    const auto clip = std::make_shared<AnimationClip>();
    clip->length = 1;
    clip->loops = true;
    for (const Handle<Node>& bone : model.Child(0)->Tree()) {
        // Cuts off the model's own path and the separator after it.
        BoneTrack track{.path = bone->Path().substr(model.Path().size() + 1)};
        for (int key = 0; key < kKeys; ++key) {
            // 25 keys make 24 equal steps, so the last falls exactly on the clip's end. Key 12 is
            // at 0.5, half a unit up and turned by 45 degrees.
            const float time = static_cast<float>(key) / (kKeys - 1);
            track.position.times.push_back(time);
            track.position.values.push_back(kUp * time);
            track.rotation.values.push_back(Euler(time * 90, 0, 0));
        }
        track.rotation.times = track.position.times;
        clip->tracks.push_back(std::move(track));
    }
    return clip;
}

/// Each figure has seven clips and is fading between two. The bones' world matrices count too.
void PosedFigures(benchmark::State& state) {
    std::vector<Ref<AnimationClip>> clips(kClips);
    std::ranges::generate(clips, [] { return ClipFor(*AddSkeleton()); });
    std::vector<std::pair<AnimationGraph, std::vector<Handle<Node>>>> figures;
    for (int i = 0; i < state.range(0); ++i) {
        const auto mixer = std::make_shared<BlendMixer>(kClips);
        for (int input = 0; input < kClips; ++input) {
            // Shifts each figure's clips by another 0.37 seconds, so that the figures are not all
            // in the same pose.
            mixer->ConnectClip(input, clips[input])->time = static_cast<float>(i) * 0.37f;
        }
        // The two weights add up to 1. Figure 6 fades between clip 6 and clip 0.
        mixer->SetWeight(i % kClips, 0.7f);
        mixer->SetWeight((i + 1) % kClips, 0.3f);
        const Handle<Node> model = AddSkeleton();
        // The first evaluation happens here, so whatever it allocates is not counted.
        figures.emplace_back(AnimationGraph(model, mixer), model->Tree()).first.Evaluate();
    }

    std::int64_t allocations = 0;
    for (auto _ : state) {
        // Taking the count away before and adding it after sums up the differences: 100 before and
        // 103 after add 3.
        allocations -= AllocationCount();
        for (auto& [graph, bones] : figures) {
            graph.Evaluate(1.0f / 60);
            for (const Handle<Node>& bone : bones) {
                benchmark::DoNotOptimize(&bone->WorldMatrix());
            }
        }
        allocations += AllocationCount();
    }
    state.counters["allocations"] = static_cast<double>(allocations);
    Scenes::DestroyEverything();
}
BENCHMARK(PosedFigures)->Name("animation/pose")->Arg(200)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa
