/*
 * Moves a town forward in time, from one finished work to the next. PassTime lets the mines
 * produce up to the earliest end that is due, finishes that work and repeats, then produces up to
 * `now`. Town::time marks how far production has been counted.
 */
#include "server/town/passing_time.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Server {
namespace {

double HoursBetween(DateTime from, DateTime to) {
    return std::max(0.0, (to - from).TotalHours());
}

void Produce(const Town& town, TownBuilding& mine, DateTime from, DateTime to) {
    const BuildingKind& kind = KindOf(town.realm, mine.kind);
    if (!kind.IsMine() || mine.work) {
        return;
    }
    // The full span already holds the boosted hours, so they add only the factor less one: with a
    // factor of 2, 3 hours of which 1 is boosted count as 4.
    const double boosted = HoursBetween(from, std::min(to, mine.boostEnd.value_or(from)));
    const double hours =
        HoursBetween(from, to) + boosted * (TownRulesOf(town.realm).boostFactor - 1.0);
    const double full = kind.holds.At(mine.level).*kind.Product();
    mine.produce = std::min(full, mine.produce + hours * WholeAt(kind.hourly, mine.level));
}

void ProduceUntil(Town& town, DateTime until) {
    for (TownBuilding& building : town.buildings) {
        Produce(town, building, town.time, until);
    }
    town.time = std::max(town.time, until);
}

/// The building whose work ends first, if that is no later than `now`.
TownBuilding* NextDue(Town& town, DateTime now) {
    TownBuilding* next = nullptr;
    for (TownBuilding& building : town.buildings) {
        if (building.work && building.work->end <= (next ? next->work->end : now)) {
            next = &building;
        }
    }
    return next;
}

}  // namespace

void PassTime(Town& town, DateTime now) {
    // Production is counted up to each end, since a mine yields nothing during its work and by its
    // new level afterwards. FinishWork clears the work or removes the building, so the loop comes
    // to an end.
    while (TownBuilding* due = NextDue(town, now)) {
        ProduceUntil(town, due->work->end);
        FinishWork(town, *due);
    }
    ProduceUntil(town, now);
}

void FinishWork(Town& town, TownBuilding& building) {
    const BuildingKind& kind = KindOf(town.realm, building.kind);
    if (building.kind == Data::BuildingID::obstacle) {
        // The XP is read before Remove, after which `building` must not be used.
        town.GrantXp(kind.Xp(building.level));
        town.Remove(building.id);
        return;
    }
    building.work.reset();
    ++building.level;
    town.GrantXp(kind.Xp(building.level));
    town.completed.push_back(building);
}

}  // namespace Orvessa::Keepwright::Server
