/*
 * Times a frame in which 5000 otherwise empty nodes each have one component that moves them, which
 * shows what updating and changing positions cost without a camera or anything to draw.
 */
#include <benchmark/benchmark.h>

#include "engine/frame.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

class Drifter : public Component {
    void Update() override {
        GetNode()->SetLocalPosition(GetNode()->LocalPosition() + kRight * Time::Delta());
    }
};

void UpdatingNodes(benchmark::State& state) {
    for (int i = 0; i < state.range(0); ++i) {
        Node::Create("drifter")->Add<Drifter>();
    }
    for (auto _ : state) {
        Frame::Run();
    }
    Scenes::DestroyEverything();
}
BENCHMARK(UpdatingNodes)->Name("scene/update")->Arg(5000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa
