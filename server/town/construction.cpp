/*
 * Takes a town's buildings through their work. Build adds a building at level 0 and Upgrade takes
 * a standing one; both then hand it to StartWork, which notes the end, the length and the price
 * paid. That note marks a builder as busy, and from it FinishNow reckons its gems and CancelWork
 * its refund. Payment is the last check before work starts, so a refusal costs nothing.
 */
#include "server/town/construction.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "data/building_limits.hpp"
#include "data/economy.hpp"
#include "data/progression.hpp"
#include "net/wire/hero_codes.hpp"
#include "server/town/layout.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;

std::optional<Data::BuildingCount> LimitsOf(const Town& town, BuildingID kind) {
    // Where this is empty, the callers refuse, as they do for a level that is not allowed.
    return Data::LimitsByTable(town.HallLevel(), kind);
}

bool HasFreeBuilder(const Town& town) {
    // The number of busy builders is not stored but counted from the buildings with work. With 2
    // huts and 2 works under way, 2 < 2 fails and nobody is free.
    const auto busy = std::ranges::count_if(
        town.buildings, [](const TownBuilding& building) { return building.work.has_value(); });
    return busy < town.Count(BuildingID::buildershut);
}

Goods PriceOfNew(const Town& town, const BuildingKind& kind) {
    if (kind.id == BuildingID::buildershut) {
        // The price goes by the huts already there: the first hut takes entry 0, the second entry
        // 1. Build checks the count limit before it asks, which keeps the index from running on
        // past what the hall allows.
        return {.gems = Data::kHutGems.at(town.Count(kind.id))};
    }
    return kind.cost.At(1);
}

void StartWork(Town& town, TownBuilding& building, int seconds, const Goods& paid) {
    building.work = Work{.end = town.time.AddSeconds(seconds), .seconds = seconds, .paid = paid};
    if (building.war &&
        !Fits(town, Layout::War, *building.war, SideOf(town, building), building.id)) {
        building.war.reset();  // it has outgrown its place there, and must be placed again
    }
    // Work that takes no time is finished here, so the caller never leaves it waiting for a later
    // moment.
    if (seconds < 1) {
        FinishWork(town, building);
    }
}

bool MeetsHallRequirements(const Town& town, int toLevel) {
    // A level without requirements passes, because `all_of` is true for an empty list.
    return std::ranges::all_of(Data::ZarnMhReqFor(toLevel), [&](const Data::ZarnMhReq& needed) {
        return town.LevelOf(needed.building) >= needed.minLevel;
    });
}

// Gives the first objection found, so the order of the checks decides what the player is told.
// Free builders and payment are left to Upgrade, since clearing an obstacle needs those as well
// but skips this.
std::optional<UpgradeStatus> ObjectionToNextLevel(const Town& town, const TownBuilding& building) {
    const BuildingKind& kind = KindOf(town.realm, building.kind);
    const int next = building.level + 1;
    if (next > kind.levels) {
        return UpgradeStatus::TopLevel;
    }
    const auto limits = LimitsOf(town, kind.id);
    if (!limits || next > limits->maxLevel) {
        return UpgradeStatus::HallTooLow;
    }
    if (kind.id == BuildingID::townhall && !MeetsHallRequirements(town, next)) {
        return UpgradeStatus::RequirementsUnmet;
    }
    Goods toStore = kind.cost.At(next);
    toStore.gems = 0;
    // Compares the price with what the storages can hold, not with the stock. With room for 4000
    // gold, a price of 5000 could never be saved up. Gems need no storage, so they are set to 0
    // first.
    if (!town.Capacity().Covers(toStore)) {
        return UpgradeStatus::StorageTooSmall;
    }
    // The side is that of the next level, as a building may grow wider when upgraded.
    if (!Fits(town, Layout::Home, building.home, WholeAt(kind.side, next), building.id)) {
        return UpgradeStatus::NoRoomToGrow;
    }
    return std::nullopt;
}

}  // namespace

BuildStatus Build(Town& town, BuildingID id, Cell cell) {
    const BuildingKind& kind = KindOf(town.realm, id);
    const auto limits = LimitsOf(town, id);
    if (!limits || limits->maxLevel < 1) {
        return BuildStatus::NoLevelAllowed;
    }
    if (town.Count(id) >= limits->count) {
        return BuildStatus::LimitReached;
    }
    if (!Fits(town, Layout::Home, cell, WholeAt(kind.side, 1))) {
        return BuildStatus::PlaceTaken;
    }
    // A hut needs no free builder, so a town whose builders are all busy, or that has none, can
    // still get one.
    if (id != BuildingID::buildershut && !HasFreeBuilder(town)) {
        return BuildStatus::NoBuilder;
    }
    const Goods price = PriceOfNew(town, kind);
    if (!town.Spend(price)) {
        return BuildStatus::NoResources;
    }
    // The level starts at 0 while time and price are those of level 1. CancelWork knows a new
    // building by that 0.
    StartWork(town, town.Add(id, 0, cell), WholeAt(kind.seconds, 1), price);
    return BuildStatus::Started;
}

UpgradeStatus Upgrade(Town& town, std::int64_t id) {
    TownBuilding* building = town.Find(id);
    if (!building) {
        return UpgradeStatus::Unknown;
    }
    if (building->work) {
        return UpgradeStatus::Busy;
    }
    const bool clearing = building->kind == BuildingID::obstacle;
    if (const auto objection = clearing ? std::nullopt : ObjectionToNextLevel(town, *building)) {
        return *objection;
    }
    if (!HasFreeBuilder(town)) {
        return UpgradeStatus::NoBuilder;
    }
    const BuildingKind& kind = KindOf(town.realm, building->kind);
    // Clearing is priced and timed by the obstacle's own level, an upgrade by the level it leads
    // to: a building at level 3 takes the values for 4, an obstacle at level 1 those for 1.
    const int level = clearing ? building->level : building->level + 1;
    const Goods price = kind.cost.At(level);
    if (!town.Spend(price)) {
        return UpgradeStatus::NoResources;
    }
    StartWork(town, *building, WholeAt(kind.seconds, level), price);
    return UpgradeStatus::Started;
}

FinishStatus FinishNow(Town& town, std::int64_t id) {
    TownBuilding* building = town.Find(id);
    if (!building || !building->work) {
        return FinishStatus::NothingToFinish;
    }
    // At least one second is counted, so work whose end has come but which is not yet finished is
    // not priced for zero or negative time.
    const int remaining = std::max(1, ToInt((building->work->end - town.time).TotalSeconds()));
    if (!town.Spend({.gems = Data::ZarnInstantCost(remaining, building->work->seconds)})) {
        return FinishStatus::NoGems;
    }
    FinishWork(town, *building);
    return FinishStatus::Finished;
}

std::string CancelWork(Town& town, std::int64_t id, bool confirmed) {
    TownBuilding* building = town.Find(id);
    if (!building || building->kind == BuildingID::obstacle) {
        return fmt::format("{} được công trình này.", CancelWords::IMPOSSIBLE);
    }
    if (!building->work) {
        return fmt::format("{}.", CancelWords::NO_WORK);
    }
    if (!confirmed) {
        return fmt::format("{} thành: chưa xác nhận.", CancelWords::UNCONFIRMED);
    }
    const Goods paid = building->work->paid;
    // Grant tells how much found room, so a difference from the price means that part of it is
    // lost. If 500 gold was paid and 300 fits, the second wording is used.
    const std::string_view refund = town.Grant(paid) == paid
                                        ? " và hoàn lại tài nguyên."
                                        : ". Kho không đủ chỗ, nên không hoàn lại được hết.";
    building->work.reset();
    // A building above level 0 stood before this work and stays as it is. One at level 0 was never
    // finished, so it goes.
    if (building->level > 0) {
        return fmt::format("{} nâng cấp{}", CancelWords::DONE, refund);
    }
    town.Remove(id);
    return fmt::format("{} xây{}", CancelWords::DONE, refund);
}

}  // namespace Orvessa::Keepwright::Server
