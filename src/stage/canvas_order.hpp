// Which of the screen's canvases lies over which, the lowest first.
#pragma once

namespace Orvessa::Keepwright::CanvasOrder {

inline constexpr int kNameTags = -100;
inline constexpr int kTownMarks = -1;  ///< bars and icons over the buildings
inline constexpr int kScreens = 0;     ///< the town's own, and the start screen

// ---- Over the town
inline constexpr int kRoom = 900;  ///< a real-time room
inline constexpr int kNextGoal = 1150;
inline constexpr int kNewbieQuest = 1200;
inline constexpr int kNavBar = 3000;
inline constexpr int kPlacement = 3100;  ///< what confirms a new building, wherever that stands
inline constexpr int kArmyPick = 3150;

// ---- Over a battle
inline constexpr int kBattleStrip = 3500;
inline constexpr int kCombatHud = 3600;
inline constexpr int kGeneralsHud = 4000;
inline constexpr int kResultBanner = 4100;

// ---- Over the home screen
inline constexpr int kEventIcon = 4900;

// ---- The hero screens, and what may cover them
inline constexpr int kHeroPanels = 5000;
inline constexpr int kMarket = 5045;
inline constexpr int kPremiumShop = 5050;
inline constexpr int kEventPanel = 5060;
inline constexpr int kMarketTicker = 5060;
inline constexpr int kConfirmBox = 5100;
inline constexpr int kHeroStats = 5150;
inline constexpr int kArmyPickOverPanels = 5200;
inline constexpr int kTreeCard = 5200;
inline constexpr int kBandits = 5200;
inline constexpr int kTower = 5290;
inline constexpr int kFeature = 5300;       ///< the forge, the money house and the friends
inline constexpr int kRewardNotice = 5310;  ///< over whatever the player has opened meanwhile
inline constexpr int kLogin = 6000;
inline constexpr int kLoot = 6000;
inline constexpr int kUltimate = 6000;
inline constexpr int kAwayReport = 6400;
inline constexpr int kLootChest = 6500;

// ---- Over every screen
inline constexpr int kMessageBox = 6500;
inline constexpr int kTerms = 7000;  ///< of use, which the account panel links to
inline constexpr int kToast = 7000;
inline constexpr int kClosedTestNotice = 31000;
inline constexpr int kTestBadge = 31990;
inline constexpr int kConnectionDialog = 32000;
inline constexpr int kPatchScreen = 32000;
inline constexpr int kSafeAreaBars = 32000;
inline constexpr int kTapMarks = 32000;
inline constexpr int kLanguageChooser = 32767;

}  // namespace Orvessa::Keepwright::CanvasOrder
