// The fixed numbers of the game that the client and the server share.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace Orvessa::Keepwright::Data {

// Town and army.

/// Marks the hero among the units of a deployment.
inline constexpr std::int64_t zarnHeroDatabaseID = 900000001;
/// Of the base template; the progression table goes one further.
inline constexpr int maxTownHallLevel = 10;
/// A mine offers collection from this amount on.
inline constexpr int minGoldCollect = 10;
inline constexpr int minElixirCollect = 10;
inline constexpr int minDarkElixirCollect = 10;
inline constexpr int ZARN_TROOP_MAX = 10;  ///< highest troop level
inline constexpr int ZARN_SKILL_MAX = 10;  ///< highest hero skill level

// Grid and battle.

inline constexpr int gridSize = 45;              ///< cells a side
inline constexpr float gridCellSize = 1.0f;      ///< world units
inline constexpr int battleGridOffset = 2;       ///< cells added on each side in battle
inline constexpr int battleDuration = 120;       ///< seconds
inline constexpr int battlePrepDuration = 30;    ///< seconds
inline constexpr float battleFrameRate = 0.05f;  ///< seconds a frame: a period, not a frequency
/// What crossing an undamaged wall adds to the length of a path, in cells.
inline constexpr int battleTilesWorthOfOneWall = 15;
/// A ground unit within this many cells joins an attack on a wall.
inline constexpr int battleGroupWallAttackRadius = 5;
inline constexpr int shieldMinutesAmountToBattleLost = 180;

// Clans and their wars.

inline constexpr int clanMaxMembers = 40;
inline constexpr int clansPerPage = 20;
inline constexpr int clanNameMinLength = 3;
inline constexpr int clanJoinTimeGapHours = 24;
inline constexpr int clanCreatePrice = 500;
inline constexpr int clanWarAttacksPerPlayer = 2;
inline constexpr int clanWarPrepHours = 24;
inline constexpr int clanWarBattleHours = 24;
/// The only team sizes of a war.
inline constexpr std::array clanWarAvailableCounts = {5, 10, 15, 20};

// Weights for matching two clans.

inline constexpr double clanWarMatchMinPercentage = 0.7;
inline constexpr double clanWarMatchTownHallEffectPercentage = 0.6;
inline constexpr double clanWarMatchSpellFactoryEffectPercentage = 0.05;
inline constexpr double clanWarMatchDarkSpellFactoryEffectPercentage = 0.05;
inline constexpr double clanWarMatchBarracksEffectPercentage = 0.05;
inline constexpr double clanWarMatchDarkBarracksEffectPercentage = 0.05;
inline constexpr double clanWarMatchCampsEffectPercentage = 0.2;

// Who may do what in a clan, as `ClanRank` values: the leader and the co-leaders.

inline constexpr std::array clanRanksWithEditPermission = {1, 2};
inline constexpr std::array clanRanksWithWarPermission = {1, 2};
inline constexpr std::array clanRanksWithKickMembersPermission = {1, 2};
inline constexpr std::array clanRanksWithAcceptJoinRequstsPermission = {1, 2};
inline constexpr std::array clanRanksWithPromoteMembersPermission = {1, 2};

// Chat.

inline constexpr int globalChatArchiveMaxMessages = 30;
inline constexpr int clanChatArchiveMaxMessages = 30;
inline constexpr int chatSyncPeriod = 2;  ///< seconds between refreshes of an open chat

// Account codes.

inline constexpr std::string_view mysqlDateTimeFormat = "%Y-%m-%d %H:%i:%s";
inline constexpr int recoveryCodeExpiration = 300;
inline constexpr int confirmationCodeExpiration = 300;
inline constexpr int recoveryCodeLength = 6;

}  // namespace Orvessa::Keepwright::Data
