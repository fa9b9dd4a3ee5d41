/*
 * Keeps a town's stock, buildings and xp, and moves the town through time. PassTime drives the
 * latter: it takes finished work in the order of its end, lets the mines produce up to that
 * moment, and then has FinishWork change the building. Levels and work thus stay the same within a
 * step, and the town's time marks how far production has been counted.
 */
#include "server/town/town.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "data/economy.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

double HoursBetween(DateTime from, DateTime to) {
    return std::max(0.0, (to - from).TotalHours());
}

/// A mine that is worked on produces nothing, and its paid boost waits until it does again.
void Rest(TownBuilding& mine, DateTime from, DateTime to) {
    // An empty boostEnd compares below every time, so a mine without a boost is left alone, as is
    // one whose boost had already run out.
    if (mine.boostEnd > from && to > from) {
        mine.boostEnd = *mine.boostEnd + (to - from);
    }
}

void Produce(const Town& town, TownBuilding& mine, DateTime from, DateTime to) {
    const BuildingKind& kind = KindOf(town.realm, mine.kind);
    if (!kind.IsMine()) {
        return;
    }
    if (mine.work) {
        return Rest(mine, from, to);
    }
    // Only the part of the span before boostEnd is boosted. Of 4 hours with 1 boosted at a factor
    // of 2, the mine gets 4 + 1 * (2 - 1) = 5 hours' worth.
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
    // A `until` that lies before the town's time must not turn it back, or the same hours would be
    // produced twice.
    town.time = std::max(town.time, until);
}

/// The building whose work ends first, if that is no later than `now`.
TownBuilding* NextDue(Town& town, DateTime now) {
    TownBuilding* next = nullptr;
    for (TownBuilding& building : town.buildings) {
        // The limit shrinks from `now` to the earliest end found so far.
        if (building.work && building.work->end <= (next ? next->work->end : now)) {
            next = &building;
        }
    }
    return next;
}

}  // namespace

TownBuilding* Town::Find(std::int64_t id) {
    return FindById(buildings, id);
}

int Town::Count(Data::BuildingID kind) const {
    return static_cast<int>(std::ranges::count(buildings, kind, &TownBuilding::kind));
}

int Town::LevelOf(Data::BuildingID kind) const {
    int highest = 0;
    for (const TownBuilding& building : buildings) {
        if (building.kind == kind) {
            highest = std::max(highest, building.level);
        }
    }
    return highest;
}

int Town::Housing(Data::BuildingID kind) const {
    int housing = 0;
    for (const TownBuilding& building : buildings) {
        if (building.kind == kind && building.level > 0) {
            housing += WholeAt(KindOf(realm, kind).housing, building.level);
        }
    }
    return housing;
}

Goods Town::Capacity() const {
    Goods capacity;
    for (const TownBuilding& building : buildings) {
        const BuildingKind& kind = KindOf(realm, building.kind);
        // What a mine holds is its own waiting produce, which is no room for the stock.
        if (building.level > 0 && !kind.IsMine()) {
            capacity = capacity + kind.holds.At(building.level);
        }
    }
    return capacity;
}

bool Town::Spend(const Goods& price) {
    if (!stock.Covers(price)) {
        return false;
    }
    stock = stock - price;
    // With 50 gems, 30 of them given, a price of 40 leaves 10 gems and none of them given.
    givenGems = std::max(0, givenGems - price.gems);
    return true;
}

Goods Town::Fitting(const Goods& goods) const {
    const Goods room = Capacity() - stock;
    Goods fitting = goods;
    for (const auto currency : kStoredGoods) {
        // Room is negative when the stock exceeds the capacity. The floor of 0 keeps a grant from
        // taking goods away.
        fitting.*currency = std::max(0, std::min(goods.*currency, room.*currency));
    }
    return fitting;
}

Goods Town::Grant(const Goods& goods) {
    const Goods taken = Fitting(goods);
    stock = stock + taken;
    return taken;
}

void Town::GrantXp(int gained) {
    xp += gained;
    // One gain may pass several levels. Where a level needs 30, having 20 and gaining 25 leaves 15
    // toward the next.
    while (xp >= Data::GetNexLevelRequiredXp(level)) {
        xp -= Data::GetNexLevelRequiredXp(level);
        ++level;
    }
}

TownBuilding& Town::Add(Data::BuildingID kind, int buildingLevel, Cell cell) {
    constexpr std::int64_t kIdsPerTown = 1'000'000'000;
    // Remove does not lower buildingsAdded, so the id of a removed building is not handed out
    // again. The third building of account 7 gets 7000000003.
    const std::int64_t id = account * kIdsPerTown + ++buildingsAdded;
    buildings.push_back({.id = id, .kind = kind, .level = buildingLevel, .home = cell});
    return buildings.back();
}

void Town::Remove(std::int64_t id) {
    std::erase_if(buildings, [id](const TownBuilding& building) { return building.id == id; });
}

void PassTime(Town& town, DateTime now) {
    while (TownBuilding* due = NextDue(town, now)) {
        // This has to come before FinishWork: a mine must rest up to the end of its work, and only
        // then produce at its new level.
        ProduceUntil(town, due->work->end);
        FinishWork(town, *due);
    }
    ProduceUntil(town, now);
}

void FinishWork(Town& town, TownBuilding& building) {
    const BuildingKind& kind = KindOf(town.realm, building.kind);
    if (building.kind == Data::BuildingID::obstacle) {
        town.GrantXp(kind.Xp(building.level));
        // Erasing ends what `building` refers to, so its xp is granted before and nothing may
        // touch it afterwards.
        town.Remove(building.id);
        return;
    }
    building.work.reset();
    ++building.level;
    town.GrantXp(kind.Xp(building.level));
    // A copy that keeps the level reached here, whatever happens to the building before EditTown
    // announces it.
    town.completed.push_back(building);
}

}  // namespace Orvessa::Keepwright::Server
