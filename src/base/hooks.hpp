// What the town asks of the modules above it.
#pragma once

#include <cstdint>
#include <optional>

#include "core/hook.hpp"
#include "data/building.hpp"
#include "data/kinds.hpp"
#include "engine/scene/handle.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class Building;

/// How close the player may come, and what a double tap does.
struct ZoomSettings {
    float min = 2.5f;        ///< the camera's least zoom is lowered to this when it starts
    bool toggles = true;     ///< a double tap and the Z key switch between overview and close-up
    float closeZoom = 3.2f;  ///< the zoom of that close-up
};

namespace BaseHooks {

// ---- The screens behind the buttons. A button is shown only while its hook is filled, so
// attaching a screen is one line in an `Install`. The town plays the click sound.

/// The home screen hides itself after the call.
inline Hook<void()> openSearch{"base.openSearch"};
inline Hook<void()> openChat{"base.openChat"};
inline Hook<void()> openSettings{"base.openSettings"};
inline Hook<void()> openRanking{"base.openRanking"};
inline Hook<void()> openBattleReports{"base.openBattleReports"};
/// True asks for the top-up page, false for the goods.
inline Hook<void(bool topUp)> openPremiumShop{"base.openPremiumShop"};
/// Where silver is had.
inline Hook<void()> openMoneyHouse{"base.openMoneyHouse"};

inline Hook<void(Data::BuildingID, int level)> openBuildingInfo{"base.openBuildingInfo"};
inline Hook<void()> openTrain{"base.openTrain"};
inline Hook<void()> openClan{"base.openClan"};
inline Hook<void()> openSpells{"base.openSpells"};
inline Hook<void()> openResearch{"base.openResearch"};

// ---- The options bar

/// The card of a selected obstacle.
inline Hook<void(Handle<Building>)> showTreeCard{"base.showTreeCard"};
inline Hook<void()> hideTreeCard{"base.hideTreeCard"};
/// Takes a tap on the home town's ground, so that it selects nothing.
inline Hook<bool(Int2 cell)> claimsGroundTap{"base.claimsGroundTap"};
/// The building whose walls or roof the player sees at a point of the screen.
inline Hook<Handle<Building>(Vec2 screenPoint)> buildingUnder{"base.buildingUnder"};

// ---- The camera. Points are screen pixels.

/// Empty: the scene's least zoom stays, and neither a double tap nor the Z key does anything.
inline Hook<std::optional<ZoomSettings>()> zoomSettings{"base.zoomSettings"};
inline Hook<bool(Vec2)> hudBlocksCamera{"base.hudBlocksCamera"};
inline Hook<bool(Vec2)> hudClaimsWorldTap{"base.hudClaimsWorldTap"};
/// A troop or a spell is chosen on the battle screen.
inline Hook<bool()> hasDeployChoice{"base.hasDeployChoice"};
inline Hook<void(int x, int y)> placeUnit{"base.placeUnit"};

// ---- The figures of a battle

/// True when the hero's prediction has itself moved this figure in this frame.
inline Hook<bool(Handle<Node>)> drivesFigure{"base.drivesFigure"};

}  // namespace BaseHooks

namespace UpgradeHooks {

// ---- The screens behind a building's action button, which is shown only while its hook is filled

inline Hook<void()> openSect{"base.openSect"};
inline Hook<void()> openArmy{"base.openArmy"};
inline Hook<void()> openTangKinh{"base.openTangKinh"};
/// On its page "buy".
inline Hook<void()> openMarket{"base.openMarket"};

// ---- How buildings look

/// The level whose look a building shows. Empty, it is the level of its record.
inline Hook<std::optional<int>(Handle<Building>)> shownLevel{"base.shownLevel"};
/// The tier of a kind's look at a level.
inline Hook<std::optional<int>(Data::BuildingID, int level)> visualTier{"base.visualTier"};
/// Whether the 3D town has a model of the kind. Only those can be turned.
inline Hook<bool(Data::BuildingID)> hasModel{"base.hasModel"};
/// The side, 0 to 3, on which the 3D town has put a building's door.
inline Hook<std::optional<int>(Handle<Building>)> doorSideOf{"base.doorSideOf"};

}  // namespace UpgradeHooks

}  // namespace Orvessa::Keepwright
