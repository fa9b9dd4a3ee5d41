// The requests of the hero extension.
#include "session/player.hpp"
#include "session/send.hpp"
#include "session/slice_client.hpp"
#include "session/telemetry/funnel.hpp"

namespace Orvessa::Keepwright {
namespace {

// RemoveWall and CancelBuild take no confirm argument and send this instead, so the player has to
// be asked before they are called.
constexpr bool kConfirmed = true;

}  // namespace

void ZARN_SliceClient::Send(Packet packet) {
    Sender::TCP_Send(packet);
}

void ZARN_SliceClient::RequestState() {
    SendRequest(STATE);
}

void ZARN_SliceClient::Equip(std::int64_t itemID, std::string_view targetSlot) {
    // Fields are written in this order, each by its C++ type, so changing a parameter's type or
    // place changes the message.
    SendRequest(EQUIP, itemID, targetSlot);
}

void ZARN_SliceClient::Unequip(std::string_view slot) {
    SendRequest(UNEQUIP, slot);
}

void ZARN_SliceClient::SectUp() {
    SendRequest(SECTUP);
}

void ZARN_SliceClient::OpenStage(int stageID) {
    SendRequest(PVEOPEN, stageID);
}

void ZARN_SliceClient::ChooseSect(std::string_view sectID) {
    // Recorded on every call, before the request goes out; the prefix alone tells a route from a
    // sect.
    ZARN_Funnel::Ev("sect_pick", sectID.starts_with("ROUTE:") ? "nhanh" : "phai");
    SendRequest(SECTCHOOSE, sectID);
}

void ZARN_SliceClient::SkillUp(std::string_view skillID) {
    SendRequest(SKILLUP, skillID);
}

void ZARN_SliceClient::Learn(std::int64_t manualItemID) {
    SendRequest(LEARN, manualItemID);
}

void ZARN_SliceClient::BuyManual(std::string_view itemKey) {
    SendRequest(MANUALBUY, itemKey);
}

void ZARN_SliceClient::SetGarrison(std::string_view unitType, int count) {
    SendRequest(GARRISON, unitType, count);
}

void ZARN_SliceClient::SetFormation(std::string_view unitType, int count) {
    SendRequest(FORMATION, unitType, count);
}

void ZARN_SliceClient::Loadout(std::string_view kind, LoadoutOperation op, int idx, int idx2,
                               std::string_view skillId) {
    // An empty kind is sent as "ACTIVE". `op`, `idx` and `idx2` go out for every operation, used
    // or not.
    SendRequest(LOADOUT, kind.empty() ? "ACTIVE" : kind, op, idx, idx2, skillId);
}

// Writes all seven fields whatever the operation is; those a caller does not name go out with
// their defaults.
void ZARN_SliceClient::Inv(const InventoryRequest& request) {
    SendRequest(INV, request.op, request.id, request.confirm, request.white, request.blue,
                request.n, request.total);
}

void ZARN_SliceClient::ShopOpen() {
    Inv({.op = INV_SHOP_OPEN});
}

void ZARN_SliceClient::ShopClose() {
    Inv({.op = INV_SHOP_CLOSE});
}

void ZARN_SliceClient::Sell(std::int64_t itemID, bool confirm) {
    // `confirm` is passed on as given, so the same item can be sent first without and then with
    // the player's consent.
    Inv({.op = INV_SELL, .id = itemID, .confirm = confirm});
}

void ZARN_SliceClient::QuickSell(bool white, bool blue, int n, int total) {
    // Confirmed from the start, unlike Sell and Discard, which leave that to the caller.
    Inv({.op = INV_QUICKSELL,
         .confirm = true,
         .white = white,
         .blue = blue,
         .n = n,
         .total = total});
}

void ZARN_SliceClient::Discard(std::int64_t itemID, bool confirm) {
    Inv({.op = INV_DISCARD, .id = itemID, .confirm = confirm});
}

void ZARN_SliceClient::UseItem(std::int64_t itemID) {
    Inv({.op = INV_USE, .id = itemID});
}

void ZARN_SliceClient::ToggleGate(std::int64_t wallDatabaseID) {
    // Raised before the request goes out, so it is already on when the answering state arrives.
    syncAfterState = true;
    SendRequest(GATE, wallDatabaseID);
}

void ZARN_SliceClient::RemoveWall(std::int64_t wallDatabaseID) {
    syncAfterState = true;
    SendRequest(REMOVEWALL, wallDatabaseID, kConfirmed);
}

void ZARN_SliceClient::Rotate(std::int64_t buildingDatabaseID, int rot) {
    // A turned building has to reach the town through a sync, which the next state will rush.
    syncAfterState = true;
    SendRequest(ROTATE, buildingDatabaseID, rot);
}

void ZARN_SliceClient::CancelBuild(std::int64_t buildingDatabaseID) {
    SendRequest(CANCELBUILD, buildingDatabaseID, kConfirmed);
    // Comes after the request, so that the sync follows the order whose effect it is to show. No
    // flag is needed, as nothing waits for a state.
    Player::RushSync();
}

}  // namespace Orvessa::Keepwright
