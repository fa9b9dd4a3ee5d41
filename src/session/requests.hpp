#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/bytes.hpp"
#include "data/battle_report.hpp"
#include "data/kinds.hpp"
#include "net/wire/clan.hpp"
#include "net/wire/town.hpp"

/// The requests of the base game. None waits: the answers come through `Answers`. Names are given
/// as the player typed them, and encoded here. The hero's requests are in `ZARN_SliceClient`.
namespace Orvessa::Keepwright::Requests {

// ---- The town

using Layout = LayoutKind;

void Build(Data::BuildingID kind, int x, int y, Layout layout, std::int64_t warPlacementID);
void Replace(std::int64_t buildingID, int x, int y, Layout layout);
void Collect(std::int64_t buildingID);
/// Begins the next level of a building, or the clearing of an obstacle.
void Upgrade(std::int64_t buildingID);
void InstantBuild(std::int64_t buildingID);
void Boost(std::int64_t buildingID);

// ---- The army and the store

void Train(Data::UnitID kind);
void CancelTrain(std::int64_t unitID);
void Brew(Data::SpellID kind);
void CancelBrew(std::int64_t spellID);
void Research(Data::UnitID kind);
void Research(Data::SpellID kind);
void BuyShield(int pack);
void BuyResource(int pack);

// ---- Battles

void BattleFind(std::int64_t targetToExclude);
/// `opponent` is a compressed `Data::OpponentData`.
/// `matchId` is that of the last find; it is sent only for a normal battle.
void BattleStart(ByteView opponent, Data::BattleType type, std::string_view matchId);
void BattleFrame(const Data::BattleFrame& frame);
/// `deploySequence` counts the frames sent since the battle was displayed.
void BattleEnd(bool surrender, int surrenderFrame, int deploySequence);
void Scout(std::int64_t target, Data::BattleType type);
void BattleReports();
void BattleReport(std::int64_t reportID);

// ---- Clans and their wars

/// With the name as the player typed it.
using ClanSettings = ClanCharter;

/// 0 is the player's own.
void OpenClan(std::int64_t clanID = 0);
void GetClans(int page);
void JoinClan(std::int64_t clanID);
void LeaveClan();
void EditClan(const ClanSettings& clan);
void CreateClan(const ClanSettings& clan);
void JoinRequests();
void JoinResponse(std::int64_t requestID, bool accept);
void KickMember(std::int64_t memberID);
// Refused if the member's rank is no longer `seenRank`.
void PromoteMember(std::int64_t memberID, int seenRank);
void DemoteMember(std::int64_t memberID, int seenRank);

void OpenWar();
void StartWar(const std::vector<std::int64_t>& memberIDs);
void CancelWar();
void WarAttack(std::int64_t memberID);
void WarReportList();
void WarReport(std::int64_t warID);

// ---- Chat and ranking

void GetChats(Data::ChatType type, std::int64_t newestMessageID);
/// The text goes as it is given. A clan message carries the account's clan.
void SendChat(std::string_view text, Data::ChatType type);
void ReportChat(std::int64_t messageID);
void PlayersRank(int page);

// ---- The account

/// Signs the connection in with the stored token and user name.
void Auth();
/// Recovering an account by its e-mail address, in the start scene.
void SendCode(std::string_view email);
void ConfirmCode(std::string_view email, std::string_view code);
/// Giving the signed-in account an e-mail address.
void EmailCode(std::string_view email);
void EmailConfirm(std::string_view email, std::string_view code);
void Logout();
void Rename(std::string_view name);

}  // namespace Orvessa::Keepwright::Requests
