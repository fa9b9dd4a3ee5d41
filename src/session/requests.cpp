/*
 * Turns each action of the game into one message to the server. The functions return nothing and
 * wait for nothing; answers arrive later through Player::ReceivedPaket. Simple orders pass their
 * values straight to SendRequest, and those with several named fields fill a request struct first.
 * Kinds of units, spells and buildings travel as text, and names that players choose are encoded
 * before they leave.
 */
#include "session/requests.hpp"

#include "data/player_text.hpp"
#include "engine/platform/preferences.hpp"
#include "launch/device.hpp"
#include "net/sender.hpp"
#include "net/wire/accounts.hpp"
#include "net/wire/army.hpp"
#include "net/wire/battle.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright::Requests {
namespace {

using enum RequestsID;

// Takes the settings by value, because encoding the name must not change the caller's copy.
// EditClan and CreateClan both go through here, so the name is encoded exactly once on either
// path.
void SendCharter(RequestsID id, ClanSettings clan) {
    clan.name = Data::EncodeString(clan.name);
    SendRequest(id, clan);
}

}  // namespace

// Sends the building's kind, as no building id exists yet; Replace names a standing building by
// its id.
void Build(Data::BuildingID kind, int x, int y, Layout layout, std::int64_t warPlacementID) {
    SendRequest(BUILD, BuildRequest{.device = ZARN_Device::Id(),
                                    .kind = Data::ToString(kind),
                                    .x = x,
                                    .y = y,
                                    .layout = layout,
                                    .warPlacement = warPlacementID});
}

void Replace(std::int64_t buildingID, int x, int y, Layout layout) {
    SendRequest(REPLACE, MoveRequest{.building = buildingID, .x = x, .y = y, .layout = layout});
}

void Collect(std::int64_t buildingID) {
    SendRequest(COLLECT, buildingID);
}

void Upgrade(std::int64_t buildingID) {
    SendRequest(UPGRADE, buildingID);
}

void InstantBuild(std::int64_t buildingID) {
    SendRequest(INSTANTBUILD, buildingID);
}

void Boost(std::int64_t buildingID) {
    SendRequest(BOOST, buildingID);
}

// Sends the kind of unit, while CancelTrain needs the id of the one entry to drop. Brew and
// CancelBrew differ in the same way.
void Train(Data::UnitID kind) {
    SendRequest(TRAIN, Data::ToString(kind));
}

void CancelTrain(std::int64_t unitID) {
    SendRequest(CANCELTRAIN, unitID);
}

void Brew(Data::SpellID kind) {
    SendRequest(BREW, Data::ToString(kind));
}

void CancelBrew(std::int64_t spellID) {
    SendRequest(CANCELBREW, spellID);
}

// The two overloads share one request id, and `type` tells the server whether the text names a
// unit or a spell.
void Research(Data::UnitID kind) {
    SendRequest(RESEARCH,
                ResearchRequest{.type = Data::ResearchType::unit, .kind = Data::ToString(kind)});
}

void Research(Data::SpellID kind) {
    SendRequest(RESEARCH,
                ResearchRequest{.type = Data::ResearchType::spell, .kind = Data::ToString(kind)});
}

void BuyShield(int pack) {
    SendRequest(BUYSHIELD, pack);
}

void BuyResource(int pack) {
    SendRequest(BUYRESOURCE, pack);
}

void BattleFind(std::int64_t targetToExclude) {
    SendRequest(BATTLEFIND, targetToExclude);
}

// Put together by hand, since the opponent is already a block of bytes and goes in as a payload.
// The order of the writes is the layout of the message: opponent, type, match id, rules.
void BattleStart(ByteView opponent, Data::BattleType type, std::string_view matchId) {
    Packet packet = MakeMessage(BATTLESTART);
    WritePayload(packet, opponent);
    packet.Write(static_cast<int>(type));
    // Only a normal battle has a match id to send. The other types write an empty text, so the
    // field is there in every case and the rules after it keep their place.
    packet.Write(type == Data::BattleType::normal ? matchId : "");
    packet.Write(kNewestBattleRules);
    Sender::TCP_Send(std::move(packet));
}

void BattleFrame(const Data::BattleFrame& frame) {
    SendRequest(BATTLEFRAME, frame);
}

// All three values are sent in every case, also when `surrender` is false.
void BattleEnd(bool surrender, int surrenderFrame, int deploySequence) {
    SendRequest(BATTLEEND, surrender, surrenderFrame, deploySequence);
}

void Scout(std::int64_t target, Data::BattleType type) {
    SendRequest(SCOUT, target, type);
}

void BattleReports() {
    SendRequest(BATTLEREPORTS);
}

void BattleReport(std::int64_t reportID) {
    SendRequest(BATTLEREPORT, reportID);
}

void OpenClan(std::int64_t clanID) {
    SendRequest(OPENCLAN, OpenClanRequest{.clan = clanID});
}

void GetClans(int page) {
    SendRequest(GETCLANS, page);
}

void JoinClan(std::int64_t clanID) {
    SendRequest(JOINCLAN, clanID);
}

void LeaveClan() {
    SendRequest(LEAVECLAN);
}

// Takes the same settings as CreateClan; the request id alone tells the two apart.
void EditClan(const ClanSettings& clan) {
    SendCharter(EDITCLAN, clan);
}

void CreateClan(const ClanSettings& clan) {
    SendCharter(CREATECLAN, clan);
}

void JoinRequests() {
    SendRequest(JOINREQUESTS);
}

// One message serves both decisions, so a refusal is sent as well, with `accept` false.
void JoinResponse(std::int64_t requestID, bool accept) {
    SendRequest(JOINRESPONSE, JoinDecision{.request = requestID, .accept = accept});
}

void KickMember(std::int64_t memberID) {
    SendRequest(KICKMEMBER, memberID);
}

// Carries the rank the caller passes in next to the member, as DemoteMember does, whereas
// KickMember sends the id alone.
void PromoteMember(std::int64_t memberID, int seenRank) {
    SendRequest(PROMOTEMEMBER, RankStep{.member = memberID, .seen = seenRank});
}

void DemoteMember(std::int64_t memberID, int seenRank) {
    SendRequest(DEMOTEMEMBER, RankStep{.member = memberID, .seen = seenRank});
}

void OpenWar() {
    SendRequest(OPENWAR);
}

// The whole list is serialized into a single field.
void StartWar(const std::vector<std::int64_t>& memberIDs) {
    SendRequest(STARTWAR, Data::Serialize(memberIDs));
}

void CancelWar() {
    SendRequest(CANCELWAR);
}

void WarAttack(std::int64_t memberID) {
    SendRequest(WARATTACK, memberID);
}

void WarReportList() {
    SendRequest(WARREPORTLIST);
}

void WarReport(std::int64_t warID) {
    SendRequest(WARREPORT, warID);
}

void GetChats(Data::ChatType type, std::int64_t newestMessageID) {
    SendRequest(GETCHATS, type, newestMessageID);
}

void SendChat(std::string_view text, Data::ChatType type) {
    // The clan's id is taken from the last synced record, which needs a live Player. For other
    // chats, or without a session, 0 is sent in its place.
    const bool toClan = type == Data::ChatType::clan && Player::instanse;
    SendRequest(SENDCHAT, text, type, toClan ? Player::instanse->data.clanID : std::int64_t{0});
}

void ReportChat(std::int64_t messageID) {
    SendRequest(REPORTCHAT, messageID);
}

void PlayersRank(int page) {
    SendRequest(PLAYERSRANK, page);
}

// Reads the token that Player::AuthAnswered stored under the same key. The name goes out as it is
// stored, already in Base64, so it is not encoded again here.
void Auth() {
    SendRequest(AUTH, SignInRequest{.device = ZARN_Device::Id(),
                                    .token = Preferences::GetString(Player::password_key()),
                                    .name = Preferences::GetString(Player::username_key())});
}

// The views are copied into strings because the request struct holds its own text.
void SendCode(std::string_view email) {
    SendRequest(SENDCODE,
                MailCodeRequest{.device = ZARN_Device::Id(), .email = std::string(email)});
}

void ConfirmCode(std::string_view email, std::string_view code) {
    SendRequest(CONFIRMCODE, MailCodeConfirmation{.device = ZARN_Device::Id(),
                                                  .email = std::string(email),
                                                  .code = std::string(code)});
}

// Has the same fields as SendCode under another request id; EmailConfirm and ConfirmCode are
// paired likewise.
void EmailCode(std::string_view email) {
    SendRequest(EMAILCODE,
                MailCodeRequest{.device = ZARN_Device::Id(), .email = std::string(email)});
}

void EmailConfirm(std::string_view email, std::string_view code) {
    SendRequest(EMAILCONFIRM, MailCodeConfirmation{.device = ZARN_Device::Id(),
                                                   .email = std::string(email),
                                                   .code = std::string(code)});
}

// Names the device, not the account.
void Logout() {
    SendRequest(LOGOUT, ZARN_Device::Id());
}

// Encodes the name as SendCharter does for clans, so callers pass it as it was typed.
void Rename(std::string_view name) {
    SendRequest(RENAME, Data::EncodeString(name));
}

}  // namespace Orvessa::Keepwright::Requests
