/*
 * Declares the hooks that `ui` calls, leaves the toast line, theme and skin to the application's
 * start, and connects the Escape key at once.
 */
#include "ui/install.hpp"

#include "engine/platform/application.hpp"
#include "ui/escape_key.hpp"
#include "ui/hooks.hpp"
#include "ui/skin/ui_skin.hpp"
#include "ui/theme/theme.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

void InstallUi() {
    using namespace UiHooks;
    // A hook added to `UiHooks` belongs in this list too.
    Hooks::Declare({&homeScreen, &restartGame, &buildingIcon3D, &addedBuildingIcon, &visualTierIcon,
                    &troopFigureKind, &troopStandingFrame, &sectSealPath, &animateSeal});
    Application::started.Connect(ToastLine::BuildToast);
    Application::started.Connect(ZARN_Theme::Boot);
    Application::started.Connect(ZARN_UiSkin::Boot);
    EscapeKey::Install();
}

}  // namespace Orvessa::Keepwright
