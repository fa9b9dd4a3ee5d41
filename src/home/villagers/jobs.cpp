#include "home/villagers/jobs.hpp"

#include <algorithm>

#include "engine/math/directions.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The types of building that a trade works in and carries to, the best first.
struct Job {
    std::string_view kind;
    std::vector<std::string_view> work{};
    std::vector<std::string_view> deliver{};
};

const std::vector<Job>& Jobs() {
    static const std::vector<Job> jobs = {
        {.kind = "WORKER", .work = {"GOLD_MINE"}, .deliver = {"WAREHOUSE", "HALL"}},
        {.kind = "FARMER", .work = {"FARM"}, .deliver = {"GRANARY", "HALL", "WAREHOUSE"}},
        {.kind = "BLACKSMITH", .work = {"BLACKSMITH"}},
        {.kind = "PORTER", .work = {"GRANARY", "FARM"}, .deliver = {"HALL", "WAREHOUSE"}}};
    return jobs;
}

SitePtr Nearest(const TownMap& town, const Civ& civ, std::string_view type) {
    SitePtr nearest;
    for (const SitePtr& site : town.SitesOf({type})) {
        const auto away = [&](const SitePtr& other) {
            return Distance(other->door, civ.home->door);
        };
        if (site->Alive() && (!nearest || away(site) < away(nearest)) &&
            town.AreConnected(site->doorOut, civ.home->doorOut)) {
            nearest = site;
        }
    }
    return nearest;
}

SitePtr NearestOf(const TownMap& town, const Civ& civ, const std::vector<std::string_view>& types) {
    for (const std::string_view type : types) {
        if (const SitePtr site = Nearest(town, civ, type)) {
            return site;
        }
    }
    return nullptr;
}

}  // namespace

void AssignJob(const TownMap& town, Civ& civ) {
    const auto job = std::ranges::find(Jobs(), civ.kind, &Job::kind);
    const bool hasTrade = job != Jobs().end();
    civ.work = hasTrade ? NearestOf(town, civ, job->work) : nullptr;
    civ.deliver = hasTrade ? NearestOf(town, civ, job->deliver) : nullptr;
}

Vec2 WorkSpot(Crowd& crowd, const Civ& civ) {
    if (!civ.work) {
        return Plaza(crowd, civ);
    }
    const Vec2 door = civ.work->doorOut;
    const Vec2 out = OutDir(civ.work->doorSide);
    const auto column = static_cast<float>(civ.id % 3 - 1);
    if (civ.Is("FARMER")) {  // in two rows at the edge of the field
        const float row = civ.id % 2 == 0 ? -0.35f : 0.25f;
        return door + LeftOf(out) * (0.8f * column) + out * row;
    }
    if (civ.Is("BLACKSMITH")) {
        return door + LeftOf(out) * 0.6f;
    }
    return door + (civ.Is("WORKER") ? Vec2(0.85f * column, -0.15f) : Vec2(civ.lane, 0));
}

Vec2 Plaza(Crowd& crowd, const Civ& civ) {
    constexpr int kTries = 20;
    constexpr float kReach = 5;
    const TownMap& town = crowd.town;
    for (int i = 0; i < kTries; ++i) {
        const float x = crowd.random.Range(-kReach, kReach);
        const float y = crowd.random.Range(-kReach, kReach);
        const Vec2 spot = town.Core() + Vec2(x, y);
        if (town.IsFree(CellAt(spot)) && town.grid.IsInside(CellAt(spot)) &&
            town.AreConnected(spot, civ.pos)) {
            return spot;
        }
    }
    return civ.home->doorOut;
}

Vec2 GuardPost(const Crowd& crowd, const Civ& civ, bool atHall) {
    const TownMap& town = crowd.town;
    const SitePtr gate = town.First("GATE");
    const SitePtr hall = town.First("HALL");
    const Vec2 core = town.grid.CoreCell;
    const Vec2 inward = gate ? Normalized(core - gate->door) : Vec2(0, -1);
    const Vec2 aside = LeftOf(inward);
    const Vec2 base = gate ? gate->door + inward * 1.6f : core;

    if (civ.Is("ARCHER")) {
        const float sign = civ.id % 2 != 0 ? 1.0f : -1.0f;
        const std::vector<SitePtr> towers = town.SitesOf({"WATCHTOWER"});
        return towers.empty() ? base + aside * (sign * 1.8f)
                              : towers[civ.id % Count(towers)]->doorOut + aside * (sign * 0.4f);
    }
    if (hall && atHall && !crowd.Danger()) {
        return hall->doorOut + aside * (civ.lane * 4) +
               Normalized(hall->doorOut - hall->door) * 0.8f;
    }
    return base + aside * (civ.lane * 3);
}

}  // namespace Orvessa::Keepwright
