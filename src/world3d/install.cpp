#include "world3d/install.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/hooks.hpp"
#include "engine/platform/application.hpp"
#include "world3d/city/install.hpp"
#include "world3d/hooks.hpp"
#include "world3d/view/building_under.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/zoom/zoom_read.hpp"

namespace Orvessa::Keepwright {

void InstallWorld3D() {
    using namespace WorldHooks;
    Hooks::Declare(
        {&homeGrid, &ringedFigures, &cinePunch, &hitStop, &strikeScenery, &resetScenery});
    InstallCity();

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
