/*
 * Answers what a kind of troops is in the war and which building trains it. A kind is its index in
 * `KV_UNITS`, and the lists here hold such indices, so moving a row there means changing them too.
 * The rank of a kind leads to its role, and the role to the number of troops in a purchase.
 */
#include "sim/war_units.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::array kRiders = {4, 13};
constexpr std::array kFoot = {0, 1, 2, 3, 5, 6};
constexpr std::array kEngines = {9, 10, 11, 12};
constexpr std::array kLearned = {7, 8};

/// Nobody could buy a kind that is in none of the lists.
constexpr bool IsInOneList(int kind) {
    const auto in = [kind](const auto& list) { return std::ranges::count(list, kind); };
    return in(kRiders) + in(kFoot) + in(kEngines) + in(kLearned) == 1;
}

constexpr bool AreAllForSale() {
    for (int kind = 0; kind < Count(KV_UNITS); ++kind) {
        const bool isBandit = KV_UNITS[kind].uid == Data::UnitID::santac;
        // Every kind but the bandit must be in exactly one list, so one that is listed twice stops
        // the build as well.
        if (IsInOneList(kind) == isBandit) {
            return false;
        }
    }
    return true;
}
static_assert(AreAllForSale(), "a row of KV_UNITS stands in no list of what a building trains");

}  // namespace

int KvKindOf(Data::UnitID id) {
    const auto found = std::ranges::find(KV_UNITS, id, &WarUnit::uid);
    return found != KV_UNITS.end() ? static_cast<int>(found - KV_UNITS.begin()) : -1;
}

// A kind outside the table, such as -1 or the cart's 27, counts as `Front`, and so as `Foot` with
// six to a purchase.
WarRank KvRankOf(int kind) {
    return InRange(kind, KV_UNITS) ? KV_UNITS[kind].rank : WarRank::Front;
}

WarRole KvRoleOf(int kind) {
    switch (KvRankOf(kind)) {
        case WarRank::Flank:
            return WarRole::Horse;
        case WarRank::Siege:
            return WarRole::Siege;
        // Shooters and healers have rows of their own on the march, but count as foot.
        default:
            return WarRole::Foot;
    }
}

std::span<const int> KvUnitsOf(Data::BuildingID building) {
    switch (building) {
        case Data::BuildingID::armycamp:
            return kRiders;
        case Data::BuildingID::barracks:
            return kFoot;
        case Data::BuildingID::darkbarracks:
            return kEngines;
        case Data::BuildingID::voduong:
        case Data::BuildingID::tangkinh:
            return kLearned;
        default:
            return {};
    }
}

int KvPer(int kind) {
    return KvRoleOf(kind) == WarRole::Siege ? 2 : 6;
}

}  // namespace Orvessa::Keepwright
