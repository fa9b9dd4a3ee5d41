/*
 * Times whole frames of a grid of item cells in two cases: with the cells made anew before each
 * frame, and with nothing touched after the first frame. Both benchmarks build the same tree
 * through one fixture, so their times can be set side by side. The second also reports counters
 * that tell whether an untouched panel still causes layouts and draws.
 */
#include <benchmark/benchmark.h>

#include "engine/assets/resources.hpp"
#include "engine/frame.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout_groups.hpp"
#include "tests/support/core/folders.hpp"

namespace Orvessa {
namespace {

constexpr int kWidgetsInCell = 4;

/// A bag: each cell is a sliced button with a strip, an icon and a caption.
class Bag {
public:
    // The members below are initialized before this body runs, so canvas_ already exists when the
    // scaler is added to it.
    Bag() {
        Resources::SetFolder(Testing::ContentFolder());
        Graphics::Settings().drawMode = DrawMode::OnDemand;
        canvas_->Add<CanvasScaler>(Vec2(1920, 1080));
    }
    // The library may call a benchmark function several times while it settles the iteration
    // count, so each run has to clear the scenes behind it.
    ~Bag() { Scenes::DestroyEverything(); }

    void Rebuild(std::int64_t widgets) {
        canvas_->DestroyChildren();
        const Handle<Node> panel = AddWidget<GridLayout>(
            canvas_, "Panel", {}, GridOptions{.cellSize = {110, 110}, .spacing = {8, 8}});
        // Image, strip, icon and caption make the four widgets; the button sits on the cell
        // itself. So 500 gives 125 cells, and a remainder is dropped: 503 gives 125 too.
        for (int i = 0; i < widgets / kWidgetsInCell; ++i) {
            const Handle<Node> cell =
                AddWidget<Image>(panel, "Cell", {}, plate_, ImageType::Sliced);
            cell->Add<Button>()->clicked.Connect([] {});
            AddWidget<Image>(cell, "Strip", Placement::Edges(0, 0, 110, 5), kWhite);
            AddWidget<Image>(cell, "Icon", Placement::Edges(25, 7, 85, 67), icon_);
            AddWidget<Label>(cell, "Name", Placement::Edges(4, 68, 106, 108),
                             fmt::format("Thiết Kiếm +{}", i), TextFormat{.size = 15});
        }
    }

private:
    Handle<Node> canvas_ = Node::Create("Canvas")->Add<Canvas>();
    Ref<Sprite> plate_ = std::make_shared<Sprite>(std::make_shared<Texture>(48, 48),
                                                  SpriteOptions{.border = {14, 14, 14, 14}});
    Ref<Sprite> icon_ = std::make_shared<Sprite>(std::make_shared<Texture>(64, 64));
};

/// Includes the whole frame that lays the new panel out, paints it and frees the old one.
void RebuildPanel(benchmark::State& state) {
    Bag bag;
    for (auto _ : state) {
        bag.Rebuild(state.range(0));
        Frame::Run();
    }
}
BENCHMARK(RebuildPanel)->Name("widgets/rebuild")->Arg(500)->Unit(benchmark::kMillisecond);

void UnchangedPanel(benchmark::State& state) {
    Bag bag;
    bag.Rebuild(state.range(0));
    // Does the layout and painting that the new panel still owes, so that the count read next
    // covers the timed frames alone.
    Frame::Run();
    const std::int64_t before = Layout::RebuildCount();
    for (auto _ : state) {
        Frame::Run();
    }
    // A sum over all timed frames, not a mean; the draws below come from the last frame only.
    state.counters["layouts"] = static_cast<double>(Layout::RebuildCount() - before);
    state.counters["draws"] = GetRenderCounters().lastFrame.draws;
}
BENCHMARK(UnchangedPanel)->Name("widgets/unchanged")->Arg(500)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa
