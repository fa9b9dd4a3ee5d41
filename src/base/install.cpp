#include "base/install.hpp"

#include "base/hooks.hpp"

namespace Orvessa::Keepwright {

void InstallBase() {
    using namespace BaseHooks;
    Hooks::Declare({&openSearch, &openChat, &openSettings, &openRanking, &openBattleReports,
                    &openPremiumShop});
    Hooks::Declare(
        {&openBuildingInfo, &openUpgrade, &openTrain, &openClan, &openSpells, &openResearch});
    Hooks::Declare({&showTreeCard, &hideTreeCard, &showPremiumIcons});
    Hooks::Declare({&zoomSettings, &roomClientExists, &hudBlocksCamera, &hudClaimsWorldTap,
                    &hasDeployChoice, &placeUnit});
    Hooks::Declare({&warPlacingId, &warPlacementEnded, &warWallIndex, &warPlaceWall});
}

}  // namespace Orvessa::Keepwright
