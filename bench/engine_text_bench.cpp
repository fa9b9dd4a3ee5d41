/*
 * Times three costs of text: building labels anew, keeping them as they are, and making the
 * distance field of one glyph. The two label benchmarks share the same canvas and labels, so the
 * difference between them is the price of rebuilding. The glyph benchmark works without a scene or
 * frames.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/frame.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/text/glyph_atlas.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa {
namespace {

constexpr int kLabels = 300;

Handle<Node> AddCanvas() {
    return Node::Create("Canvas")->Add<Canvas>();
}

void AddLabels(Handle<Node> canvas) {
    for (int i = 0; i < kLabels; ++i) {
        AddWidget<Label>(canvas, "Label", Placement::Edges(0, 0, 300, 40),
                         fmt::format("Sức chứa đội <color=#FFD660>{}</color>/300", i),
                         TextFormat{.size = 20});
    }
}

void RebuildLabels(benchmark::State& state) {
    const Handle<Node> canvas = AddCanvas();
    for (auto _ : state) {
        // The old labels go within the timed part, so each frame has 300 and destroying them is
        // measured too.
        canvas->DestroyChildren();
        AddLabels(canvas);
        Frame::Run();
    }
    Scenes::DestroyEverything();
}
BENCHMARK(RebuildLabels)->Name("text/rebuild_300_labels")->Unit(benchmark::kMillisecond);

void UnchangedLabels(benchmark::State& state) {
    // No frame runs before the loop, so the first iteration also bears whatever the labels leave
    // to their first frame.
    AddLabels(AddCanvas());
    for (auto _ : state) {
        Frame::Run();
    }
    Scenes::DestroyEverything();
}
BENCHMARK(UnchangedLabels)->Name("text/unchanged_300_labels")->Unit(benchmark::kMillisecond);

void FirstUseOfAGlyph(benchmark::State& state) {
    const TextLayout layout = LayOutText(*Font::Default(), "ữ", {}, {});
    // The glyph is a reference into the layout, which must therefore outlive the loop. Laying out
    // the text happens once and is not timed.
    const PlacedGlyph& glyph = layout.glyphs.front();
    for (auto _ : state) {
        benchmark::DoNotOptimize(
            MakeDistanceField(glyph.face->Outline(glyph.id, GlyphAtlas::kFieldPixelsPerEm),
                              GlyphAtlas::kFieldSpread));
    }
}
BENCHMARK(FirstUseOfAGlyph)->Name("text/distance_field")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa
