/*
 * Sends the hero extension's requests, answers lookups from the last held state, and decides which
 * units go on the attack bar. Orders that must count once go through SendOnce; the others go
 * straight to SendRequest and may be repeated. Troop counts are noted in troopOrders before they
 * are sent, so that the next step builds on the last wish and not on an older state. Incoming
 * packets enter through Handle, which passes the extension's ids to AnswerRouter.
 */
#include "session/slice_client.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "data/building_limits.hpp"
#include "net/sender.hpp"
#include "net/wire/town.hpp"
#include "session/order_once.hpp"
#include "session/player.hpp"
#include "session/router.hpp"
#include "session/telemetry/funnel.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

// Counts a unit without a positive size as 1, so that each unit taken uses some of the carrying
// limit.
int Housing(const Data::Unit& unit) {
    return std::max(unit.hosing, 1);
}

/// Null when the formation does not limit that kind.
const ZarnArmyRow* FormationRow(const ZarnState* state, Data::UnitID kind) {
    if (state == nullptr || !state->formationSet) {
        return nullptr;
    }
    const auto row = std::ranges::find(state->army, Data::ToString(kind), &ZarnArmyRow::unitType);
    return row == state->army.end() ? nullptr : &*row;
}

// Notes the wish before sending it, since AddToGarrison and AddToFormation read it back through
// TroopsAskedFor.
void SetTroops(RequestsID request, std::string_view kind, int count) {
    ZARN_SliceClient::troopOrders.Sent(request, kind, count);
    SendRequest(request, TroopsRequest{.kind = std::string(kind), .count = count});
}

// The member pointer picks the garrison or the formation column of the row. Without a state or a
// row the held count is 0, and the result is never negative.
int TroopsAskedFor(RequestsID request, std::string_view kind, int ZarnArmyRow::* count) {
    const auto& state = ZARN_SliceClient::state;
    const ZarnArmyRow* row = state ? FindIn(state->army, kind, &ZarnArmyRow::unitType) : nullptr;
    const int held = row == nullptr ? 0 : row->*count;
    return std::max(0, ZARN_SliceClient::troopOrders.CountOf(request, kind, held));
}

// Cuts the count to the limit before stepping, so that a step down from an excess shows at once:
// count 12, more -1, most 10 gives 9, where stepping first would give 10.
int Step(int count, int more, int most) {
    return Clamp(std::min(count, most) + more, 0, most);
}

}  // namespace

void ZARN_SliceClient::Forget() {
    state.reset();
    stateVersion = 0;
    lastMessage.clear();
    lastWallCap = 0;
    // This cap lives outside the class, so it has to be cleared by name or the next account would
    // start with it.
    Data::zarnWallCapFromServer = 0;
    syncAfterState = false;
    battleHero.reset();
    battleStage = 0;
    inPve = false;
    lastResult.reset();
    ResetAttackBar();
}

void ZARN_SliceClient::Send(Packet packet) {
    Sender::TCP_Send(packet);
}

void ZARN_SliceClient::RequestState() {
    SendRequest(STATE);
}

/// Without limits on the troops to take, the attack bar needs no newer state. Nor does it in a room
/// or on a hero's page, where a state would tell his progress over the fight, replace the last
/// answer, or end the wait for the next.
void ZARN_SliceClient::FollowTraining() {
    // Returns before the count is noted, so troops trained meanwhile are still noticed later: with
    // 5 noted before a fight and 8 ready after it, the next call compares 8 with 5 and asks for a
    // state.
    if (Stage::room.isOpen || Stage::IsOpen(Stage::Panel::HeroScreens) || lock.IsOn()) {
        return;
    }
    static OfAccount<std::ptrdiff_t> trained;
    const auto now = std::ranges::count_if(Player::instanse->data.units, &Data::Unit::ready);
    const std::optional<std::ptrdiff_t> last = trained;
    trained = now;
    // The first call has nothing to compare with and only notes the count.
    if (last && *last != now && state && state->formationSet) {
        RequestState();
    }
}

void ZARN_SliceClient::Equip(std::int64_t itemID, std::string_view targetSlot) {
    SendRequest(EQUIP, EquipRequest{.item = itemID, .slot = std::string(targetSlot)});
}

void ZARN_SliceClient::Unequip(std::string_view slot) {
    SendOnce(UNEQUIP, slot);
}

void ZARN_SliceClient::SectUp() {
    SendOnce(SECTUP);
}

void ZARN_SliceClient::OpenStage(int stageID) {
    SendOnce(PVEOPEN, stageID);
}

void ZARN_SliceClient::ChooseSect(std::string_view sectID) {
    // The event is recorded only when SendOnce returns true, so a press it turns down is not
    // counted as a choice.
    if (SendOnce(SECTCHOOSE, sectID)) {
        ZARN_Funnel::Ev("sect_pick", sectID.starts_with("ROUTE:") ? "nhanh" : "phai");
    }
}

void ZARN_SliceClient::SkillUp(std::string_view skillID) {
    SendOnce(SKILLUP, skillID);
}

void ZARN_SliceClient::Learn(std::int64_t manualItemID) {
    SendOnce(LEARN, manualItemID);
}

void ZARN_SliceClient::BuyManual(std::string_view itemKey) {
    SendOnce(MANUALBUY, itemKey);
}

void ZARN_SliceClient::SetGarrison(std::string_view unitType, int count) {
    SetTroops(GARRISON, unitType, count);
}

void ZARN_SliceClient::SetFormation(std::string_view unitType, int count) {
    SetTroops(FORMATION, unitType, count);
}

// Starts from the count last asked for, so quick presses add up before any answer: from 3, two
// presses of +1 ask for 4 and then 5, if `most` allows.
void ZARN_SliceClient::AddToGarrison(std::string_view unitType, int more, int most) {
    SetGarrison(unitType, Step(GarrisonOf(unitType), more, most));
}

void ZARN_SliceClient::AddToFormation(std::string_view unitType, int more, int most) {
    SetFormation(unitType, Step(FormationOf(unitType), more, most));
}

int ZARN_SliceClient::GarrisonOf(std::string_view unitType) {
    return TroopsAskedFor(GARRISON, unitType, &ZarnArmyRow::garrison);
}

int ZARN_SliceClient::FormationOf(std::string_view unitType) {
    return TroopsAskedFor(FORMATION, unitType, &ZarnArmyRow::formation);
}

// Goes out on every call, without SendOnce. The texts are copied into the request, so the caller's
// views need not outlive the call.
void ZARN_SliceClient::Loadout(std::string_view kind, LoadoutOperation op, int idx, int idx2,
                               std::string_view skillId) {
    SendRequest(LOADOUT, LoadoutChange{.kind = std::string(kind.empty() ? "ACTIVE" : kind),
                                       .operation = op,
                                       .slot = idx,
                                       .second = idx2,
                                       .skillId = std::string(skillId)});
}

void ZARN_SliceClient::Inv(const BagOrder& order) {
    SendRequest(INV, order);
}

void ZARN_SliceClient::ShopOpen() {
    Inv({.operation = INV_SHOP_OPEN});
}

void ZARN_SliceClient::ShopClose() {
    Inv({.operation = INV_SHOP_CLOSE});
}

void ZARN_SliceClient::Sell(std::int64_t itemID, bool confirm) {
    SendOnce(INV, BagOrder{.operation = INV_SELL, .itemId = itemID, .confirmed = confirm});
}

// Takes no confirm argument and sends the order as confirmed, so any question to the player has to
// come before this call.
void ZARN_SliceClient::QuickSell(bool white, bool blue, int n, int total) {
    SendOnce(INV, BagOrder{.operation = INV_QUICKSELL,
                           .confirmed = true,
                           .white = white,
                           .blue = blue,
                           .count = n,
                           .total = total});
}

void ZARN_SliceClient::Discard(std::int64_t itemID, bool confirm) {
    SendOnce(INV, BagOrder{.operation = INV_DISCARD, .itemId = itemID, .confirmed = confirm});
}

void ZARN_SliceClient::UseItem(std::int64_t itemID) {
    SendOnce(INV, BagOrder{.operation = INV_USE, .itemId = itemID});
}

void ZARN_SliceClient::ToggleGate(std::int64_t wallDatabaseID) {
    // The flag is raised only for an order that SendOnce accepted; one turned down brings no
    // change that a sync would have to fetch.
    if (SendOnce(GATE, wallDatabaseID)) {
        syncAfterState = true;
    }
}

void ZARN_SliceClient::RemoveWall(std::int64_t wallDatabaseID) {
    if (SendOnce(REMOVEWALL, RemovalRequest{.building = wallDatabaseID, .confirmed = true})) {
        syncAfterState = true;
    }
}

void ZARN_SliceClient::Rotate(std::int64_t buildingDatabaseID, int rot) {
    // Rotate does not go through SendOnce, so the flag is raised on every call.
    syncAfterState = true;
    SendRequest(ROTATE, TurnRequest{.building = buildingDatabaseID, .doorSide = rot});
}

void ZARN_SliceClient::CancelBuild(std::int64_t buildingDatabaseID) {
    if (SendOnce(CANCELBUILD, RemovalRequest{.building = buildingDatabaseID, .confirmed = true})) {
        // Rushes the sync directly instead of leaving it to the next state through syncAfterState.
        Player::RushSync();
    }
}

const ZarnItem* ZARN_SliceClient::Equipped(std::string_view slot) {
    if (!state) {
        return nullptr;
    }
    const auto worn = std::ranges::find_if(
        state->items, [&](const ZarnItem& item) { return item.equipped && item.slot == slot; });
    return worn == state->items.end() ? nullptr : &*worn;
}

bool ZARN_SliceClient::IsGarrisoned(std::int64_t unitDatabaseID) {
    return state && std::ranges::count(state->garrisonUnitIds, unitDatabaseID) > 0;
}

// Can be empty even after a sect is chosen, when the state carries no hero.
std::optional<Data::Unit> ZARN_SliceClient::PvpHero() {
    return state && state->sectChosen ? state->hero : std::nullopt;
}

// Takes the size from the first of the player's units of that type, so a type the player has none
// of counts as 1.
int ZARN_SliceClient::HousingOf(std::string_view unitType) {
    if (!Player::instanse) {
        return 1;
    }
    for (const Data::Unit& unit : Player::instanse->data.units) {
        if (Data::ToString(unit.id) == unitType) {
            return Housing(unit);
        }
    }
    return 1;
}

void ZARN_SliceClient::ResetAttackBar() {
    barTaken.clear();
    barCarry = 0;
}

// Sorts by a unit's turn within its kind, then by where that kind first appears. For the kinds A A
// B A B the pairs are (0,0) (1,0) (0,2) (2,0) (1,2), and the order is 0 2 1 4 3, that is A B A B
// A.
std::vector<int> ZARN_SliceClient::AttackBarOrder(const std::vector<Data::Unit>& units) {
    struct Kind {
        int first = 0;
        int seen = 0;
    };
    std::map<Data::UnitID, Kind> kinds;
    std::vector<std::pair<int, int>> turns;  // which of its kind a unit is, then the kind's place
    std::vector<int> order;
    for (int index = 0; index < Count(units); ++index) {
        // try_emplace leaves an existing entry alone, so `first` stays the index of the kind's
        // first unit.
        Kind& kind = kinds.try_emplace(units[index].id, Kind{.first = index}).first->second;
        turns.emplace_back(kind.seen++, kind.first);
        order.push_back(index);
    }
    // No two units share a pair, so the result is fixed even though this sort is not stable.
    std::ranges::sort(order, {}, [&](int index) { return turns[index]; });
    return order;
}

// Every check comes before the counters change, so a refused unit uses up nothing and a later,
// smaller one may still fit.
bool ZARN_SliceClient::TakeForAttackBar(const Data::Unit& unit) {
    if (IsGarrisoned(unit.databaseID)) {
        return false;
    }
    // A limit below 1 means no limit. With a limit of 10 and 8 taken, a unit of 3 is refused and
    // one of 2 is accepted.
    if (state && state->armyCarry >= 1 && Housing(unit) > state->armyCarry - barCarry) {
        return false;
    }
    if (const ZarnArmyRow* row = FormationRow(state.get(), unit.id)) {
        // The count of a new kind starts at 0, so a formation of 0 keeps the whole kind off the
        // bar.
        if (barTaken[unit.id] >= row->formation) {
            return false;
        }
        ++barTaken[unit.id];
    }
    barCarry += Housing(unit);
    return true;
}

bool ZARN_SliceClient::Handle(int id, Packet& packet) {
    try {
        return HandleInner(id, packet);
    } catch (const std::exception& error) {
        Log::Warning("[SLICENET] goi {} loi: {}", id, error.what());
        // The packet may be partly read by now, so it is reported as handled to keep the base game
        // from reading on in the middle of it.
        return true;
    }
}

bool ZARN_SliceClient::HandleInner(int id, Packet& packet) {
    const auto answer = static_cast<RequestsID>(id);
    // Ids below STATE are not looked up here and are left to the caller with the packet untouched.
    return answer >= STATE && AnswerRouter::Route(answer, packet);
}

}  // namespace Orvessa::Keepwright
