/*
 * Builds the town scene from the back to the screens: grid, ground, camera, building templates,
 * the marks that float over the town, then the home screen and its windows. The grid comes first
 * because the ground and the templates take their layout from it. TownParts gathers the handles on
 * the way and is then moved into UI_Main, so whatever fills it has to run before that.
 */
#include "base/scene/town_scene.hpp"

#include "base/building/building_templates.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/home_layout.hpp"
#include "base/options/ui_building_options.hpp"
#include "base/options/ui_selected_building.hpp"
#include "base/placement/ui_build.hpp"
#include "base/scene/ground.hpp"
#include "base/shop/ui_shop.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "base/widgets/ui_bar.hpp"
#include "base/widgets/ui_button.hpp"
#include "engine/audio/audio_listener.hpp"
#include "engine/ui/canvas.hpp"
#include "stage/canvas_order.hpp"
#include "ui/layout/free_view.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Round the town's 45 by 22.5 units: wide enough for the farthest zoom on a long phone.
constexpr Rect kBounds = Rect::Between({-30, -4}, {30, 26.5f});

// The sides are stored as distances from the origin, hence the minus signs: -30 becomes a `left`
// of 30 and -4 a `down` of 4.
Handle<BuildGrid> AddGrid() {
    const auto grid = Node::Create("Grid")->Add<BuildGrid>();
    grid->left = -kBounds.x;
    grid->right = kBounds.Right();
    grid->down = -kBounds.y;
    grid->up = kBounds.Top();
    return grid;
}

void AddCamera() {
    const Handle<Node> node = Node::Create("Main Camera");
    const auto camera = node->Add<Camera>();
    camera->isMain = true;
    camera->background = Color::Hex(0x4f7a34);
    node->Add<AudioListener>();

    const auto controller = node->Add<CameraController>(camera);
    // The starting zoom has to lie between the two limits that follow.
    controller->_zoom = 5;
    controller->_zoomMin = 2.5f;
    controller->_zoomMax = 13;
    controller->_zoomSpeed = 14;
    controller->_zoomSmooth = 10;
    controller->_moveSmooth = 1;
}

/// These follow the world, so they lie on a canvas of their own that counts in pixels.
void AddWorldWidgets(TownParts& parts) {
    const Handle<Node> canvas = Node::Create("WorldCanvas")->Add<Canvas>(CanvasOrder::kTownMarks);
    parts.buttonsParent = AddRect(canvas, "Icons");
    // The handle can be dropped, since the widget stores itself in `instance` when it is created.
    UI_SelectedBuilding::Build(canvas);
    // Placement has a canvas and an order of its own, so it is layered apart from the marks.
    UI_Build::Build(Node::Create("PlacementCanvas")->Add<Canvas>(CanvasOrder::kPlacement))->height =
        0.066f;

    // Reads `parts.buttonsParent` when it is called, so the "Icons" node must exist before the
    // first bubble.
    const auto addBubble = [&](const char* name, const char* icon) {
        const Handle<UI_Button> bubble = UI_Button::Build(parts.buttonsParent, name, icon);
        bubble->height = 0.036f;
        bubble->GetNode()->Add<GivesWay>();
        return bubble;
    };
    parts.buttonCollectGold = addBubble("ButtonCollectGold", "Icons/gold");
    parts.buttonCollectElixir = addBubble("ButtonCollectElixir", "Icons/elixir");
    parts.buttonCollectDarkElixir = addBubble("ButtonCollectDarkElixir", "Icons/dark");
    parts.barBuild =
        UI_Bar::Build(parts.buttonsParent, "BarBuild", "ZARN/zarn_bar_elixir", /*labelled=*/true);
    parts.barBuild->height = 0.014f;
    parts.barBuild->aspect = 4.6f;
    parts.barBuild->GetNode()->Add<GivesWay>();
}

}  // namespace

void BuildTown(Handle<Node> canvas) {
    TownParts parts;
    parts._grid = AddGrid();
    BuildGround(parts._grid->grid, kBounds);
    AddCamera();
    const Handle<Node> templates = Node::Create("BuildingTemplates");
    // Switched off before it is filled, so that the templates under it do not appear in the town
    // themselves.
    templates->SetActive(false);
    parts._buildingPrefabs = BuildBuildingTemplates(templates, parts._grid->grid);
    AddWorldWidgets(parts);

    const Template::ScreenRoot home = Template::AddScreen(canvas, "Main");
    // `parts` is moved from here and must not be read afterwards.
    home.root->Add<UI_Main>(BuildHomeWidgets(home.elements), std::move(parts));
    home.root->Add<UI_Heros>();
    UI_BuildingOptions::Build(canvas);
    UI_Shop::Build(canvas);
    UI_BuildingUpgrade::Build(canvas);
}

}  // namespace Orvessa::Keepwright
