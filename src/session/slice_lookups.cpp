// What the held state says about gear and troops, and the rules of the attack bar.
#include <algorithm>

#include "core/numbers.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

// The floor of 1 keeps units without a size from filling the bar for free.
int Housing(const Data::Unit& unit) {
    return std::max(unit.hosing, 1);
}

/// Null when the formation does not limit that kind.
const ZarnArmyRow* FormationRow(const ZarnState* state, Data::UnitID kind) {
    // Until the player has set a formation, rows in the state limit nothing.
    if (state == nullptr || !state->formationSet) {
        return nullptr;
    }
    const auto row = std::ranges::find(state->army, Data::ToString(kind), &ZarnArmyRow::unitType);
    return row == state->army.end() ? nullptr : &*row;
}

}  // namespace

// The result points into the held state's items, and is null before the first state.
const ZarnItem* ZARN_SliceClient::Equipped(std::string_view slot) {
    if (!state) {
        return nullptr;
    }
    const auto worn = std::ranges::find_if(
        state->items, [&](const ZarnItem& item) { return item.equipped && item.slot == slot; });
    return worn == state->items.end() ? nullptr : &*worn;
}

// Before the first state no unit counts as garrisoned.
bool ZARN_SliceClient::IsGarrisoned(std::int64_t unitDatabaseID) {
    return state && std::ranges::count(state->garrisonUnitIds, unitDatabaseID) > 0;
}

std::optional<Data::Unit> ZARN_SliceClient::PvpHero() {
    return state && state->sectChosen ? state->hero : std::nullopt;
}

int ZARN_SliceClient::HousingOf(std::string_view unitType) {
    // Without a player there are no units to measure, so the smallest size is given.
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

// Both totals belong to one filling of the bar; left over, they would refuse units of the next.
void ZARN_SliceClient::ResetAttackBar() {
    barTaken.clear();
    barCarry = 0;
}

// Deals the kinds out in rounds: three of A followed by one of B gives the indices 0 3 1 2, so a
// limit of two units takes one of each.
std::vector<int> ZARN_SliceClient::AttackBarOrder(const std::vector<Data::Unit>& units) {
    struct Kind {
        int first = 0;
        int seen = 0;
    };
    std::map<Data::UnitID, Kind> kinds;
    std::vector<std::pair<int, int>> turns;  // which of its kind a unit is, then the kind's place
    std::vector<int> order;
    for (int index = 0; index < Count(units); ++index) {
        Kind& kind = kinds.try_emplace(units[index].id, Kind{.first = index}).first->second;
        turns.emplace_back(kind.seen++, kind.first);
        order.push_back(index);
    }
    std::ranges::sort(order, {}, [&](int index) { return turns[index]; });
    return order;
}

bool ZARN_SliceClient::TakeForAttackBar(const Data::Unit& unit) {
    if (IsGarrisoned(unit.databaseID)) {
        return false;
    }
    // Compares with the room that is left: limit 20 with 18 taken leaves 2, so a unit of 5 is
    // refused.
    if (state && state->armyCarry >= 1 && Housing(unit) > state->armyCarry - barCarry) {
        return false;
    }
    if (const ZarnArmyRow* row = FormationRow(state.get(), unit.id)) {
        if (barTaken[unit.id] >= row->formation) {
            return false;
        }
        // Only kinds with a formation row are counted here; barCarry counts every unit accepted.
        ++barTaken[unit.id];
    }
    barCarry += Housing(unit);
    return true;
}

}  // namespace Orvessa::Keepwright
