#include "ui/install.hpp"

#include "engine/platform/application.hpp"
#include "ui/hooks.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

void InstallUi() {
    using namespace UiHooks;
    Hooks::Declare({&homeScreen, &restartGame, &buildingIcon3D, &addedBuildingIcon, &visualTierIcon,
                    &troopFigureKind, &troopStandingFrame});
    Application::started.Connect(ToastLine::BuildToast);
}

}  // namespace Orvessa::Keepwright
