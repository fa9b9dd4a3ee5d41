/*
 * Joins the town to the UI and the sprites in both directions: it declares the hooks through which
 * the town calls out, and fills some through which others ask about the town. `InstallBase` is the
 * way in and runs `InstallUpgrade` last.
 */
#include "base/install.hpp"

#include "base/home/town_answers.hpp"
#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "base/upgrade/added_buildings.hpp"
#include "base/upgrade/foot_preview.hpp"
#include "engine/platform/application.hpp"
#include "sprites/hooks.hpp"
#include "ui/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The upgrade panel, the footprint preview and the added kinds of building.
void InstallUpgrade() {
    using namespace UpgradeHooks;
    Hooks::Declare({&openSect, &openArmy, &openTangKinh, &openMarket});
    Hooks::Declare({&shownLevel, &visualTier, &hasModel, &doorSideOf});

    UiHooks::addedBuildingIcon.Fill(ZARN_Buildings::OwnIcon);
    Application::started.Connect(ZARN_FootPreview::Boot);
}

// The distance in x between the centres of two neighbouring cells: with centres at 0.5 and 1.5 it
// is 1. Empty while there is no home screen or no grid.
std::optional<float> GridStepX() {
    const Handle<BuildGrid> grid = UI_Main::instanse ? UI_Main::instanse->_grid : nullptr;
    if (!grid) {
        return std::nullopt;
    }
    return grid->GetCenterPosition(1, 0, 1, 1).x - grid->GetCenterPosition(0, 0, 1, 1).x;
}

}  // namespace

void InstallBase() {
    using namespace BaseHooks;
    Hooks::Declare({&openSearch, &openChat, &openSettings, &openRanking, &openBattleReports,
                    &openPremiumShop, &openMoneyHouse});
    Hooks::Declare({&openBuildingInfo, &openTrain, &openClan, &openSpells, &openResearch});
    Hooks::Declare({&showTreeCard, &hideTreeCard, &claimsGroundTap, &buildingUnder});
    Hooks::Declare({&zoomSettings, &hudBlocksCamera, &hudClaimsWorldTap, &hasDeployChoice,
                    &placeUnit, &drivesFigure});

    // Reads the static handle at each call, so the hook can be filled before the home screen
    // exists.
    UiHooks::homeScreen.Fill([] { return Handle<Node>(UI_Main::instanse); });
    SpriteHooks::gridStepX.Fill(GridStepX);
    InstallTownAnswers();
    InstallUpgrade();
}

}  // namespace Orvessa::Keepwright
