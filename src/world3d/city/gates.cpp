/*
 * Groups a town's gate cells into openings and puts one gate in each. BuildGates first sorts the
 * wall cells into gates and plain walls, then TakeOpening gathers each group, removing its cells
 * from the shared set so that no group is built twice. AddGate chooses a model, lists the gate as
 * a site and, when the model is the variant that can open, hands it on through a hook.
 */
#include "world3d/city/gates.hpp"

#include "launch/option.hpp"
#include "world3d/city/hooks.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Takes the gate's model that can open, where there is one.
constexpr OnWhenOne Opens{"-zarnaw01"};

/// The asset of such a gate, whatever the walls' level.
constexpr TextOption ChosenGate{"-zarnawgate"};

// `asset` decides height, turn and tint, while `name` is what gets loaded. They differ only for a
// variant that can open.
struct GateModel {
    std::string asset;
    std::string name;  ///< of the asset, or of its variant that can open
};

// The option's asset counts only when opening gates are switched on. An asset without an "_AW" kit
// falls back to its plain model.
GateModel ChooseGate(int level) {
    std::string asset = KitLibrary::GateAsset(level);
    if (!Opens()) {
        return {asset, asset};
    }
    if (const std::string chosen = ChosenGate(); !chosen.empty()) {
        asset = chosen;
    }
    return {asset, KitLibrary::HasKit(asset + "_AW") ? asset + "_AW" : asset};
}

std::string_view MovableGateKey(std::string_view asset) {
    if (asset == "W_GATE_L1") {
        return "GATE_L1";
    }
    return asset == "W_GATE_L8" ? "GATE_L8" : "GATE_STONE";
}

/// The opening and one cell of wall on each side.
CellRect SpanOf(const GateOpening& opening) {
    // An opening of 2 by 1 cells at (5, 5) along x gives 4 by 1 at (4, 5).
    const CellRect& foot = opening.foot;
    return opening.alongX ? CellRect{foot.xMin - 1, foot.yMin, foot.width + 2, 1}
                          : CellRect{foot.xMin, foot.yMin - 1, 1, foot.height + 2};
}

void AddTowers(const City& city, Handle<Node> gate, const GateOpening& opening) {
    const Int2 low = opening.foot.Min();
    const Int2 beyond = opening.foot.Max();
    const Int2 before = low - (opening.alongX ? Int2(3, 1) : Int2(1, 3));
    const Int2 after = opening.alongX ? Int2(beyond.x, low.y - 1) : Int2(low.x - 1, beyond.y);
    for (const Int2 corner : {before, after}) {
        const Handle<Node> tower = AddWorldNode("gate_tower", gate);
        KitLibrary::Module("W_TOWER", tower);
        KitLibrary::Fit(
            tower, {.foot = {corner.x, corner.y, 2, 2}, .metresPerCell = city.MPC, .fill = 1.3f});
    }
}

Handle<Node> AddGateModel(const City& city, const GateOpening& opening, const GateModel& model,
                          int level) {
    const Handle<Node> gate = AddWorldNode("~W3D_GATE", city.cityRoot);
    const Handle<Node> body = AddWorldNode("body", gate);
    KitLibrary::Module(model.name, body);
    KitLibrary::Fit(body, {.foot = SpanOf(opening),
                           .metresPerCell = city.MPC,
                           .fill = AssetTable::GateHeight(level, model.asset),
                           .yaw = (opening.alongX ? 0 : 90) + AssetTable::AssetYaw(model.asset)});
    // The towers hang on the gate and not on the body, so the body's fit leaves them alone, but
    // the tint below still reaches them.
    if (level >= 8 && model.asset == "W_GATE" && KitLibrary::Src("W_TOWER", false)) {
        AddTowers(city, gate, opening);
    }
    if (!AssetTable::IsTierKit(model.asset)) {
        KitLibrary::ApplyTint(gate, AssetTable::LevelTint(level));
    }
    return gate;
}

void AddGate(City& city, const GateOpening& opening, const WallCell& seed) {
    const int level = city.LevelAt(seed.cell);
    const GateModel model = ChooseGate(level);
    // Leaves before a node or site is made, so the opening stays without a gate.
    if (!KitLibrary::Src(model.name, false)) {
        return;
    }
    // The index and the level come from the seed, so one cell speaks for the whole group.
    const Site site{.type = "GATE",
                    .asset = model.asset,
                    .simIndex = seed.simIndex,
                    .foot = opening.foot,
                    .door = opening.foot.Center(),
                    .doorOut = opening.foot.Center(),
                    .go = AddGateModel(city, opening, model, level)};
    city.AddSite(site);
    ++city.counts.StatGates;
    // The names differ only when the "_AW" variant was found, so fixed gates are never registered.
    if (model.name != model.asset) {
        CityHooks::registerGate({.site = site,
                                 .alongX = opening.alongX,
                                 .core = city.grid.CoreCell,
                                 .key = MovableGateKey(model.asset)});
    }
}

}  // namespace

// A flood fill in which `cells` is both the result and the queue.
GateOpening TakeOpening(Int2 seed, CellSet& gates, const CellSet& plainWalls) {
    Int2 low = seed;
    Int2 high = seed;
    std::vector<Int2> cells{seed};
    // Without this the seed would be found again as a neighbour of its neighbours and listed
    // twice.
    gates.erase(seed);
    // Goes by index because the list grows inside the loop, which could invalidate iterators.
    for (std::size_t next = 0; next < cells.size(); ++next) {
        const Int2 cell = cells[next];
        low = glm::min(low, cell);
        high = glm::max(high, cell);
        for (const Int2 step : kNeighbourSteps) {
            // Erasing tests and marks in one step, so each cell enters the list once.
            if (gates.erase(cell + step) > 0) {
                cells.push_back(cell + step);
            }
        }
    }
    // Both corners are inside the group, hence the one: cells (4, 7) and (5, 7) give 2 by 1.
    const Int2 size = high - low + 1;
    // A single cell has no longer side, so a plain wall to its left or right decides that the gate
    // runs along x; without one it runs along y.
    return {.foot = {low.x, low.y, size.x, size.y},
            .alongX = size.x > size.y || plainWalls.contains({low.x - 1, low.y}) ||
                      plainWalls.contains({high.x + 1, low.y}),
            .cells = std::move(cells)};
}

void BuildGates(City& city) {
    CellSet gates;
    CellSet plainWalls;
    // Has to finish before the first opening is taken, as the direction of a gate depends on the
    // plain walls around it.
    for (const WallCell& wall : city.wallCells) {
        (wall.gate ? gates : plainWalls).insert(wall.cell);
    }
    for (const WallCell& wall : city.wallCells) {
        // Gate cells already taken with an earlier seed are no longer in the set and are passed
        // over.
        if (wall.gate && gates.contains(wall.cell)) {
            AddGate(city, TakeOpening(wall.cell, gates, plainWalls), wall);
        }
    }
}

}  // namespace Orvessa::Keepwright
