/*
 * Builds the town's part of the scene: landscape, camera, templates and the screens over them.
 * `BuildTown` sets the order. The grid comes first, because its cell layout places the ground and
 * the building templates. The widgets gather in one `TownParts`, which is moved into the home
 * screen once it is full. The landscape is drawn from one seeded generator that paddies and groves
 * share, so the order of their draws shapes the result.
 */
#include "base/town_scene.hpp"

#include <algorithm>

#include "base/building/building_templates.hpp"
#include "base/building/floating_widgets.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/grid/build_grid.hpp"
#include "base/home/home_layout.hpp"
#include "base/town_sprites.hpp"
#include "base/ui_build.hpp"
#include "base/ui_building_options.hpp"
#include "base/ui_shop.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "core/random.hpp"
#include "data/constants.hpp"
#include "engine/audio/audio_source.hpp"
#include "engine/math/rect.hpp"
#include "engine/ui/canvas.hpp"
#include "stage/canvas_order.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// Bounds of 60 by 30.5 take 8 by 7 tiles. The last column and row reach past the edge, to 34 and
// 35, so no gap is left there.
constexpr Vec2 kGrassTile{8.0f, 5.0f};
/// Cells round the town that stay open, since attackers are put down there.
constexpr int kClearing = Data::battleGridOffset + 1;
// The sides of the blocks in `kPaddies` are multiples of this. Another size would let the last
// field stick out of its block.
constexpr int kFieldCells = 5;

/// Blocks of paddies beyond the four sides of the town.
constexpr Footprint kPaddies[] = {
    {.x = -14, .y = 10, .rows = 20, .columns = 10},
    {.x = 15, .y = -14, .rows = 10, .columns = 20},
    {.x = 49, .y = 20, .rows = 15, .columns = 10},
    {.x = 8, .y = 49, .rows = 10, .columns = 15},
};

