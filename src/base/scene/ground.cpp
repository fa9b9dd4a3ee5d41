/*
 * Paints the land behind the town as pictures under one root: grass over the whole bounds, the
 * meadow with its grid lines, blocks of paddies, and plants on what is left. The sorting orders
 * set the depth of the layers. Paddies and groves draw from one random generator in turn, so the
 * order of those two calls is part of how the land looks.
 */
#include "base/scene/ground.hpp"

#include <algorithm>

#include "base/scene/sorting.hpp"
#include "base/scene/town_sprites.hpp"
#include "core/random.hpp"
#include "data/constants.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Vec2 kGrassTile{8.0f, 5.0f};
/// Cells round the town that stay open, since attackers are put down there.
constexpr int kClearing = Data::battleGridOffset + 1;
// The sides of the blocks below are multiples of this; otherwise the last field would stick out of
// its block.
constexpr int kFieldCells = 5;

/// Blocks of paddies beyond the four sides of the town.
constexpr Footprint kPaddies[] = {
    {.x = -14, .y = 10, .rows = 20, .columns = 10},
    {.x = 15, .y = -14, .rows = 10, .columns = 20},
    {.x = 49, .y = 20, .rows = 15, .columns = 10},
    {.x = 8, .y = 49, .rows = 10, .columns = 15},
};

void AddGrass(Handle<Node> ground, const Rect& bounds) {
    // Steps along the lower left corners and lets the last tile run over the edge, so that no
    // strip stays bare. Bounds 60 wide and 30.5 high take 8 by 7 tiles.
    for (float y = bounds.y; y < bounds.Top(); y += kGrassTile.y) {
        for (float x = bounds.x; x < bounds.Right(); x += kGrassTile.x) {
            AddPicture(ground, "grass",
                       {.path = "ZARN/zarn_ground",
                        .at = Vec2(x, y) + kGrassTile / 2.0f,
                        .size = kGrassTile,
                        .order = TownSorting::kGrass});
        }
    }
}

void AddMeadow(Handle<Node> ground, const CellLayout& layout) {
    // The picture has a path round the town's cells.
    constexpr float kMeadowCells = Data::gridSize + 2 * kClearing;
    const Vec2 centre = layout.ToWorld(Vec2(Data::gridSize / 2.0f));
    AddPicture(ground, "meadow",
               {.path = "Town/meadow",
                .at = centre,
                .size = layout.cellSize * kMeadowCells,
                .order = TownSorting::kFields});
    // Has the meadow's centre but covers the town's own cells alone, without the clearing.
    AddPicture(ground, "grid",
               {.path = "ZARN/zarn_grid",
                .at = centre,
                .size = layout.cellSize * float{Data::gridSize},
                .order = TownSorting::kGridLines,
                .color = kWhite.WithAlpha(0.07f)});
}

void AddPaddies(Handle<Node> ground, const CellLayout& layout, Random& random) {
    constexpr int kCrops = 3;
    for (const Footprint& block : kPaddies) {
        for (int x = 0; x < block.columns; x += kFieldCells) {
            for (int y = 0; y < block.rows; y += kFieldCells) {
                // The loop gives a field's corner and the picture wants its centre: the first
                // field starts at (-14, 10) and is centred on (-11.5, 12.5).
                AddPicture(
                    ground, "paddy",
                    {.path = fmt::format("Town/paddy_{}", random.Range(0, kCrops)),
                     .at = layout.ToWorld(Vec2(block.x + x, block.y + y) + kFieldCells / 2.0f),
                     .size = layout.cellSize * float{kFieldCells},
                     .order = TownSorting::kFields});
            }
        }
    }
}

// Tests the 3 by 3 cells around the plant, not just its own, so that it keeps a cell's distance
// from the paddies and from the town's margin.
bool IsWild(Int2 cell) {
    constexpr int kMargin = kClearing + 1;
    constexpr int kSide = Data::gridSize + 2 * kMargin;
    const Footprint around{cell.x - 1, cell.y - 1, 3, 3};
    return !around.Overlaps({-kMargin, -kMargin, kSide, kSide}) &&
           std::ranges::none_of(kPaddies,
                                [&](const Footprint& block) { return around.Overlaps(block); });
}

/// Banyans and bamboo grow in clumps, with a rock here and there.
void AddGroves(Handle<Node> ground, const CellLayout& layout, const Rect& bounds, Random& random) {
    constexpr Vec2 kSpacing{1.5f, 0.95f};
    constexpr float kClumpSize = 6;
    constexpr float kGladeLevel = 0.42f;
    constexpr float kRockShare = 0.07f;
    for (float y = bounds.y - 1; y < bounds.Top(); y += kSpacing.y) {
        for (float x = bounds.x; x < bounds.Right() + 1; x += kSpacing.x) {
            // Shifts each plant by up to half the spacing either way, 0.75 across and 0.475 up, to
            // break the rows of the raster.
            const Vec2 at = Vec2(x, y) + (Vec2{random.Value(), random.Value()} - 0.5f) * kSpacing;
            // Plants 1.5 apart are just 0.25 apart in the noise, so neighbours get similar values
            // and form clumps and glades.
            const Vec2 clump = at / kClumpSize;
            if (!IsWild(layout.ToCell({at, 0.0f})) || PerlinNoise(clump.x, clump.y) < kGladeLevel) {
                continue;
            }
            // Swapped and shifted coordinates read another part of the noise, so the kind of tree
            // does not follow the edges of the glades.
            const bool bamboo = PerlinNoise(clump.y + 40, clump.x) > 0.52f;
            const char* tree = bamboo ? "Buildings/obstacle_3" : "Buildings/obstacle_1";
            AddPicture(ground, "plant",
                       {.path = random.Value() < kRockShare ? "Buildings/obstacle_2" : tree,
                        .at = at,
                        .order = TownSorting::Standing(at.y),
                        .color = kWhite.Shaded(random.Range(0.8f, 1.0f))})
                ->GetNode()
                ->SetLocalScale(random.Range(0.8f, 1.25f));
        }
    }
}

}  // namespace

Handle<Node> BuildGround(const CellLayout& layout, const Rect& bounds) {
    const Handle<Node> ground = Node::Create("Ground");
    // The fixed seed gives the same land every time for the same layout and bounds. One random
    // draw more or less changes everything drawn after it.
    Random random(/*seed=*/7);
    AddGrass(ground, bounds);
    AddMeadow(ground, layout);
    AddPaddies(ground, layout, random);
    AddGroves(ground, layout, bounds, random);
    return ground;
}

}  // namespace Orvessa::Keepwright
