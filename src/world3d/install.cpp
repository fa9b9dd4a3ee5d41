/*
 * Connects the 3D world to the rest of the program at start-up. InstallWorld3D declares the hooks
 * that the world calls, fills those through which the user interface and the camera ask it
 * questions, and connects its own start to signals. Nothing of the world is started directly here.
 */
#include "world3d/install.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/hooks.hpp"
#include "engine/platform/application.hpp"
#include "ui/hooks.hpp"
#include "world3d/city/building_icon_3d.hpp"
#include "world3d/city/hooks.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/hooks.hpp"
#include "world3d/view/building_under.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/zoom/zoom_read.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Gives the town's screens their 3D icons, and the button that turns a building.
void InstallCity() {
    using namespace CityHooks;
    Hooks::Declare({&spawnHomeHero, &registerGate, &crater});

    UiHooks::buildingIcon3D.Fill(ZARN_BuildingIcon3D::Icon);
    UpgradeHooks::hasModel.Fill(
        [](Data::BuildingID id) { return ZARN_W3DCity::Find(id) != nullptr; });
    UpgradeHooks::doorSideOf.Fill([](Handle<Building> building) {
        // A negative side stands for no door side, and the hook passes that on as an empty
        // optional.
        const int side = ZARN_W3DCity::DoorSideOf(building);
        return side >= 0 ? std::optional(side) : std::nullopt;
    });
}

}  // namespace

void InstallWorld3D() {
    using namespace WorldHooks;
    Hooks::Declare(
        {&homeGrid, &ringedFigures, &cinePunch, &hitStop, &strikeScenery, &resetScenery});
    InstallCity();

    // Read anew at each call of the hook, so the answer follows the current zoom values.
    BaseHooks::zoomSettings.Fill([] {
        return ZoomSettings{.min = ZARN_CamZoom::Min(),
                            .toggles = ZARN_ZoomRead::On(),
                            .closeZoom = ZARN_ZoomRead::CloseZoom()};
    });
    BaseHooks::buildingUnder.Fill(BuildingUnder);
    CameraController::initializing.Connect(&ZARN_ZoomRead::Ensure);
    Application::started.Connect(&ZARN_World3D::Boot);
}

}  // namespace Orvessa::Keepwright