void AddGrass(Handle<Node> ground, const Rect& bounds) {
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

// Lays two pictures round the same centre: the meadow, which reaches past the town by the clearing
// on every side, and the faint lines of the grid, which cover just the cells.
void AddMeadow(Handle<Node> ground, const CellLayout& layout) {
    // The picture has a path round the town's cells.
    constexpr float kMeadowCells = Data::gridSize + 2 * kClearing;
    const Vec2 centre = layout.ToWorld(Vec2(Data::gridSize / 2.0f));
    AddPicture(ground, "meadow",
               {.path = "Town/meadow",
                .at = centre,
                .size = layout.cellSize * kMeadowCells,
                .order = TownSorting::kFields});
    AddPicture(ground, "grid",
               {.path = "ZARN/zarn_grid",
                .at = centre,
                .size = layout.cellSize * float{Data::gridSize},
                .order = TownSorting::kGridLines,
                .color = kWhite.WithAlpha(0.07f)});
}

// Splits each block into fields of five by five cells and picks a crop for each. These draws come
// before those of `AddGroves`, so one more block here changes the groves too.
void AddPaddies(Handle<Node> ground, const CellLayout& layout, Random& random) {
    constexpr int kCrops = 3;
    for (const Footprint& block : kPaddies) {
        for (int x = 0; x < block.columns; x += kFieldCells) {
            for (int y = 0; y < block.rows; y += kFieldCells) {
                // `at` is the middle of the field: the first one of the block at (-14, 10) is
                // centred on cell (-11.5, 12.5).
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

// Tests the cell together with its eight neighbours, so at least one empty cell stays between a
// plant and a paddy. Round the town the margin is added to that.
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
    // Starts a unit below the bounds and ends a unit beyond their right side, so that the edges do
    // not look bare.
    for (float y = bounds.y - 1; y < bounds.Top(); y += kSpacing.y) {
        for (float x = bounds.x; x < bounds.Right() + 1; x += kSpacing.x) {
            // Moves the plant by up to half a step each way, 0.75 across and 0.475 up or down,
            // which hides the raster. The braces fix the order of the two draws.
            const Vec2 at = Vec2(x, y) + (Vec2{random.Value(), random.Value()} - 0.5f) * kSpacing;
            const Vec2 clump = at / kClumpSize;
            // Noise read at a sixth of the world's scale changes slowly, so neighbours mostly
            // share their fate and form clumps. Values below 0.42 become glades.
            if (!IsWild(layout.ToCell({at, 0.0f})) || PerlinNoise(clump.x, clump.y) < kGladeLevel) {
                continue;
            }
            // The swapped and shifted coordinates read another part of the noise, so where bamboo
            // grows does not depend on where the clumps are.
            const bool bamboo = PerlinNoise(clump.y + 40, clump.x) > 0.52f;
            const char* tree = bamboo ? "Buildings/obstacle_3" : "Buildings/obstacle_1";
            // No size is given, so `AddPicture` leaves the scale alone and the random one set here
            // replaces nothing. The order comes from the moved position: a plant at height 10 gets
            // 4000, one at 12 gets 3800 and lies behind it.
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

/// Makes the root "Ground", which covers `bounds`. A layer with land of its own covers or hides it.
Handle<Node> BuildGround(const CellLayout& layout, const Rect& bounds) {
    const Handle<Node> ground = Node::Create("Ground");
    // The fixed seed gives the same landscape each time the town is built.
    Random random(/*seed=*/7);
    AddGrass(ground, bounds);
    AddMeadow(ground, layout);
    AddPaddies(ground, layout, random);
    AddGroves(ground, layout, bounds, random);
    return ground;
}

/// Round the town's 45 by 22.5 units: wide enough for the farthest zoom on a long phone.
constexpr Rect kBounds = Rect::Between({-30, 0}, {30, 30.5f});
/// The town's lowest corner. As far from the lower bound as `BuildGrid::down` says, or the view
/// would not open on the town's middle.
constexpr Vec3 kTown{0, 4, 0};

// The four distances run from the town's lowest corner to the bounds: 30 to the left and right, 4
// down and 26.5 up.
Handle<BuildGrid> AddGrid() {
    const auto grid = Node::Create("Grid")->Add<BuildGrid>(CellLayout{.origin = kTown});
    grid->left = kTown.x - kBounds.x;
    grid->right = kBounds.Right() - kTown.x;
    grid->down = kTown.y - kBounds.y;
    grid->up = kBounds.Top() - kTown.y;
    return grid;
}

void AddCamera() {
    const Handle<Node> node = Node::Create("Main Camera");
    const auto camera = node->Add<Camera>();
    camera->isMain = true;
    camera->background = Color::Hex(0x4f7a34);
    node->Add<AudioListener>();

    const auto controller = node->Add<CameraController>(camera);
    // Has to lie between the two limits that follow.
    controller->_zoom = 5;
    controller->_zoomMin = 2.5f;
    controller->_zoomMax = 13;
    controller->_zoomSpeed = 14;
    controller->_zoomSmooth = 10;
    controller->_moveSmooth = 1;
}

/// The widgets that follow the world. They count in pixels, and so lie on a canvas of their own.
void AddWorldWidgets(TownParts& parts) {
    const Handle<Node> canvas = Node::Create("WorldCanvas")->Add<Canvas>(CanvasOrder::kTownMarks);
    parts.buttonsParent = AddRect(canvas, "Icons");
    UI_SelectedBuilding::Build(canvas);
    // A canvas apart from the icons, since `UI_Build::LateUpdate` switches the whole canvas off
    // under some panels and would take the icons with it.
    UI_Build::Build(Node::Create("PlacementCanvas")->Add<Canvas>(CanvasOrder::kPlacement))->height =
        0.066f;

    const auto addBubble = [&](const char* name, const char* icon) {
        const Handle<UI_Button> bubble = UI_Button::Build(parts.buttonsParent, name, icon);
        bubble->height = 0.036f;
        return bubble;
    };
    parts.buttonCollectGold = addBubble("ButtonCollectGold", "Icons/gold");
    parts.buttonCollectElixir = addBubble("ButtonCollectElixir", "Icons/elixir");
    parts.buttonCollectDarkElixir = addBubble("ButtonCollectDarkElixir", "Icons/dark");
    parts.barBuild =
        UI_Bar::Build(parts.buttonsParent, "BarBuild", "ZARN/zarn_bar_elixir", /*labelled=*/true);
    parts.barBuild->height = 0.014f;
    parts.barBuild->aspect = 4.6f;
}

}  // namespace

// The calls depend on each other: whatever reads `parts._grid` has to come after `AddGrid`.
void BuildTown(Handle<Node> canvas) {
    TownParts parts;
    parts._grid = AddGrid();
    BuildGround(parts._grid->grid, kBounds);
    AddCamera();
    const Handle<Node> templates = Node::Create("BuildingTemplates");
    // The templates stay hidden; they exist to be copied.
    templates->SetActive(false);
    parts._buildingPrefabs = BuildBuildingTemplates(templates, parts._grid->grid);
    AddWorldWidgets(parts);

    const Template::ScreenRoot home = Template::AddScreen(canvas, "Main");
    // Takes `parts` away, so everything that fills it has to come before this line.
    home.root->Add<UI_Main>(BuildHomeWidgets(home.elements), std::move(parts));
    home.root->Add<UI_Heros>();
    UI_BuildingOptions::Build(canvas);
    UI_Shop::Build(canvas);
    UI_BuildingUpgrade::Build(canvas);
}

}  // namespace Orvessa::Keepwright
