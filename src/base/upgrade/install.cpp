/*
 * Declares the hooks through which the upgrade code asks other modules for screens and looks,
 * fills the UI's hook for added building icons, and connects the footprint preview's boot to the
 * application's start.
 */
#include "base/upgrade/install.hpp"

#include "base/upgrade/added_buildings.hpp"
#include "base/upgrade/foot_preview.hpp"
#include "base/upgrade/hooks.hpp"
#include "engine/platform/application.hpp"
#include "ui/hooks.hpp"

namespace Orvessa::Keepwright {

void InstallUpgrade() {
    using namespace UpgradeHooks;
    Hooks::Declare({&openSect, &openArmy, &openTangKinh, &openMarket, &clarifyUpgrade});
    Hooks::Declare({&shownLevel, &visualTier, &hasModel, &doorSideOf});

    UiHooks::addedBuildingIcon.Fill(ZARN_Buildings::OwnIcon);
    Application::started.Connect(ZARN_FootPreview::Boot);
}

}  // namespace Orvessa::Keepwright
