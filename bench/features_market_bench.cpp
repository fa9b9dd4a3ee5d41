/*
 * Times the drawing of the market screen, once for the buying tab and once for the selling tab,
 * with a frame after each drawing. The listings and the hero's bag are put into static state
 * before the loop, so the network has no part in the measured work. The canvas stays for the whole
 * run, and only its children are replaced.
 */
#include <benchmark/benchmark.h>

#include "engine/assets/resources.hpp"
#include "engine/frame.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/scenes.hpp"
#include "features/market/market.hpp"
#include "session/slice_client.hpp"
#include "tests/support/core/folders.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kListings = 10;
constexpr int kBag = 60;

// Swords differ in id and name alone; the key and all other fields set here are the same for each.
ZarnItem Sword(int number) {
    ZarnItem item;
    item.id = number;
    item.key = "ITEM_KIEM_BLUE";
    item.name = fmt::format("Kiếm Lam Ngọc {}", number);
    item.rarity = "xanh";
    item.statAttack = 37;
    item.affixText = {"Chí mạng +2%"};
    return item;
}

void FillStates() {
    ZarnMarketState market;
    market.categories = {"vukhi", "ao", "non", "giay", "phukien", "bikip", "vatpham"};
    for (int i = 0; i < kListings; ++i) {
        market.view.push_back({.id = i, .seller = "Lan", .price = 100, .item = Sword(i)});
    }
    ZARN_Market::market.state = std::move(market);
    ZarnState hero;
    for (int i = 0; i < kBag; ++i) {
        hero.items.push_back(Sword(i));
    }
    // The state is held as a pointer to const, so it is filled completely first and then published
    // as a whole.
    ZARN_SliceClient::state = std::make_shared<const ZarnState>(std::move(hero));
}

/// Includes the whole frame that lays the new screen out, paints it and frees the old one.
void RebuildMarket(benchmark::State& state) {
    Resources::SetFolder(Testing::ContentFolder());
    Graphics::Settings().drawMode = DrawMode::OnDemand;
    FillStates();
    const Handle<Node> canvas = Kit::MakeCanvas("Market", 0);
    for (auto _ : state) {
        canvas->DestroyChildren();
        // The benchmark argument carries the tab as an integer, hence the casts here and at the
        // registration.
        DrawMarket(canvas, static_cast<MarketTab>(state.range(0)));
        Frame::Run();
    }
    Scenes::DestroyEverything();
}
BENCHMARK(RebuildMarket)
    ->Name("market/rebuild")
    ->ArgName("tab")
    ->Arg(static_cast<int>(MarketTab::Buy))
    ->Arg(static_cast<int>(MarketTab::Sell))
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
